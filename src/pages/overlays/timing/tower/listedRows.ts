import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type ListedAs, type RowGaps, rowGaps } from '#common/race/rowGaps.ts';
import { timedCars } from '../../../logic/tower/untimedCars.ts';

export interface ListedRows {
  /** Places are left out between this row and the one above. */
  isAfterGap: (car: StandingsCar) => boolean;
  gapsOf: (car: StandingsCar) => RowGaps;
}

/** What the rows of a tower tell of the distances between them, each as viewers read it: to the row above. */
export function listedRows(
  rows: readonly StandingsCar[],
  field: readonly StandingsCar[],
  listedAs: ListedAs,
  isNonRace: boolean,
): ListedRows {
  // Cars without a time have no place yet, though some simulators give them one.
  const placed = isNonRace ? timedCars(rows) : rows;
  const above = aboveGaps(placed, listedAs !== 'field');
  return {
    isAfterGap: ({ carIdx }) => above.has(carIdx),
    gapsOf: (car) => rowGaps(car, field, listedAs, isNonRace, above.get(car.carIdx)),
  };
}

/**
 * Where the list leaves places out: the index of the car below them → the car above. `inClass`: under headings, and in a list
 * of one class, the places between belong to other classes.
 */
export function aboveGaps(
  rows: readonly StandingsCar[],
  inClass: boolean,
): ReadonlyMap<number, StandingsCar> {
  const placeOf = (car: StandingsCar) => (inClass ? car.classPosition : car.position);
  const found = new Map<number, StandingsCar>();
  for (const [index, car] of rows.entries()) {
    const above = rows[index - 1];
    if (!above || (inClass && above.classId !== car.classId)) continue;
    const arePlaced = isPlaced(placeOf(above)) && isPlaced(placeOf(car));
    if (arePlaced && placeOf(car) > placeOf(above) + 1) found.set(car.carIdx, above);
  }
  return found;
}
