/*
 * Checks how reports become lines and words, by calling the functions directly without rendering
 * anything. The row helper supplies a predicted contact that each test changes where it matters.
 * Expected words are the English texts, so a change of those texts can break tests here too.
 */
import { expect, test } from 'vitest';
import type { IncidentKind } from '#common/domain/enums.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { gravestOf, incidentDetail, incidentTag, incidentTitle } from './incidentWords.ts';
import { logItems } from './logItems.ts';
import { refusalText } from './SendToStewards.tsx';
import './incidentLogTexts.ts';

const t = (key: string, vars?: Readonly<Record<string, string | number>>) => translateIn('en', key, vars);

/**
 * A higher id gives an earlier session time, so rows listed by rising id run from newest to
 * oldest, the order in which logItems expects a cluster. The cast lets a test leave out fields it
 * doesn't need.
 */
const row = (id: number, changes: Partial<IncidentRow> = {}): IncidentRow =>
  ({
    id,
    carIdx: 4,
    carNumber: '7',
    driverName: 'Anna Ek',
    lap: 3,
    sessionTime: 100 - id,
    wallTime: 0,
    kind: 'contact',
    source: 'predicted',
    confidence: 0.456,
    evidence: [],
    sessionKey: '9:2',
    sessionKind: 'race',
    simSessionNum: 2,
    ...changes,
  }) as IncidentRow;

// The group takes its id from the last row, hence 'group 2'. In the last case the rows name cars 4
// and 5, so they stay two lines.
test('reports of one car are one line, those of two cars that met stay apart', () => {
  const ids = (rows: IncidentRow[], open: string[] = []) => logItems(rows, new Set(open)).map(({ id }) => id);
  expect(ids([row(1), row(2)])).toEqual(['group 2']);
  expect(ids([row(1), row(2)], ['group 2'])).toEqual(['group 2', '1', '2']);
  expect(ids([row(1, { otherCarIdx: 5 }), row(2, { carIdx: 5 })])).toEqual(['1', '2']);
});

// Report 3 alone has place 3; when report 2 joins, the group still has place 3 and its parts get
// '3 2' and '3 3'.
test('further reports of a car leave its line in its place, and its group open', () => {
  const open = new Set(['group 3']);
  const places = (...ids: number[]) =>
    logItems(
      ids.map((id) => row(id)),
      open,
    ).map(({ place }) => place);
  expect([places(3), places(2, 3)]).toEqual([[3], [3, '3 2', '3 3']]);
});

// The tow has the same 12 as the stop, yet shows no seconds.
test.each<[string, Partial<IncidentRow>, string, string]>([
  ['a guess', { delta: 4, count: 3, realTotal: 6 }, 'Contact', '(3) ~4x ✓6x'],
  ['counted points', { source: 'live', delta: 2 }, '2x', ''],
  ['a stop', { source: 'event', kind: 'pit', delta: 12 }, 'Pit', '12s'],
  ['a tow', { source: 'event', kind: 'pit', delta: 12, towed: true }, 'Tow', ''],
])('%s is told in a word, and what is known besides', (_, changes, tag, detail) => {
  expect(incidentTag(row(1, changes), t)).toBe(tag);
  expect(incidentDetail(row(1, changes), t)).toBe(detail);
});

// Rank beats position: the dsq wins though it comes last. Once withdrawn it no longer counts, and
// the contact is told instead.
test('a line for several reports tells the gravest', () => {
  const event = (kind: IncidentKind, more: Partial<IncidentRow> = {}) =>
    row(1, { kind, source: 'event', ...more });
  const kinds = (...rows: IncidentRow[]) => gravestOf(rows)?.kind;
  expect(kinds(event('pit'), event('penalty'))).toBe('penalty');
  expect(kinds(event('penalty'), row(2), event('dsq'))).toBe('dsq');
  expect(kinds(row(2), event('dsq', { isWithdrawn: true }))).toBe('contact');
});

// The confidence 0.456 is rounded to 46 %, and 60 km/h become 37 mph when imperial units are asked
// for.
test('the tip says how sure a guess is, and what it comes from', () => {
  const evidence = [{ sign: 'lostSpeed', n: 60 }, { sign: 'atWall' }] as const;
  expect(incidentTitle(row(1, { evidence }), t)).toMatch(/\(46 %\) · lost 60 km\/h, at the wall$/);
  expect(incidentTitle(row(1, { evidence }), t, true)).toContain('lost 37 mph');
});

test('the stewards’ own words stand behind a refusal', () => {
  expect(refusalText({ reason: 'forbidden', message: 'Ask Ben.' }, t)).toMatch(/league\. Ask Ben\.$/);
  expect(refusalText(undefined, t)).toBe(t('control.stewards.send.err.error'));
});
