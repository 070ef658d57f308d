// Who the drivers of a table are. Rows know them by their member ids alone.
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { rosterHeaders } from '#common/domain/columns/csv.ts';
import { normaliseTeamName } from '#common/domain/league/text.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';

export interface DriverSources {
  /** Names by member id. */
  readonly roster: ReadonlyMap<number, string>;
  readonly cars: readonly Pick<StandingsCar, 'custId' | 'driverName' | 'carNumber'>[];
  readonly championship: {
    readonly drivers: readonly Pick<DriverStandingsRow, 'custId' | 'displayName' | 'carNumber'>[];
  } | null;
}

interface Driver {
  readonly custId: number;
  readonly name: string;
  readonly carNumber?: string;
}

const isMember = (custId: number) => Number.isSafeInteger(custId) && custId > 0;

/** The session first: its cars are the ones that viewers see. */
function knownDrivers({ roster, cars, championship }: DriverSources): readonly Driver[] {
  return [
    ...cars.map(({ custId, driverName, carNumber }) => ({ custId, name: driverName, carNumber })),
    ...[...roster].map(([custId, name]) => ({ custId, name })),
    ...(championship?.drivers ?? []).map(({ custId, displayName, carNumber }) => ({
      custId,
      name: displayName,
      ...(carNumber && { carNumber }),
    })),
  ]
    .map((driver) => ({ ...driver, name: driver.name.trim() }))
    .filter(({ custId }) => isMember(custId));
}

/** Asks for many names at once. The operator's own list comes first, what other tables call somebody last. */
export function driverNameLookup(
  sources: DriverSources,
  tables: readonly CustomDataCollection[] = [],
): (custId: number) => string | null {
  const names = new Map<number, string>();
  for (const { custId, name } of knownDrivers(sources))
    if (name && !names.has(custId)) names.set(custId, name);
  return (custId) => sources.roster.get(custId)?.trim() || (names.get(custId) ?? nameIn(tables, custId));
}

function nameIn(tables: readonly CustomDataCollection[], custId: number): string | null {
  for (const table of tables) {
    const names = table.scope === 'driver' ? nameColumnField(table) : undefined;
    const name = names && table.rows[custId]?.[names.id];
    if (typeof name === 'string' && name.trim() !== '') return name.trim();
  }
  return null;
}

/**
 * Writes the names of these drivers into the table as long as they are known: once the race is over nobody else may know
 * them. `column` is for a table without names.
 */
export function keepNames(
  table: CustomDataCollection,
  keys: readonly string[],
  nameOf: (custId: number) => string | null,
  column: Pick<CustomDataField, 'id' | 'name'>,
): CustomDataCollection {
  const own = nameColumnField(table);
  const hasRoom = own !== undefined || table.fields.length < customDataLimits.fields;
  if (table.scope !== 'driver' || !hasRoom) return table;
  const { id } = own ?? column;
  const named = keys.flatMap((key) => {
    const row = table.rows[key];
    const name = row && !row[id] && nameOf(Number(key));
    return name ? [[key, { ...row, [id]: name.slice(0, customDataLimits.textLength) }] as const] : [];
  });
  if (named.length === 0) return table;
  return {
    ...table,
    fields: own ? table.fields : [{ ...column, type: 'text' }, ...table.fields],
    rows: { ...table.rows, ...Object.fromEntries(named) },
  };
}

/** Drivers who have no row yet, each once. */
export function driverCandidates({ rows }: CustomDataCollection, sources: DriverSources): readonly Driver[] {
  const candidates = new Map<number, Driver>();
  for (const driver of knownDrivers(sources))
    if (driver.name && !Object.hasOwn(rows, driver.custId) && !candidates.has(driver.custId))
      candidates.set(driver.custId, driver);
  return [...candidates.values()];
}

/** Member ids by name and by car number, as `driverKey` writes them; several where it isn't clear who is meant. */
export interface DriverKeys {
  readonly name: ReadonlyMap<string, readonly number[]>;
  readonly number: ReadonlyMap<string, readonly number[]>;
}

export function driverKey(by: keyof DriverKeys, text: string): string {
  return by === 'name' ? normaliseTeamName(text) : normaliseCarNumber(text.replace(/^\s*#/, ''));
}

export function driverKeyLookup(tables: readonly CustomDataCollection[], sources: DriverSources): DriverKeys {
  const name = new Map<string, number[]>();
  const number = new Map<string, number[]>();
  const add = (keys: Map<string, number[]>, key: string, custId: number) => {
    const known = keys.get(key) ?? [];
    if (key && isMember(custId) && !known.includes(custId)) keys.set(key, [...known, custId]);
  };
  for (const table of tables) {
    const field = table.scope === 'driver' ? nameColumnField(table) : undefined;
    for (const [id, row] of Object.entries(field ? table.rows : {}))
      add(name, driverKey('name', String(row[field?.id ?? ''] ?? '')), Number(id));
  }
  for (const driver of knownDrivers(sources)) {
    add(name, driverKey('name', driver.name), driver.custId);
    add(number, driverKey('number', driver.carNumber ?? ''), driver.custId);
  }
  return { name, number };
}

const nameHeads = new Set([
  ...rosterHeaders.displayName,
  ...'fahrer,fahrername,namedesfahrers,piloto,nombre,nombredelpiloto,nome,nomedopiloto'.split(','),
]);

/** Whether a column with that head holds the names of drivers. */
export function isNameHead(head: string): boolean {
  return nameHeads.has(normalizeSearchText(head).replaceAll(' ', ''));
}

/** The column in which the operator keeps the names himself. */
export function nameColumnField({
  fields,
}: Pick<CustomDataCollection, 'fields'>): CustomDataField | undefined {
  return fields.find(
    ({ type, name, calculation }) => type === 'text' && calculation === undefined && isNameHead(name),
  );
}
