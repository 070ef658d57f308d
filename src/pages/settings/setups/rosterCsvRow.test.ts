/*
 * Feeds csv texts to `editRosterCsvRow` and compares the whole result character by character, so
 * that a changed quote, blank or line end elsewhere in the file fails the test. Texts that set a
 * team are then read by `parseRosterCsv` as well, which shows that the reader finds what was
 * written. A second table covers the input that is refused.
 */
import { expect, test } from 'vitest';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import { editRosterCsvRow, type RosterFields } from './rosterCsvRow.ts';

const head = 'custId,displayName,team\n';

test.each<[string, string | null, RosterFields, string]>([
  ['begins a list', null, { displayName: 'Ann, the First' }, `${head}7,"Ann, the First",\n`],
  ['leaves an empty one alone', ' \n', { displayName: ' ' }, ' \n'],
  [
    'changes one cell',
    `${head}5,"A ""B"", C",x\n7, "Ann" ,Old\n`,
    { displayName: 'Ann', team: 'New' },
    `${head}5,"A ""B"", C",x\n7, "Ann" ,New\n`,
  ],
  ['empties a cell', `${head}7,Ann,Old`, { team: '' }, `${head}7,Ann,`],
  [
    'adds a driver before trailing blank lines',
    `${head}5,Bob,x\r\n\n`,
    { displayName: 'Ann' },
    `${head}5,Bob,x\r\n7,Ann,\n\n`,
  ],
  ['adds one to a file without a last line end', `${head}5,Bob,x`, { team: 'y' }, `${head}5,Bob,x\n7,,y`],
  ['adds the column that it needs', 'custId\n7\n', { team: 'y' }, 'custId,team\n7,y\n'],
  [
    'keeps semicolons, marks and breaks in cells',
    '\uFEFFCust ID;Team;TEAM\r\n5;"a\nb";\r\n7;x;\r\n',
    { team: 'a;b' },
    '\uFEFFCust ID;Team;TEAM\r\n5;"a\nb";\r\n7;"a;b";"a;b"\r\n',
  ],
  [
    'finds who stands there with marks between the thousands',
    'custId;Name;Team;Class\n1.000.007;Ann;Old;GT3\n',
    { team: 'New' },
    'custId;Name;Team;Class\n1.000.007;Ann;New;GT3\n',
  ],
  ['never writes a formula', `${head}7,,\n`, { team: '=1+1' }, `${head}7,,'=1+1\n`],
])('a driver’s row: %s', (_what, csv, fields, expected) => {
  // The row with "1.000.007" is about driver 1000007, the others are about driver 7.
  const custId = csv?.includes('1.000.007') ? 1_000_007 : 7;
  const edited = editRosterCsvRow(csv, custId, fields);
  expect(edited).toEqual({ ok: true, csv: expected, changed: expected !== (csv ?? '') });
  // The formula row is written as '=1+1 with the mark in front, yet must be read back as =1+1.
  // Emptied or absent teams are not looked up.
  const wanted = fields.team?.trim();
  if (wanted) expect(parseRosterCsv(expected).get(custId)?.team).toBe(wanted);
});

test.each([
  [0, head, 'badId'],
  [7, 'name,team\n', 'noIdColumn'],
  [7, `${head}5,${'x'.repeat(1_000_000)},\n`, 'tooLarge'],
])('driver %d is refused: %#', (custId, csv, error) => {
  expect(editRosterCsvRow(csv, custId, { team: 'y' })).toEqual({ ok: false, error });
});
