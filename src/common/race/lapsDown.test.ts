import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import { leaderLap } from './laps.ts';
import { buildLeaderContext, lapsDownText, lapsDownTo, rowLapsDown } from './lapsDown.ts';
import { leaderGapDeltaText } from './relativeGap.ts';

test.each([
  ['just behind on the road', [10, 0.2], [9, 0.5], 0],
  ['lapped', [10, 0.5], [9, 0.2], 1],
  ['three laps back, ahead on the road', [10, 0.2], [7, 0.9], 2],
  ['ahead', [10, 0.2], [11, 0.1], 0],
  ['without a place on the lap', [10, 0.2], [9, -1], null],
] as const)('a car %s', (_, [leaderLaps, leaderPct], [laps, pct], down) => {
  const leader = simCar(0, { lapsCompleted: leaderLaps, lapDistPct: leaderPct });
  expect(lapsDownTo(leader, simCar(1, { lapsCompleted: laps, lapDistPct: pct }))).toBe(down);
});

test('a row is compared with the leader and with the car ahead in its class', () => {
  const cars = [
    simCar(0, { lapsCompleted: 20, lapDistPct: 0.5, bestLapTimeSec: 90 }),
    simCar(1, { classId: 2, classPosition: 1, lapsCompleted: 18, lapDistPct: 0.6 }),
    simCar(2, { classId: 2, classPosition: 2, lapsCompleted: 17, lapDistPct: 0.4 }),
    simCar(3, {
      classId: 2,
      classPosition: 3,
      trackLoc: 'not-in-world',
      gapToLeaderSec: 370,
      intervalSec: 95,
    }),
    simCar(4, { classId: 2, classPosition: 0, position: 999, lapsCompleted: 20 }),
  ] as const;
  const context = buildLeaderContext(cars);
  expect(rowLapsDown(cars[0], context, false)).toEqual({ gapLapsDown: 0, intLapsDown: 0, notRunning: false });
  expect(rowLapsDown(cars[1], context, false)).toEqual({ gapLapsDown: 1, intLapsDown: 0, notRunning: false });
  expect(rowLapsDown(cars[2], context, false)).toEqual({ gapLapsDown: 3, intLapsDown: 1, notRunning: false });
  expect(rowLapsDown(cars[3], context, false)).toEqual({ gapLapsDown: 4, intLapsDown: 1, notRunning: true });
  expect(rowLapsDown(cars[3], context, true)).toEqual({ gapLapsDown: 0, intLapsDown: 0, notRunning: false });
});

test('laps and gaps as text', () => {
  expect([undefined, 0, 1, 12].map(lapsDownText)).toEqual(['', '', '+1L', '+12L']);
  expect(leaderGapDeltaText(10, 11.2, 1)).toBe('-1.2');
  expect(leaderGapDeltaText(75.3, 0, 1)).toBe('+1:15.3');
  expect(leaderGapDeltaText(null, 3, 1)).toBe('');
});

test.each([
  [40, 29, null, 12],
  [null, 29, 7, 7],
  [40, null, 0, null],
])('%s laps, %s to go, leader on %s: lap %s', (total, remaining, lap, running) => {
  expect(leaderLap(total, remaining, lap)).toBe(running);
});
