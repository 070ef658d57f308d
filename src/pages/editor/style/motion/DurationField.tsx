import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';

interface Props {
  label: string;
  /** In ms, as all motions are stored; people think in seconds. */
  value: number;
  min?: number;
  max?: number;
  onChange: (ms: number) => void;
}

export function DurationField({ label, value, min = 0, max = Number.POSITIVE_INFINITY, onChange }: Props) {
  return (
    <Line label={label} size="s">
      <NumberField
        unit="s"
        value={value / 1000}
        min={min / 1000}
        max={max / 1000}
        step={0.1}
        decimals={2}
        onCommit={(seconds) => onChange(Math.round(seconds * 1000))}
      />
    </Line>
  );
}
