// Race control says what was decided; whether a car has done it since, only its flag tells.
import type { CarFlag, PenaltyType } from '../domain/enums.ts';
import type { PenaltyRecord } from '../domain/live/raceRecords.ts';
import type { SimCar } from '../domain/live/simState.ts';
import { hasEndOfLineBit } from './freePass.ts';

/** How the simulator shows a penalty on the car. */
export const flagOfPenalty: Partial<Record<PenaltyType, CarFlag>> = {
  driveThrough: 'black',
  stopGo: 'black',
  timePenalty: 'black',
  lapPenalty: 'black',
  blackFlag: 'black',
  warning: 'warning',
  disqualified: 'dsq',
};

/** A penalty given by a steward shows on the car within this many seconds of the session clock. */
export const PENALTY_SHOWN_SEC = 30;

/** Neither taken back nor served. `car`: null when it has left; nobody knows more of it then. */
export function isPenaltyOpen(
  { cleared, type, source, sessionTime }: PenaltyRecord,
  car: Pick<SimCar, 'carFlag' | 'paceFlags'> | null,
  now: number,
): boolean {
  if (cleared) return false;
  const isJustGiven = source !== 'sim' && now - sessionTime < PENALTY_SHOWN_SEC;
  // Served with the restart.
  if (type === 'endOfLine' && car) return isJustGiven || hasEndOfLineBit(car.paceFlags);
  const flag = flagOfPenalty[type];
  if (!car || !flag || flag === 'dsq' || car.carFlag === flag) return true;
  return isJustGiven;
}
