/*
 * Checks that a pace factor stretches nested transitions, springs and plain milliseconds, and that
 * neutral factors change nothing.
 */
import { expect, test } from 'vitest';
import { scaleMs, scaleTransition } from './useSceneMotion.ts';

test('a slower pace stretches every kind of motion', () => {
  expect(scaleTransition({ type: 'spring', stiffness: 100, damping: 10 }, 2)).toEqual({
    type: 'spring',
    stiffness: 25,
    damping: 5,
  });
  const mixed = { duration: 0.3, ease: [0, 1, 0, 1], x: { type: 'spring', visualDuration: 0.4 } };
  expect(scaleTransition(mixed, 1.25)).toEqual({
    duration: 0.375,
    ease: [0, 1, 0, 1],
    x: { type: 'spring', visualDuration: 0.5 },
  });
  expect(scaleTransition(mixed, 1)).toBe(mixed);
  // 333 * 0.8 is 266.4, rounded to 266; a factor of 0 is ignored.
  expect([scaleMs(333, 0.8), scaleMs(333, 0)]).toEqual([266, 333]);
});
