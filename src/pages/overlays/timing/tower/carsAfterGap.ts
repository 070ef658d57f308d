import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** The cars above which the list leaves places out, by car index. `inClass`: those of the class count. */
export function carsAfterGap(rows: readonly StandingsCar[], inClass: boolean): ReadonlySet<number> {
  const placeOf = (car: StandingsCar) => (inClass ? car.classPosition : car.position);
  const after = rows.filter((car, index) => {
    const above = rows[index - 1];
    if (!above || (inClass && above.classId !== car.classId)) return false;
    return isPlaced(placeOf(above)) && isPlaced(placeOf(car)) && placeOf(car) > placeOf(above) + 1;
  });
  return new Set(after.map(({ carIdx }) => carIdx));
}
