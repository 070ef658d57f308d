/*
 * Applies a patch to a chart, then settles its metric first, because the average depends on it,
 * and its lap window last.
 */
import type { ChartElement } from '#common/document/format/elements.ts';
import { chartLimits } from '#common/document/format/limits.ts';
import { chartCarCount } from '#common/document/validate/elements/chart.ts';
import { type Patch, patched } from '#common/lib/patched.ts';

/** The chart with the change, and whatever no longer goes with it set right. */
export function normaliseChartSettings(chart: ChartElement, patch: Patch<ChartElement>): ChartElement {
  const next = patched(chart, patch);
  const isPlace = next.metric === 'position' || next.metric === 'classPosition';
  // A lap chart keeps classPosition, but any metric that is no place becomes position.
  const metric = next.chart === 'lapChart' && !isPlace ? 'position' : next.metric;
  const settled = patched(next, { metric, ...(metric !== 'lapTime' && { showAverage: undefined }) });
  const { maxPoints = chartLimits.points, lapWindow = chartLimits.laps[1], cars } = settled;
  const points = Math.min(maxPoints, chartLimits.points);
  // Without a known number of cars, or with none, one is assumed, so the division below never
  // meets zero.
  const count = Math.max(1, chartCarCount(cars) ?? 1);
  // With 20 cars and 200 points, 15 laps would need 300, so the window shrinks to 10, or to the
  // lower limit if that is higher.
  return count * lapWindow <= points
    ? settled
    : patched(settled, { lapWindow: Math.max(chartLimits.laps[0], Math.floor(points / count)) });
}
