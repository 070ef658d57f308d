/*
 * Chooses how a gradient moves and how long one period takes. Both live in the gradient's optional
 * animate part, so no motion means that the part is absent. The slider appears once a motion is
 * chosen and works in seconds, while the gradient stores milliseconds.
 */
import { gradientDefaults } from '#common/document/format/defaults.ts';
import { styleLimits } from '#common/document/format/limits.ts';
import { type GradientFill, gradientMotions } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { EffectSlider } from './EffectSlider.tsx';
import './styleTexts.ts';

interface Props {
  gradient: GradientFill;
  /** Changes with the same mark are one step. */
  onChange: (gradient: GradientFill, mark?: string) => void;
}

/** The colours of a gradient can turn, or run to and fro. */
export function GradientMotion({ gradient, onChange }: Props) {
  const t = useTranslate();
  // The gradient without its motion is the base of each change here. Choosing none hands it over
  // as it is, which removes animate altogether.
  const { animate, ...still } = gradient;
  // Going from one motion to another keeps the period. Going to none drops it with animate, so the
  // next motion starts from the default.
  const { kind = 'none', periodMs = gradientDefaults.periodMs } = animate ?? {};
  // A round one would turn without being seen to.
  const motions = gradientMotions.filter((motion) => motion !== 'rotate' || gradient.kind === 'linear');
  // Limits are in milliseconds and are divided by 1000 for the slider. On commit it goes the other
  // way and is rounded to whole milliseconds: 2.5 s is stored as 2500.
  const [shortest, longest] = styleLimits.gradientMotionMs;
  return (
    <>
      <Line
        label={t('control.builder.visual.gradMotion')}
        tip={t('control.builder.visual.gradMotion.help')}
        size="s"
      >
        <Select
          value={kind}
          options={(['none', ...motions] as const).map((value) => ({
            value,
            label: t(`control.builder.visual.gradMotion.${value}`),
          }))}
          onChange={(next) =>
            onChange(next === 'none' ? still : { ...still, animate: { kind: next, periodMs } })
          }
        />
      </Line>
      {kind !== 'none' && (
        <EffectSlider
          label={t('control.builder.visual.gradMotion.speed')}
          value={periodMs / 1000}
          min={shortest / 1000}
          max={longest / 1000}
          step={0.5}
          unit="s"
          onCommit={(sec) =>
            onChange({ ...still, animate: { kind, periodMs: Math.round(sec * 1000) } }, 'gradientMotion')
          }
        />
      )}
    </>
  );
}
