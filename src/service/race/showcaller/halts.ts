// Cars that end a hot lap on the track: stopped, or given up and put back into their stall.
import type { HaltRecord, LapSectorState } from '#common/domain/live/raceRecords.ts';
import type { CarSample } from './carSample.ts';
import {
  CLOCK_TOLERANCE_SEC,
  MOVED,
  SLOWEST_CORNER,
  STANDSTILL_SEC,
  STOP_HOLD_SEC,
  VANISHED_SEC,
} from './constants.ts';
import type { LapTracker, Splits, TrackerEvent } from './lapTracker.ts';
import type { TimingModel } from './timingModel.ts';

interface Watch {
  key: string;
  classId: number;
  /** Of the hot lap that is watched. */
  lapStart: number | null;
  /** Where the car was last seen moving; null off the track. */
  anchor: number | null;
  movedAt: number;
  lastOnTrack: boolean;
  goneAt: number | null;
  /** The car was on the track when it vanished. */
  towable: boolean;
  sector: number;
  splits: Splits;
  states: LapSectorState[];
  held: { halt: HaltRecord; since: number; until: number } | null;
  /** It was shown as stopped, and that is over. */
  released: boolean;
}

/** By car index. */
export type Halts = Map<number, Watch>;

export interface HaltsInput {
  t: number;
  holdSec: number;
  cars: readonly CarSample[];
  /** Cars that take part; null: all. */
  rostered: ReadonlySet<number> | null;
  tracker: LapTracker;
  events: readonly TrackerEvent[];
  model: TimingModel;
  sectorStartPct: readonly number[];
  /** Else a car that stands still may be in its stall. */
  tellsPits: boolean;
  /** The best time of a sector that is known for the class. */
  reference(classId: number, sector: number): number | null;
}

/** Changes the watches, and the model's sequence number with each new halt. */
export function stepHalts(halts: Halts, input: HaltsInput): void {
  const { t, cars, tracker, model } = input;
  const starting = new Set(
    input.events
      .filter((event) => event.kind === 'lap' || (event.kind === 'phase' && event.to === 'hot'))
      .map((event) => event.carIdx),
  );
  for (const car of cars) {
    const { carIdx, key, classId } = car;
    const tracked = tracker.cars.get(carIdx);
    if (tracked?.phase !== 'hot') continue;
    const { lapStart, sector, splits } = tracked;
    const watch = halts.get(carIdx);
    if (watch?.key === key && watch.lapStart === lapStart && !starting.has(carIdx)) continue;
    halts.set(carIdx, {
      key,
      classId,
      lapStart,
      sector,
      splits,
      anchor: placeOnTrack(car),
      movedAt: t,
      lastOnTrack: car.onTrack,
      goneAt: car.inWorld ? null : t,
      towable: false,
      states: model.live.get(carIdx)?.states ?? splits.map(() => 'unset'),
      held: null,
      released: false,
    });
  }
  const byIdx = new Map(cars.map((car) => [car.carIdx, car]));
  for (const [carIdx, watch] of halts) {
    const car = byIdx.get(carIdx);
    const isSameDriver = !car || car.key === watch.key;
    if (!isSameDriver || !stepWatch(watch, carIdx, car, input)) halts.delete(carIdx);
  }
}

/** False once there is nothing more to tell of the lap. */
function stepWatch(watch: Watch, carIdx: number, car: CarSample | undefined, input: HaltsInput): boolean {
  const { t, holdSec, tracker, model } = input;
  const tracked = tracker.cars.get(carIdx);
  const live = model.live.get(carIdx);
  const isRunning = tracked?.phase === 'hot' && tracked.lapStart === watch.lapStart && !live?.aborted;
  if (isRunning && !watch.held) {
    watch.sector = tracked.sector;
    watch.splits = tracked.splits;
    watch.states = live?.states ?? watch.states;
  }
  const isEligible = input.rostered?.has(carIdx) ?? true;
  const seen = car?.inWorld ? followCar(watch, car, t, isEligible) : missCar(watch, t, isEligible);

  if (watch.released) return isRunning;
  if (watch.held?.halt.kind === 'towed') return t < watch.held.until - CLOCK_TOLERANCE_SEC;
  if (seen === 'towed') {
    raise(watch, 'towed', model, t, t + holdSec);
    return true;
  }
  if (watch.held) {
    if (seen !== 'moved' && t - watch.held.since < STOP_HOLD_SEC - CLOCK_TOLERANCE_SEC) return true;
    watch.held = null;
    watch.released = true;
    return isRunning;
  }
  if (isRunning && hasStopped(watch, input)) {
    if (input.tellsPits) raise(watch, 'stopped', model, t, Infinity);
    else watch.released = true;
  }
  return isRunning;
}

function followCar(watch: Watch, car: CarSample, t: number, isEligible: boolean): 'towed' | 'moved' | null {
  const place = placeOnTrack(car);
  const isBack = watch.goneAt !== null;
  const isTowed = isBack && watch.towable && car.inPitStall && isEligible;
  watch.lastOnTrack = car.onTrack;
  if (isBack) {
    watch.goneAt = null;
    watch.towable = false;
    watch.anchor = place;
    return isTowed ? 'towed' : null;
  }
  if (place === null) return null;
  watch.anchor ??= place;
  const way = Math.abs(place - watch.anchor);
  if (Math.min(way, 1 - way) <= MOVED) return null;
  watch.anchor = place;
  watch.movedAt = t;
  return 'moved';
}

function missCar(watch: Watch, t: number, isEligible: boolean): null {
  if (watch.goneAt === null) {
    watch.goneAt = t;
    watch.towable = watch.lastOnTrack;
  }
  watch.towable &&= isEligible;
  return null;
}

function hasStopped(watch: Watch, { t, sectorStartPct, reference }: HaltsInput): boolean {
  if (watch.goneAt !== null) return watch.towable && t - watch.goneAt >= VANISHED_SEC;
  if (!watch.lastOnTrack) return false;
  const { sector, classId } = watch;
  const length = (sectorStartPct[sector + 1] ?? 1) - (sectorStartPct[sector] ?? 0);
  const normalSec = ((reference(classId, sector) ?? 0) * MOVED) / length;
  return t - watch.movedAt >= Math.max(STANDSTILL_SEC, SLOWEST_CORNER * normalSec);
}

/** A tow after a stop tells of the place where the car had stopped. */
function raise(watch: Watch, kind: HaltRecord['kind'], model: TimingModel, t: number, until: number): void {
  const { lapStart, movedAt, sector, splits, states } = watch;
  model.seq += 1;
  const halt = watch.held?.halt ?? {
    sector,
    elapsed: lapStart === null ? null : Math.max(0, movedAt - lapStart),
    splits: [...splits],
    states: [...states],
  };
  watch.held = { halt: { ...halt, seq: model.seq, kind }, since: t, until };
}

function placeOnTrack({ onTrack, pct }: CarSample): number | null {
  return onTrack && pct >= 0 && pct < 1 ? pct : null;
}
