/*
 * Checks gapToTarget against one small field for each kind of target, then against three
 * situations where the order of positions and the order on the road disagree or the leader is
 * away. Expected gaps are positive when the target is in front and negative when it is behind.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { shownCars } from '../../race/shownRace.ts';
import type { GapTarget } from '../calc/types.ts';
import { gapToTarget } from './gapToTarget.ts';

/**
 * The three spellings of Blue differ in case and spaces, so they match only once normalised.
 */
const field = [
  simCar(0, { gapToLeaderSec: 0, team: 'Red' }),
  simCar(1, { gapToLeaderSec: 4, intervalSec: 4, classId: 2, classPosition: 1, team: 'Blue' }),
  simCar(2, { gapToLeaderSec: 10, intervalSec: 6, classId: 2, team: ' blue', bestLapTimeSec: 90 }),
  simCar(3, { gapToLeaderSec: 12, intervalSec: 2, team: 'BLUE' }),
  simCar(4, { gapToLeaderSec: 102, intervalSec: 90, team: '' }),
  simCar(5, { position: 999, gapToLeaderSec: null }),
];

// Car 2 has teammates one place in front and one place behind; the better placed wins the tie,
// hence 10 - 4 = 6. Car number 5 is 92 seconds away, more than the best lap of 90, which gives
// null.
test.each<[number, GapTarget, number | null]>([
  [2, 'ahead', 6],
  [0, 'ahead', null],
  [2, 'behind', -2],
  [4, 'behind', null],
  [2, 'leader', 10],
  [0, 'leader', 0],
  [2, 'classLeader', 6],
  [2, 'teammate', 6],
  [3, 'teammate', 2],
  [4, 'teammate', null],
  [2, { carNumber: '4' }, -2],
  [2, { carNumber: '3' }, null],
  // More than a lap apart.
  [2, { carNumber: '5' }, null],
  [2, { carNumber: '6' }, null],
  [5, 'leader', null],
])('car %s to %j: %s', (car, target, gap) => {
  expect(gapToTarget(field[car] ?? simCar(0), field, target)).toBe(gap);
});

test('who has passed a car that keeps its place for now is behind the next one on the road, as in the tower', () => {
  const passed = simCar(1, { gapToLeaderSec: 20, intervalSec: 20 });
  // At 15 seconds this car is already in front of the one at 20, so its gap runs to the leader at
  // 0.
  const car = simCar(2, { gapToLeaderSec: 15, intervalSec: null });
  expect(gapToTarget(car, [simCar(0, { gapToLeaderSec: 0 }), passed, car], 'ahead')).toBe(15);
});

test('gaps of another class to the leader stay while he is away from the track for a moment', () => {
  const [leader, ...others] = field;
  const shown = shownCars([{ ...(leader ?? simCar(0)), trackLoc: 'not-in-world' }, ...others], 'race');
  expect(gapToTarget(shown[1] ?? simCar(1), shown, 'leader')).toBe(4);
});

test('whoever has spun is not told the distance between two others as that of the car behind him', () => {
  // The last car has no interval of its own, and its 22 seconds are measured to the leader, not to
  // the car at 30.
  const field = [0, 30, 22].map((gapToLeaderSec, i) => simCar(i, { gapToLeaderSec, intervalSec: null }));
  expect(gapToTarget(field[1] ?? simCar(1), field, 'behind')).toBeNull();
});
