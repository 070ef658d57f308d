import './ui.css';
import { useRef } from 'react';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';
import { useLabel, useSize } from './lineContext.ts';
import { useTriedChoices } from './rehearsal.ts';
import { useArrowKeys } from './useArrowKeys.ts';

export interface Choice<V extends string | number = string> {
  readonly value: V;
  readonly label: string;
  readonly icon?: IconName;
  readonly disabled?: boolean;
}

interface Props<V extends string | number> {
  /** Its name, where no `Line` gives one. */
  label?: string;
  value: V;
  choices: readonly Choice<V>[];
  onChange: (value: V) => void;
  size?: 's' | 'm';
  /** Shows the icons alone; their labels become tips. */
  iconsOnly?: boolean;
  disabled?: boolean;
  /** Each shows what it would do while the pointer rests on it: for changes of a design. */
  tries?: boolean;
  className?: string;
}

/** Two to four short words, one of them chosen. */
export function Segments<V extends string | number>(props: Props<V>) {
  const { value, choices, onChange, iconsOnly, disabled, tries, className = '' } = props;
  const label = useLabel(props.label);
  const size = useSize(props.size);
  const group = useRef<HTMLFieldSetElement>(null);
  const { bind } = useTriedChoices(onChange, tries);
  return (
    <fieldset
      ref={group}
      aria-label={label}
      className={`ui-seg ${size === 's' ? 's' : ''} ${className}`}
      {...useArrowKeys(group)}
    >
      {choices.map((choice) => (
        <button
          key={choice.value}
          type="button"
          className={`set-seg-btn ${choice.value === value ? 'on' : ''}`}
          aria-pressed={choice.value === value}
          aria-label={iconsOnly ? choice.label : undefined}
          title={iconsOnly ? choice.label : undefined}
          disabled={disabled || choice.disabled}
          {...(tries ? bind(choice.value, choice.label) : { onClick: () => onChange(choice.value) })}
        >
          {choice.icon && <Icon name={choice.icon} />}
          {!iconsOnly && <span className="ui-cut">{choice.label}</span>}
        </button>
      ))}
    </fieldset>
  );
}
