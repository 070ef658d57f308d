/*
 * Builds one memo with rememberLapTimes and then resolves it against different results while live
 * timing reports nothing.
 */
import { expect, test } from 'vitest';
import { type LapTimeReading, rememberLapTimes, resolveLapTimes } from './lapTimes.ts';

const gone: LapTimeReading = { lastSec: null, bestSec: null };

test('live times outlast a gap in the reading until the results know a newer lap', () => {
  const memo = rememberLapTimes(null, { lastSec: 91, bestSec: 90 }, 5, 's');
  expect(rememberLapTimes(memo, { lastSec: 91, bestSec: 90 }, 6, 's')).toBe(memo);
  expect(rememberLapTimes(memo, gone, 5, 's')).toBe(memo);

  const results = (lapsComplete: number, bestLapTimeSec = 95) => ({
    lastSec: 96,
    bestLapTimeSec,
    lapsComplete,
  });
  // The memo holds 91 and 90 at five laps. Results at five laps change nothing, at six they
  // replace the last lap. A best of 89.9999 is too close to 90 to count as better.
  const cases = [
    [results(5), 's', 91, 90],
    [results(6), 's', 96, 90],
    [results(6, 89.9999), 's', 96, 90],
    [results(6, 89.9), 's', 96, 89.9],
    [null, 's', 91, 90],
    [results(5), 'next session', 96, 95],
  ] as const;
  for (const [own, session, lastLapTimeSec, bestLapTimeSec] of cases) {
    expect(resolveLapTimes(memo, gone, own, session)).toEqual({ lastLapTimeSec, bestLapTimeSec });
  }
});
