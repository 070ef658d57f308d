// What the cards of a moment show: the newest stop, lap, sector, penalty or flag. Pages on air read it.
import type { CarFlag, PenaltyType, SimFlag } from '../domain/enums.ts';
import type { StandingsCar } from '../domain/live/payloads.ts';
import type { PenaltyRecord } from '../domain/live/raceRecords.ts';
import type { DriverBest } from '../domain/live/simState.ts';
import { SAME_LAP_SEC, withBestLapDriver } from './bestLapDriver.ts';
import { carByIdx, fastestCar, fastestCarsOfClasses } from './carTables.ts';
import type { FinalLapReading } from './finalLapReading.ts';
import { type FreePassPick, freePassPick, waveArounds } from './freePass.ts';

type Cars = readonly StandingsCar[];
type CarIdx = number | null | undefined;

/** A fastest lap or sector as pages log it. */
export type FastestEvent = Pick<
  StandingsCar,
  'classId' | 'carIdx' | 'className' | 'classColor' | 'carNumber' | 'driverName' | 'team'
> & { readonly timeSec: number };

export interface FastestLapRecord extends FastestEvent {
  /** 0 when the car has left. */
  readonly custId: number;
}

export interface PitStop {
  car: StandingsCar;
  laneSec: number | null;
  boxSec: number | null;
  stopCount: number;
  cycleDelta: number | null;
}

export interface ShownPenalty {
  /** The penalty's number; below 0 for a flag that race control gave no penalty for. */
  id: number;
  flag: CarFlag;
  custId: number;
  carNumber: string;
  driverName: string;
  team: string | null;
}

/** The flag that the banner shows; null for none. */
export function bannerFlag(
  flag: SimFlag | undefined,
  reading: FinalLapReading | null,
  localYellowFlags = true,
): Exclude<SimFlag, 'none'> | null {
  if (reading === 'cue') return 'white';
  if (flag === undefined || flag === 'none') return null;
  if (flag === 'yellow' && !localYellowFlags) return null;
  return flag === 'green' && reading === 'finishing' ? null : flag;
}

export function lastPitStop(cars: Cars, focusedIdx: CarIdx): PitStop | null {
  const car = carByIdx(cars, focusedIdx);
  if (!car || (car.lastPitLaneSec === null && car.lastPitBoxSec === null)) return null;
  return {
    car,
    laneSec: car.lastPitLaneSec,
    boxSec: car.lastPitBoxSec,
    stopCount: Math.max(1, car.pitStopCount),
    cycleDelta: car.pitCycleDelta,
  };
}

/**
 * The newest event, else the fastest car of the focused car's class; of all cars without a focused one. So too when that
 * lap no longer counts. With the driver of that lap, who may have left the car.
 */
export function fastestLapHolder(
  log: readonly FastestEvent[] | null | undefined,
  cars: Cars,
  focusedIdx: CarIdx,
  driverBests: readonly DriverBest[] = [],
): FastestLapRecord | null {
  const event = log?.[0];
  const now = carByIdx(cars, event?.carIdx);
  if (event && (!now || stillHasLap(now, event.timeSec))) {
    return {
      ...lapRecord(event, event.timeSec),
      custId: now?.driverName === event.driverName ? now.custId : 0,
    };
  }
  const focused = carByIdx(cars, focusedIdx);
  const car = focused ? fastestCarsOfClasses(cars).get(focused.classId) : fastestCar(cars);
  if (!car?.bestLapTimeSec) return null;
  const driven = withBestLapDriver(car, driverBests);
  return { ...lapRecord(driven, car.bestLapTimeSec), custId: driven.custId };
}

export function fastestSectorHead<Event>(log: readonly Event[]): Event | null {
  return log[0] ?? null;
}

/** The newest penalty that isn't cleared; else a car under a flag, the focused one first. */
export function currentPenalty(
  penalties: readonly PenaltyRecord[] | null | undefined,
  cars: Cars,
  focusedIdx: CarIdx,
): ShownPenalty | null {
  const [penalty] = (penalties ?? []).filter(({ cleared }) => !cleared).sort((a, b) => b.seq - a.seq);
  if (penalty) {
    const car = carByIdx(cars, penalty.carIdx);
    return {
      id: penalty.seq,
      flag: penaltyCarFlag(penalty.type),
      custId: penalty.custId || car?.custId || 0,
      carNumber: penalty.carNumber,
      driverName: penalty.driverName,
      team: car?.team ?? null,
    };
  }
  const isFocused = (car: StandingsCar) => Number(car.carIdx === focusedIdx);
  const [flagged] = cars
    .filter(({ carFlag }) => carFlag !== 'none' && carFlag !== 'blue')
    .sort((a, b) => isFocused(b) - isFocused(a) || a.position - b.position);
  if (!flagged) return null;
  const { carIdx, carFlag: flag, custId, carNumber, driverName, team } = flagged;
  return { id: -1 - carIdx, flag, custId, carNumber, driverName, team };
}

/** "none" for a car that has to start behind the others: no flag calls it in. */
export function penaltyCarFlag(type: PenaltyType): CarFlag {
  if (type === 'endOfLine') return 'none';
  if (type === 'warning') return 'warning';
  return type === 'disqualified' ? 'dsq' : 'black';
}

const noMarks: ReadonlySet<number> = new Set();

/** What the simulator has awarded; the marks name cars that carry theirs from an earlier caution. */
export function freePassContent(
  cars: Cars,
  staleFreePass = noMarks,
  staleWave = noMarks,
): { pick: FreePassPick<StandingsCar> | null; waves: StandingsCar[] } | null {
  const pick = freePassPick(cars, { staleFreePass, underCaution: false, ovalTrack: false });
  const waves = waveArounds(cars, staleFreePass, staleWave);
  return pick || waves.length > 0 ? { pick, waves } : null;
}

/** It can have been the only one. */
function stillHasLap({ bestLapTimeSec, carFlag }: StandingsCar, sec: number): boolean {
  return carFlag !== 'dsq' && (bestLapTimeSec || Number.POSITIVE_INFINITY) <= sec + SAME_LAP_SEC;
}

function lapRecord(of: Omit<FastestEvent, 'timeSec'>, timeSec: number): FastestEvent {
  const { classId, carIdx, className, classColor, carNumber, driverName, team } = of;
  return { classId, carIdx, className, classColor, carNumber, driverName, team, timeSec };
}
