// Changes of a look's team table. Each answers a whole new table.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { TeamTable } from '#common/domain/themes/state.ts';
import { patched } from '#common/lib/patched.ts';
import { demoCars } from '../../../core/live/demoField.ts';
import { monogramLogo } from './monogramLogo.ts';

type TeamKind = 'byCarNumber' | 'byTeam';
const kinds: readonly TeamKind[] = ['byCarNumber', 'byTeam'];

export interface TeamRowId {
  readonly kind: TeamKind;
  /** A car number, or a team's name. */
  readonly key: string;
}

export interface TeamEntry extends TeamRowId {
  readonly color?: string;
  readonly logo?: string;
}

export function teamRows(table: TeamTable | undefined): readonly TeamEntry[] {
  return kinds.flatMap((kind) =>
    Object.entries(table?.[kind] ?? {}).map(([key, entry]) => ({ kind, key, ...entry })),
  );
}

function withRows(table: TeamTable | undefined, rows: readonly TeamEntry[]): TeamTable {
  const ofKind = (wanted: TeamKind) =>
    Object.fromEntries(
      rows.filter(({ kind }) => kind === wanted).map(({ kind: _, key, ...entry }) => [key, entry]),
    );
  return { ...table, byCarNumber: ofKind('byCarNumber'), byTeam: ofKind('byTeam') };
}

const isRow =
  ({ kind, key }: TeamRowId) =>
  (row: TeamRowId) =>
    row.kind === kind && row.key === key;

/** The very same table when another row has that key already: its colour and logo would be lost. */
export function changeTeam(
  table: TeamTable | undefined,
  row: TeamRowId,
  change: { readonly [K in keyof TeamEntry]?: TeamEntry[K] | undefined },
): TeamTable | undefined {
  const rows = teamRows(table);
  const moved = { ...row, ...change } as TeamRowId;
  if (!isRow(row)(moved) && rows.some(isRow(moved))) return table;
  return withRows(
    table,
    rows.map((one) => (isRow(row)(one) ? patched(one, change) : one)),
  );
}

export function removeTeam(table: TeamTable | undefined, row: TeamRowId): TeamTable {
  return withRows(
    table,
    teamRows(table).filter((one) => !isRow(row)(one)),
  );
}

/** For the first car of the race that has none yet. */
export function addTeam(table: TeamTable | undefined, carNumbers: readonly string[]): TeamTable {
  const rows = teamRows(table);
  const isTaken = (key: string) => rows.some(isRow({ kind: 'byCarNumber', key }));
  let key = carNumbers.find((number) => number !== '' && !isTaken(number));
  for (let number = 1; key === undefined; number++) if (!isTaken(String(number))) key = String(number);
  return withRows(table, [...rows, { kind: 'byCarNumber', key }]);
}

/** One colour a row, from the first one again when there are more rows. */
export function paintTeams(table: TeamTable | undefined, colours: readonly string[]): TeamTable {
  return withRows(
    table,
    teamRows(table).map((row, index) => patched(row, { color: colours[index % colours.length] })),
  );
}

export function badgeTeams(table: TeamTable | undefined): TeamTable {
  return withRows(
    table,
    teamRows(table).map((row) => ({ ...row, logo: monogramLogo(row.key, row.color) })),
  );
}

/** The teams of these cars; those of the made-up race where they have none. */
export function sampleTeams(cars: readonly StandingsCar[], colours: readonly string[]): TeamTable {
  const named = [cars, demoCars].map((field) => new Set(field.map(({ team }) => team?.trim() ?? '')));
  const teams = [...(named.find((names) => [...names].some((name) => name !== '')) ?? [])].filter(
    (team) => team !== '',
  );
  const rows = teams.map((key): TeamEntry => ({ kind: 'byTeam', key }));
  return badgeTeams(paintTeams(withRows(undefined, rows), colours));
}
