// Keeps when each car completed each of the last laps, so that places at the line don't depend on the frame rate.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { isLapFraction, lapStep } from '#common/race/lapStep.ts';
import { COUNT_LAG_SEC, LEDGER_LAPS } from './constants.ts';

interface Crossing {
  carIdx: number;
  classId: number;
  /** Session time; of a crossing that no frame shows, the latest possible. */
  t: number;
  /** The earliest possible time. */
  lo: number;
  seq: number;
}

type NewCrossing = Omit<Crossing, 'seq'> & { lap: number; position: number };

export interface CrossingLedger {
  /** Where each car was last seen on the lap. */
  samples: Map<number, { pct: number; t: number }>;
  /** Each car's completed laps when last seen. */
  done: Map<number, { laps: number; t: number }>;
  lastEntered: Map<number, number>;
  /** By lap. */
  crossings: Map<number, Crossing[]>;
  /** Laps below it are forgotten. */
  floor: number;
  seq: number;
}

export interface LinePlaces {
  pos: number | null;
  cls: number | null;
}

export function createCrossingLedger(): CrossingLedger {
  return {
    samples: new Map(),
    done: new Map(),
    lastEntered: new Map(),
    crossings: new Map(),
    floor: 0,
    seq: 0,
  };
}

/** A car's place at the end of a lap is no longer what it was. */
export interface Displaced {
  carIdx: number;
  lap: number;
}

/**
 * Changes the ledger. `hasGap`: crossings may lie anywhere since the frame before. Gives the cars that were entered
 * before, but crossed the line after a car whose lap count rose only now.
 */
export function enterCrossings(
  ledger: CrossingLedger,
  cars: readonly SimCar[],
  now: number,
  hasGap: boolean,
): Displaced[] {
  const found: NewCrossing[] = [];
  for (const car of cars) {
    const done = ledger.done.get(car.carIdx);
    if (isPlaced(car.position)) {
      if (done?.laps === car.lapsCompleted) done.t = now;
      else found.push(...findCrossings(ledger, car, done, now, hasGap));
    }
    noteSample(ledger, car, now);
  }
  found.sort((a, b) => a.t - b.t || a.position - b.position || a.carIdx - b.carIdx || a.lap - b.lap);
  return found.flatMap((crossing) => enter(ledger, crossing));
}

function noteSample({ samples }: CrossingLedger, { carIdx, lapDistPct: pct }: SimCar, t: number): void {
  const sample = samples.get(carIdx);
  if (!isLapFraction(pct)) {
    samples.delete(carIdx);
  } else if (sample) {
    sample.pct = pct;
    sample.t = t;
  } else {
    samples.set(carIdx, { pct, t });
  }
}

/** `before`: the completed laps when the car was last seen. */
function findCrossings(
  ledger: CrossingLedger,
  car: SimCar,
  before: { laps: number; t: number } | undefined,
  now: number,
  hasGap: boolean,
): NewCrossing[] {
  const { carIdx, classId, position, lapsCompleted: laps } = car;
  ledger.done.set(carIdx, { laps, t: now });
  const crossing = { carIdx, classId, position };
  if (!before) return laps > 0 ? [{ ...crossing, lap: laps, t: now, lo: Number.NEGATIVE_INFINITY }] : [];
  if (laps === before.laps + 1 && !hasGap) {
    const t = crossingTime(ledger, car, now);
    return [{ ...crossing, lap: laps, t, lo: t }];
  }
  const missed: NewCrossing[] = [];
  for (let lap = Math.max(before.laps, laps - LEDGER_LAPS) + 1; lap <= laps; lap++)
    missed.push({ ...crossing, lap, t: now, lo: before.t });
  return missed;
}

/** From the pace between two frames. The lap count may rise a little before or after the crossing. */
function crossingTime(ledger: CrossingLedger, { carIdx, lapDistPct }: SimCar, now: number): number {
  const last = ledger.samples.get(carIdx);
  const step = last && isLapFraction(lapDistPct) ? lapStep(last.pct, lapDistPct, now - last.t) : null;
  if (!last || !step) return now;
  const beyondLine = lapDistPct > 0.5 ? lapDistPct - 1 : lapDistPct;
  const sinceSec = (beyondLine / step) * (now - last.t);
  return now - Math.max(-COUNT_LAG_SEC, Math.min(COUNT_LAG_SEC, sinceSec));
}

function enter(ledger: CrossingLedger, { lap, carIdx, classId, t, lo }: NewCrossing): Displaced[] {
  if (lap < ledger.floor || lap <= (ledger.lastEntered.get(carIdx) ?? 0)) return [];
  const list = ledger.crossings.get(lap) ?? [];
  const later = list.filter((other) => other.t > t);
  list.push({ carIdx, classId, t, lo, seq: ledger.seq++ });
  ledger.crossings.set(lap, list);
  ledger.lastEntered.set(carIdx, lap);
  if (lap - LEDGER_LAPS > ledger.floor) {
    ledger.floor = lap - LEDGER_LAPS;
    for (const old of ledger.crossings.keys()) if (old < ledger.floor) ledger.crossings.delete(old);
  }
  return later.map((other) => ({ carIdx: other.carIdx, lap }));
}

/**
 * The car's places at the end of the lap; null when its crossing isn't known. `strict`: also null when another car may
 * have crossed before or after it.
 */
export function placesAtLine(
  ledger: CrossingLedger,
  lap: number,
  carIdx: number,
  strict = false,
): LinePlaces | null {
  const list = ledger.crossings.get(lap) ?? [];
  const own = list.find((crossing) => crossing.carIdx === carIdx);
  if (!own) return null;
  const inClass = list.filter((crossing) => crossing.classId === own.classId);
  return { pos: placeAmong(list, own, strict), cls: placeAmong(inClass, own, strict) };
}

function placeAmong(list: readonly Crossing[], own: Crossing, strict: boolean): number | null {
  const isOpen = (other: Crossing) => other !== own && other.t > own.lo && other.lo < own.t;
  if (strict && list.some(isOpen)) return null;
  return 1 + list.filter((other) => other.t < own.t || (other.t === own.t && other.seq < own.seq)).length;
}
