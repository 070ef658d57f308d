import { useRef } from 'react';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import './motion.css';

interface Props<V extends string> {
  label: string;
  /** What all that is meant has; null when they differ. */
  value: V | null;
  /** What some of them have. */
  mixed?: ReadonlySet<V>;
  options: readonly { readonly value: V; readonly label: string }[];
  onPick: (value: V) => void;
  /** Shows the one under the pointer; null ends that. */
  onTry?: (value: V | null) => void;
}

/** A few words, one of them chosen; they take as many lines as they need. */
export function OptionChips<V extends string>({ label, value, mixed, options, onPick, onTry }: Props<V>) {
  const group = useRef<HTMLFieldSetElement>(null);
  const { bind } = useChoicePreview<V>({ onApply: onPick, ...(onTry && { onTry }) });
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
            {...bind(option.value, option.label, option.value)}
          >
            {option.label}
          </button>
        );
      })}
    </fieldset>
  );
}
