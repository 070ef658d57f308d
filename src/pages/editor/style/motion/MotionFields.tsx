/*
 * Edits one motion of an element, its coming or its going, through a choice of kind and, once
 * there is one, fields for direction, duration, delay and easing. The motion is held by the
 * caller: each field builds a whole new one from the current motion and hands it to `onChange`.
 * Times stay in ms here, and `DurationField` turns them into seconds for display and back.
 */
import { motionLimits } from '#common/document/format/limits.ts';
import {
  type EasingName,
  easings,
  type MotionSpec,
  motionKinds,
  motionSides,
} from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { sideOf } from '../../doc/motionSide.ts';
import { DurationField } from './DurationField.tsx';
import { EasingCurve } from './EasingCurve.tsx';
import './motionTexts.ts';
import './motion.css';

interface Props {
  label: string;
  /** None: it is there, or gone, at once. */
  motion: MotionSpec | undefined;
  /** What counts where the motion names none. */
  usualEasing: EasingName;
  /**
   * Gets undefined when the kind "none" is picked, so duration, delay and easing go with the
   * motion. A kind picked after that starts from `fresh`, at 400 ms.
   */
  onChange: (motion: MotionSpec | undefined) => void;
}

/** How a motion begins that didn't exist. */
const fresh: MotionSpec = { kind: 'fade', durationMs: 400 };

/** How something comes or goes. */
export function MotionFields({ label, motion, usualEasing, onChange }: Props) {
  const t = useTranslate();
  // The defaults only fill in what is shown; nothing is written to the motion until a field
  // changes. With no motion the kind is "none", which also hides the other fields.
  const { kind = 'none', durationMs, delayMs = 0, easing = usualEasing } = motion ?? {};
  // Without a side the choice of direction isn't shown.
  const side = motion && sideOf(motion);
  // Changes one field and keeps the others. Where there was no motion, the change is laid over
  // `fresh`, so that the result has a kind and a duration from the start.
  const set = (change: Readonly<Record<string, unknown>>) => onChange(patched(motion ?? fresh, change));
  return (
    <>
      <Line label={label} size="s">
        <Select
          value={kind}
          options={motionKinds.map((value) => ({ value, label: t(`control.builder.motion.kind.${value}`) }))}
          onChange={(next) => (next === 'none' ? onChange(undefined) : set({ kind: next }))}
        />
      </Line>
      {motion && kind !== 'none' && (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as its content wants.
        <div role="group" className="sty-motion" aria-label={label}>
          {side && (
            <Line label={t('control.builder.motion.direction')} size="s">
              <Select
                value={side}
                options={motionSides.map((value) => ({
                  value,
                  label: t(`control.builder.motion.dir.${value}`),
                }))}
                onChange={(from) => set({ from })}
              />
            </Line>
          )}
          <DurationField
            label={t('control.builder.motion.duration')}
            value={durationMs ?? fresh.durationMs}
            max={motionLimits.durationMs[1]}
            onChange={(ms) => set({ durationMs: ms })}
          />
          <DurationField
            label={t('control.builder.motion.delay')}
            value={delayMs}
            max={motionLimits.delayMs[1]}
            onChange={(ms) => set({ delayMs: ms || undefined })}
          />
          <Line label={t('control.builder.motion.easing')} size="s">
            <Select
              value={easing}
              options={easings.map((value) => ({
                value,
                label: t(`control.studio.animate.easing.${value}`),
              }))}
              onChange={(next) => set({ easing: next })}
            />
            <EasingCurve easing={easing} />
          </Line>
        </div>
      )}
    </>
  );
}
