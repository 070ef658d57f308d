// How many laps a car is behind another one.
import { isPlaced } from '../domain/enums.ts';
import type { SimCar } from '../domain/live/simState.ts';
import { isNotRunning } from './raceStates.ts';

type RoadCar = Pick<SimCar, 'lapsCompleted' | 'lapDistPct' | 'trackLoc'>;

/** The cars that gaps are measured to. */
export interface LeaderContext<C = SimCar> {
  leader: C | null;
  /** Car index → the car ahead in its class. */
  classAhead: ReadonlyMap<number, C>;
  /** A usual lap of the car's class, seconds. */
  refLap: (car: C) => number | null;
}

export interface RowLapsDown {
  /** Behind the leader. */
  gapLapsDown: number;
  /** Behind the car ahead in class. */
  intLapsDown: number;
  notRunning: boolean;
}

/** Whole laps behind; null while one of the two isn't on the road. A car just behind on the road is not a lap down. */
export function lapsDownTo(leader: RoadCar, car: RoadCar): number | null {
  if (!hasLapData(leader) || !hasLapData(car)) return null;
  const rest = car.lapDistPct > leader.lapDistPct ? 1 : 0;
  return Math.max(0, leader.lapsCompleted - car.lapsCompleted - rest);
}

export function lapsDownBehind(reference: RoadCar, car: RoadCar): number {
  return lapsDownTo(reference, car) ?? 0;
}

export function buildLeaderContext(
  cars: readonly SimCar[],
  classRefLaps?: ReadonlyMap<number, number>,
): LeaderContext {
  const leader = cars.find((car) => car.position === 1) ?? null;
  const classAhead = new Map<number, SimCar>();
  const lastOfClass = new Map<number, SimCar>();
  const placed = cars.filter((car) => isPlaced(car.classPosition));
  for (const car of placed.sort((a, b) => a.classPosition - b.classPosition)) {
    const ahead = lastOfClass.get(car.classId);
    if (ahead) classAhead.set(car.carIdx, ahead);
    lastOfClass.set(car.classId, car);
  }
  return {
    leader,
    classAhead,
    refLap: (car) => classRefLaps?.get(car.classId) ?? leader?.bestLapTimeSec ?? null,
  };
}

/** The figures of a timing row. Outside races nobody is laps down. */
export function rowLapsDown(car: SimCar, context: LeaderContext, nonRace: boolean): RowLapsDown {
  if (nonRace) return { gapLapsDown: 0, intLapsDown: 0, notRunning: false };
  const { leader, classAhead } = context;
  const refLap = context.refLap(car);
  const behind = (other: SimCar | null | undefined, gapSec: number | null) =>
    (other && lapsDownTo(other, car)) ?? lapsInGap(gapSec, refLap);
  return {
    gapLapsDown: behind(leader, car.gapToLeaderSec),
    intLapsDown: behind(classAhead.get(car.carIdx), car.classIntervalSec ?? car.intervalSec),
    notRunning: isNotRunning(car, false),
  };
}

/** "+2L"; empty on the lead lap. */
export function lapsDownText(laps: number | null | undefined): string {
  return laps && laps >= 1 ? `+${laps}L` : '';
}

function hasLapData({ lapsCompleted, lapDistPct, trackLoc }: RoadCar): boolean {
  const known = (value: number) => Number.isFinite(value) && value >= 0;
  return known(lapsCompleted) && known(lapDistPct) && trackLoc !== 'not-in-world';
}

function lapsInGap(gapSec: number | null, refLapSec: number | null): number {
  return gapSec !== null && gapSec > 0 && refLapSec ? Math.floor(gapSec / refLapSec) : 0;
}
