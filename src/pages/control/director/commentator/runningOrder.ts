/*
 * Sorts cars by place into a new array, matches a car against a search regardless of case, and
 * writes a place as text.
 */
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';

const LAST = 999;
/** No field is larger. */
const MAX_PLACE = 65;

/** Cars without a place stand last. */
export function runningOrder(cars: readonly StandingsCar[]): readonly StandingsCar[] {
  // Place 0 is falsy and sorts as 999.
  return cars.toSorted((a, b) => (a.position || LAST) - (b.position || LAST));
}

export function matchesSearch(
  { driverName, carNumber, team }: Pick<StandingsCar, 'driverName' | 'carNumber' | 'team'>,
  search: string,
): boolean {
  return [driverName, carNumber, team].join(' ').toLowerCase().includes(search.trim().toLowerCase());
}

/**
 * 65 is still written; 0 and 66 give a dash.
 */
export function placeText(place: number): string {
  return place >= 1 && place <= MAX_PLACE ? String(place) : '-';
}
