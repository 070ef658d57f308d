import { expect, test } from 'vitest';
import { type FinalLapInput, finalLapReading } from './finalLapReading.ts';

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
