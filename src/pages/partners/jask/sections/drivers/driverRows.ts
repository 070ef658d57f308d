// Everybody whom the broadcast may show, and the name that each has on air.
import type { DriverProfile, StandingsCar } from '#common/domain/live/payloads.ts';
import { untagged } from '#common/league/roster/enteredNames.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';

/**
 * A row comes out of driverRows with one of three names: the car's own, the list's, or "#" and the
 * id for a bare camera.
 */
export interface DriverRow {
  readonly custId: number;
  readonly name: string;
  /** "" without one. */
  readonly carNumber: string;
  readonly classColor: string;
  /**
   * True for rows made from a car; onAirName then keeps the shown name over the list.
   */
  readonly inSession: boolean;
}

type Car = Pick<StandingsCar, 'custId' | 'driverName' | 'carNumber' | 'classColor'>;
type Listed = Pick<RosterRow, 'custId'> & { readonly name: string };

/** The field; before there is one, the operator's own list. Those who only have a camera stand last. */
export function driverRows(
  cars: readonly Car[],
  roster: readonly Listed[],
  cams: Readonly<Record<string, unknown>> | undefined,
): readonly DriverRow[] {
  const rows = new Map<number, DriverRow>();
  // The first row of an id wins, so the order of the calls below ranks the sources: cars, then the
  // list, then cameras. Ids of zero or less are dropped.
  const add = (row: DriverRow) => {
    if (row.custId > 0 && !rows.has(row.custId)) rows.set(row.custId, row);
  };
  for (const { custId, driverName: name, carNumber, classColor } of cars) {
    add({ custId, name, carNumber, classColor, inSession: true });
  }
  const away = { carNumber: '', classColor: '', inSession: false };
  // Asked after the cars were added, so a field in which no car has a positive id also falls back
  // to the list.
  if (rows.size === 0) for (const { custId, name } of roster) add({ custId, name, ...away });
  for (const id of Object.keys(cams ?? {})) {
    // Object keys are strings: "x" becomes NaN and is left out here, while "" becomes 0 and is
    // dropped by add.
    const custId = Number(id);
    if (Number.isSafeInteger(custId)) add({ custId, name: `#${id}`, ...away });
  }
  // Numeric comparison puts "9" before "10". Rows outside the session all have "" as number, so
  // their names decide.
  return [...rows.values()].sort(
    (a, b) =>
      Number(b.inSession) - Number(a.inSession) ||
      a.carNumber.localeCompare(b.carNumber, 'en', { numeric: true }) ||
      a.name.localeCompare(b.name),
  );
}

export interface OnAirName {
  readonly name: string;
  readonly source: 'roster' | 'profile' | 'sim';
  /** The list says otherwise, and isn't heard. */
  readonly isOverridden: boolean;
}

export function onAirName(
  { name: shown, inSession }: Pick<DriverRow, 'name' | 'inSession'>,
  profile: DriverProfile | null,
  rosterName = '',
): OnAirName {
  const listed = untagged(rosterName);
  const own = profile?.displayName?.trim() ?? '';
  const name = inSession ? shown.trim() : listed || own || shown;
  // The source is found by comparing texts, the list first: a name from the sim that equals the
  // list's counts as 'roster'.
  const source = listed && listed === name ? 'roster' : own && own === name ? 'profile' : 'sim';
  return { name, source, isOverridden: inSession && listed !== '' && listed !== name };
}

/** By any word that stands in the row. */
export function isFound(query: string, words: readonly (string | undefined)[]): boolean {
  // NFD parts a letter from its accents and the marks are then removed, so "jose" finds "José".
  const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
  const all = plain(words.filter(Boolean).join(' '));
  // The words may stand in any order and match parts of words. An empty query gives one empty
  // word, which every text includes, so all rows are found.
  return plain(query)
    .split(/\s+/)
    .every((word) => all.includes(word));
}
