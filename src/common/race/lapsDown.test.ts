import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import type { FinishRecord, SimCar } from '../domain/live/simState.ts';
import { leaderLap } from './laps.ts';
import { lapsBehind, lapsDownText, lapsDownTo } from './lapsDown.ts';
import { distanceText } from './rowGaps.ts';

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

test('from the finish on the laps at the line count, and outside races none', () => {
  const [lastLap, slow] = [
    { lapsCompleted: 10, lapDistPct: 0.9 },
    { lapsCompleted: 8, lapDistPct: 0.1 },
  ];
  const home = (lapsDown: number | null) => ({ finish: { lapsDown } as FinishRecord });
  const behind = (ahead: Partial<SimCar>, car: Partial<SimCar>, isNonRace = false, isOver = false) =>
    lapsBehind(simCar(0, { ...lastLap, ...ahead }), simCar(1, { ...slow, ...car }), { isNonRace, isOver });
  expect(behind({}, {})).toBe(2);
  expect(behind({}, {}, true)).toBe(0);
  // The winner of a class that was lapped itself, and a car that rolls home on its last lap.
  expect(behind(home(1), home(1))).toBe(0);
  // A car that retired has no laps at the line.
  expect(behind(home(0), home(null))).toBe(2);
  expect(behind({}, { trackLoc: 'not-in-world' })).toBeNull();
  expect(behind({}, { trackLoc: 'not-in-world' }, false, true)).toBe(2);
});

test('laps and gaps as text', () => {
  expect([undefined, 0, 1, 12].map(lapsDownText)).toEqual(['', '', '+1L', '+12L']);
  const apart = (own: number | null, ofFollowed: number) => {
    const [followed, car] = [simCar(1, { gapToLeaderSec: ofFollowed }), simCar(2, { gapToLeaderSec: own })];
    return [distanceText(followed, car, [followed, car], 1), distanceText(car, followed, [followed, car], 1)];
  };
  expect([apart(11.2, 10), apart(75.3, 0), apart(null, 3)]).toEqual([
    ['+1.2', '-1.2'],
    ['+1:15.3', '-1:15.3'],
    ['', ''],
  ]);
  // Gaps to the leader are measured in his laps, and those of slower cars are longer.
  const field = [
    simCar(0, { gapToLeaderSec: 0 }),
    simCar(1, { gapToLeaderSec: 33.3, intervalSec: 33.3, classId: 2, classPosition: 1 }),
    simCar(2, {
      gapToLeaderSec: 37.9,
      intervalSec: 5.7,
      classIntervalSec: 5.7,
      classId: 2,
      classPosition: 2,
    }),
    simCar(3, { gapToLeaderSec: 38.7, intervalSec: 1, classId: 3, classPosition: 1 }),
  ];
  const around = field.map((car) => distanceText(field[1] ?? car, car, field, 1));
  expect(around).toEqual(['-33.3', '+0.0', '+5.7', '+6.7']);
  // Who has just spun keeps his place until the next timing line, and is still so far from the others.
  const spun = [0, 30, 22, 40].map((gapToLeaderSec, i) => simCar(i, { gapToLeaderSec }));
  const aroundHim = spun.map((car) => distanceText(spun[1] ?? car, car, spun, 1));
  expect(aroundHim).toEqual(['-30.0', '+0.0', '-8.0', '+10.0']);
});

test.each([
  [40, 29, undefined, null, 12],
  [null, 29, undefined, 7, 7],
  [40, null, undefined, 0, null],
  // A replay: the car shows the lap of then.
  [null, null, 7, 3, 7],
  [null, null, null, 3, null],
])(
  '%s laps, %s to go, on lap %s behind a replay, leader on %s: lap %s',
  (total, remaining, live, lap, running) => {
    const session = { sessionLapsTotal: total, sessionLapsRemaining: remaining };
    expect(leaderLap({ ...session, ...(live !== undefined && { liveLap: live }) }, lap)).toBe(running);
  },
);
