import type { ReactNode } from 'react';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';

interface Props {
  label: string;
  /** Explains the label to the pointer. */
  tip?: string;
  /** In ms, as all motions are stored; people think in seconds. */
  value: number;
  min?: number;
  max?: number;
  onChange: (ms: number) => void;
  /** Stands behind it. */
  children?: ReactNode;
}

export function DurationField({
  label,
  tip,
  value,
  min = 0,
  max = Number.POSITIVE_INFINITY,
  onChange,
  children,
}: Props) {
  return (
    <Line label={label} {...(tip && { tip })} size="s">
      <NumberField
        unit="s"
        value={value / 1000}
        min={min / 1000}
        max={max / 1000}
        step={0.1}
        decimals={3}
        leastDecimals={1}
        onCommit={(seconds) => onChange(Math.round(seconds * 1000))}
      />
      {children}
    </Line>
  );
}
