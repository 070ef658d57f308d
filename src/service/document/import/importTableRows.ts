// Merges rows from outside into one of the operator's tables.
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { FeedBadCell } from '#common/document/data/dataFeeds.ts';
import { isScopeKey } from '#common/document/data/scopeKeys.ts';
import { keyHeads, normaliseHeader } from '#common/document/data/tableHeads.ts';
import type { CustomDataCollection, CustomDataScope } from '#common/document/data/types.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { normaliseTeamName } from '#common/domain/league/text.ts';
import { parseImportedCell } from './parseImportedCell.ts';
import type { Table } from './table.ts';

/**
 * In the order in which they are tested: the first that applies ends the import, so a table with
 * too many rows and no key column gives only `too_many_rows`.
 */
export type ImportError =
  | 'table_empty'
  | 'too_many_rows'
  | 'key_column_missing'
  | 'broadcast_needs_one_row'
  | 'no_fields_matched'
  | 'cells_invalid'
  | 'collection_invalid';

/**
 * On success `added`, `changed`, `unchanged` and `skippedRows` add up to the rows of the table.
 */
export type ImportResult =
  | {
      ok: true;
      collection: CustomDataCollection;
      added: number;
      changed: number;
      unchanged: number;
      /** Their ids. */
      matchedFields: string[];
      /** Without a key, or with one that an earlier row had. */
      skippedRows: number;
    }
  | { ok: false; error: ImportError; badCells?: number; badCellList?: FeedBadCell[] };

const LISTED_BAD_CELLS = 20;

/** One bad cell refuses the whole table. Rows and cells that it doesn't name stay as they are. */
export function importTableRows(
  collection: CustomDataCollection,
  table: Table,
  all: readonly CustomDataCollection[] = [collection],
): ImportResult {
  const { scope } = collection;
  const fail = (error: ImportError): ImportResult => ({ ok: false, error });
  if (table.headers.length === 0 || table.rows.length === 0) return fail('table_empty');
  if (table.rows.length > customDataLimits.rows) return fail('too_many_rows');
  const headers = table.headers.map(normaliseHeader);
  // The first header that fits wins. A broadcast table may have none: -1 then reads no cell, and
  // `keyOf` doesn't look at it.
  const keyColumn = headers.findIndex((header) => keyHeads[scope].includes(header));
  if (scope !== 'broadcast' && keyColumn === -1) return fail('key_column_missing');
  if (scope === 'broadcast' && table.rows.length !== 1) return fail('broadcast_needs_one_row');
  // Calculated fields take nothing from outside, and the key column doesn't also fill a field of
  // the same name. Of two equal headers the first counts.
  const columns = collection.fields
    .filter(({ calculation }) => calculation === undefined)
    .map((field) => ({ field, index: headers.indexOf(normaliseHeader(field.name)) }))
    .filter(({ index }) => index !== -1 && index !== keyColumn);
  if (columns.length === 0) return fail('no_fields_matched');

  // A copy: the operator's collection stays untouched when the import is refused further down.
  const rows = new Map(Object.entries(collection.rows));
  const seen = new Set<string>();
  const counts = { added: 0, changed: 0, unchanged: 0 };
  const badCellList: FeedBadCell[] = [];
  for (const [index, cells] of table.rows.entries()) {
    const key = keyOf(scope, cells[keyColumn]);
    // A skipped row isn't parsed, so its bad cells don't refuse the table. Of two rows with one
    // key the first wins.
    if (!isScopeKey(scope, key) || seen.has(key)) continue;
    seen.add(key);
    const before = rows.get(key);
    const merged = { ...before };
    for (const { field, index: columnIndex } of columns) {
      // An empty cell comes back as null and overwrites the old value; only undefined is bad.
      // Without `rowNumbers`, index 0 is reported as row 2, as the headers stand in row 1.
      const value = parseImportedCell(field, cells[columnIndex]);
      if (value !== undefined) merged[field.id] = value;
      else badCellList.push({ row: table.rowNumbers?.[index] ?? index + 2, columnIndex, fieldId: field.id });
    }
    const ids = Object.keys(merged);
    // A field that the row lacked counts as a change even when it gets null: {a: 1} becoming {a:
    // 1, b: null} is `changed`.
    const isSame =
      before && Object.keys(before).length === ids.length && ids.every((id) => before[id] === merged[id]);
    counts[!before ? 'added' : isSame ? 'unchanged' : 'changed'] += 1;
    rows.set(key, merged);
  }
  // Tested after the loop so that the count is complete: 35 bad cells give `badCells` 35 and a
  // list of 20.
  if (badCellList.length > 0)
    return {
      ok: false,
      error: 'cells_invalid',
      badCells: badCellList.length,
      badCellList: badCellList.slice(0, LISTED_BAD_CELLS),
    };

  const next = { ...collection, rows: Object.fromEntries(rows) };
  // The collections are checked together, with the merged one in place of its old self. `all` must
  // therefore hold one with this id.
  if (validateCollections(all.map((one) => (one.id === next.id ? next : one))))
    return fail('collection_invalid');
  return {
    ok: true,
    collection: next,
    ...counts,
    matchedFields: columns.map(({ field }) => field.id),
    skippedRows: table.rows.length - seen.size,
  };
}

/**
 * The single broadcast row has the scope's own name as its key. An absent cell gives "".
 */
function keyOf(scope: CustomDataScope, cell: unknown): string {
  if (scope === 'broadcast') return scope;
  const text = String(cell ?? '').trim();
  return scope === 'team' ? normaliseTeamName(text) : text;
}
