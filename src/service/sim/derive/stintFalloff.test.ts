/*
 * Drives the stint reckoning lap by lap through a small helper and checks falloff, clean laps and
 * pace. The state goes from call to call, so a second run can carry on where the first one ended.
 */
import { expect, test } from 'vitest';
import { type StintPace, stepStintFalloff } from './stintFalloff.ts';

interface Lap {
  sec: number;
  caution?: boolean;
  pits?: boolean;
  newStint?: boolean;
}

/** Each lap is one tick within it and the next lap's first tick. */
function run(laps: Lap[], state?: StintPace): StintPace {
  let next = state ?? stepStintFalloff(undefined, 1, null, 90, false, false);
  for (const { sec, caution = false, pits = false, newStint = false } of laps) {
    // The lap number hasn't risen yet, so this call just notes caution, pits or a new stint; the
    // next one hands in the time.
    next = stepStintFalloff(next, next.lastSeenLap, sec, 90, caution, newStint, pits);
    next = stepStintFalloff(next, next.lastSeenLap + 1, sec, 90, false, false);
  }
  return next;
}

test('compares the newest clean laps with the first ones', () => {
  // Falloff is 90.5 for the last three less 90 for the first three. The first time comes in at lap
  // 2, too early for pace; of the other six the newest five stay.
  const stint = run([90, 90, 90, 91, 90.5, 90.5, 90.5].map((sec) => ({ sec })));
  expect(stint).toMatchObject({
    stintFalloffSec: 0.5,
    stintCleanLaps: 7,
    paceLaps: [90, 91, 90.5, 90.5, 90.5],
    paceSec: 90.5,
  });
});

test('leaves out cautions, outliers and out laps, and starts afresh with a stint', () => {
  const first = run([
    { sec: 90 },
    { sec: 90 },
    { sec: 100, caution: true },
    { sec: 120 },
    { sec: 91, pits: true },
  ]);
  // 90, 90 and 91 are clean, but half of three is one lap, and a falloff needs two at each end.
  // The 120 is dropped as an outlier.
  expect(first).toMatchObject({ stintCleanLaps: 3, paceLaps: [90], stintFalloffSec: null });
  expect(first.laps).toHaveLength(4);
  const second = run([{ sec: 95, newStint: true }, { sec: 89 }], first);
  expect(second).toMatchObject({ stintCleanLaps: 1, laps: [{ timeSec: 89 }], paceLaps: [90, 89] });
});
