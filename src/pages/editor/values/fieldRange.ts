import type { ProgressRange } from '#common/document/format/elements.ts';
import type { BoundValue } from '#common/domain/data/binding.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';

/** What a progress bar spans that shows the value; undefined for shares, which need none. */
export function fieldRange(
  { defaultFormatter, range }: DataPoint,
  value: BoundValue,
  { session }: BindingContext,
): ProgressRange | undefined {
  if (defaultFormatter === 'percent') return undefined;
  if (typeof range === 'object') return { ...range };
  const laps = session?.sessionLapsTotal ?? session?.sessionLapsScheduled ?? 0;
  if (range === 'laps' && Number.isFinite(laps) && laps > 0) return { min: 0, max: laps };
  const isLarge = typeof value === 'number' && Number.isFinite(value) && value > 1;
  return { min: 0, max: isLarge ? roundUp(value * 1.25) : 100 };
}

/** To a number that people would choose: 1, 2, 5, 10, 20, 50… */
function roundUp(value: number): number {
  const power = 10 ** Math.floor(Math.log10(value));
  return ([1, 2, 5, 10].find((step) => step * power >= value) ?? 10) * power;
}
