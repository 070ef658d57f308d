/*
 * Checks tables on their way in and out: bytes become text, text becomes cells, and written rows
 * must read back the same. The last test passes parsed cells on to `withWholeNames`, which joins
 * first names and surnames.
 */
import { expect, test } from 'vitest';
import { decodeText, isWorkbook, readCopiedCells, readCsv, writeCsv } from './csv.ts';
import { withWholeNames } from './wholeNames.ts';

test.each<[string, string, string[][]]>([
  [
    'semicolons, a mark and empty lines',
    '\uFEFFpos;driver\r\n1;Jo, Ann\r\n;\r\n \r\n',
    [
      ['pos', 'driver'],
      ['1', 'Jo, Ann'],
    ],
  ],
  ['the line that names the separator', 'sep=;\r\na,b;c\r\n', [['a,b', 'c']]],
  [
    'line breaks and quotes in cells',
    'a,b\n"Red\r\nRacing","""Jo"""\n',
    [
      ['a', 'b'],
      ['Red\nRacing', '"Jo"'],
    ],
  ],
  [
    'a quote that never ends',
    'a,b\n"Rocket,1\nKim,2',
    [
      ['a', 'b'],
      ['"Rocket', '1'],
      ['Kim', '2'],
    ],
  ],
  [
    'names copied from a chat, without marks that nobody sees',
    '7,\u202eAnn\u202c,\u200b\n',
    [['7', 'Ann', '']],
  ],
  [
    'old line ends',
    'a\tb\r1\t2\r',
    [
      ['a', 'b'],
      ['1', '2'],
    ],
  ],
])('reads %s', (_, text, cells) => {
  expect(readCsv(text)).toEqual(cells);
});

// The formula is written with an apostrophe in front, which `readCsv` takes off again; -1 counts
// as a number and gets none.
test('what is written comes back unchanged, and no name runs as a formula', () => {
  const rows = [
    ['car', 'driver'],
    ['007', '=HYPERLINK("x")'],
    ['-1', ' Smith; "Jo",\nAnn '],
    ['#5', "O'Neil"],
  ];
  const text = writeCsv(rows);
  expect(text.endsWith('\r\n')).toBe(true);
  expect(text).not.toMatch(/(^|,|")=/m);
  expect(readCsv(text)).toEqual(rows);
});

test('copied cells keep their empty lines', () => {
  // Only the final line break is cut, so the blank line stays as one empty cell, where `readCsv`
  // would drop it.
  expect(readCopiedCells('"a\nb"\tc\r\n\r\nd\te\r\n')).toEqual([['a\nb', 'c'], [''], ['d', 'e']]);
});

// 0xfc alone is no valid UTF-8, so the strict decoder throws and windows-1252 reads it.
test.each<[string, number[]]>([
  ['UTF-8', [0xef, 0xbb, 0xbf, 0xc3, 0xbc]],
  ['the old code page', [0xfc]],
  ['wide letters', [0xff, 0xfe, 0xfc, 0]],
])('decodes %s', (_, bytes) => {
  expect(decodeText(new Uint8Array(bytes))).toBe('ü');
});

// The signature must survive decoding: 0xc8 at the end breaks UTF-8, and the fallback keeps the
// first four characters. The last case is plain text that merely begins with PK.
test.each([
  [[0x50, 0x4b, 3, 4, 20, 0, 0xc8], true],
  [[0xd0, 0xcf, 0x11, 0xe0, 0xa1], true],
  [[0x50, 0x4b, 0x3b, 0x31], false],
])('the file %j of a spreadsheet program: %s', (bytes, is) => {
  expect(isWorkbook(decodeText(new Uint8Array(bytes)))).toBe(is);
});

test.each([
  ['Nr;Name;Vorname\n7;Groß;Jo\n8;Jonsson;', ['name', 'Jo Groß', 'Jonsson']],
  ['First name;Team;Surname\nJo;Red;Jonsson\n;Blue;Kim Li', ['name', 'Jo Jonsson', 'Kim Li']],
  ['Nombre;Apellidos\nInés;de la Cruz\nKim', ['name', 'Inés de la Cruz', 'Kim']],
  ['Cup;2027\n\nVorname;Nachname\nJo Groß;Groß\nJo;Jo Groß', ['name', 'Jo Groß', 'Jo Groß']],
  ['Name;Team\nJo Groß;Red', null],
])('first names and surnames in columns of their own: %s', (text, names) => {
  const cells = readCsv(text);
  const whole = withWholeNames(cells);
  const [column] = whole.flatMap((line) => (line.includes('name') ? line.indexOf('name') : []));
  const found = whole.map((line) => line[column ?? -1]);
  // Getting the same array back means that nothing was joined, which `null` stands for here.
  // Otherwise the names count from the header on, so title lines above it, such as "Cup;2027", are
  // left out.
  expect(whole === cells ? null : found.slice(found.indexOf('name'))).toEqual(names);
});
