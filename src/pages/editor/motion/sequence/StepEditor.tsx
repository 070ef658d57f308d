/*
 * Shows the fields of one step and reports each change as a whole new sequence. It stores nothing
 * itself: values come from `step`, pass through patchStep, moveStep or removeStep, and go up by
 * onChange, after which the parent renders it again. Adding the selected layers is the exception
 * and goes by onAdd, since that can change the groups of the document and not just the sequence.
 */
import type { GraphicSequence, SequenceStep } from '#common/document/format/document.ts';
import { sequenceLimits as limits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { MoveKeys } from '../../../core/ui/MoveKeys.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { moveStep, patchStep, removeStep } from './sequenceEdits.ts';

/**
 * `step` has to be one of the steps of `sequence`, and `index` its place there. The edits find it
 * by its id, while the fields and move keys that are shown go by the index.
 */
interface Props {
  sequence: GraphicSequence;
  step: SequenceStep;
  /**
   * Counts from 0; the title adds 1.
   */
  index: number;
  /** Selected layers that it doesn't show yet. */
  missing: readonly string[];
  /**
   * Takes the id of a layer or of a group, as a target can be either.
   */
  nameOf: (target: string) => string;
  /** `mark`: changes of one field in a row are one step back. */
  onChange: (sequence: GraphicSequence | undefined, mark?: string) => void;
  /**
   * Gets ids of layers. The caller decides whether they become targets as they are or as a group.
   */
  onAdd: (ids: readonly string[]) => void;
}

/** What one step shows, when and for how long. */
export function StepEditor({ sequence, step, index, missing, nameOf, onChange, onAdd }: Props) {
  const t = useTranslate();
  // These defaults must match what patchStep leaves out of a stored step: "after", a shift of 0
  // and not staying. If they differed, a control would show another value than the one just
  // chosen.
  const { id, targets, start = 'after', offsetMs = 0, holdMs, stay = false } = step;
  // Fields that aren't in `change` stay as they are, and patchStep rounds and limits the times.
  // The id in the mark keeps steps apart: "a hold" and "b hold" are different marks, so changes of
  // two steps don't melt into one step back.
  const set = (change: Parameters<typeof patchStep>[2], mark?: string) =>
    onChange(patchStep(sequence, id, change), mark && `${id} ${mark}`);
  // A move key without a handler stands for an end of the list: the first step can't go up, the
  // last can't go down. Start and shift are hidden for the first step, which begins with the
  // sequence; moveStep clears both from whichever step comes first. Removing the only step hands
  // undefined to onChange, and the sequence goes with it.
  return (
    <PanelSection
      className="mo-stack"
      title={t('control.studio.sequence.step', { n: index + 1 })}
      end={
        <span className="mo-tools">
          <MoveKeys
            upLabel={t('control.studio.sequence.moveUp')}
            downLabel={t('control.studio.sequence.moveDown')}
            onUp={index > 0 ? () => onChange(moveStep(sequence, id, -1)) : undefined}
            onDown={index < sequence.steps.length - 1 ? () => onChange(moveStep(sequence, id, 1)) : undefined}
          />
          <Button
            kind="quiet"
            size="s"
            icon="trash"
            label={t('control.studio.sequence.remove')}
            onClick={() => onChange(removeStep(sequence, id))}
          />
        </span>
      }
    >
      <ul className="mo-targets" aria-label={t('control.studio.sequence.shows')}>
        {targets.map((target) => {
          // The name is also put into the label of the button, as the short text on it is the same
          // for every target.
          const name = nameOf(target);
          // A step has to show something, so its last target can't be taken out here; the title
          // then says why. To get rid of it, the step itself is removed.
          const isLast = targets.length === 1;
          return (
            <li key={target}>
              <span className="ui-cut">{name}</span>
              <Button
                kind="quiet"
                size="s"
                disabled={isLast}
                label={t('control.studio.sequence.takeOut', { name })}
                {...(isLast && { title: t('control.studio.sequence.takeOutLast') })}
                onClick={() => set({ targets: targets.filter((one) => one !== target) })}
              >
                {t('control.studio.sequence.takeOutShort')}
              </Button>
            </li>
          );
        })}
      </ul>
      {missing.length > 0 && (
        <Button size="s" icon="plus" onClick={() => onAdd(missing)}>
          {t('control.studio.sequence.addSelected')}
        </Button>
      )}
      {index > 0 && (
        <>
          <Line label={t('control.studio.sequence.start')} size="s">
            <Select
              value={start}
              options={(['after', 'with'] as const).map((value) => ({
                value,
                label: t(`control.studio.sequence.start.${value}`),
              }))}
              onChange={(next) => set({ start: next })}
            />
          </Line>
          <DurationField
            label={t('control.studio.sequence.offset')}
            tip={t('control.studio.sequence.offsetHelp')}
            value={offsetMs}
            min={-limits.offsetMs}
            max={limits.offsetMs}
            onChange={(ms) => set({ offsetMs: ms }, 'offset')}
          />
        </>
      )}
      <DurationField
        label={t('control.studio.sequence.hold')}
        value={holdMs}
        max={limits.holdMs[1]}
        onChange={(ms) => set({ holdMs: ms }, 'hold')}
      />
      <Check checked={stay} onChange={(isOn) => set({ stay: isOn })}>
        {t('control.studio.sequence.stay')}
      </Check>
    </PanelSection>
  );
}
