/*
 * Draws the panel section that edits how the selected list's rows animate. Each control builds a
 * small patch and passes it to one local setter, which turns it into an edit with patchList and
 * hands that to the builder. What is drawn follows the stored element: the delay between rows
 * shows only beside an entrance, its direction only beside a delay, and the sweep's times only
 * beside a sweep. Something is switched off by patching its field to undefined.
 */
import { rowSweepDefaults } from '#common/document/format/defaults.ts';
import { listLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { useSelectedElement } from '../graphic/useSelected.ts';
import { DurationField } from '../style/motion/DurationField.tsx';
import { MotionFields } from '../style/motion/MotionFields.tsx';
import { patchList } from './listEdits.ts';
import './listTexts.ts';

/**
 * Just the upper end is taken: the delay between rows may go down to 0, which switches it off.
 */
const [, longestStep] = listLimits.rowStepMs;
const [shortestSweep, longestSweep] = listLimits.sweepMs;

/** How the rows of the selected list come, go and catch the eye. */
export function RowMotionSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('repeater');
  // The hooks stand above this return because React needs the same ones called in each render.
  if (!element) return null;
  const { rowEnter, rowExit, rowStagger, rowSweep } = element;
  // The edit goes to the repeaters of the selection, not to this element by its id.
  const set = (patch: Parameters<typeof patchList>[0], mark?: string) =>
    builder.change(patchList(patch), mark);
  // Clearing the entrance clears the delay in the same patch, so no delay is left without a motion
  // to use it. A step of 80 is stored with the direction kept; a step of 0 drops the whole object,
  // its direction too. Rows from the top are the default and are stored as no value at all.
  return (
    <PanelSection className="li-section" title={t('control.builder.listShow.motion')}>
      <MotionFields
        label={t('control.builder.motion.rowEnter')}
        motion={rowEnter}
        usualEasing="ease-out"
        onChange={(motion) =>
          set({ rowEnter: motion, ...(!motion && { rowStagger: undefined }) }, 'rowEnter')
        }
      />
      {rowEnter && (
        <DurationField
          label={t('control.builder.inspector.rowStaggerStep')}
          value={rowStagger?.stepMs ?? 0}
          max={longestStep}
          onChange={(stepMs) =>
            set({ rowStagger: stepMs > 0 ? { ...rowStagger, stepMs } : undefined }, 'rowStagger')
          }
        />
      )}
      {rowEnter && rowStagger && (
        <Line label={t('control.builder.inspector.rowStaggerFrom')} size="s">
          <Select
            value={rowStagger.from ?? 'top'}
            options={[
              { value: 'top', label: t('control.builder.inspector.rowFromTop') },
              { value: 'bottom', label: t('control.builder.inspector.rowFromBottom') },
            ]}
            onChange={(from) =>
              set({ rowStagger: patched(rowStagger, { from: from === 'top' ? undefined : from }) })
            }
          />
        </Line>
      )}
      <MotionFields
        label={t('control.builder.motion.rowExit')}
        motion={rowExit}
        usualEasing="ease-in"
        onChange={(motion) => set({ rowExit: motion }, 'rowExit')}
      />
      <Check
        checked={rowSweep !== undefined}
        onChange={(isOn) => set({ rowSweep: isOn ? rowSweepDefaults : undefined })}
      >
        {t('control.builder.inspector.rowSweep')}
      </Check>
      {rowSweep && (
        <>
          <DurationField
            label={t('control.builder.inspector.rowSweepPeriod')}
            value={rowSweep.periodMs}
            min={shortestSweep}
            max={longestSweep}
            onChange={(periodMs) => set({ rowSweep: { ...rowSweep, periodMs } }, 'rowSweep')}
          />
          <DurationField
            label={t('control.builder.inspector.rowSweepStep')}
            value={rowSweep.stepMs}
            max={longestStep}
            onChange={(stepMs) => set({ rowSweep: { ...rowSweep, stepMs } }, 'rowSweep')}
          />
        </>
      )}
    </PanelSection>
  );
}
