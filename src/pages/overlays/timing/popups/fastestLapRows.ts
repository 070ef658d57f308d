import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';

export interface FastestLapRow
  extends Pick<StandingsCar, 'carIdx' | 'custId' | 'carNumber' | 'driverName' | 'team' | 'classColor'> {
  bestSec: number;
  /** The lap on which it was driven. */
  lap: number | null;
}

/** Lap times that differ by less are one lap. */
export const SAME_LAP_SEC = 0.0005;

/** The best lap of each car in this session, the fastest first. A lap counts for the driver who drove it. */
export function fastestLapRows(
  cars: readonly StandingsCar[],
  driverBests: readonly DriverBest[],
  limit: number,
): FastestLapRow[] {
  const bestsOf = Map.groupBy(driverBests, (best) => best.carIdx);
  return cars
    .flatMap((car) => rowOf(car, bestsOf.get(car.carIdx) ?? []) ?? [])
    .sort((a, b) => a.bestSec - b.bestSec || (a.lap ?? Infinity) - (b.lap ?? Infinity) || a.carIdx - b.carIdx)
    .slice(0, Math.max(0, Math.floor(limit)));
}

function rowOf(car: StandingsCar, driverBests: readonly DriverBest[]): FastestLapRow | null {
  const ownSec = car.bestLapFromQual ? 0 : (car.bestLapTimeSec ?? 0);
  const times = driverBests.map(({ bestLapSec }) => bestLapSec).filter((sec) => sec > 0);
  const bestSec = ownSec > 0 ? ownSec : Math.min(...times);
  if (!Number.isFinite(bestSec)) return null;

  const driven = driverBests.find(({ bestLapSec }) => Math.abs(bestLapSec - bestSec) <= SAME_LAP_SEC);
  const { carIdx, custId, carNumber, driverName, team, classColor, bestLapNum } = car;
  const isOther = driven !== undefined && driven.driverName !== driverName;
  return {
    carIdx,
    custId: isOther ? 0 : custId,
    carNumber,
    driverName: isOther ? driven.driverName : driverName,
    team,
    classColor,
    bestSec,
    lap: driven && driven.atLap > 0 ? driven.atLap : bestLapNum,
  };
}
