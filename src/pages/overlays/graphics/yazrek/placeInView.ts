import type { DriverStandingsRow } from '#common/league/points/types.ts';

/** With a class that drivers have, the place is the one among them. Null for a driver without a place there, and before anybody has points. */
export function placeInView(
  drivers: readonly DriverStandingsRow[],
  custId: number,
  classFilter: string,
): { row: DriverStandingsRow; place: number; className: string } | null {
  const row = drivers.find((driver) => driver.custId === custId);
  if (!row || drivers.every(({ confirmedPoints }) => confirmedPoints === 0)) return null;
  const members = classFilter ? drivers.filter(({ carClass }) => carClass === classFilter) : [];
  if (members.length === 0) return { row, place: row.rank, className: '' };
  const index = members.indexOf(row);
  return index < 0 ? null : { row, place: index + 1, className: classFilter };
}
