import { useFormatLocale } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { ResetKey } from '../../core/ui/ResetKey.tsx';
import { Slider } from '../../core/ui/Slider.tsx';

interface Props {
  label: string;
  tip?: string;
  value: number;
  min: number;
  max: number;
  step: number;
  unit?: string;
  onCommit: (value: number) => void;
  /** Shows a value without setting it; null ends that. */
  onTry?: (value: number | null) => void;
  /** Takes the value back; there only while it isn't the usual one. */
  onReset?: () => void;
}

/** How much of an effect, seen on the canvas while the knob moves. */
export function EffectSlider({ label, tip, unit = '', onReset, ...slider }: Props) {
  const locale = useFormatLocale();
  const written = (value: number) => value.toLocaleString(locale, { maximumFractionDigits: 2 });
  return (
    <Line label={label} tip={tip} size="s">
      <Slider {...slider} format={(value) => (unit ? `${written(value)}\u202f${unit}` : written(value))} />
      {onReset && <ResetKey label={label} onReset={onReset} />}
    </Line>
  );
}
