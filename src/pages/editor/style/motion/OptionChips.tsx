import { useRef } from 'react';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import './motion.css';

interface Props<V extends string> {
  label: string;
  /** What all that is meant has; null when they differ. */
  value: V | null;
  /** What some of them have. */
  mixed?: ReadonlySet<V>;
  options: readonly { readonly value: V; readonly label: string }[];
  onPick: (value: V) => void;
}

/** A few words, one of them chosen; they take as many lines as they need. */
export function OptionChips<V extends string>({ label, value, mixed, options, onPick }: Props<V>) {
  const group = useRef<HTMLFieldSetElement>(null);
  return (
    <fieldset ref={group} aria-label={label} className="sty-chips" {...useArrowKeys(group)}>
      {options.map((option) => {
        const isPartly = option.value !== value && mixed?.has(option.value) === true;
        return (
          <button
            key={option.value}
            type="button"
            className={`ui-chip ${option.value === value ? 'on' : ''} ${isPartly ? 'some' : ''}`}
            aria-pressed={isPartly ? 'mixed' : option.value === value}
            onClick={() => onPick(option.value)}
          >
            {option.label}
          </button>
        );
      })}
    </fieldset>
  );
}
