/*
 * Pins down how `parseMockOverrides` treats a patch: valid values come back unchanged, unknown or
 * impossible ones vanish without an error, fractions are cut to whole numbers, and null is kept as
 * a key without a value.
 */
import { expect, test } from 'vitest';
import { parseMockOverrides } from './mockState.ts';

test.each([
  [{ flag: 'red', startLight: 'go', racePhase: 'pre', overtime: 'racing', demo: false }],
  [
    {
      countdown: { mode: 'laps', remaining: 3 },
      penalty: { carIdx: 0, flag: 'dsq' },
      stress: { longName: true },
    },
  ],
])('takes %j as it is', (patch) => expect(parseMockOverrides(patch)).toEqual(patch));

test.each([
  ['nothing at all', 'red', {}],
  [
    'words it does not know',
    { flag: 'blue', overtime: 'done', penalty: { carIdx: 1, flag: 'none' }, x: 1 },
    {},
  ],
  ['odd numbers', { pitCarIdx: -1, paceCarIdx: Number.NaN, countdown: { mode: 'time', remaining: '9' } }, {}],
  [
    'fractions',
    { fastestCarIdx: 2.9, countdown: { mode: 'time', remaining: 9.9 } },
    { fastestCarIdx: 2, countdown: { mode: 'time', remaining: 9 } },
  ],
  ['a mixed record', { stress: { longName: true, bigNumber: 1 } }, { stress: { longName: true } }],
])('drops or rounds %s', (_, patch, overrides) => expect(parseMockOverrides(patch)).toEqual(overrides));

test('a key that is null ends its override', () => {
  const overrides = parseMockOverrides({ flag: null, countdown: null });
  // Entries are compared because `toEqual` takes a key that holds undefined for a missing one: an
  // empty object would pass as well.
  expect(Object.entries(overrides)).toEqual([
    ['flag', undefined],
    ['countdown', undefined],
  ]);
});
