/*
 * Edits how a text comes in by letter, word or line; the rest of the fields appear once a unit is
 * chosen, and 'off' takes the animator away. Handlers build a complete new animator from the
 * present one and wrap it with `given`. That patch then goes either to `played.change`, which
 * keeps it, or to `played.tryOut`, which shows it for the time being. When there's nothing to try,
 * the empty value is passed on in place of a patch.
 */
import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import { motionSides, type TextAnimator, textMotions, textUnits } from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { patchElements } from '../../doc/elements.ts';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { OptionChips } from '../../style/motion/OptionChips.tsx';
import { usePlayedChanges } from '../../style/motion/usePlayedChanges.ts';
import { EasingChoice } from './EasingChoice.tsx';
import '../motionTexts.ts';

type Unit = TextAnimator['by'];

/** Many small pieces follow each other faster than a few large ones, ms. */
const usualStaggers: Readonly<Record<Unit, number>> = { letter: 30, word: 80, line: 120 };
/**
 * The start for a text without an animator. `byUnit` spreads the present animator over it, so a
 * kind or duration already there wins.
 */
const fresh: Pick<TextAnimator, 'kind' | 'durationMs'> = { kind: 'fade', durationMs: 400 };

/** Brings the selected text in piece by piece. */
export function TextAnimationSection({ element }: { element: TextElement | DataTextElement }) {
  const t = useTranslate();
  const played = usePlayedChanges();
  const { textAnimator: animator } = element;
  // Builds the patch without applying it, so picking and trying can share it.
  const given = (next: TextAnimator | undefined) => patchElements({ textAnimator: next });
  // The fields for duration and stagger pass the same mark; the side and the easing pass none.
  const set = (next: TextAnimator | undefined, mark?: string) => played.change(given(next), mark);
  const title = t('control.studio.animate.ta.title');
  // Choosing 'word' on a plain text gives a fade of 400 ms with 80 ms between words. Going on to
  // 'letter' keeps kind and duration but sets the gap to 30 ms, even where it was changed by hand,
  // because `staggerMs` comes after the spread: a gap fit for lines would be far too long between
  // letters.
  const byUnit = (by: Unit | 'off') =>
    given(by === 'off' ? undefined : { ...fresh, ...animator, by, staggerMs: usualStaggers[by] });
  // A slide without a side gets 'bottom'. Other kinds leave `from` in place, so going from a slide
  // out of the left to a fade and back finds 'left' again.
  const ofKind = (now: TextAnimator, kind: TextAnimator['kind']) =>
    given({ ...now, kind, ...(kind === 'slide' && { from: now.from ?? 'bottom' }) });
  return (
    <PanelSection title={title} className="mo-stack">
      <OptionChips
        label={title}
        value={animator?.by ?? 'off'}
        options={(['off', ...textUnits] as const).map((value) => ({
          value,
          label: t(`control.studio.animate.ta.by.${value}`),
        }))}
        onPick={(by) => played.change(byUnit(by))}
        onTry={(by) => played.tryOut(by && byUnit(by))}
      />
      {animator && (
        <>
          <Line label={t('control.studio.animate.ta.kind')} size="s">
            <OptionChips
              label={t('control.studio.animate.ta.kind')}
              value={animator.kind}
              options={textMotions.map((value) => ({
                value,
                label: t(`control.studio.animate.ta.kind.${value}`),
              }))}
              onPick={(kind) => played.change(ofKind(animator, kind))}
              onTry={(kind) => played.tryOut(kind && ofKind(animator, kind))}
            />
          </Line>
          {animator.kind === 'slide' && (
            <Line label={t('control.studio.animate.ta.from')} size="s">
              <OptionChips
                label={t('control.studio.animate.ta.from')}
                value={animator.from ?? 'left'}
                options={motionSides.map((value) => ({
                  value,
                  label: t(`control.studio.animate.ta.from.${value}`),
                }))}
                onPick={(from) => set({ ...animator, from })}
                onTry={(from) => played.tryOut(from && given({ ...animator, from }))}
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
            onTry={(easing) => played.tryOut(easing && given({ ...animator, easing }))}
          />
          <p className="ui-section-hint">
            {t(`control.studio.animate.ta.hint.${animator.by}`, { max: motionLimits.textUnits })}
          </p>
        </>
      )}
    </PanelSection>
  );
}
