/*
 * Each case plays its steps in turn on one clock: arrays of frames are heard, objects of moments
 * are read and compared.
 */
import { expect, test } from 'vitest';
import { createSessionClock } from './sessionClock.ts';

/** Frames as [ms, session seconds]; then what the clock shows at each moment in ms. */
test.each([
  ['runs on between frames, but not for ever', [[0, 100]], { 0: 100, 500: 100.5, 1000: 101, 5000: 101 }],
  [
    'waits when a late frame would turn it back a little',
    [[0, 100]],
    { 500: 100.5 },
    [[500, 99.9]],
    { 500: 100.5 },
  ],
  [
    'waits for a frame behind what it shows',
    [[0, 100]],
    { 500: 100.5 },
    [[500, 100.4]],
    { 500: 100.5, 700: 100.6 },
  ],
  ['follows a replay that jumps back', [[0, 100]], { 500: 100.5 }, [[500, 40]], { 500: 40, 700: 40.2 }],
  ['shows nothing before the first frame', [], { 0: null }],
] as [string, ...([number, number][] | Record<number, number | null>)[]][])('%s', (_, ...steps) => {
  // Shared by all steps of a case, since readings leave a mark too: after 100.5 was shown, a frame
  // of 100.4 at 500 ms still reads 100.5, and 100.6 at 700 ms.
  const clock = createSessionClock();
  for (const step of steps) {
    if (Array.isArray(step)) for (const [atMs, sessionTime] of step) clock.hear(sessionTime, atMs);
    else
      for (const [atMs, shown] of Object.entries(step)) {
        const time = clock.read(Number(atMs));
        // Rounded to the ms, as sums of fractions are seldom exact; null has to stay null.
        expect(time === null ? null : Number(time.toFixed(3))).toBe(shown);
      }
  }
});
