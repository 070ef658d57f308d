/*
 * Draws a hundred ids and checks their version 4 layout and that none comes twice.
 */
import { expect, test } from 'vitest';
import { randomUuid } from './randomUuid.ts';

test('each id is new, and one that other services take', () => {
  const ids = Array.from({ length: 100 }, randomUuid);
  for (const id of ids)
    expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  expect(new Set(ids).size).toBe(100);
});
