import './ui.css';
import type { ReactNode } from 'react';
import { useTriedChoices } from './rehearsal.ts';
import type { Choice } from './Segments.tsx';

interface Props {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** Some of what it stands for is on. */
  partly?: boolean;
  disabled?: boolean;
  /** Shows what it would do while the pointer rests on it: for changes of a design. */
  tries?: boolean;
  className?: string;
  children: ReactNode;
}

/** A box with its words, which are part of the target. */
export function Check({ checked, onChange, partly = false, tries, ...props }: Props) {
  const { disabled, className = '', children } = props;
  const { onPointerEnter, onPointerLeave, onClick } = useTriedChoices(onChange, tries).bind(!checked, '');
  return (
    <label className={`ui-check ${className}`} {...(tries && { onPointerEnter, onPointerLeave })}>
      <input
        ref={(box) => {
          if (box) box.indeterminate = partly;
        }}
        type="checkbox"
        checked={checked}
        disabled={disabled}
        onChange={tries ? onClick : (event) => onChange(event.target.checked)}
      />
      <span>{children}</span>
    </label>
  );
}

interface RadioChoice<V extends string> extends Choice<V> {
  /** What comes of it. */
  readonly hint?: string;
}

interface RadiosProps<V extends string> {
  label: string;
  value: V;
  choices: readonly RadioChoice<V>[];
  onChange: (value: V) => void;
  /** Different for each group of the page. */
  name: string;
}

/** One of several whose words are too long for segments. */
export function Radios<V extends string>({ label, value, choices, onChange, name }: RadiosProps<V>) {
  return (
    <fieldset aria-label={label} className="ui-checks">
      {choices.map((choice) => (
        <label key={choice.value} className="ui-check">
          <input
            type="radio"
            name={name}
            checked={choice.value === value}
            disabled={choice.disabled}
            onChange={() => onChange(choice.value)}
          />
          <span>
            {choice.label}
            {choice.hint && <small>{choice.hint}</small>}
          </span>
        </label>
      ))}
    </fieldset>
  );
}
