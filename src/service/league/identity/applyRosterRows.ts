import type { SimCar } from '#common/domain/live/simState.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';

/** Cars as the roster names their drivers. The same list without a roster, the same car when nothing changes. */
export function applyRosterRows(cars: SimCar[], rows: ReadonlyMap<number, RosterRow>): SimCar[] {
  if (rows.size === 0) return cars;
  return cars.map((car) => {
    const row = rows.get(car.custId);
    if (!row) return car.rosterUnmatched ? car : { ...car, rosterUnmatched: true };
    return {
      ...car,
      driverName: row.displayName ?? car.driverName,
      team: row.team ?? car.team,
      country: row.country ?? car.country,
      iRating: row.iRating ?? car.iRating,
      ...(row.hometown && { hometown: row.hometown }),
      rosterUnmatched: false,
    };
  });
}
