/*
 * Sorts cars by place into a new array and matches a car against a typed search, regardless of
 * case.
 */
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';

const LAST = 999;

/** All cars by place; those without one stand last. */
export function wholeField(cars: readonly StandingsCar[]): readonly StandingsCar[] {
  // A place of 0 is falsy and counts as 999, behind place 20.
  return cars.toSorted((a, b) => (a.position || LAST) - (b.position || LAST));
}

export function matchesSearch(
  { driverName, carNumber, team }: Pick<StandingsCar, 'driverName' | 'carNumber' | 'team'>,
  search: string,
): boolean {
  return [driverName, carNumber, team].join(' ').toLowerCase().includes(search.trim().toLowerCase());
}
