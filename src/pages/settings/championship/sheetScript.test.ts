import { expect, test } from 'vitest';
import { spreadsheet } from '../../../../tests/lib/spreadsheet.ts';

const league = () =>
  spreadsheet({
    'GT3 Roster': [
      ['Driver', 'Cust ID', 'No', 'Team'],
      ['Kim', 4711, '007', 'Red'],
      ['', '', '', ''],
    ],
    'GT3 Points': [
      ['Position', 'Points'],
      [1, 25],
      ['fl', 1],
    ],
  });

test('a finish is written once, and comes back with the drivers and points', () => {
  const { get, post } = league();
  // The name begins like a formula and the number with zeros: both have to come back as the same
  // texts.
  const row = { custId: 4711, carNumber: '007', driver: '=RUN()', finishPos: 1, startPos: 3, lapsLed: 9 };
  const round = {
    key: 'k1',
    label: 'Race 1',
    date: '2026-05-01',
    rows: [{ ...row, fastestLap: true, dnf: false, dsq: true, points: null }],
  };
  expect(post({ action: 'appendResults', round })).toEqual({ ok: true, appended: 1 });
  // The key k1 already stands in the results, so no line is added.
  expect(post({ action: 'appendResults', round })).toEqual({ ok: true, appended: 0 });
  // The blank roster line is left out, and x marks come back as true.
  expect(get({ action: 'snapshot', sheet: 'GT3' })).toMatchObject({
    ok: true,
    snapshot: {
      name: 'League',
      roster: [{ custId: 4711, carNumber: '007', driver: 'Kim', team: 'Red' }],
      points: [
        { position: '1', points: 25 },
        { position: 'fl', points: 1 },
      ],
      results: [{ roundKey: 'k1', round: 'Race 1', ...row, fastestLap: true, dnf: false, dsq: true }],
    },
  });
  // Without a Settings tab the name falls back to the prefix.
  expect(get({ action: 'list' })).toEqual({
    ok: true,
    championships: [{ name: 'GT3', prefix: 'GT3', qualifiesFrom: '' }],
  });
});

test('drivers are only written into the sheet that was looked at', () => {
  const { get, post, tabs } = league();
  const { fingerprint } = get({ action: 'roster', sheet: 'GT3' }) as { fingerprint: string };
  const change = {
    action: 'upsertRoster',
    expect: fingerprint,
    adds: [{ custId: 5, car: '8', driver: 'Lee', team: 'Blue' }],
    updates: [{ row: 2, custId: 4711, field: 'team', value: 'Green' }],
  };
  expect(post(change)).toEqual({ ok: true, added: 1, updated: 1, skipped: [] });
  expect(tabs['GT3 Roster']?.map((cells) => cells.join())).toEqual([
    'Driver,Cust ID,No,Team',
    'Kim,4711,007,Green',
    ',,,',
    'Lee,5,8,Blue',
  ]);
  // The first change altered the tab and so its fingerprint; the old one no longer matches and
  // nothing is written twice.
  expect(post(change)).toEqual({ ok: false, error: 'stale' });
});

test('lap times and dates reach a table as they are read', () => {
  const { get } = spreadsheet({
    Records: [
      ['Cust ID', 'Record', 'Set on', 'Laps'],
      [4711, new Date('1899-12-30T00:01:23.456Z'), new Date('2026-05-01'), 12],
    ],
  });
  expect(get({ action: 'table', tab: 'Records' })).toMatchObject({
    table: { rows: [[4711, '1:23.456', '2026-05-01', 12]] },
  });
});

test('without the password the sheet tells nothing', () => {
  const refused = { ok: false, error: 'unauthorized' };
  expect(league().get({ action: 'snapshot', sheet: 'GT3', token: '' })).toEqual(refused);
});
