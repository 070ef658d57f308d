// Fills a table from the lines of a file: all of them, or none when anything is wrong.

import { isScopeKey } from '#common/document/data/scopeKeys.ts';
import type { CustomCellValue, CustomDataCollection, CustomDataScope } from '#common/document/data/types.ts';
import { normaliseTeamName } from '#common/domain/league/text.ts';
import { type DriverKeys, driverKey } from '../driverNames.ts';
import { storeFault } from '../storableTables.ts';
import { type CsvFailure, type CsvIssue, failed } from './issues.ts';
import type { ParsedCsv } from './parseCustomDataCsv.ts';
import { readCustomDataCell } from './readCell.ts';

/**
 * Says which column goes where; columns count from 0. `importCustomDataCsv` checks it against the
 * table and the file before it reads a line.
 */
export interface ImportMapping {
  /** "replace": rows that the file doesn't have go. */
  readonly mode: 'merge' | 'replace';
  /** Field id → column. */
  readonly fields: Readonly<Record<string, number>>;
  /** None for tables of the broadcast. */
  readonly keyColumn?: number;
  /**
   * Set when the key column holds names or car numbers instead of ids. `ids` may list several
   * drivers under one entry; such a line is then refused as ambiguous.
   */
  readonly driverKey?: {
    readonly by: keyof DriverKeys;
    readonly ids: ReadonlyMap<string, readonly number[]>;
  };
  /** The last line of a repeated key wins. */
  readonly duplicates?: 'keepLast';
}

/**
 * `added`, `changed` and `unchanged` add up to the number of `keys`, as each line used counts
 * once.
 */
export interface ImportedRows {
  readonly ok: true;
  readonly table: CustomDataCollection;
  readonly added: number;
  readonly changed: number;
  readonly unchanged: number;
  readonly removed: number;
  /** Members who aren't in the session. */
  readonly unmatched: readonly number[];
  /** In the order of the file. */
  readonly keys: readonly string[];
  /**
   * Lines that gave way to a later one with the same key; 0 unless `duplicates` is "keepLast".
   */
  readonly skippedDuplicates: number;
}

type Csv = Omit<ParsedCsv, 'ok'>;
type Row = Readonly<Record<string, CustomCellValue>>;

interface Line {
  readonly cells: readonly string[];
  /** In the file. */
  readonly row: number;
  readonly key: string;
}

/** `members`: those of the session, by id. `all`: the other tables, which must go together with this one. */
export function importCustomDataCsv(
  table: CustomDataCollection,
  csv: Csv,
  mapping: ImportMapping,
  members: ReadonlySet<number> = new Set(),
  all: readonly CustomDataCollection[] = [table],
): ImportedRows | CsvFailure {
  // Comes first, since a wrong mapping would otherwise show up as a fault in every line.
  const refused = refusalOf(table, csv, mapping);
  if (refused) return failed(refused);
  const issues: CsvIssue[] = [];
  // A line without a usable key is dropped here, but the others go on, so that the user gets the
  // issues of the whole file at once.
  const lines = csv.rows.flatMap((cells, index): Line[] => {
    const row = csv.rowNumbers[index] ?? index + 2;
    const key = keyOf(table.scope, cells, csv, mapping);
    if ('error' in key) issues.push({ row, ...key });
    return 'error' in key ? [] : [{ cells, row, key: key.key }];
  });

  // A later line overwrites an earlier one with the same key, and the filter compares the line
  // objects themselves. Of "5,2" and "5,3" the second stays.
  const latest = new Map(lines.map((line) => [line.key, line]));
  const used =
    mapping.duplicates === 'keepLast' ? lines.filter((line) => latest.get(line.key) === line) : lines;
  // A copy, so that the rows of the given table are never written to.
  const rows: Record<string, Row> = mapping.mode === 'merge' ? { ...table.rows } : {};
  const firstRows = new Map<string, number>();
  const counts = { added: 0, changed: 0, unchanged: 0 };
  for (const { cells, row, key } of used) {
    const firstRow = firstRows.get(key);
    if (firstRow !== undefined) {
      // Refers back to the first line with this key. With "keepLast" the loop doesn't get here, as
      // one line per key is left.
      issues.push({ error: 'customer_id_duplicate', ...placeOf(row, mapping.keyColumn, csv, key), firstRow });
      continue;
    }
    firstRows.set(key, row);
    // `hasOwn`, because a team could be called like something that every object inherits, such as
    // "constructor".
    const before = Object.hasOwn(table.rows, key) ? table.rows[key] : undefined;
    // Order matters: the cells of the file come last and win over what was there. Merging starts
    // from the whole old row, replacing from its pictures alone.
    const next = {
      ...(mapping.mode === 'merge' ? before : picturesOf(table, before)),
      ...readCells(table, cells, row, csv, mapping, issues),
    };
    counts[!before ? 'added' : isSameRow(before, next) ? 'unchanged' : 'changed'] += 1;
    rows[key] = next;
  }

  const filled = { ...table, rows: rows as CustomDataCollection['rows'] };
  if (issues.length === 0) {
    // The filled table takes the place of its old self. If filtering by id removes nothing, the
    // table isn't in `all` and is added at the end.
    const others = all.filter(({ id }) => id !== table.id);
    const set =
      others.length === all.length
        ? [...all, filled]
        : all.map((one) => (one.id === table.id ? filled : one));
    const fault = storeFault(set);
    if (fault) issues.push({ error: fault.error, row: 1 });
  }
  // Key issues were collected before cell issues, so they are brought back into the order of the
  // file.
  if (issues.length > 0) return failed(...issues.toSorted((a, b) => a.row - b.row));
  // Taken from the Map, which keeps the order of insertion; an object would put keys like "5" and
  // "10" in numeric order.
  const keys = [...firstRows.keys()];
  // An empty `members` means that nothing is known about the session, not that everybody is
  // missing from it.
  const isUnmatched = table.scope === 'driver' && !mapping.driverKey && members.size > 0;
  return {
    ok: true,
    table: filled,
    ...counts,
    keys,
    removed: Object.keys(table.rows).filter((key) => !Object.hasOwn(rows, key)).length,
    unmatched: isUnmatched ? keys.map(Number).filter((custId) => !members.has(custId)) : [],
    skippedDuplicates: lines.length - used.length,
  };
}

function refusalOf(
  { scope, fields }: CustomDataCollection,
  csv: Csv,
  mapping: ImportMapping,
): CsvIssue | null {
  // A column past the last head gives undefined and so counts as missing.
  const isColumn = (column: number | undefined) => column !== undefined && csv.headers[column] !== undefined;
  if (mapping.mode !== 'merge' && mapping.mode !== 'replace') return { error: 'mode_invalid', row: 1 };
  if (scope !== 'broadcast' && !isColumn(mapping.keyColumn)) return { error: 'customer_id_required', row: 1 };
  if (scope === 'broadcast' && csv.rows.length !== 1)
    return { error: 'broadcast_needs_one_row', row: 2, found: csv.rows.length };
  const mapped = Object.entries(mapping.fields);
  // Calculated fields can't be filled from a file.
  const isField = (id: string) => fields.some((field) => field.id === id && field.calculation === undefined);
  const isMapped = mapped.length > 0 && mapped.every(([id, column]) => isField(id) && isColumn(column));
  return isMapped ? null : { error: 'field_mapping_invalid', row: 1 };
}

/**
 * Columns count from 0 in the code and from 1 in messages.
 */
function placeOf(row: number, column: number | undefined, { headers }: Csv, value?: string) {
  return {
    row,
    ...(column !== undefined && { column: column + 1, header: headers[column] ?? '' }),
    ...(value !== undefined && { value }),
  };
}

type KeyIssue = Omit<CsvIssue, 'row'>;

/** The row that the line is about. */
function keyOf(
  scope: CustomDataScope,
  cells: readonly string[],
  csv: Csv,
  { keyColumn = 0, driverKey: drivers }: ImportMapping,
): { readonly key: string } | KeyIssue {
  // Checked before any cell is read: one separator too many would shift values into the wrong
  // fields.
  if (cells.length !== csv.headers.length)
    return { error: 'column_count_mismatch', expected: csv.headers.length, found: cells.length };
  if (scope === 'broadcast') return { key: scope };
  const value = cells[keyColumn]?.trim() ?? '';
  // `placeOf` wants a row, but this function doesn't know it; the caller adds the real one.
  const { row: _, ...place } = placeOf(0, keyColumn, csv, value);
  let key = scope === 'team' ? normaliseTeamName(value) : value;
  if (scope === 'driver' && drivers) {
    const name = driverKey(drivers.by, value);
    if (name === '') return { error: 'driver_key_missing', ...place };
    // Two entries are enough to decide: none is unknown, one is the driver, a second makes it
    // ambiguous. "Jo Fox" with [5, 6] is refused.
    const [custId, other] = drivers.ids.get(name) ?? [];
    const kind = drivers.by === 'name' ? 'driver_name' : 'car_number';
    if (custId === undefined) return { error: `${kind}_unknown`, ...place };
    if (other !== undefined) return { error: `${kind}_ambiguous`, ...place };
    key = String(custId);
  }
  return isScopeKey(scope, key) ? { key } : { error: 'customer_id_invalid', ...place };
}

/** No file can hold them: whoever fills the table anew from its own file would lose them all. */
function picturesOf({ fields }: CustomDataCollection, row: Row = {}): Row {
  const pictures = fields.filter(({ id, type }) => type === 'image' && Object.hasOwn(row, id));
  return Object.fromEntries(pictures.map(({ id }) => [id, row[id] ?? null]));
}

/**
 * Cells that can't be read go to the caller's `issues` and are left out of the row. The incomplete
 * row does no harm, as a single issue refuses the whole import.
 */
function readCells(
  { fields }: CustomDataCollection,
  cells: readonly string[],
  row: number,
  csv: Csv,
  mapping: ImportMapping,
  issues: CsvIssue[],
): Row {
  const read: Record<string, CustomCellValue> = {};
  for (const [id, column] of Object.entries(mapping.fields)) {
    const field = fields.find((one) => one.id === id);
    if (!field) continue;
    // An empty cell is still a value: "7," gives null for the points, and when merging that null
    // replaces what the row had.
    const value = cells[column] ?? '';
    const cell = readCustomDataCell(field, value, csv);
    if (cell.ok) {
      read[id] = cell.value;
      continue;
    }
    issues.push({
      error: 'cell_type_invalid',
      ...placeOf(row, column, csv, value),
      type: field.type,
      ...(csv.decimalComma && field.type === 'number' && { decimalComma: true }),
    });
  }
  return read;
}

/**
 * The number of ids counts too: { nick: "Jo", pts: 1 } replaced by { pts: 1 } is a change, and so
 * is a null where the field was absent before.
 */
function isSameRow(before: Row, next: Row): boolean {
  const ids = Object.keys(next);
  return ids.length === Object.keys(before).length && ids.every((id) => before[id] === next[id]);
}
