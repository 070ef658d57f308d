import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import { motionSides, type TextAnimator, textMotions, textUnits } from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Segments } from '../../../core/ui/Segments.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { patchElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { playOnCanvas } from '../../graphic/canvasShows.ts';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { EasingChoice } from './EasingChoice.tsx';
import '../motionTexts.ts';

type Unit = TextAnimator['by'];

/** Many small pieces follow each other faster than a few large ones, ms. */
const usualStaggers: Readonly<Record<Unit, number>> = { letter: 30, word: 80, line: 120 };
const fresh: Pick<TextAnimator, 'kind' | 'durationMs'> = { kind: 'fade', durationMs: 400 };

/** Brings the selected text in piece by piece. */
export function TextAnimationSection({ element }: { element: TextElement | DataTextElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const { textAnimator: animator } = element;
  const set = (next: TextAnimator | undefined, mark?: string) => {
    if (builder.change(patchElements({ textAnimator: next }), mark)) playOnCanvas('entrance');
  };
  const title = t('control.studio.animate.ta.title');
  return (
    <PanelSection title={title} className="mo-stack">
      <Segments<Unit | 'off'>
        label={title}
        size="s"
        value={animator?.by ?? 'off'}
        choices={(['off', ...textUnits] as const).map((value) => ({
          value,
          label: t(`control.studio.animate.ta.by.${value}`),
        }))}
        onChange={(by) =>
          set(by === 'off' ? undefined : { ...fresh, ...animator, by, staggerMs: usualStaggers[by] })
        }
      />
      {animator && (
        <>
          <Line label={t('control.studio.animate.ta.kind')} size="s">
            <Select
              value={animator.kind}
              options={textMotions.map((value) => ({
                value,
                label: t(`control.studio.animate.ta.kind.${value}`),
              }))}
              onChange={(kind) =>
                set({ ...animator, kind, ...(kind === 'slide' && { from: animator.from ?? 'bottom' }) })
              }
            />
          </Line>
          {animator.kind === 'slide' && (
            <Line label={t('control.studio.animate.ta.from')} size="s">
              <Select
                value={animator.from ?? 'left'}
                options={motionSides.map((value) => ({
                  value,
                  label: t(`control.studio.animate.ta.from.${value}`),
                }))}
                onChange={(from) => set({ ...animator, from })}
              />
            </Line>
          )}
          <DurationField
            label={t(`control.studio.animate.ta.duration.${animator.by}`)}
            value={animator.durationMs}
            max={motionLimits.durationMs[1]}
            onChange={(durationMs) => set(patched(animator, { durationMs }), 'textAnimator')}
          />
          <DurationField
            label={t(`control.studio.animate.ta.stagger.${animator.by}`)}
            value={animator.staggerMs}
            max={motionLimits.textStaggerMs[1]}
            onChange={(staggerMs) => set(patched(animator, { staggerMs }), 'textAnimator')}
          />
          <EasingChoice
            value={animator.easing}
            usual="ease-out"
            onChange={(easing) => set({ ...animator, easing })}
          />
          <p className="ui-section-hint">
            {t(`control.studio.animate.ta.hint.${animator.by}`, { max: motionLimits.textUnits })}
          </p>
        </>
      )}
    </PanelSection>
  );
}
