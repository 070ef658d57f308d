/*
 * Pins down how calendars are read, written and merged, how impossible dates are told, how tracks
 * are searched and which source is named. The cases call the plain functions directly, without
 * rendering. Calendars are mostly given as CSV text, so the tests of `withDriven` rely on
 * `parseScheduleCsv` as well.
 */
import { expect, test } from 'vitest';
import { leagueSchedule } from '#common/domain/scene/leagueSchedule.ts';
import { isNoDate } from './isNoDate.ts';
import { parseScheduleCsv, SCHEDULE_TEMPLATE, scheduleToCsv } from './scheduleCsv.ts';
import { scheduleSourceState } from './scheduleSource.ts';
import { searchTrackCatalogue } from './trackCatalogue.ts';
import { withDriven } from './withDriven.ts';

test('columns are known by their heads, in any order and with any separator', () => {
  // Starts with a byte order mark and holds the separator inside a quoted name. In the second row
  // "abc" has no digits, so the round takes its place, 2, and the negative track id is dropped.
  // The blank last line makes no round.
  const text =
    '\ufeffDate;Round;Venue;Done;TrackId;Winner\n1 May;R3;"Ring; East";x;12;Ann\n;abc;Dunes;;-4;\n\n';
  expect(parseScheduleCsv(text, 'Winner')).toEqual([
    { round: 3, date: '1 May', name: 'Ring; East', extra: 'Ann', trackId: 12, completed: true },
    { round: 2, date: '', name: 'Dunes', completed: false },
  ]);
});

test('without heads the first three columns count; rounds that are known keep their track', () => {
  // Only number and name together carry a track over: "elan" matches "Élan" in round 1, while the
  // same name in round 2 gets none. `completed` isn't carried over, so round 1 comes out open.
  const known = [{ round: 1, date: '', name: 'Élan', trackId: 7, completed: true }];
  expect(parseScheduleCsv('1,1 May,elan\n2,8 May,Elan', '', known)).toEqual([
    { round: 1, date: '1 May', name: 'elan', trackId: 7, completed: false },
    { round: 2, date: '8 May', name: 'Elan', completed: false },
  ]);
  // An empty text, a row of blank cells and a header alone each give no rounds.
  expect(['', '\n ,\n', 'Round,Date'].flatMap((text) => parseScheduleCsv(text))).toEqual([]);
});

test.each([
  ['written before the season', '1,1 May,elan\n2,2 May,Dunes\n3,3 May,Harbour\n4,4 May,Moor', [1, 2, 3]],
  ['with other dates and a longer name', '1,01.05.,Élan\n2,02.05.,Dunes\n3,03.05.,Harbour Ring', [1, 2, 3]],
  ['of a next season that opens at the same track', '1,3 Sep,Élan\n2,10 Sep,Moor\n3,17 Sep,Dunes', []],
])('the counted rounds in a calendar %s', (_, lines, driven) => {
  // The numbers of the rounds that count as raced. The same three are completed in `now`, and
  // round 4 stays open.
  const counted = new Set([1, 2, 3]);
  const now = ['Élan', 'Dunes', 'Harbour', 'Moor'].map((name, index) => {
    const round = index + 1;
    return { round, date: `${round} May`, name, completed: counted.has(round) };
  });
  // The file has no column for completed rounds, so they are all open when parsed; a completed
  // round in the result comes from `withDriven`.
  const file = parseScheduleCsv(`round,date,name\n${lines}`);
  const drivenAfter = (rounds: typeof file) =>
    withDriven(file, rounds, counted).flatMap(({ round, completed }) => (completed ? [round] : []));
  // Other dates or a longer name still pass as the same season. A shared opening track alone
  // doesn't: the third file then gets no completed rounds at all.
  expect(drivenAfter(now)).toEqual(driven);
  expect(drivenAfter(file), 'read again while its rounds are open').toEqual([]);
});

test.each([
  [
    'this season, in which a round has moved',
    '1,1 May,Élan\n2,9 May,Moor\n3,3 May,Harbour\n4,4 May,Moor',
    [1, 2],
  ],
  ['the next one', '1,3 Sep,Élan\n2,10 Sep,Moor\n3,17 Sep,Dunes\n4,24 Sep,Harbour', []],
])('of two counted rounds one is another: the file is of %s', (_, lines, driven) => {
  // Rounds 1 and 2 are done in the present calendar, and each file differs from it in round 2. In
  // the first file rounds 3 and 4 still agree, so both counted rounds are marked, the changed one
  // included. In the second only the opener agrees, and none is.
  const now = parseScheduleCsv(
    'round,date,name,done\n1,1 May,Élan,1\n2,2 May,Dunes,1\n3,3 May,Harbour,\n4,4 May,Moor,',
  );
  const found = withDriven(parseScheduleCsv(lines), now, new Set([1, 2]));
  expect(found.flatMap(({ round, completed }) => (completed ? [round] : []))).toEqual(driven);
});

test('the first calendar of a season has its counted rounds driven', () => {
  // With no calendar to compare with, the counted numbers decide alone: round 1 is completed,
  // round 2 is not.
  const found = withDriven(parseScheduleCsv('1,1 May,Élan\n2,8 May,Dunes'), [], new Set([1]));
  expect(found.map(({ completed }) => completed)).toEqual([true, false]);
});

test('what is saved comes back the same, and runs nothing in a spreadsheet', () => {
  // Holds what could break the round trip: a comma in a date, quotes in a name, and texts that
  // begin with "=" or "+", which spreadsheets take for formulas.
  const rounds = [
    { round: 1, date: '1 May, 20:00', name: '=HYPERLINK("x")', completed: true },
    { round: 2, date: '+8 May', name: 'The "Ring"', extra: 'Night', trackId: 9, completed: false },
  ];
  const text = scheduleToCsv(rounds, 'Format');
  // Looks at the start of each cell, quoted or not, on each line. The next check shows that
  // reading removes again whatever protects those cells.
  expect(text).not.toMatch(/(^|,)"?[=+]/m);
  expect(parseScheduleCsv(text, 'Format')).toEqual(rounds);
  // Without a label or a track, the two optional columns are left out, and a missing name becomes
  // an empty cell.
  expect(scheduleToCsv([{ round: 1, date: '', completed: false }])).toBe(
    'round,date,name,completed\r\n1,,,\r\n',
  );
  expect(parseScheduleCsv(SCHEDULE_TEMPLATE)).toHaveLength(2);
});

test.each([
  [true, ['2027-02-31', '31.02.2027', '29/02/2027', '13/13', 'Fri 32.5., 20.30', '0/5/2027']],
  [
    false,
    [
      '2027-02-28',
      '29.2.',
      '28/02/2027',
      '5/31',
      'Fri 8 May, 20.30',
      '20.45',
      '8-9 May',
      '20/21 May',
      'TBA',
      '',
    ],
  ],
])('a day that no calendar has: %s', (expected, texts) => {
  // Keeps the texts that got the wrong answer, so a failure lists them by name. "5/31" passes
  // because month first is tried too, while "13/13" fails in both orders. "29.2." has no year and
  // is measured against a leap year.
  expect(texts.filter((text) => isNoDate(text) !== expected)).toEqual([]);
});

test('a track is found by its number, then by how its name begins', () => {
  // `search` is made by hand here: the label in lower case with its accent removed, as the query
  // "élan ring" needs it.
  const tracks = [
    [5, 'Old 1234 Ring'],
    [1234, 'Dunes'],
    [6, 'Ring of Élan'],
  ].map(([trackId, label]) => ({
    trackId: Number(trackId),
    label: String(label),
    search: String(label).toLowerCase().replace('é', 'e'),
  }));
  // Returns ids in the order found, since the order is what is tested: a track's own number comes
  // before a label that contains it, and a label that begins with the word before one that has it
  // later. With "#" only the number counts.
  const found = (query: string) => searchTrackCatalogue(tracks, query).map(({ trackId }) => trackId);
  expect(found('1234')).toEqual([1234, 5]);
  expect(found('#1234')).toEqual([1234]);
  expect(found('ring')).toEqual([6, 5]);
  expect(found('élan ring')).toEqual([6]);
  expect(found(' ')).toEqual([]);
});

test('the source that has the last word is named', () => {
  // Has one round of its own, so the count of 1 shows which kinds report rounds.
  const own = { ...leagueSchedule.fallback, rounds: [{ round: 1, date: '', completed: false }] };
  const season = { id: 's1', name: 'Spring', mode: 'official' };
  expect(scheduleSourceState(own)).toEqual({ kind: 'manual', rounds: 1 });
  expect(scheduleSourceState({ ...own, fromSheet: true })).toEqual({ kind: 'sheet', rounds: 1 });
  // A chosen season outranks the sheet even before its rounds have come, and then no count is
  // given, as the rounds at hand aren't the season's.
  expect(scheduleSourceState({ ...own, fromSheet: true }, season)).toEqual({
    kind: 'waiting',
    seasonName: 'Spring',
  });
  expect(scheduleSourceState({ ...own, fromYazrek: true }, season)).toEqual({ kind: 'yazrek' });
});
