/*
 * Checks how a change to one layer's motion carries over to another layer's. In each row slide is
 * the motion before the change, followed by what the other layer had, the changed motion and the
 * expected result.
 */
import { expect, test } from 'vitest';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { changedAlike } from './changedAlike.ts';

const slide: MotionSpec = { kind: 'slide', from: 'left', durationMs: 400, delayMs: 100 };
const fade: MotionSpec = { kind: 'fade', durationMs: 350 };

// Only fields that differ from slide carry over: 400 to 280 ms turns the fade's 350 into 280,
// while the unchanged from and delayMs don't reach it.
test.each([
  ['a new time', fade, { ...slide, durationMs: 280 }, { kind: 'fade', durationMs: 280 }],
  ['a wait that is taken out', { ...fade, delayMs: 50 }, { ...slide, delayMs: undefined }, fade],
  ['another kind', fade, { ...slide, kind: 'wipe' }, { ...fade, kind: 'wipe' }],
  ['another kind where nothing moved', undefined, { ...slide, kind: 'wipe' }, { ...slide, kind: 'wipe' }],
  ['a new time where nothing moves', undefined, { ...slide, durationMs: 280 }, undefined],
  ['no motion', fade, undefined, undefined],
] as const)('%s', (_, own, next, then) => {
  expect(changedAlike(own, slide, next as MotionSpec | undefined)).toEqual(then);
});
