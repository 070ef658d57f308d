/*
 * Draws a short list of choices as a group of pressed or unpressed buttons. Pointer and keyboard
 * handling come from `useChoicePreview`, whose `bind` goes on each button, and from `useArrowKeys`
 * on the group. The component holds no choice itself: the caller says through `isCurrent` which
 * one is in use.
 */
import { useRef } from 'react';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';

export interface ChipChoice<V> {
  /**
   * Must be unique within the list, as it is the React key and is also given to `bind`.
   */
  readonly id: string;
  readonly label: string;
  /**
   * May be falsy, such as false for an untinted picture, so callers should tell it from null by
   * comparison.
   */
  readonly value: V;
}

interface Props<V> {
  label: string;
  choices: readonly ChipChoice<V>[];
  isCurrent: (value: V) => boolean;
  onApply: (value: V) => void;
  /** Shows a choice without making it; null ends that. */
  onTry?: (value: V | null) => void;
}

/** A few words, one of them in use. The one under the pointer shows on the canvas. */
export function ChoiceChips<V>({ label, choices, isCurrent, onApply, onTry }: Props<V>) {
  const group = useRef<HTMLFieldSetElement>(null);
  // The preview works with whole choices and the callers with bare values, so the three callbacks
  // unwrap them. Null is tested by itself, which lets a value of false or undefined through as a
  // real choice. Without `onTry` there is no preview callback.
  const { bind } = useChoicePreview<ChipChoice<V>>({
    onApply: ({ value }) => onApply(value),
    onTry: onTry && ((choice) => onTry(choice === null ? null : choice.value)),
    isCurrent: ({ value }) => isCurrent(value),
  });
  return (
    <fieldset ref={group} className="tb-chips" aria-label={label} {...useArrowKeys(group, 'grid')}>
      {choices.map((choice) => (
        <button
          key={choice.id}
          type="button"
          className={`ui-chip ${isCurrent(choice.value) ? 'on' : ''}`}
          aria-pressed={isCurrent(choice.value)}
          {...bind(choice, choice.label, choice.id)}
        >
          {choice.label}
        </button>
      ))}
    </fieldset>
  );
}
