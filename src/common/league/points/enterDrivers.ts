// Brings the drivers of a race, a file or a sheet into a championship.
import {
  findEntries,
  isNameless,
  type NamedDriver,
  nameKey,
  sharedCars,
  withToldIds,
} from './findEntries.ts';
import type { ChampionshipEntry } from './types.ts';

export interface EnteredDriver extends NamedDriver {
  readonly team: string;
}

/** The entries with whoever is new, and with what they lacked; and the id of each row's driver. */
export function enterDrivers(
  known: readonly ChampionshipEntry[],
  drivers: readonly EnteredDriver[],
): { entries: ChampionshipEntry[]; ids: number[] } {
  const entries = new Map(known.map((entry) => [entry.custId, entry]));
  const rows = withToldIds(drivers);
  const found = findEntries(known, rows);
  const shared = sharedCars(rows);
  /** Several rows can speak of one who is new. */
  const added = new Map<string, number>();
  const ids = rows.map((row, index) => {
    const { custId: given, carNumber, driverName, team } = row;
    const car = carNumber.trim();
    const person = (shared.has(car) && nameKey(driverName)) || car || nameKey(driverName);
    const custId = found[index]?.custId ?? (given || added.get(person)) ?? newEntryId(row, entries);
    if (!found[index]) added.set(person, custId);
    const displayName = driverName || `#${car || custId}`;
    const entry = entries.get(custId);
    entries.set(custId, entry ? completed(entry, row) : { custId, displayName, carNumber, team });
    return custId;
  });
  return { entries: [...entries.values()], ids };
}

/** Made from the car's number, or from the name where the car has a driver already: the same each time. */
function newEntryId(
  { carNumber, driverName }: EnteredDriver,
  entries: ReadonlyMap<number, ChampionshipEntry>,
): number {
  const car = carNumber.trim();
  const name = nameKey(driverName);
  const isTaken = name !== '' && [...entries.values()].some((entry) => entry.carNumber.trim() === car);
  const digits = isTaken ? 0 : Number(car.replace(/\D/g, ''));
  if (digits > 0 && !entries.has(-digits)) return -digits;
  let hash = 0;
  for (const char of isTaken || !car ? `name:${name}` : car)
    hash = (Math.imul(hash, 31) + char.charCodeAt(0)) | 0;
  let custId = -(Math.abs(hash) % 1_000_000) - 1_000_000;
  // A namesake has the same.
  while (entries.has(custId)) custId--;
  return custId;
}

/** With the name and the car's number where the entry still lacks them. */
function completed(entry: ChampionshipEntry, { carNumber, driverName }: EnteredDriver): ChampionshipEntry {
  return {
    ...entry,
    displayName: (isNameless(entry) && driverName) || entry.displayName,
    carNumber: entry.carNumber || carNumber,
  };
}
