/*
 * Turns the live field into the rows that are handed to a league. Cars without a customer id or a
 * place drop out, the rest are put in finishing order, and each is spread into one row for each of
 * its crew. Place, laps and gap come from the car, while the best lap of a shared car comes from
 * the driver's own record.
 */
import { isPlaced } from '#common/domain/enums.ts';
import type { DriverBest, SimCar } from '#common/domain/live/simState.ts';
import { crewFinder } from '#common/league/points/liveRound.ts';

export interface SubmissionRow {
  custId: number;
  driverName: string;
  carNumber: string;
  teamName: string;
  carClass: string;
  finishPos: number;
  classPos: number;
  startPos: number;
  laps: number;
  lapsLed: null;
  incidents: null;
  status: 'dsq' | 'running';
  bestLapMs: number | null;
  /** In ten-thousandths of a second. */
  bestLapTime: number | null;
  /** Seconds behind the winner. */
  finishGap?: number;
  qualifyingMs?: number;
}

const MAX_ROWS = 250;
/**
 * Longer numbers or ones with other signs are sent as an empty text: "12A" passes, "#7" doesn't.
 */
const CAR_NUMBER = /^[A-Za-z0-9]{1,4}$/;

/** The classified field as a league takes it. All who have driven a car have its result, each with his own best lap. */
export function submissionRows(
  cars: readonly SimCar[],
  drivers: readonly DriverBest[] = [],
): SubmissionRow[] {
  // The filter makes a new array, so the sorting below leaves the caller's cars in their order.
  const field = cars.filter(({ custId, position }) => custId > 0 && isPlaced(position));
  const crewOf = crewFinder(field, drivers);
  return field
    .sort((a, b) => a.position - b.position)
    .flatMap((car) => crewOf(car).map((driver, _, { length }) => ({ car, driver, isShared: length > 1 })))
    .slice(0, MAX_ROWS)
    .map(({ car, driver, isShared }) => {
      const { position, classPosition, startPosition, lapsCompleted, lap, finish } = car;
      // A lap from qualifying is none of the race's.
      const ofCar = !car.bestLapFromQual && car.bestLapTimeSec ? car.bestLapTimeSec : null;
      // Both ids must match, since a driver can have a record for more than one car.
      const own = drivers.find(({ carIdx, custId }) => carIdx === car.carIdx && custId === driver.custId);
      // The simulator counts laps through the pits, too.
      const ownSec = own && Math.min(own.bestLapSec, own.pitLap?.sec ?? Number.POSITIVE_INFINITY);
      // In a shared car a driver without a lap of his own gets null, not the car's best, which may
      // be a teammate's. 83 s with a pit lap of 80 s gives 80, sent as 80,000 and 800,000.
      const bestSec = isShared ? ownSec || null : ofCar;
      // Compared with null further down, so that a gap of 0 is still sent.
      const gap = finish?.gapToWinnerSec ?? null;
      return {
        custId: driver.custId,
        driverName: driver.driverName.slice(0, 80),
        carNumber: CAR_NUMBER.test(car.carNumber) ? car.carNumber : '',
        teamName: (car.team ?? '').slice(0, 80),
        carClass: car.className.slice(0, 40),
        finishPos: position,
        classPos: isPlaced(classPosition) ? classPosition : position,
        startPos: isPlaced(startPosition) ? startPosition : 0,
        laps: lapsCompleted > 0 ? lapsCompleted : Math.max(0, lap - 1),
        ...{ lapsLed: null, incidents: null, status: car.carFlag === 'dsq' ? 'dsq' : 'running' },
        bestLapMs: bestSec && Math.round(bestSec * 1000),
        bestLapTime: bestSec && Math.round(bestSec * 10_000),
        ...(gap !== null && { finishGap: gap }),
        ...(car.bestQualLapTimeSec && { qualifyingMs: Math.round(car.bestQualLapTimeSec * 1000) }),
      };
    });
}
