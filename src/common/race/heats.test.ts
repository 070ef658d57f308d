/*
 * Checks the reversed start order of heats, the recognition of heats by name and the reading of
 * how many go on.
 */
import { expect, test } from 'vitest';
import { invertTopN, isHeatRaceName, parseTopNPrefixes } from './heats.ts';

// Counts are rounded down and kept from going below 0, so 2.9 turns two and -2 none; 10 turns all
// four.
test.each([
  [0, 'ABCD'],
  [1, 'ABCD'],
  [3, 'CBAD'],
  [2.9, 'BACD'],
  [10, 'DCBA'],
  ['all' as const, 'DCBA'],
  [-2, 'ABCD'],
])('inverts the first %s', (count, order) => {
  expect(invertTopN([...'ABCD'], count).join('')).toBe(order);
});

test.each([
  ['Heat', true],
  [' HEAT  RACE 2 ', true],
  ['heat 1b', true],
  ['HEAT2', true],
  ['Heat Race Final', false],
  ['Preheat', false],
  [undefined, false],
])('"%s" is a heat: %s', (name, heat) => expect(isHeatRaceName(name)).toBe(heat));

test('reads how many of each class go on', () => {
  // "Top 4" has nothing before "top", so it stays whole as a prefix with 0.
  expect(parseTopNPrefixes('Pro: 5; Am top 3, Rookie,; Top 4')).toEqual([
    { prefix: 'Pro', topN: 5 },
    { prefix: 'Am', topN: 3 },
    { prefix: 'Rookie', topN: 0 },
    { prefix: 'Top 4', topN: 0 },
  ]);
  expect(parseTopNPrefixes(undefined)).toEqual([]);
});
