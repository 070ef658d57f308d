/*
 * Checks when a race counts as on its last lap or finishing, and which flag is shown for it. Rows
 * change single fields of a quiet race.
 */
import { expect, test } from 'vitest';
import { type FinalLapInput, finalLapReading, flagOfLap } from './finalLapReading.ts';

// The flag is judged before the laps: white is a cue even with 3 laps left, and a caution gives
// "none" even with 0.
test.each<[Partial<FinalLapInput>, string]>([
  [{ flag: 'white', lapsRemaining: 3 }, 'cue'],
  [{ lapsRemaining: 0 }, 'finishing'],
  [{ lapsRemaining: 0, flag: 'caution' }, 'none'],
  [{ lapsRemaining: 1 }, 'cue'],
  [{ timedFinalLap: true }, 'cue'],
  [{ phase: 'checkered' }, 'finishing'],
  [{ phase: 'cooldown', lapsRemaining: 0 }, 'none'],
  [{ kind: 'practice', flag: 'white' }, 'none'],
])('a race with %j reads %s', (changes, reading) => {
  const race: FinalLapInput = { kind: 'race', phase: 'racing', flag: 'green', lapsRemaining: null };
  expect(finalLapReading({ ...race, ...changes })).toBe(reading);
});

// Only green or no flag turns white on the last lap; a yellow stays, as it matters more than the
// lap count.
test.each<[Partial<FinalLapInput>, string]>([
  [{ flag: 'green', lapsRemaining: 1 }, 'white'],
  [{ flag: 'yellow', lapsRemaining: 1 }, 'yellow'],
  [{ flag: 'green', lapsRemaining: 2 }, 'green'],
])('a race with %j is under the %s flag', (changes, flag) => {
  const race: FinalLapInput = { kind: 'race', phase: 'racing', flag: 'none', lapsRemaining: null };
  expect(flagOfLap({ ...race, ...changes })).toBe(flag);
});
