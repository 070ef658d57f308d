import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { runningOrder } from '#common/race/carTables.ts';
import { type LapCounts, raceLap } from '../race/lapDisplay.ts';

/** For "lap 12 of 40"; what isn't known is null. */
export function ferroLapOf(
  session: LapCounts,
  cars: readonly StandingsCar[],
): { lap: number | null; of: number | null } {
  const { lap, total } = raceLap(session, leadingCar(cars)?.lap);
  return { lap, of: total };
}

/** Null while nobody has a place. */
export function leadingCar(cars: readonly StandingsCar[]): StandingsCar | null {
  return runningOrder(cars)[0] ?? null;
}
