import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { runningOrder } from '#common/race/carTables.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { type LapCounts, raceLap } from '../race/lapDisplay.ts';

/** For "lap 12 of 40"; what isn't known is null. */
export function ferroLapOf(
  session: LapCounts,
  cars: readonly StandingsCar[],
): { lap: number | null; of: number | null } {
  const { lap, total } = raceLap(session, leadingCar(cars)?.lap);
  return { lap, of: total };
}

/** The length of the race; from the flag on, how far it went: race control may end it early. Null against the clock. */
export function ferroDistance(session: LapCounts, cars: readonly StandingsCar[]): number | null {
  const { lap, of } = ferroLapOf(session, cars);
  return of !== null && isFlagOut(session.racePhase) ? lap : of;
}

/** Null while nobody has a place. */
export function leadingCar(cars: readonly StandingsCar[]): StandingsCar | null {
  return runningOrder(cars)[0] ?? null;
}
