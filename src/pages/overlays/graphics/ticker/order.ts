import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isClassified } from '#common/race/raceStates.ts';

/** By place; cars without one come last. */
export function runningOrder(cars: readonly StandingsCar[]): readonly StandingsCar[] {
  return cars.toSorted(
    (a, b) => Number(isClassified(b)) - Number(isClassified(a)) || a.position - b.position,
  );
}
