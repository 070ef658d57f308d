import type { StandingsCar } from '../domain/live/payloads.ts';
import { scaledSeconds } from '../lib/seconds.ts';
import { fastestCarsOfClasses } from './carTables.ts';

/** A new best lap of a class. */
export interface FastestLapEvent
  extends Pick<
    StandingsCar,
    'classId' | 'carIdx' | 'carNumber' | 'driverName' | 'className' | 'classColor' | 'team' | 'lap'
  > {
  /** Counts up from 1. */
  id: number;
  timeSec: number;
  /** The best lap that it beat. */
  prevSec: number;
  sessionTime: number;
  /** Wall clock, ms. */
  wallTime: number;
}

export interface FastestLapState {
  /** Class id → its best lap of now, which a car that leaves takes with it. */
  best: Map<number, number>;
  /** Car index → its best lap when it was last there: a car that comes back brings an old one. */
  known: Map<number, number>;
  seq: number;
}

export function freshFastestLapState(): FastestLapState {
  return { best: new Map(), known: new Map(), seq: 0 };
}

export function stepFastestLap(
  state: FastestLapState,
  cars: readonly StandingsCar[],
  sessionTime: number,
  wallTime: number,
): FastestLapEvent[] {
  const events: FastestLapEvent[] = [];
  for (const [classId, car] of fastestCarsOfClasses(cars)) {
    if (!car?.bestLapTimeSec) continue;
    const { carIdx, carNumber, driverName, className, classColor, team, bestLapTimeSec: timeSec } = car;
    const prevSec = state.best.get(classId);
    state.best.set(classId, timeSec);
    if (prevSec === undefined || scaledSeconds(timeSec, 4) >= scaledSeconds(prevSec, 4)) continue;
    if (state.known.get(carIdx) === timeSec) continue;
    // The car is on the next one by now.
    const lap = car.bestLapNum ?? car.lapsCompleted;
    const who = { classId, carIdx, carNumber, driverName, className, classColor, team, lap };
    events.push({ id: ++state.seq, ...who, timeSec, prevSec, sessionTime, wallTime });
  }
  for (const { carIdx, bestLapTimeSec } of cars) if (bestLapTimeSec) state.known.set(carIdx, bestLapTimeSec);
  return events;
}
