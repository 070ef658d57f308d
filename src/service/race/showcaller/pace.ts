// How a running lap compares with the best laps of its class.
import type { OnPace } from '#common/domain/live/raceRecords.ts';
import { sectorAt } from '#common/race/sectorTiming.ts';
import type { CarSample } from './carSample.ts';
import { ABORT_FACTOR, ABORT_SLACK_SEC, SAME_TIME_SEC, UNEVEN_PACE } from './constants.ts';
import type { Splits } from './lapTracker.ts';
import type { BestLap, TimingModel } from './timingModel.ts';

/**
 * The place that the lap would hold at the end of the sector. A best lap that was not timed here is supposed to be spread
 * over the sectors as the fastest one that was; null while there is none.
 */
export function paceAt(
  sector: number,
  elapsed: number,
  key: string,
  classCars: readonly CarSample[],
  bestLap: TimingModel['bestLap'],
): OnPace | null {
  let pole: BestLap | null = null;
  let pos = 1;
  let improving = true;
  const share = shareOfLap(sector, classCars, bestLap);
  for (const car of classCars) {
    const best = bestLap.get(car.key);
    if (!best) continue;
    if (!pole || best.time < pole.time) pole = best;
    const there = best.cum?.[sector] ?? (share === null ? null : share * best.time);
    if (there === null) return null;
    if (car.key === key) improving = elapsed - there < -SAME_TIME_SEC;
    else if (there <= elapsed) pos += 1;
  }
  const behind = (lap: BestLap | null | undefined) => {
    const there = lap?.cum?.[sector] ?? null;
    return there === null ? null : elapsed - there;
  };
  return { pos, poleDelta: behind(pole), improving, pbDelta: behind(bestLap.get(key)) };
}

/** How much of a lap's time has passed at the end of the sector. */
function shareOfLap(
  sector: number,
  classCars: readonly CarSample[],
  bestLap: TimingModel['bestLap'],
): number | null {
  let fastest = Infinity;
  let share: number | null = null;
  for (const { key } of classCars) {
    const best = bestLap.get(key);
    const there = best?.cum?.[sector] ?? null;
    if (!best || there === null || best.time >= fastest) continue;
    fastest = best.time;
    share = there / best.time;
  }
  return share;
}

/** A driver's best lap in parts of the fastest one of his class. Infinite before his first lap: it may be any. */
export function slownessOf(
  bestLap: TimingModel['bestLap'],
  key: string,
  classCars: readonly CarSample[],
): number {
  const own = bestLap.get(key)?.time;
  if (own === undefined) return Number.POSITIVE_INFINITY;
  return own / Math.min(own, ...classCars.map((car) => bestLap.get(car.key)?.time ?? own));
}

/** Time into the lap at which a car that is still trying has got here at the latest; null when nobody can say. */
export function latestPushSec(
  { sectors, classBest, bestLap }: TimingModel,
  { classId, key, pct }: CarSample,
  classCars: readonly CarSample[],
  sectorStartPct: readonly number[],
): number | null {
  if (!(pct >= 0 && pct < 1)) return null;
  const own = bestLap.get(key)?.time;
  if (own === undefined) return null;
  const sector = sectorAt(pct, sectorStartPct);
  const upToHere = (splits: Splits | undefined) =>
    sectors < 2 ? [] : (splits?.slice(0, sector + 1) ?? []).filter((time) => time !== null);
  const ofClass = upToHere(classBest.get(classId));
  const isTimed = ofClass.length === sector + 1;
  const known = isTimed ? ofClass : upToHere(likeOthers(classBest, own));
  const slowness = isTimed ? slownessOf(bestLap, key, classCars) : 1;
  const current = known.at(-1);
  if (current !== undefined && known.length === sector + 1) {
    const start = sectorStartPct[sector] ?? 0;
    const length = (sectorStartPct[sector + 1] ?? 1) - start;
    const before = known.reduce((sum, time) => sum + time, -current);
    const even = before + (length > 0 ? (current * (pct - start)) / length : 0);
    return latest(even * slowness, current * slowness);
  }
  return latest(pct * own, own);
}

/** A lap of so many seconds as another class drives its own: all of them brake for the same corners. */
function likeOthers(classBest: TimingModel['classBest'], lapSec: number): Splits | undefined {
  for (const splits of classBest.values()) {
    const whole = splits.reduce<number>((sum, time) => sum + (time ?? Number.NaN), 0);
    if (whole > 0) return splits.map((time) => ((time ?? 0) * lapSec) / whole);
  }
  return undefined;
}

/** `evenSec` supposes an even speed over a stretch that takes `stretchSec`. */
function latest(evenSec: number, stretchSec: number): number {
  return ABORT_FACTOR * evenSec + ABORT_SLACK_SEC + UNEVEN_PACE * stretchSec;
}
