// Race control says what was decided; whether a car has done it since, only its flag tells.
import type { CarFlag, PenaltyType } from '../domain/enums.ts';
import type { PenaltyRecord } from '../domain/live/raceRecords.ts';
import type { SimCar } from '../domain/live/simState.ts';
import { hasEndOfLineBit } from './freePass.ts';

const flags: Partial<Record<PenaltyType, CarFlag>> = {
  driveThrough: 'black',
  stopGo: 'black',
  timePenalty: 'black',
  lapPenalty: 'black',
  blackFlag: 'black',
  warning: 'warning',
  disqualified: 'dsq',
};

/** How the simulator shows a penalty on the car. */
export function flagOfPenalty({
  type,
  givenAs = type,
}: Pick<PenaltyRecord, 'type' | 'givenAs'>): CarFlag | undefined {
  return flags[givenAs];
}

/** A penalty given by a steward shows on the car within this many seconds of the session clock. */
export const PENALTY_SHOWN_SEC = 30;

/** Neither taken back nor served. `car`: null when it has left; nobody knows more of it then. */
export function isPenaltyOpen(
  penalty: PenaltyRecord,
  car: Pick<SimCar, 'carFlag' | 'paceFlags'> | null,
  now: number,
): boolean {
  const { cleared, type, givenAs = type, source, sessionTime } = penalty;
  if (cleared) return false;
  const isJustGiven = source !== 'sim' && now - sessionTime < PENALTY_SHOWN_SEC;
  // Served with the restart.
  if (givenAs === 'endOfLine' && car) return isJustGiven || hasEndOfLineBit(car.paceFlags);
  const flag = flagOfPenalty(penalty);
  if (!car || !flag || flag === 'dsq' || car.carFlag === flag) return true;
  return isJustGiven;
}
