/*
 * Draws a row of chips with one chosen, for ChoiceSetting and FieldSetting. The caller's `edit`
 * turns a value into a change of the graphic, and that one function serves both the preview and
 * the choice, so what is tried is what gets applied. Each value is a string that also serves as
 * key, and must therefore occur once.
 */
import { useRef } from 'react';
import { useLabel } from '../../../core/ui/lineContext.ts';
import { PreviewPill } from '../../../core/ui/Swatches.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import type { Edit } from '../../doc/edit.ts';
import { useBuilder } from '../../graphic/builder.ts';
import '../../style/motion/motion.css';

interface Props {
  /** `refused`: why it can't be chosen now. */
  options: readonly {
    readonly value: string;
    readonly label: string;
    readonly refused?: string | undefined;
  }[];
  /**
   * Null when none is chosen; no chip is marked then.
   */
  value: string | null;
  edit: (value: string) => Edit;
}

/** A few words, one of them chosen; the canvas shows the one under the pointer. */
export function OptionKeys({ options, value, edit }: Props) {
  const label = useLabel(undefined);
  const builder = useBuilder();
  const group = useRef<HTMLFieldSetElement>(null);
  const { bind, tried } = useChoicePreview<string>({
    // The result of the change is dropped on purpose, as nothing here depends on it.
    onApply: (option) => void builder.change(edit(option)),
    // Null ends the trial: there is no value to build an edit from, so the builder gets null
    // itself.
    onTry: (option) => builder.tryOut(option === null ? null : edit(option)),
    isCurrent: (option) => option === value,
  });
  return (
    <span className="opt-choice">
      <fieldset ref={group} aria-label={label} className="sty-chips" {...useArrowKeys(group)}>
        {options.map((option) => (
          <button
            key={option.value}
            type="button"
            className={`ui-chip ${option.value === value ? 'on' : ''}`}
            aria-pressed={option.value === value}
            disabled={option.refused !== undefined}
            title={option.refused}
            {...bind(option.value, option.label, option.value)}
          >
            {option.label}
          </button>
        ))}
      </fieldset>
      <PreviewPill name={tried} />
    </span>
  );
}
