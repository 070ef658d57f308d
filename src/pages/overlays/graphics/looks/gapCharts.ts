// Where the gaps of the last laps stand in the drawings of a battle.
import type { GapPoint } from '../../../logic/race/gapHistory.ts';

type Gaps = readonly GapPoint[];
export type ChartPoint = readonly [x: number, y: number];

export const SPARK = { width: 300, height: 22, base: 21 } as const;
const SPARK_RISE = 18;
const LEAST_SCALE_SEC = 0.1;

/** The largest gap touches the top, none at all lies on the base line. */
export function sparkPoints(gaps: Gaps): ChartPoint[] {
  const values = gaps.map(({ gapSec }) => Math.abs(gapSec));
  const scale = Math.max(LEAST_SCALE_SEC, ...values);
  return values.map((value, index) => [
    (index / Math.max(1, values.length - 1)) * SPARK.width,
    SPARK.base - (value / scale) * SPARK_RISE,
  ]);
}

export const CHART_LAPS = 6;
const SLOT = { first: 40, step: 156 } as const;
const CHART = { base: 65, rise: 30, riseSec: 1.5, mostSec: 2.5 } as const;

/** Six laps wide; fewer laps stand at the right. A gap of 1.5 s is 30 high, and more than 2.5 s no higher. */
export function gapChartPoints(gaps: Gaps): (GapPoint & { x: number; y: number })[] {
  const shown = gaps.slice(-CHART_LAPS);
  return shown.map((gap, index) => {
    const sec = Math.min(CHART.mostSec, Math.max(0, gap.gapSec));
    return {
      ...gap,
      x: SLOT.first + (CHART_LAPS - shown.length + index) * SLOT.step,
      y: CHART.base - (sec / CHART.riseSec) * CHART.rise,
    };
  });
}

/**
 * Seconds that the chaser wins in a lap, over the last two; null without two laps to compare, and where he was ahead at the
 * line and has fallen back since.
 */
export function closingRate(gaps: Gaps): number | null {
  const newest = gaps.at(-1);
  const older = gaps.at(-3) ?? gaps.at(-2);
  if (!newest || !older || newest.lap <= older.lap || newest.gapSec < 0) return null;
  return (older.gapSec - newest.gapSec) / (newest.lap - older.lap);
}
