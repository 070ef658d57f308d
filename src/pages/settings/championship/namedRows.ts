// Whose results those of a round are whose names were typed, or are nobody's who is entered.
import { findEntries, type NamedDriver } from '#common/league/points/findEntries.ts';
import type { ChampionshipEntry } from '#common/league/points/types.ts';
import type { ResultRow } from './championshipCsv.ts';

export interface StagedRow extends ResultRow {
  /** The operator has typed who drove. */
  readonly isNamed?: boolean;
}

/** A result goes to the driver whose name is typed, be he new. Another spelling leaves it where it is. */
export function asNamed(
  entries: readonly ChampionshipEntry[],
  { isNamed, ...row }: StagedRow,
): ResultRow & Pick<NamedDriver, 'byName'> {
  if (!isNamed || row.driverName.trim() === '') return row;
  const named = { ...row, custId: 0, byName: true };
  const [entry] = findEntries(entries, [named]);
  if (entry) return { ...row, custId: entry.custId };
  // Who races for the first time has had no other name here.
  const isKnown = row.custId === 0 || entries.some(({ custId }) => custId === row.custId);
  return isKnown ? named : row;
}

/** Rows with names that nobody has entered, as far as somebody else could be meant. */
export function unknownNames(entries: readonly ChampionshipEntry[], rows: readonly StagedRow[]) {
  const results = rows.map((row) => asNamed(entries, row));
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
