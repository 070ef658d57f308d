// Plans how a season's drivers are written into the roster tab of a league's spreadsheet, and what an operator should
// know before it happens.
import { parseCustId } from '../../domain/league/text.ts';
import { firstPerDriver } from './firstPerDriver.ts';

/**
 * One entry is one car with all its drivers; the plan works with single drivers, so seasonLines
 * takes it apart.
 */
export interface SeasonEntry {
  /** "active", "reserve", "guest", "withdrawn". */
  status: string;
  carNumber: string;
  team: string;
  drivers: readonly { custId: number; name: string }[];
}

export interface RosterSheetRow {
  /** As the sheet numbers it. */
  row: number;
  /**
   * The cell as it was read. It goes through parseCustId before it is compared with anything.
   */
  custId: string | number | null;
  car: string;
  driver: string;
  team: string;
}

export interface RosterSheetRead {
  tab: string;
  /** The letter of each column that the tab has. */
  columns: { custId?: string; car?: string; driver?: string; team?: string };
  rows: readonly RosterSheetRow[];
  /** Changes whenever the tab does. */
  fingerprint: string;
}

export interface RosterLine {
  custId: number;
  car: string;
  driver: string;
  team: string;
}

type RosterField = 'car' | 'driver' | 'team';

/**
 * Describes the writes without doing any. A driver with several sheet rows shows up in conflicts
 * and gets neither an add nor an update.
 */
export interface RosterSheetPlan {
  adds: RosterLine[];
  updates: { row: number; custId: number; field: RosterField; before: string; after: string }[];
  /**
   * Drivers whose single row needs no write, including those for whom a sheet value was kept with
   * a warning.
   */
  unchanged: number;
  /** Sheet rows of drivers who are not in the season. */
  leftAlone: { row: number; custId: number; car: string; driver: string }[];
  /** Sheet rows without a member id. */
  unmatched: { row: number; car: string; driver: string }[];
  /** Member ids on several rows. */
  conflicts: { custId: number; rows: number[] }[];
  notExported: { custId: number; car: string; reason: 'guest' }[];
  warnings: RosterWarning[];
  fingerprint: string;
  hasWrites: boolean;
}

export interface RosterWarning {
  kind: 'no-column' | 'kept-sheet-value' | 'possible-duplicate' | 'car-clash';
  message: string;
  custId?: number;
  car?: string;
}

/**
 * Matches the drivers of the season with the rows of the sheet by member id. A driver without a
 * row is added, one with a single row is compared field by field, and one with several is left for
 * the operator.
 */
export function planRosterSheetWrite(
  entries: readonly SeasonEntry[],
  read: RosterSheetRead,
): RosterSheetPlan {
  // Without a column there is no cell to write to, so driver and team drop out of the comparison.
  // The car takes part in any case.
  const fields = (['car', 'driver', 'team'] as const).filter(
    (field) => field === 'car' || read.columns[field],
  );
  const season = seasonLines(entries);
  // Guests and withdrawn drivers are not in here, so rows that they have on the sheet end up in
  // leftAlone.
  const inSeason = new Set(season.map((line) => line.custId));
  // Rows whose id cannot be parsed share the key null, which is why the loop below passes over it.
  const sheet = Map.groupBy(read.rows, (row) => parseCustId(row.custId));
  const unmatched = sheet.get(null) ?? [];
  const conflicts: RosterSheetPlan['conflicts'] = [];
  const leftAlone: RosterSheetPlan['leftAlone'] = [];
  for (const [custId, rows] of sheet) {
    if (custId === null) continue;
    // Reported whether or not the driver is in the season, so the same rows can stand in both
    // conflicts and leftAlone.
    if (rows.length > 1) conflicts.push({ custId, rows: rows.map(({ row }) => row) });
    if (!inSeason.has(custId))
      leftAlone.push(...rows.map(({ row, car, driver }) => ({ row, custId, car, driver })));
  }

  const adds: RosterLine[] = [];
  const updates: RosterSheetPlan['updates'] = [];
  const kept: RosterWarning[] = [];
  let unchanged = 0;
  for (const line of season) {
    const [row, ...others] = sheet.get(line.custId) ?? [];
    if (!row) {
      const { custId, car } = line;
      // Leaves a value blank if the tab has no column for it, so the added line shows what will
      // really be written.
      const inColumn = (field: RosterField) => (fields.includes(field) ? line[field] : '');
      adds.push({ custId, car, driver: inColumn('driver'), team: inColumn('team') });
      continue;
    }
    // With several rows it is open which one is right. The driver is already in conflicts and does
    // not count as unchanged.
    if (others.length > 0) continue;
    // Just the sheet's side is trimmed here, as seasonLines has trimmed the other. The comparison
    // is otherwise exact: "07" and "7" are a change.
    const changes = fields.filter((field) => line[field] !== row[field].trim());
    // An empty value of the season must not wipe a filled cell, so such a change becomes a warning
    // in place of an update.
    const filled = changes.filter((field) => line[field]);
    for (const field of changes.filter((field) => !line[field])) kept.push(keptSheetValue(field, row, line));
    for (const field of filled)
      updates.push({ row: row.row, custId: line.custId, field, before: row[field], after: line[field] });
    if (filled.length === 0) unchanged++;
  }

  // Guests are taken from the entries themselves, since the season lines no longer have them. The
  // fingerprint of the read is passed on, which ties the plan to the state of the tab it was made
  // from.
  return {
    adds,
    updates,
    unchanged,
    leftAlone,
    unmatched: unmatched.map(({ row, car, driver }) => ({ row, car, driver })),
    conflicts,
    notExported: entries
      .filter(isGuest)
      .flatMap(({ carNumber, drivers }) =>
        drivers.map(({ custId }) => ({ custId, car: carNumber, reason: 'guest' as const })),
      ),
    warnings: [
      ...missingColumns(read),
      ...kept,
      ...possibleDuplicates(unmatched, adds),
      ...(read.columns.team ? carClashes(read.rows, adds, updates) : []),
    ],
    fingerprint: read.fingerprint,
    hasWrites: adds.length > 0 || updates.length > 0,
  };
}

function isGuest({ status }: SeasonEntry): boolean {
  return status === 'guest';
}

/** One line a driver. Who withdrew is no longer in the season. */
function seasonLines(entries: readonly SeasonEntry[]): RosterLine[] {
  const lines = entries
    .filter((entry) => !isGuest(entry) && entry.status !== 'withdrawn')
    .flatMap(({ carNumber, team, drivers }) =>
      drivers.map(({ custId, name }) => ({
        custId,
        car: carNumber.trim(),
        driver: name.trim(),
        team: team.trim(),
      })),
    );
  // Ids of 0 or below belong to drivers without a member id, by which the sheet could not find
  // them again, so they are dropped first.
  return firstPerDriver(lines.filter((line) => line.custId > 0));
}

function missingColumns({ columns }: RosterSheetRead): RosterWarning[] {
  const warnings: RosterWarning[] = [];
  if (!columns.driver)
    warnings.push({
      kind: 'no-column',
      message: 'The Roster tab has no driver column: names are not written.',
    });
  if (!columns.team)
    warnings.push({
      kind: 'no-column',
      message: 'The Roster tab has no team column: teams are not written.',
    });
  return warnings;
}

function keptSheetValue(field: RosterField, row: RosterSheetRow, { custId }: RosterLine): RosterWarning {
  const message = `Kept the sheet's ${field} "${row[field].trim()}" for ${custId}: the season has none.`;
  return { kind: 'kept-sheet-value', message, custId };
}

function possibleDuplicates(
  unmatched: readonly RosterSheetRow[],
  adds: readonly RosterLine[],
): RosterWarning[] {
  // Blank car numbers are removed; otherwise any sheet row without a number would match an added
  // driver without one.
  const added = new Set(adds.map((line) => line.car.toUpperCase()).filter(Boolean));
  return unmatched
    .filter((row) => added.has(row.car.trim().toUpperCase()))
    .map(({ row, car }) => ({
      kind: 'possible-duplicate',
      message: `Row ${row} (#${car.trim()}, no iRacing ID) may be the same car as one being added.`,
      car: car.trim(),
    }));
}

/** The sheet marks a car that several teams use; this looks at it as it will be after the write. */
function carClashes(
  rows: readonly RosterSheetRow[],
  adds: readonly RosterLine[],
  updates: RosterSheetPlan['updates'],
): RosterWarning[] {
  // Keyed by row and field, such as "7:car", so that the loop below can put the planned value in
  // place of the one that was read.
  const written = new Map(updates.map(({ row, field, after }) => [`${row}:${field}`, after]));
  const lines = new Map<string, { car: string; team: string }>();
  for (const { row, custId, car, team } of rows) {
    const id = parseCustId(custId);
    // Rows with the same id count as one user of a car, and the last of them decides. A row
    // without an id gets a key such as "row 7", which cannot collide with a plain number.
    lines.set(id === null ? `row ${row}` : String(id), {
      car: (written.get(`${row}:car`) ?? car).trim(),
      team: (written.get(`${row}:team`) ?? team).trim(),
    });
  }
  for (const { custId, car, team } of adds) lines.set(String(custId), { car, team });

  const cars = Map.groupBy(
    [...lines.values()].filter(({ car }) => car),
    ({ car }) => car.toUpperCase(),
  );
  return [...cars].flatMap(([car, users]): RosterWarning[] => {
    // Two drivers of one team on a car are no clash. A team and a blank are one, as are two
    // blanks: delete returns true if a blank was there and leaves the named teams to be counted.
    const teams = new Set(users.map(({ team }) => team));
    const hasTeamless = teams.delete('');
    if (users.length < 2 || (teams.size < 2 && !hasTeamless)) return [];
    // Named teams come first: with Hill, Reef and a blank on the same car the message speaks of
    // different teams.
    const who = teams.size > 1 ? 'different teams' : 'drivers with no team';
    const message = `#${car} would be highlighted on the sheet: it is used by ${who}.`;
    return [{ kind: 'car-clash', message, car }];
  });
}
