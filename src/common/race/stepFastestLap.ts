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
  best: Map<number, { carIdx: number; timeSec: number }>;
  seq: number;
}

export function freshFastestLapState(): FastestLapState {
  return { best: new Map(), seq: 0 };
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
    const prevSec = state.best.get(classId)?.timeSec;
    state.best.set(classId, { carIdx, timeSec });
    if (prevSec === undefined || scaledSeconds(timeSec, 4) >= scaledSeconds(prevSec, 4)) continue;
    // The car is on the next one by now.
    const lap = car.bestLapNum ?? car.lapsCompleted;
    const who = { classId, carIdx, carNumber, driverName, className, classColor, team, lap };
    events.push({ id: ++state.seq, ...who, timeSec, prevSec, sessionTime, wallTime });
  }
  return events;
}
