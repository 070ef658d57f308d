/*
 * Checks that a hold goes to the cover alone: 800 ms turn 180 into 980 and move `coverB` from 500
 * to 1300.
 */
import { expect, test } from 'vitest';
import { TAKEOVER_STYLES } from '#common/domain/stings.ts';
import { takeoverPhases } from './takeoverPhases.ts';

test.each([
  [0, { enter: 320, cover: 180, exit: 320, coverA: 320, coverB: 500 }],
  [800, { enter: 320, cover: 980, exit: 320, coverA: 320, coverB: 1300 }],
])(
  'a sting held for %i ms more covers the picture for longer, but comes and goes as fast',
  (holdMs, phases) => {
    expect(takeoverPhases(TAKEOVER_STYLES.lightrip, holdMs)).toEqual(phases);
  },
);
