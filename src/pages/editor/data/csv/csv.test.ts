/*
 * Checks the way of a file into a table and back: text is parsed, its columns are matched to
 * fields, the lines are imported, and the table is written again. Most tests run several of these
 * steps in a row, since the mapping made by one has to suit the next. They share one set of fields
 * and build their tables with `table()`. The sources for driver names serve the tests in which
 * lines name drivers without an id.
 */
import { expect, test } from 'vitest';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { decodeText } from '#common/league/csv.ts';
import { driverCandidates, driverKeyLookup, driverNameLookup } from '../driverNames.ts';
import { exportCustomDataCsv } from './exportCustomDataCsv.ts';
import { type ImportMapping, importCustomDataCsv } from './importRows.ts';
import { applyCsvMapping, proposeCsvMapping } from './mapColumns.ts';
import { type ParsedCsv, parseCustomDataCsv } from './parseCustomDataCsv.ts';
import { readCustomDataCell } from './readCell.ts';

/**
 * The last field is calculated: it gets no column in a written file, and no column may fill it.
 */
const fields: CustomDataField[] = [
  { id: 'cd-nick', name: 'Spitzname', type: 'text' },
  { id: 'cd-pts', name: 'Punkte', type: 'number' },
  { id: 'cd-on', name: 'Dabei', type: 'boolean' },
  { id: 'cd-sum', name: 'Summe', type: 'number', calculation: { kind: 'literal', value: 1 } },
];
const table = (change: Partial<CustomDataCollection> = {}): CustomDataCollection => ({
  id: 'cd-d',
  name: 'Fahrer',
  scope: 'driver',
  fields,
  rows: {},
  ...change,
});
/**
 * Throws with the issues, so that a broken sample shows its reason instead of failing later at
 * some other expectation.
 */
function parse(text: string): ParsedCsv {
  const parsed = parseCustomDataCsv(text);
  if (!parsed.ok) throw new Error(JSON.stringify(parsed.issues));
  return parsed;
}
/**
 * Ids are taken by the position of the column, so there must be at least as many as a sample has
 * columns.
 */
const newIds = Array.from({ length: 40 }, (_, index) => `cd-new${index}`);

test('a file from a German spreadsheet fills a table, and comes back the same', () => {
  // For i = 7 this gives "1007;Jörg, der 7.;7,5;ja", the row that is looked at below. The comma
  // inside the name needs no quotes, as the separator is ";".
  const lines = Array.from(
    { length: 60 },
    (_, i) => `${1000 + i};Jörg, der ${i}.;${i},5;${i % 2 ? 'ja' : 'nein'}`,
  );
  // In latin1 the "ö" is a single byte that is not valid UTF-8, so `decodeText` has to find out
  // the encoding.
  const bytes = Buffer.from(`CustID;Spitzname;Punkte;Dabei\r\n${lines.join('\r\n')}\r\n`, 'latin1');
  const csv = parse(decodeText(bytes));
  const applied = applyCsvMapping(table(), csv, proposeCsvMapping(table(), csv, ['Mitgliedsnummer']), {
    newIds,
  });
  // The session has just driver 1000, so the other 59 are reported as unmatched, yet they are
  // imported all the same.
  const filled = importCustomDataCsv(applied.table, csv, applied.mapping, new Set([1000]));
  if (!filled.ok) throw new Error(JSON.stringify(filled.issues));
  expect(filled).toMatchObject({ added: 60, changed: 0, removed: 0 });
  expect(filled.unmatched).toHaveLength(59);
  expect(filled.table.rows[1007]).toEqual({ 'cd-nick': 'Jörg, der 7.', 'cd-pts': 7.5, 'cd-on': true });

  const written = exportCustomDataCsv(filled.table, { separator: ';', yes: 'Ja', no: 'Nein' });
  // Index 0 holds the heads and index 1 driver 1000, so 1007 is at 8.
  expect(written.split('\r\n')[8]).toBe('1007;Jörg, der 7.;7,5;Ja');
  // The old mapping still fits, because the written columns come in the same order: key,
  // Spitzname, Punkte, Dabei. "Ja" has to be read as true again, or the rows would count as
  // changed.
  const again = importCustomDataCsv(filled.table, parse(written), applied.mapping);
  expect(again).toMatchObject({ ok: true, unchanged: 60, table: filled.table });
});

test('the line in which a file names its separator is no header', () => {
  // The separator line is dropped from the content but still counts as a line of the file, so the
  // first row is number 3.
  expect(parse('sep=;\r\nCustID;Punkte\r\n7;1,5\r\n')).toMatchObject({
    headers: ['CustID', 'Punkte'],
    rows: [['7', '1,5']],
    rowNumbers: [3],
    separator: ';',
  });
});

test('texts that a spreadsheet would run come back as they were; negative numbers stay numbers', () => {
  const wild = { 'cd-nick': '=1+1', 'cd-pts': -1.5 };
  const rows = { 5: wild, 6: { 'cd-nick': ' "a";b\nc ' } };
  const written = exportCustomDataCsv(table({ rows }), { separator: ';' });
  expect(written).toContain(';-1,5;');
  // No cell may begin with "=", be it at the start of a line, after a separator or after a quote.
  expect(written).not.toMatch(/(^|;|")=/m);
  const mapping: ImportMapping = { mode: 'merge', keyColumn: 0, fields: { 'cd-nick': 1, 'cd-pts': 2 } };
  const back = importCustomDataCsv(table(), parse(written), mapping);
  // The line break inside a cell comes back as a blank. Row 6 had no points; its empty cell is
  // read as null, so the field now exists.
  expect(back.ok && back.table.rows).toEqual({ 5: wild, 6: { 'cd-nick': ' "a";b c ', 'cd-pts': null } });
});

test('what was written comes back, whatever the columns are called', () => {
  // Two equal names, and one that may clash with the head of the key column. The writer has to
  // tell them apart, since a file with equal heads is refused.
  const named = ['Team', 'Points', 'Points', 'Team name'].map((name, index) => ({
    id: `cd-${index}`,
    name,
    type: 'number' as const,
  }));
  // 1e-7 and 1e21 are numbers that JavaScript itself would write with an exponent.
  const rows = { 'red fox': { 'cd-0': 1e-7, 'cd-1': 1234.5, 'cd-2': -3, 'cd-3': 1e21 } };
  const teams = table({ scope: 'team', fields: named, rows });
  for (const separator of [',', ';'] as const) {
    const csv = parse(exportCustomDataCsv(teams, { separator }));
    const proposal = proposeCsvMapping(teams, csv, ['Team']);
    const { mapping } = applyCsvMapping({ ...teams, rows: {} }, csv, proposal, { newIds });
    // Starts without rows, so whatever is found afterwards must have come from the file.
    const back = importCustomDataCsv({ ...teams, rows: {} }, csv, mapping);
    expect(back).toMatchObject({ ok: true, table: teams });
  }
});

// A column with ids wins over one with names, wherever it stands and although "Driver" is given as
// a name of the key. Names serve as the key when there are no ids.
test.each([
  ['Driver,Customer ID,Points', { keyColumn: 1 }],
  ['Customer ID,Driver,Points', { keyColumn: 0 }],
  ['Driver,Points', { keyColumn: 0, keyKind: 'name' }],
])('the lines of "%s" belong to the drivers of %j', (heads, key) => {
  const drivers = table({ scope: 'driver' });
  const { columns: _, ...found } = proposeCsvMapping(drivers, parse(`${heads}\n`), ['Driver']);
  expect(found).toEqual(key);
});

// Each text has to yield exactly one issue, even if more could be said: 40 commas make 41 columns
// without heads, but what is reported is their number. In "a cell too many" the blank line counts,
// hence row 3.
test.each<[string, string, object]>([
  ['nothing', ' \r\n', { error: 'file_empty', row: 1 }],
  ['too much', 'a'.repeat(customDataLimits.csvBytes + 1), { error: 'file_too_large', row: 1 }],
  ['a blank before a quote', 'a,b\n1, "x"', { error: 'quote_unexpected', row: 2, column: 2 }],
  ['a word behind a quote', 'a,b\n"x"y,1', { error: 'characters_after_quote', row: 2, column: 1 }],
  ['a quote that never ends', 'a,b\n1,"x', { error: 'quote_unclosed', row: 2, column: 2 }],
  ['a column without a head', 'a,,b\n1,2,3', { error: 'header_empty', row: 1, column: 2 }],
  ['one head twice', 'a,B,b\n', { error: 'header_duplicate', row: 1, column: 3, header: 'b' }],
  ['a cell too many', 'a,b\n\n1,2,3', { error: 'column_count_mismatch', row: 3, expected: 2, found: 3 }],
  ['too many columns', ','.repeat(40), { error: 'too_many_columns', row: 1 }],
  ['too many rows', 'a\n'.repeat(2003), { error: 'too_many_rows' }],
])('refuses %s, and says where', (_, text, issue) => {
  expect(parseCustomDataCsv(text)).toMatchObject({ ok: false, issues: [issue] });
});

test('blank lines count, and quoted cells may hold anything', () => {
  // The byte order mark must not end up in the first head, and a doubled quote stands for one.
  expect(parse('\uFEFFa,"b, c"\r\n\r\n"x ""1""","y\r\nz",\r\n')).toMatchObject({
    headers: ['a', 'b, c'],
    rows: [['x "1"', 'y\r\nz']],
    rowNumbers: [3],
    decimalComma: false,
  });
});

// The same mark may group thousands or begin the decimals. "1,234" follows the setting of the
// file, but "1,5" can't be a group of three, and "0,125" has to stay a fraction although three
// digits follow.
test.each([
  ['1.234', true, 1234],
  ['1,234', false, 1234],
  // From a file of another country.
  ['1,5', false, 1.5],
  ['0,125', false, 0.125],
  ['1,234.5', true, 1234.5],
])('%s stands for a number (decimal comma: %s)', (text, decimalComma, value) => {
  const read = readCustomDataCell({ id: 'cd-x', name: 'x', type: 'number' }, text, { decimalComma });
  expect(read).toEqual({ ok: true, value });
});

test('a cell that somebody has mistyped elsewhere keeps no file out', () => {
  // Row 5 holds a text in a number field. The file doesn't mention that row, so merging carries it
  // over unread.
  const own = table({ rows: { 5: { 'cd-pts': 'many' } } });
  const csv = parse('custid,Punkte\n6,3');
  const { table: ready, mapping } = applyCsvMapping(own, csv, proposeCsvMapping(own, csv, []), { newIds });
  expect(importCustomDataCsv(ready, csv, mapping)).toMatchObject({
    ok: true,
    table: { rows: { 5: { 'cd-pts': 'many' }, 6: { 'cd-pts': 3 } } },
  });
});

test('a table that is filled anew keeps the pictures of whoever stays in it', () => {
  const photo: CustomDataField = { id: 'cd-photo', name: 'Foto', type: 'image' };
  const picture = { 'cd-photo': 'data:image/png;base64,AAAA' };
  // Both rows have a picture, and the file has a line for 5 alone. Row 6 goes, picture included,
  // while row 5 keeps its own although no column speaks of it.
  const own = table({ fields: [...fields, photo], rows: { 5: { ...picture, 'cd-nick': 'Jo' }, 6: picture } });
  const csv = parse('custid,Punkte\n5,3');
  const { mapping } = applyCsvMapping(own, csv, proposeCsvMapping(own, csv, []), { newIds, mode: 'replace' });
  expect(importCustomDataCsv(own, csv, mapping)).toMatchObject({
    removed: 1,
    table: { rows: { 5: { ...picture, 'cd-pts': 3 } } },
  });
});

test('cells are read as their field keeps them', () => {
  const read = (type: CustomDataField['type'], text: string) =>
    readCustomDataCell({ id: 'cd-x', name: 'x', type }, text);
  expect(read('color', 'tomato')).toEqual({ ok: true, value: '#ff6347' });
  expect(read('boolean', 'SÍ')).toEqual({ ok: true, value: true });
  expect(read('text', '  ')).toEqual({ ok: true, value: null });
  // Three refusals: a word for a number, a text of 513 characters, and a picture, which a cell
  // can't bring in.
  expect([read('number', 'many'), read('text', 'x'.repeat(513)), read('image', 'x.png')]).toEqual(
    Array(3).fill({ ok: false }),
  );
});

/**
 * Driver 7 is known from the roster alone and 9 from the championship alone. Two drivers share the
 * name Jo Fox, so their name can't say who is meant, but their car numbers can.
 */
const sources = {
  roster: new Map([[7, 'Ann Lee']]),
  cars: [
    { custId: 5, driverName: 'Jo Fox', carNumber: '07' },
    { custId: 6, driverName: 'Jo Fox', carNumber: '8' },
  ],
  championship: { drivers: [{ custId: 9, displayName: 'Old Hand', carNumber: '99' }] },
};

test('lines may name drivers by name or number, as long as it is clear who is meant', () => {
  const lookup = driverKeyLookup([], sources);
  const fill = (text: string) => {
    const csv = parse(text);
    const { table: ready, mapping } = applyCsvMapping(table(), csv, proposeCsvMapping(table(), csv, []), {
      newIds,
      drivers: lookup,
    });
    const result = importCustomDataCsv(ready, csv, mapping);
    // Keys when it worked, otherwise pairs of error and line, so one helper serves both kinds of
    // expectation.
    return result.ok ? result.keys : result.issues.map(({ error, row }) => [error, row]);
  };
  // Case and repeated blanks don't matter in a name: "ann  lee" finds Ann Lee.
  expect(fill('Fahrer,Punkte\nann  lee,1\nOld Hand,2')).toEqual(['7', '9']);
  // "#7" finds the car written "07".
  expect(fill('Startnummer,Punkte\n#7,1\n99,2')).toEqual(['5', '9']);
  // All three lines are reported at once. Ann Lee is known, so her line fails at the cell and not
  // at the name.
  expect(fill('Name,Punkte\nJo Fox,1\nNobody,2\nAnn Lee,x')).toEqual([
    ['driver_name_ambiguous', 2],
    ['driver_name_unknown', 3],
    ['cell_type_invalid', 4],
  ]);
  expect(driverNameLookup(sources)(9)).toBe('Old Hand');
  // Driver 5 has a row already and is no longer offered.
  expect(driverCandidates(table({ rows: { 5: {} } }), sources).map(({ custId }) => custId)).toEqual([
    6, 7, 9,
  ]);
});

test('new columns get a field of their kind and a name of their own, as long as there is room', () => {
  const csv = parse(
    'custid,Driver,Summe,Gap (s),Flag,No,Plate\n5,Jo,1,2.5,#ff0000,12,007\n6,Al,2,3,#00ff00,13,12',
  );
  const proposal = proposeCsvMapping(table(), csv, []);
  const { table: grown } = applyCsvMapping(table(), csv, proposal, { newIds });
  // The number in each id is the position of the column: 0 is the key, and 5 ("No") gets no field.
  // "Summe" is taken by the calculated field, so the new one becomes "Summe 2". "Plate" stays
  // text, as 007 would lose its zeros as a number.
  expect(grown.fields.slice(fields.length)).toEqual([
    { id: 'cd-new1', name: 'Driver', type: 'text' },
    { id: 'cd-new2', name: 'Summe 2', type: 'number' },
    { id: 'cd-new3', name: 'Gap (s)', type: 'number', unit: 'seconds' },
    { id: 'cd-new4', name: 'Flag', type: 'color' },
    { id: 'cd-new6', name: 'Plate', type: 'text' },
  ]);
  // With 32 fields there is no room for another, so the proposal skips each column instead of
  // making a field.
  const full = table({
    fields: Array.from({ length: 32 }, (_, i) => ({ id: `cd-${i}`, name: `f${i}`, type: 'text' })),
  });
  expect(new Set(proposeCsvMapping(full, csv, []).columns.map(({ kind }) => kind))).toEqual(
    new Set(['skip']),
  );
});

test('merging keeps what the file does not have, replacing drops it; of a repeated key one line counts', () => {
  const rows = { 5: { 'cd-nick': 'Jo', 'cd-pts': 1 }, 6: { 'cd-nick': 'Al' } };
  const csv = parse('id,pts\n5,2\n5,3\n7,');
  // Mapped by hand, since the heads "id" and "pts" match no field name here.
  const mapping = { mode: 'merge', keyColumn: 0, fields: { 'cd-pts': 1 } } as const;
  expect(importCustomDataCsv(table({ rows }), csv, mapping)).toMatchObject({
    issues: [{ error: 'customer_id_duplicate', row: 3, firstRow: 2 }],
  });
  const kept = { ...mapping, duplicates: 'keepLast' } as const;
  expect(importCustomDataCsv(table({ rows }), csv, kept)).toMatchObject({
    added: 1,
    changed: 1,
    removed: 0,
    skippedDuplicates: 1,
    table: { rows: { 5: { 'cd-nick': 'Jo', 'cd-pts': 3 }, 6: { 'cd-nick': 'Al' }, 7: { 'cd-pts': null } } },
  });
  const replaced = importCustomDataCsv(table({ rows }), csv, { ...kept, mode: 'replace' });
  expect(replaced).toMatchObject({ removed: 1 });
  // Replacing drops the nickname of 5 too, as the file has no column for it. Compared with
  // `toEqual`, a leftover would fail the test.
  expect(replaced.ok && replaced.table.rows).toEqual({ 5: { 'cd-pts': 3 }, 7: { 'cd-pts': null } });
});
