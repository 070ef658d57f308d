/*
 * Checks when the key for a race's results changes and when it must stay the same. Results are
 * built by `race` from short rows, and their keys are compared with each other, not with a
 * written-out string, so the format may change freely.
 */
import { expect, test } from 'vitest';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { raceResultsKey } from './raceResultsKey.ts';

/**
 * Each row is car number, place and, if need be, disqualified. With no rows it is a race without
 * results.
 */
const race = (sessionNum: number, ...rows: [carNumber: string, position: number, dsq?: boolean][]) =>
  ({
    sessionNum,
    kind: 'race',
    rows: rows.map(([carNumber, position, dsq = false]) => ({ carNumber, position, dsq })),
  }) as SessionResult;

test('posts are out of date when a place changes, somebody is disqualified, or the results count', () => {
  const first = race(2, ['7', 2], ['12', 1]);
  const keys = [
    raceResultsKey([first], false),
    raceResultsKey([first], true),
    raceResultsKey([race(2, ['7', 1], ['12', 2])], false),
    raceResultsKey([race(2, ['7', 2, true], ['12', 1])], false),
    raceResultsKey([first, race(3, ['7', 2], ['12', 1])], false),
  ];
  // Five keys, five different values: any two that were the same would make the set smaller.
  expect(new Set(keys).size).toBe(keys.length);
  expect(keys).not.toContain(null);
  // A race that has no results yet doesn't take away those of the one before.
  expect(raceResultsKey([race(2, ['12', 1], ['7', 2]), race(3)], false)).toBe(keys[0]);
  // With no earlier race to fall back on there is nothing to name.
  expect(raceResultsKey([race(2)], false)).toBeNull();
});
