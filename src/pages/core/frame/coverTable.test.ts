/*
 * Fails when two rows of coverTable name each other, or when one names itself.
 */
import { expect, test } from 'vitest';
import { coverTable } from './coverTable.ts';

test('no two overlays take each other’s place: both would vanish', () => {
  const rows: Readonly<Record<string, readonly string[] | 'all'>> = coverTable;
  // A row of 'all' names no key, so it makes no pair.
  const means = (above: string, below: string) => rows[above] !== 'all' && rows[above]?.includes(below);
  const keys = Object.keys(rows);
  const pairs = keys.flatMap((one) => keys.filter((other) => means(one, other) && means(other, one)));
  expect(pairs).toEqual([]);
});
