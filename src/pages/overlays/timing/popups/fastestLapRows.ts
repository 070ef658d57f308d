/*
 * Builds the rows for the list of fastest laps: one for each car that has a best lap and isn't
 * disqualified, sorted by time and cut to the limit.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { drivenBestLap } from '#common/race/bestLapDriver.ts';
import { areAllLapsTold, lapTimeOrder } from '#common/race/laps.ts';

export interface FastestLapRow
  extends Pick<StandingsCar, 'carIdx' | 'custId' | 'carNumber' | 'driverName' | 'team' | 'classColor'> {
  bestSec: number;
  /** The lap on which it was driven. */
  lap: number | null;
}

/** The best lap of each car in this session, the fastest first. */
export function fastestLapRows(
  cars: readonly StandingsCar[],
  driverBests: readonly DriverBest[],
  limit: number,
): FastestLapRow[] {
  // One car whose laps aren't all told empties the whole list, since the fastest might be missing.
  if (!areAllLapsTold(cars)) return [];
  const inOrder = lapTimeOrder(cars);
  // The limit is rounded down and kept from going below zero: 2.9 gives two rows, 0.5 none.
  return cars
    .flatMap((car) => (car.carFlag === 'dsq' ? [] : (rowOf(car, driverBests) ?? [])))
    .sort((a, b) => inOrder({ ...a, sec: a.bestSec }, { ...b, sec: b.bestSec }))
    .slice(0, Math.max(0, Math.floor(limit)));
}

function rowOf(car: StandingsCar, driverBests: readonly DriverBest[]): FastestLapRow | null {
  const driven = drivenBestLap(car, driverBests);
  if (!driven) return null;
  const { carIdx, carNumber, team, classColor } = car;
  // `who` brings the driver of that lap, who may not be the one in the car now, so name and
  // customer number aren't taken from `car`.
  const { sec, ...who } = driven;
  return { carIdx, carNumber, team, classColor, ...who, bestSec: sec };
}
