/*
 * Puts the cars in the order the operator picked and decides which of them a search finds. Each
 * order is a comparison looked up by name; `sortDriverGrid` adds the same tie-breakers to all of
 * them. The search is separate and takes just the four fields it reads, so it also works for a car
 * that isn't in the standings.
 */
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import { splitDriverName } from '#common/race/driverNames.ts';
import type { GridSort } from './driverGridPrefs.ts';

type Compare = (a: StandingsCar, b: StandingsCar) => number;

/**
 * Cars without a place go to the end. The number is finite on purpose: two infinities subtracted
 * give NaN, which can't be sorted by, while two of these give 0.
 */
const place = (position: number) => (isPlaced(position) ? position : Number.MAX_SAFE_INTEGER);
/**
 * A missing text compares as an empty one and so comes before the others.
 */
const byText =
  (textOf: (car: StandingsCar) => string | null): Compare =>
  (a, b) =>
    (textOf(a) ?? '').localeCompare(textOf(b) ?? '');
const byPosition: Compare = (a, b) => place(a.position) - place(b.position);
const byClass = byText((car) => car.className);

const orders: Readonly<Record<GridSort, Compare>> = {
  position: byPosition,
  // Class names come first; only cars of the same class give 0 there and go on to their places in
  // it.
  classPosition: (a, b) => byClass(a, b) || place(a.classPosition) - place(b.classPosition),
  name: byText((car) => car.driverName),
  lastName: byText((car) => splitDriverName(car.driverName).last),
  team: byText((car) => car.team),
  car: byText((car) => car.carPath),
  // Highest first. A car without a rating counts as -1 and stands behind even a rating of 0.
  iRating: (a, b) => (b.iRating ?? -1) - (a.iRating ?? -1),
};

/** Equal ones stand as they run, then by their numbers. */
export function sortDriverGrid(cars: readonly StandingsCar[], by: GridSort): StandingsCar[] {
  // Numeric, so 9 comes before 10. The index settles what is still equal, which keeps tiles from
  // trading places between updates.
  const byNumber: Compare = (a, b) =>
    a.carNumber.localeCompare(b.carNumber, undefined, { numeric: true }) || a.carIdx - b.carIdx;
  // `toSorted` returns a new list; the one passed in is left as it was.
  return cars.toSorted((a, b) => orders[by](a, b) || byPosition(a, b) || byNumber(a, b));
}

/** Whether every word of the search begins the car's number, or stands in its driver's name, team or class. */
export function matchesGridSearch(
  {
    carNumber,
    driverName,
    team,
    className,
  }: Pick<StandingsCar, 'carNumber' | 'driverName' | 'team' | 'className'>,
  search: string,
): boolean {
  // An empty search would split into one empty word; without it no words are left and `every` is
  // true for each car.
  const words = normalizeSearchText(search).split(' ').filter(Boolean);
  const text = normalizeSearchText(`${driverName} ${team ?? ''} ${className}`);
  return words.every((word) => carNumber.startsWith(word) || text.includes(word));
}
