/*
 * Checks the way from foreign data to the rows of a table: finding rows in JSON, reading single
 * cells by field type, and merging them into a collection. The merge is tried on one small
 * collection of drivers, mostly by its counts and the resulting rows. Refusals are checked by
 * their error, since a table is either taken whole or not at all.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { importTableRows } from './importTableRows.ts';
import { jsonFeedTable } from './jsonFeedTable.ts';
import { parseImportedCell } from './parseImportedCell.ts';

const field = (id: string, type: CustomDataField['type'] = 'text') => ({ id: `cd-${id}`, name: id, type });
const drivers: CustomDataCollection = {
  id: 'cd-drivers',
  name: 'Drivers',
  scope: 'driver',
  fields: [{ ...field('town'), name: 'Home town' }, field('wins', 'number'), field('note')],
  rows: { 7: { 'cd-wins': 1, 'cd-note': 'kept' }, 8: { 'cd-wins': 2 }, 9: {} },
};

test('a table changes what it names, each driver once, and leaves the rest alone', () => {
  // Headers are matched regardless of case, and 'home_town' finds the field named 'Home town'. The
  // key column need not come first.
  const table = {
    headers: ['WINS', 'Customer ID', 'home_town'],
    rows: [
      [3, 7, 'Rome'],
      ['2', '8 '],
      [9, '8', 'late'],
      [1, ''],
      [5, 0],
      ['1e1', 10],
    ],
  };
  const result = importTableRows(drivers, table);
  // Skipped are the second row for 8, whose 'late' must not win over the first, and the two rows
  // without a usable id.
  expect(result).toMatchObject({ ok: true, added: 1, changed: 2, unchanged: 0, skippedRows: 3 });
  if (!result.ok) return;
  // Row 8 is short: its missing town becomes null, which alone makes it count as changed. The note
  // of 7 stays, as the table has no such column, and '1e1' reads as 10.
  expect(result.collection.rows).toEqual({
    7: { 'cd-wins': 3, 'cd-note': 'kept', 'cd-town': 'Rome' },
    8: { 'cd-wins': 2, 'cd-town': null },
    9: {},
    10: { 'cd-wins': 10, 'cd-town': null },
  });
  expect(importTableRows(result.collection, table)).toMatchObject({ added: 0, changed: 0, unchanged: 3 });
});

test('a table that can’t be taken whole is refused with the reason, and bad cells with their place', () => {
  // All 25 rows have a bad number. The count says 25, the list stops at 20, and the first data row
  // is called row 2 because the headers are row 1.
  const rows = Array.from({ length: 25 }, (_, index) => [index + 1, 'x']);
  expect(importTableRows(drivers, { headers: ['id', 'wins'], rows })).toMatchObject({
    error: 'cells_invalid',
    badCells: 25,
    badCellList: { length: 20, 0: { row: 2, columnIndex: 1, fieldId: 'cd-wins' } },
  });
  const one = [[1, 2]];
  const errors = [
    [{ headers: [], rows: one }, 'table_empty'],
    [{ headers: ['id', 'wins'], rows: Array(2001).fill([1, 1]) }, 'too_many_rows'],
    [{ headers: ['name', 'wins'], rows: one }, 'key_column_missing'],
    [{ headers: ['id', 'other'], rows: one }, 'no_fields_matched'],
  ] as const;
  for (const [table, error] of errors) expect(importTableRows(drivers, table)).toEqual({ ok: false, error });
  // A collection for the broadcast needs no key column; its only row is stored under 'broadcast'.
  // Two rows would leave open which one counts.
  const show: CustomDataCollection = { ...drivers, scope: 'broadcast', rows: {} };
  expect(importTableRows(show, { headers: ['wins'], rows: [[1], [2]] })).toMatchObject({
    error: 'broadcast_needs_one_row',
  });
  expect(importTableRows(show, { headers: ['wins'], rows: [[1]] })).toMatchObject({
    collection: { rows: { broadcast: { 'cd-wins': 1 } } },
  });
});

// Undefined means the cell is refused, null means it is empty. A decimal comma and hexadecimal are
// refused instead of being read as some other number.
test.each([
  ['number', '1,5', undefined],
  ['number', ' .5 ', 0.5],
  ['number', '0x10', undefined],
  ['number', ' ', null],
  ['boolean', 'Yes', true],
  ['boolean', 0, false],
  ['boolean', 'N', undefined],
  ['text', 12, '12'],
  ['text', {}, undefined],
  ['color', ' #ff0000 ', '#ff0000'],
  ['color', 'red', undefined],
] as const)('a cell for a %s that holds %j reads as %j', (type, raw, value) => {
  expect(parseImportedCell(field('a', type), raw)).toBe(value);
});

test('rows are found in a JSON document by their path', () => {
  // The null entry is left out but still counted, so the numbers are 1 and 3 and point to the
  // place in the source. Columns come in the order in which they are first seen.
  const body = { data: { rows: [{ id: 1 }, null, { wins: 2, id: 3 }] } };
  expect(jsonFeedTable(body, ' data.rows ')).toEqual({
    headers: ['id', 'wins'],
    rowNumbers: [1, 3],
    rows: [
      [1, undefined],
      [3, 2],
    ],
  });
  expect(jsonFeedTable(body.data.rows, '')?.rows).toHaveLength(2);
  // None of these leads to a list: one ends at a single row, one at something merely inherited,
  // and the others miss the rows.
  for (const path of ['data.rows.0', 'data.constructor', 'rows', ''])
    expect(jsonFeedTable(body, path)).toBeNull();
});
