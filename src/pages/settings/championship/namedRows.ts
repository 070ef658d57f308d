// Whose results those of a round are whose names were typed, or are nobody's who is entered.
import { findEntries, type NamedDriver } from '#common/league/points/findEntries.ts';
import type { ChampionshipEntry } from '#common/league/points/types.ts';
import { betweenNames } from '#common/race/driverNames.ts';
import type { ResultRow } from './championshipCsv.ts';

export interface StagedRow extends ResultRow {
  /** The operator has typed who drove. */
  readonly isNamed?: boolean;
}

/** A result goes to the driver whose name is typed, be he new. Another spelling leaves it where it is. */
export function asNamed(
  entries: readonly ChampionshipEntry[],
  rows: readonly StagedRow[],
): (ResultRow & Pick<NamedDriver, 'byName'>)[] {
  const named = rows.map(({ isNamed, ...row }) =>
    isNamed && row.driverName.trim() !== '' ? { ...row, custId: 0, byName: true } : row,
  );
  // All at once: a driver who has a result gets none of a namesake's.
  const owners = findEntries(entries, named);
  return named.map((row, index) => {
    const { custId = 0 } = rows[index] ?? {};
    if (!('byName' in row)) return row;
    const { byName: _, ...result } = row;
    const owner = owners[index];
    if (owner) return { ...result, custId: owner.custId };
    // Who races for the first time has had no other name here.
    const isKnown = custId === 0 || entries.some((entry) => entry.custId === custId);
    return isKnown ? row : { ...result, custId };
  });
}

/**
 * Many lists name the whole crew in the row of its car. Each of its drivers has the result, as in the running race, unless
 * the championship has them as one.
 */
export function withCrewsApart<Row extends NamedDriver>(
  entries: readonly ChampionshipEntry[],
  rows: readonly Row[],
): readonly Row[] {
  const [crews, people] = [true, false].map((isCrew) =>
    entries.filter(({ displayName }) => betweenNames.test(displayName) === isCrew),
  );
  const entryOf = (among: typeof crews, driver: Row) =>
    findEntries(among ?? [], [{ ...driver, byName: true }])[0];
  return rows.flatMap((row) => {
    const names = row.driverName.split(betweenNames).filter(Boolean);
    if (names.length < 2) return row;
    const crew = names.map((driverName) => ({ ...row, driverName, custId: 0 }));
    const [entered] = crew.flatMap((driver) => entryOf(people, driver) ?? []);
    // Without a number nothing would say that they share a car.
    const isNew = row.carNumber !== '' && row.custId === 0 && !entryOf(crews, row) && isCrewOfPeople(row);
    if (!entered && !isNew) return row;
    // By their car's number they are known to share one place.
    const carNumber = row.carNumber || entered?.carNumber || '';
    return crew.map((driver) => ({ ...driver, carNumber }));
  });
}

/** "Smith & Jones Racing" and "R&D" are teams. */
function isCrewOfPeople({ driverName }: NamedDriver): boolean {
  return driverName.includes('/') || driverName.split(betweenNames).every((name) => /\S\s+\S/.test(name));
}

/** Rows with names that nobody has entered, as far as somebody else could be meant. */
export function unknownNames(entries: readonly ChampionshipEntry[], rows: readonly StagedRow[]) {
  const results = asNamed(entries, rows);
  const owners = findEntries(entries, results);
  const called = findEntries(
    entries,
    results.map((row) => ({ ...row, byName: true })),
  );
  const hasDriver = ({ custId, carNumber }: StagedRow) => {
    const car = carNumber.trim();
    return entries.some((entry) => entry.custId === custId || (car && entry.carNumber.trim() === car));
  };
  return {
    /** New drivers, beside the one whom the result or the car had. */
    added: rows.filter((row, index) => results[index]?.byName && hasDriver(row)),
    /** Results that count for whoever is entered with the car. */
    replaced: rows.filter((_, index) => owners[index] && !called[index]),
  };
}
