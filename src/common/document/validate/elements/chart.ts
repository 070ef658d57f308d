import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { chartKinds, chartMetrics, chartPalettes } from '../../format/elements.ts';
import { chartLimits as limits } from '../../format/limits.ts';
import { isBoolean, isFilledText, isListOf, isOneOf, isOptional, isRecordOf, isWithin } from '../checks.ts';
import type { DocContext } from '../context.ts';

export function validateChart(element: Fields, context: DocContext): string | null {
  if (element.type !== 'chart') return null;
  if (context.inRow) return 'chart_in_repeater';
  const cars = chartCarCount(element.cars);
  if (context.stackDepth > 0 || cars === null || !isChart(element)) return 'chart_invalid';
  const laps = Number(element.lapWindow ?? limits.laps[1]);
  if (cars * laps > Number(element.maxPoints ?? limits.points)) return 'chart_points_over_cap';
  context.counts.bindings++;
  return null;
}

function isChart({ chart, metric, palette, lapWindow, lineWidth, showAverage, maxPoints, axes }: Fields) {
  return (
    isOneOf(chart, chartKinds) &&
    isOneOf(metric, chartMetrics) &&
    isOptional(palette, (word) => isOneOf(word, chartPalettes)) &&
    isOptional(lapWindow, (laps) => isWholeWithin(laps, ...limits.laps)) &&
    isOptional(lineWidth, (width) => isWithin(width, ...limits.lineWidth)) &&
    isOptional(showAverage, isBoolean) &&
    (showAverage !== true || metric === 'lapTime') &&
    isOptional(maxPoints, (points) => isWholeWithin(points, 1, limits.points)) &&
    isOptional(
      axes,
      (record) => isRecordOf(record, ['x', 'y', 'labels', 'grid']) && Object.values(record).every(isBoolean),
    )
  );
}

/** The most cars that the chart shows; null when they aren't named properly. */
export function chartCarCount(cars: unknown): number | null {
  if (!isRecord(cars)) return null;
  const { type, n, classId, carNumbers, ahead, behind } = cars;
  switch (type) {
    case 'class':
    case 'topN':
      return isWholeWithin(n, 1, limits.cars) && (type === 'topN' || Number.isFinite(classId)) ? n : null;
    case 'chosen':
      return isListOf(carNumbers, 1, limits.chosenCars) &&
        carNumbers.every((number) => isFilledText(number, limits.carNumber))
        ? carNumbers.length
        : null;
    case 'focusedRivals':
      return isWholeWithin(ahead, 0, limits.rivals) && isWholeWithin(behind, 0, limits.rivals)
        ? ahead + behind + 1
        : null;
    default:
      return null;
  }
}
