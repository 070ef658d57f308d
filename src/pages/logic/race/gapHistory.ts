// How the gap between two cars has changed from lap to lap.
import type { StandingsCar } from '#common/domain/live/payloads.ts';

export interface GapHistory {
  /** By car index, the oldest lap first. */
  samples: Map<number, { lap: number; gapToLeaderSec: number }[]>;
  /** The laps that each car had completed when it was last seen. */
  lastLap: Map<number, number>;
  keepLaps: number;
}

export interface GapPoint {
  lap: number;
  gapSec: number;
}

export function createGapHistory(keepLaps = 12): GapHistory {
  return { samples: new Map(), lastLap: new Map(), keepLaps: Math.max(2, Math.floor(keepLaps)) };
}

export function clearGapHistory({ samples, lastLap }: GapHistory): void {
  samples.clear();
  lastLap.clear();
}

/** Notes the gap of every car that has just completed a lap; the same cars again change nothing. */
export function feedGapHistory(
  { samples, lastLap, keepLaps }: GapHistory,
  cars: readonly Pick<StandingsCar, 'carIdx' | 'lapsCompleted' | 'gapToLeaderSec'>[],
): boolean {
  let changed = false;
  for (const { carIdx, lapsCompleted: lap, gapToLeaderSec } of cars) {
    if (!Number.isFinite(lap) || lap < 0) continue;
    const previous = lastLap.get(carIdx);
    lastLap.set(carIdx, lap);
    if (previous === undefined || previous === lap) continue;
    if (lap < previous) {
      samples.delete(carIdx);
      changed = true;
      continue;
    }
    if (gapToLeaderSec === null || !Number.isFinite(gapToLeaderSec)) continue;
    const laps = samples.get(carIdx) ?? [];
    samples.set(carIdx, [...laps, { lap, gapToLeaderSec }].slice(-keepLaps));
    changed = true;
  }
  return changed;
}

/** How far B was behind A on the last laps that both have completed; `maxPoints` 0 = on all of them. */
export function pairGapSeries(
  { samples }: GapHistory,
  carA: number,
  carB: number,
  maxPoints = 6,
): GapPoint[] {
  if (carA === carB) return [];
  const gapsOfA = new Map(samples.get(carA)?.map(({ lap, gapToLeaderSec }) => [lap, gapToLeaderSec]));
  const points = (samples.get(carB) ?? []).flatMap(({ lap, gapToLeaderSec }) => {
    const gapOfA = gapsOfA.get(lap);
    return gapOfA === undefined ? [] : [{ lap, gapSec: gapToLeaderSec - gapOfA }];
  });
  return maxPoints > 0 ? points.slice(-maxPoints) : points;
}

/** Seconds a lap: above 0 the gap grows. Null for fewer than two laps. */
export function gapTrend(points: readonly GapPoint[]): number | null {
  const mean = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
  const meanLap = mean(points.map(({ lap }) => lap));
  const meanGap = mean(points.map(({ gapSec }) => gapSec));
  let covariance = 0;
  let variance = 0;
  for (const { lap, gapSec } of points) {
    covariance += (lap - meanLap) * (gapSec - meanGap);
    variance += (lap - meanLap) ** 2;
  }
  return variance > 0 ? covariance / variance : null;
}
