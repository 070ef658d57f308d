import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type ListedAs, type RowGaps, rowGaps } from '#common/race/rowGaps.ts';
import { timedCars } from '../../../logic/tower/untimedCars.ts';

export interface ListedRows {
  /** Places are left out between this row and the one above. */
  isAfterGap: (car: StandingsCar) => boolean;
  gapsOf: (car: StandingsCar) => RowGaps;
}

/** An interval is that to the car ahead, also where the rows leave it out: battles and telemetry beside them tell the same. */
export function listedRows(
  rows: readonly StandingsCar[],
  field: readonly StandingsCar[],
  listedAs: ListedAs,
  isNonRace: boolean,
): ListedRows {
  // Cars without a time have no place yet, though some simulators give them one.
  const placed = isNonRace ? timedCars(rows) : rows;
  const afterGap = carsAfterGap(placed, listedAs !== 'field');
  return {
    isAfterGap: ({ carIdx }) => afterGap.has(carIdx),
    gapsOf: (car) => rowGaps(car, field, listedAs, isNonRace),
  };
}

/**
 * The indexes of the cars above which the list leaves places out. `inClass`: under headings, and in a list of one class, the
 * places between belong to other classes.
 */
export function carsAfterGap(rows: readonly StandingsCar[], inClass: boolean): ReadonlySet<number> {
  const placeOf = (car: StandingsCar) => (inClass ? car.classPosition : car.position);
  const found = new Set<number>();
  for (const [index, car] of rows.entries()) {
    const above = rows[index - 1];
    if (!above || (inClass && above.classId !== car.classId)) continue;
    const arePlaced = isPlaced(placeOf(above)) && isPlaced(placeOf(car));
    if (arePlaced && placeOf(car) > placeOf(above) + 1) found.add(car.carIdx);
  }
  return found;
}
