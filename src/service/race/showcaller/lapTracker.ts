// Follows every car round the lap: which part of a run it is on, and when it crosses the line and the sector lines.
import type { QualLapPhase } from '#common/domain/enums.ts';
import { mayBeFirstLap, sectorAt } from '#common/race/sectorTiming.ts';
import { MIN_LAP_SEC } from '../steppers/constants.ts';
import type { CarSample } from './carSample.ts';
import {
  BACKWARD_TOLERANCE,
  GONE_SEC,
  LEAST_JUMP,
  MID_LAP,
  SAMPLE_GAP_SEC,
  TOP_LAPS_PER_SEC,
} from './constants.ts';

/** One entry a sector; null where the time is not known. */
export type Splits = (number | null)[];

interface Sample {
  pct: number;
  t: number;
  laps: number | null;
}

export interface TrackedCar {
  carIdx: number;
  phase: QualLapPhase;
  last: Sample | null;
  lastPit: boolean;
  sector: number;
  /** Session time; null when the start was not seen. */
  lapStart: number | null;
  /** Session time at which the car entered each sector. */
  crossings: Splits;
  splits: Splits;
  goneSince: number | null;
  /** The completed laps as they were in the middle of this lap. */
  midLapLaps: number | null;
}

export interface LapTracker {
  /** 0 while the sector lines are not known. */
  sectors: number;
  cars: Map<number, TrackedCar>;
}

export type TrackerEvent =
  | { kind: 'phase'; carIdx: number; from: QualLapPhase; to: QualLapPhase }
  /** `elapsed`: since the start of the lap. */
  | { kind: 'split'; carIdx: number; sector: number; time: number | null; elapsed: number | null }
  | { kind: 'lap'; carIdx: number; lapTime: number; splits: Splits; lapStart: number };

export interface TrackerInput {
  t: number;
  sectorStartPct: readonly number[];
  /** On the grid or behind the pace car: nobody is timed yet. */
  isFormation: boolean;
  /** Whoever crosses the line now has finished. */
  chequered: boolean;
  /** Laps that each car may drive in this session. */
  lapAllowance: number | null;
  cars: readonly CarSample[];
}

export function createLapTracker(): LapTracker {
  return { sectors: 0, cars: new Map() };
}

/** Changes the tracker; answers what happened in this frame, car by car. */
export function stepLapTracker(tracker: LapTracker, input: TrackerInput): TrackerEvent[] {
  const events: TrackerEvent[] = [];
  const sectors = input.sectorStartPct.length;
  if (sectors !== tracker.sectors) {
    tracker.sectors = sectors;
    for (const car of tracker.cars.values()) {
      restartLap(car, sectors, null);
      if (car.phase === 'hot') enter(car, 'aborted', events);
    }
  }
  for (const sample of input.cars) {
    let car = tracker.cars.get(sample.carIdx);
    if (!car) {
      car = newCar(sample.carIdx, sectors);
      tracker.cars.set(sample.carIdx, car);
    }
    follow(car, sample, input, events);
    if (input.isFormation) dropFormationLap(car, input.t, events);
  }
  return events;
}

function dropFormationLap(car: TrackedCar, t: number, events: TrackerEvent[]): void {
  if (car.phase !== 'hot' || mayBeFirstLap(car.lapStart, t)) return;
  const { sector } = car;
  restartLap(car, car.splits.length, null);
  car.sector = sector;
  enter(car, 'unknown', events);
}

function newCar(carIdx: number, sectors: number): TrackedCar {
  const car: TrackedCar = {
    carIdx,
    phase: 'unknown',
    last: null,
    lastPit: false,
    sector: 0,
    lapStart: null,
    crossings: [],
    splits: [],
    goneSince: null,
    midLapLaps: null,
  };
  restartLap(car, sectors, null);
  return car;
}

function follow(car: TrackedCar, given: CarSample, input: TrackerInput, events: TrackerEvent[]): void {
  const { t, sectorStartPct } = input;
  const { pct, laps } = given;
  const sectors = sectorStartPct.length;
  const isHere = given.inWorld && pct >= 0 && pct < 1;
  if (!isHere) car.goneSince ??= t;
  if (car.goneSince !== null && t - car.goneSince > GONE_SEC && car.last) {
    // Nothing is timed across a long absence.
    car.last = null;
    restartLap(car, sectors, null);
    if (car.phase !== 'pit') enter(car, 'unknown', events);
  }
  if (!isHere) return;
  car.goneSince = null;
  if (car.last && t <= car.last.t) return;

  const sample = { pct, t, laps };
  const sector = sectorAt(pct, sectorStartPct);
  const beginLap = (phase: QualLapPhase) => {
    restartLap(car, sectors, null);
    car.sector = sector;
    enter(car, phase, events);
  };
  if (given.onPitRoad) {
    car.last = sample;
    car.lastPit = true;
    car.sector = sector;
    if (car.phase !== 'pit') beginLap('pit');
    return;
  }
  if (car.lastPit) {
    car.last = sample;
    car.lastPit = false;
    beginLap('out');
    return;
  }
  if (car.last) {
    drive(car, car.last, sample, given, input, events);
  } else {
    car.last = sample;
    car.sector = sector;
    if (!given.approachingPits && car.phase !== 'out' && car.phase !== 'in') enter(car, 'unknown', events);
  }
  if (given.approachingPits && car.phase !== 'in') beginLap('in');
  if (laps !== null && pct > MID_LAP.from && pct < MID_LAP.to) car.midLapLaps = laps;
}

/** The way from the last sample to this one, with every line on it. */
function drive(
  car: TrackedCar,
  from: Sample,
  to: Sample,
  { approachingPits, refLap }: CarSample,
  { sectorStartPct, chequered, lapAllowance }: TrackerInput,
  events: TrackerEvent[],
): void {
  const sectors = sectorStartPct.length;
  const sec = to.t - from.t;
  const overLine = from.pct > 0.7 && to.pct < 0.3;
  const backOverLine = from.pct < 0.3 && to.pct > 0.7 && 1 - to.pct + from.pct <= BACKWARD_TOLERANCE;
  const way = to.pct - from.pct + (overLine ? 1 : 0) - (backOverLine ? 1 : 0);

  const lose = (phase: QualLapPhase) => {
    car.last = to;
    restartLap(car, sectors, null);
    car.sector = sectorAt(to.pct, sectorStartPct);
    enter(car, phase, events);
  };
  if (way < -BACKWARD_TOLERANCE || way > Math.max(LEAST_JUMP, sec * TOP_LAPS_PER_SEC)) {
    lose(car.phase === 'hot' ? 'aborted' : car.phase);
    return;
  }
  const isSeen = sec <= SAMPLE_GAP_SEC;
  if (!isSeen && mayHaveLapped(from, to, overLine, refLap)) {
    lose('unknown');
    return;
  }
  if (way <= 0) {
    car.last = { ...to, pct: from.pct };
    return;
  }
  car.last = to;
  const timeAt = (pct: number) => {
    const there = pct >= from.pct ? pct - from.pct : 1 - from.pct + pct;
    return isSeen ? from.t + (there / way) * sec : null;
  };
  const crossSectors = (after: number, upTo: number) => {
    for (let sector = car.sector + 1; sector < sectors; sector++) {
      const start = sectorStartPct[sector] ?? 1;
      if (start > after && start <= upTo) crossSector(car, sector, timeAt(start), events);
    }
  };
  crossSectors(from.pct, overLine ? 1 : to.pct);
  if (!overLine) return;
  const lapsUsed = car.midLapLaps !== null && lapAllowance !== null && car.midLapLaps + 1 >= lapAllowance;
  crossLine(car, sectors, timeAt(1), chequered || approachingPits || lapsUsed, events);
  crossSectors(0, to.pct);
}

/** Whether the car may have been round once without being seen. */
function mayHaveLapped(from: Sample, to: Sample, overLine: boolean, refLap: number | null): boolean {
  const counted = from.laps !== null && to.laps !== null ? to.laps - from.laps : 0;
  return counted > (overLine ? 1 : 0) || to.t - from.t > (refLap ?? MIN_LAP_SEC) / 2;
}

function crossSector(car: TrackedCar, sector: number, at: number | null, events: TrackerEvent[]): void {
  endSector(car, sector - 1, at, events);
  car.crossings[sector] = at;
  car.sector = sector;
}

function crossLine(
  car: TrackedCar,
  sectors: number,
  at: number | null,
  isLast: boolean,
  events: TrackerEvent[],
): void {
  const { carIdx, lapStart } = car;
  if (sectors >= 2) endSector(car, sectors - 1, at, events);
  const lapTime = between(lapStart, at);
  if (car.phase === 'hot') {
    if (lapTime !== null && lapStart !== null) {
      const splits = sectors >= 2 ? car.splits : [lapTime];
      events.push({ kind: 'lap', carIdx, lapTime, splits, lapStart });
    } else {
      // A lap without a time ends too: the next one must not take over its sectors.
      enter(car, 'unknown', events);
    }
  }
  restartLap(car, sectors, at);
  enter(car, isLast ? 'in' : 'hot', events);
}

function endSector(car: TrackedCar, sector: number, at: number | null, events: TrackerEvent[]): void {
  const { carIdx, phase, lapStart } = car;
  const time = between(car.crossings[sector] ?? null, at);
  car.splits[sector] = time;
  if (phase === 'hot') events.push({ kind: 'split', carIdx, sector, time, elapsed: between(lapStart, at) });
}

/** New lists: events and halts keep those of the lap before. */
function restartLap(car: TrackedCar, sectors: number, at: number | null): void {
  const unknown = (): Splits => new Array(Math.max(1, sectors)).fill(null);
  car.lapStart = at;
  car.sector = 0;
  car.splits = unknown();
  car.crossings = unknown();
  car.crossings[0] = at;
}

function enter(car: TrackedCar, phase: QualLapPhase, events: TrackerEvent[]): void {
  if (car.phase === phase) return;
  events.push({ kind: 'phase', carIdx: car.carIdx, from: car.phase, to: phase });
  car.phase = phase;
}

function between(from: number | null, to: number | null): number | null {
  return from === null || to === null ? null : to - from;
}
