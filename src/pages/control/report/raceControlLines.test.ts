/*
 * Checks which rows of the incident list end up in the report and how they read. Each case changes
 * a few fields of one base row, sends it through `raceControlRows` and `raceControlLines` in turn,
 * and compares the finished lines.
 */
import { expect, test } from 'vitest';
import { raceControlRows } from '#common/race/incidents/raceControlRows.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { raceControlLines } from './raceControlLines.ts';

/**
 * Stands in for the translator: with `what` it gives `4: caution`, otherwise the last part of the
 * key.
 */
const t = (key: string, { lap, what }: Record<string, unknown> = {}) =>
  what ? `${lap}: ${what}` : (key.split('.').at(-1) ?? '');

test.each<[string, Partial<IncidentRow>, string[]]>([
  ['a penalty that stands', { kind: 'penalty' }, ['4: penalty, #7 Ada']],
  ['a penalty of a known kind', { kind: 'penalty', penalty: 'stopGo' }, ['4: stopGo, #7 Ada']],
  ['a disqualification that was taken back', { kind: 'dsq', isWithdrawn: true }, []],
  ['a caution without a known cause', { kind: 'caution', carIdx: -1, carNumber: '' }, ['4: caution']],
  ['a caution with a suspect', { kind: 'caution', likelyCause: true }, ['4: caution']],
  [
    'a caution after a contact',
    { kind: 'contact', causedCaution: true, cautionLap: 5 },
    ['5: caution, #7 Ada'],
  ],
  ['a contact', { kind: 'contact' }, []],
  ['a penalty before the start', { kind: 'penalty', lap: 0 }, ['penalty, #7 Ada']],
  [
    'a car that had to stop for repairs and brought the caution out',
    { kind: 'meatball', causedCaution: true },
    ['4: meatball, #7 Ada', '4: caution, #7 Ada'],
  ],
])('the report on %s', (_, changes, lines) => {
  const row = { carIdx: 7, carNumber: '7', driverName: 'Ada', lap: 4, sessionKey: '1:0', ...changes };
  // The second row differs only in its session. If it weren't filtered out, the expected lines
  // would come twice.
  const rows = [row, { ...row, sessionKey: '1:1' }] as IncidentRow[];
  expect(raceControlLines(raceControlRows(rows, '1:0'), t)).toEqual(lines);
});
