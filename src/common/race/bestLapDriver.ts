// A car's laps count for the driver who drove them, not for whoever sits in the car now.
import type { SessionPayload, StandingsCar } from '../domain/live/payloads.ts';
import type { DriverBest } from '../domain/live/simState.ts';

/** Lap times that differ by less are one lap. */
export const SAME_LAP_SEC = 0.0005;

export interface DrivenLap {
  sec: number;
  /** The lap on which it was driven. */
  lap: number | null;
  driverName: string;
  /** 0 for a driver who has left the car. */
  custId: number;
  country: string | null;
}

type Bests = readonly DriverBest[];

/** Null while the car has no lap in this session. */
export function drivenBestLap(car: StandingsCar, driverBests: Bests): DrivenLap | null {
  const ofCar = driverBests.filter(({ carIdx, bestLapSec }) => carIdx === car.carIdx && bestLapSec > 0);
  const ownSec = car.bestLapTimeSec ?? 0;
  const sec = ownSec > 0 ? ownSec : Math.min(...ofCar.map(({ bestLapSec }) => bestLapSec));
  if (!Number.isFinite(sec)) return null;
  const driven = whoDrove(sec, ofCar);
  const hasLeft = driven !== undefined && !isInCar(driven, car);
  return {
    sec,
    lap: driven && driven.lap > 0 ? driven.lap : car.bestLapNum,
    driverName: hasLeft ? driven.driverName : car.driverName,
    custId: hasLeft ? 0 : car.custId,
    country: hasLeft ? (driven.country ?? null) : car.country,
  };
}

/** The car as it was for its best lap; the same one while that driver still sits in it. */
export function withBestLapDriver(car: StandingsCar, driverBests: Bests): StandingsCar {
  const driven = drivenBestLap(car, driverBests);
  if (!driven || (driven.custId === car.custId && driven.driverName === car.driverName)) return car;
  const { driverName, custId, country } = driven;
  return { ...car, driverName, custId, country, hometown: undefined, iRating: null, licString: null };
}

/**
 * The car with the last and best lap and the best sectors of whoever sits in it now, for all that tells of a person: a
 * team-mate may have driven the car's own. Outside races the best one gives the car its place, and so it stays. Its sectors
 * are those of the last lap; outside races, where each lap is one against the clock, those of the running one.
 */
export function withOwnLaps<Car extends StandingsCar>(
  shared: Car,
  session: Pick<SessionPayload, 'sessionKind' | 'driverBests'> | null | undefined,
): Car {
  const isRace = session?.sessionKind === 'race';
  const ownSectors = isRace && shared.ownSectorBests;
  // Their colours have been judged by the car's own.
  const judged = ownSectors ? { ...shared, sectorBests: ownSectors, lastLapTones: undefined } : shared;
  const car = withLastLap(judged, isRace);
  const { bestLapTimeSec: sec } = car;
  if (!isRace || !sec) return car;
  const ofCar = session.driverBests.filter(({ carIdx }) => carIdx === car.carIdx);
  const driven = whoDrove(sec, ofCar);
  if (!driven || isInCar(driven, car)) return car;
  const own = ofCar.find((best) => isInCar(best, car) && !best.isPitLap);
  if (own) return { ...car, bestLapTimeSec: own.bestLapSec, bestLapNum: own.atLap };
  // Where no lap counts yet, no sector of one does.
  return { ...car, bestLapTimeSec: null, bestLapNum: null, sectorBests: [] };
}

function withLastLap<Car extends StandingsCar>(car: Car, isRace: boolean): Car {
  if (car.lastLapByTeamMate) {
    const sectorTimes = isRace ? [] : car.sectorTimes;
    return { ...car, lastLapTimeSec: null, lastLapDeleted: undefined, sectorTimes };
  }
  if (!isRace) return car;
  const { lastLapSectors = car.sectorTimes } = car;
  return lastLapSectors === car.sectorTimes ? car : { ...car, sectorTimes: lastLapSectors };
}

/** With the number of that lap. */
export function whoDrove(lapSec: number, ofCar: Bests): (DriverBest & { lap: number }) | undefined {
  return ofCar
    .flatMap((best) => [
      { ...best, sec: best.bestLapSec, lap: best.atLap },
      ...(best.pitLap ? [{ ...best, ...best.pitLap }] : []),
    ])
    .find(({ sec }) => Math.abs(sec - lapSec) <= SAME_LAP_SEC);
}

/** Leagues write names in their own way, so members are told apart by their number. */
export function isInCar(
  { custId, driverName }: DriverBest,
  car: { readonly custId?: number; readonly driverName: string },
): boolean {
  return custId && car.custId ? custId === car.custId : driverName === car.driverName;
}
