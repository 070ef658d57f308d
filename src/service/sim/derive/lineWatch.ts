// Finds each car's line crossings, to a fraction of a tick, and its lap count at them.
import type { SimCar } from '#common/domain/live/simState.ts';
import { NEAR_LINE, RISE_CONFIRM_SEC, SAMPLE_GAP_SEC } from './constants.ts';

export interface Crossing {
  t: number;
  laps: number;
  /** How far beyond the line the car was, when the simulator showed it exactly on it. */
  short?: number;
  /** The lap was counted while a replay played or the simulator was away: when the car crossed isn't known. */
  isUnseen?: boolean;
  /** The results told when, by the time between the winner and the car. */
  isTimed?: boolean;
  /** When it became known, where that was later. */
  toldAt?: number;
}

interface LineSample {
  pct: number;
  t: number;
  /** Laps per second. */
  pace: number | null;
  /** The car was out of the world after this sample. */
  blinked: boolean;
}

interface LapCount {
  laps: number;
  /** Time and new value of a rise that no crossing has explained yet. */
  roseAt: number | null;
  roseTo: number | null;
  /** Nobody watched the car when it rose. */
  isUnseen?: boolean;
  /** Lap time that the simulator told before. */
  lapSec: number | null;
}

export interface LineWatch {
  samples: Map<number, LineSample>;
  lastInWorldAt: Map<number, number>;
  /** Completed laps seen in the middle of the lap, where the count is sure. */
  midLapLaps: Map<number, number>;
  /** A replay has played since the race began. */
  hasReplayed: boolean;
  lastLaps: Map<number, LapCount>;
  lastCross: Map<number, Crossing>;
}

interface LineInput {
  sessionTime: number;
  cars: readonly SimCar[];
  lineFolds?: ReadonlyMap<number, number> | undefined;
}

export function newLineWatch(): LineWatch {
  return {
    samples: new Map(),
    lastInWorldAt: new Map(),
    midLapLaps: new Map(),
    hasReplayed: false,
    lastLaps: new Map(),
    lastCross: new Map(),
  };
}

/** Changes the watch in place and answers the crossings of this tick. */
export function watchLine(watch: LineWatch, input: LineInput): Map<number, Crossing> {
  const crossings = new Map<number, Crossing>();
  for (const car of input.cars) {
    const crossing = watchCar(watch, car, input);
    if (!crossing) continue;
    crossings.set(car.carIdx, crossing);
    watch.lastCross.set(car.carIdx, crossing);
  }
  return crossings;
}

function watchCar(watch: LineWatch, car: SimCar, input: LineInput): Crossing | null {
  const { carIdx, lapDistPct: pct, lapsCompleted: laps } = car;
  const t = input.sessionTime;
  const inWorld = car.trackLoc !== 'not-in-world';
  const isOnLap = inWorld && pct >= 0 && pct < 1;
  if (inWorld) watch.lastInWorldAt.set(carIdx, t);
  // Whoever is seen again after a replay may be past the middle of the lap.
  const sure = watch.hasReplayed && !watch.midLapLaps.has(carIdx) ? NEAR_LINE : 0.3;
  if (isOnLap && pct > sure && pct < 1 - sure && laps >= 0) watch.midLapLaps.set(carIdx, laps);

  const isWatched =
    inWorld && t - (watch.samples.get(carIdx)?.t ?? Number.NEGATIVE_INFINITY) <= SAMPLE_GAP_SEC;
  const count = countLaps(watch, car, t, !isWatched);
  const crossing = isOnLap ? sampleCrossing(watch, car, input) : null;
  if (!isOnLap) {
    const sample = watch.samples.get(carIdx);
    if (inWorld) watch.samples.delete(carIdx);
    else if (sample) sample.blinked = true;
  }
  if (crossing) {
    if (count) clearRise(count);
    return crossing;
  }
  if (!count || count.roseAt === null || count.roseTo === null) return null;
  const risen = { t: count.roseAt, laps: count.roseTo };
  const crossedAt = count.isUnseen ? timeOfLap(watch.lastCross.get(carIdx), count, car) : null;
  if (crossedAt === null && t - count.roseAt < RISE_CONFIRM_SEC) return null;
  const { isUnseen } = count;
  clearRise(count);
  if (crossedAt !== null) return { ...risen, t: crossedAt, toldAt: t };
  return isUnseen ? { ...risen, isUnseen } : risen;
}

/** When a car crossed that nobody watched: one lap time after it was seen to cross before. Null when that isn't known. */
function timeOfLap(before: Crossing | undefined, count: LapCount, { lastLapTimeSec }: SimCar): number | null {
  const { roseAt, roseTo, lapSec } = count;
  // The time of a new lap can come later than its number.
  const isNew = lastLapTimeSec !== null && lastLapTimeSec > 0 && lastLapTimeSec !== lapSec;
  if (!isNew || !before || isTimeless(before) || before.laps + 1 !== roseTo) return null;
  const crossedAt = before.t + lastLapTimeSec;
  return crossedAt <= (roseAt ?? crossedAt) ? crossedAt : null;
}

function countLaps(
  watch: LineWatch,
  { carIdx, lapsCompleted: laps, lastLapTimeSec }: SimCar,
  t: number,
  isUnseen: boolean,
): LapCount | undefined {
  const count = watch.lastLaps.get(carIdx);
  if (!(laps >= 0)) return count;
  if (!count) {
    watch.lastLaps.set(carIdx, { laps, roseAt: null, roseTo: null, lapSec: lastLapTimeSec });
    return undefined;
  }
  if (laps > count.laps) {
    // The count often rises a moment after the car was seen to cross.
    const crossedAt = watch.lastCross.get(carIdx)?.t ?? Number.NEGATIVE_INFINITY;
    if (t - crossedAt > RISE_CONFIRM_SEC) {
      count.roseAt = t;
      count.roseTo = laps;
      count.isUnseen = isUnseen;
    }
  }
  if (laps === count.laps && count.roseAt === null) count.lapSec = lastLapTimeSec;
  count.laps = laps;
  return count;
}

function clearRise(count: LapCount): void {
  count.roseAt = null;
  count.roseTo = null;
}

function sampleCrossing(watch: LineWatch, car: SimCar, input: LineInput): Crossing | null {
  const { carIdx, lapDistPct: pct } = car;
  const t = input.sessionTime;
  const last = watch.samples.get(carIdx);
  if (!last) {
    watch.samples.set(carIdx, { pct, t, pace: null, blinked: false });
    return null;
  }
  const gap = t - last.t;
  let pace = gap === 0 ? last.pace : null;
  let crossing: Crossing | null = null;
  if (gap > 0 && gap <= SAMPLE_GAP_SEC) {
    const isWrap = last.pct > 0.7 && pct < 0.3;
    const distance = isWrap ? 1 - last.pct + pct : pct - last.pct;
    const isPlausible = distance >= 0 && distance <= Math.max(0.02, gap / 8);
    if (isPlausible && (!last.blinked || isSamePace(distance / gap, last.pace))) {
      pace = distance / gap;
      if (isWrap) {
        // Right at the line the count may still be that of the lap before.
        const laps = Math.max(0, car.lapsCompleted, (watch.midLapLaps.get(carIdx) ?? -1) + 1);
        const fold = pct === 0 ? input.lineFolds?.get(carIdx) : undefined;
        const crossedAt = last.t + ((1 - last.pct) / distance) * gap;
        crossing = fold === undefined ? { t: crossedAt, laps } : { t, laps, short: fold };
      }
    }
  }
  last.pct = pct;
  last.t = t;
  last.pace = pace;
  last.blinked = false;
  return crossing;
}

/** A car that was out of the world may have been moved: it must go on at about the pace it had. */
function isSamePace(pace: number, before: number | null): boolean {
  return before === null || (pace >= before / 2 && pace <= before * 2);
}

/** Nobody saw when it was, and the results don't tell. */
export function isTimeless({ isUnseen = false, isTimed = false }: Crossing): boolean {
  return isUnseen && !isTimed;
}

/** The earlier crossing first; at the same time the one further beyond the line. */
export function compareCrossings(a: Crossing, b: Crossing): number {
  return a.t - b.t || (b.short ?? 0) - (a.short ?? 0);
}
