import type { StandingsCar } from '../domain/live/payloads.ts';
import { isHome } from './raceStates.ts';

/**
 * Seconds behind the leader; 0 for himself, also while nothing is measured. A car that is home keeps what it had at the
 * line, however far it rolls on; for the others that is only a forecast, which those ahead may have outlasted.
 */
export function gapToLeader(car: StandingsCar): number | null {
  const atLine = isHome(car) ? car.finish?.gapToWinnerSec : null;
  return atLine ?? car.gapToLeaderSec ?? (car.position === 1 ? 0 : null);
}

/** Thousandths decide between two laps, and at the line: a result never says that the second is "+0.0" behind. */
export function inGapDecimals(isExact: boolean, gapDecimals: number): number {
  return isExact ? Math.max(3, gapDecimals) : gapDecimals;
}

/** Of the gap of a car, also while others still race to the line. */
export function decimalsOfCar(car: Pick<StandingsCar, 'finish'>, gapDecimals: number): number {
  return inGapDecimals(isHome(car), gapDecimals);
}
