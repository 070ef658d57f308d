/*
 * Checks the order and the names of the cars offered, and how a change of the follow mode carries
 * over the car followed before. All cases share one small field of cars with the awkward ones in
 * it: no place, no number and a number used twice.
 */
import { expect, test } from 'vitest';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import type { RaceDayFollow } from '#common/domain/scene/customGraphicLive.ts';
import { carChoices, type FollowMode, followBy, singleCars } from './carChoices.ts';

/**
 * Fills in only the three properties that the tests look at; the cast hides that the rest of the
 * payload is absent, so carIdx is undefined here.
 */
const field = (...cars: readonly [position: number, carNumber: string, driverName: string][]) =>
  ({
    cars: cars.map(([position, carNumber, driverName]) => ({ position, carNumber, driverName })),
  }) as unknown as StandingsPayload;

/**
 * Out of order on purpose for these checks. Position 0 comes after all placed cars, and the car
 * with an empty number appears in neither list.
 */
const race = field(
  [0, '99', 'Not Placed'],
  [2, '7', 'Two'],
  [1, '22', 'One'],
  [3, '', 'No Number'],
  [4, '7', 'Same Number'],
  [10, '42', 'Ten'],
);

test('a rotation has each number once and a single car may be any, the leader first', () => {
  expect(carChoices(race).map(({ label }) => label)).toEqual([
    '#22 One',
    '#7 Two',
    '#42 Ten',
    '#99 Not Placed',
  ]);
  expect(singleCars(race).map(({ label }) => label)).toEqual([
    '#22 One',
    '#7 Two',
    '#7 Same Number',
    '#42 Ten',
    '#99 Not Placed',
  ]);
});

// From 'focused' the leader, 22, is taken. From car 42 the rotation begins with 42 and is filled
// from the front with 22 and 7, three in all, so 99 is cut off. From a rotation at index 1 the car
// there, 7, is kept.
test.each<[mode: FollowMode, now: RaceDayFollow, next: RaceDayFollow]>([
  ['car', { mode: 'focused' }, { mode: 'car', carNumber: '22' }],
  [
    'rotation',
    { mode: 'car', carNumber: '42' },
    { mode: 'rotation', carNumbers: ['42', '22', '7'], index: 0 },
  ],
  ['car', { mode: 'rotation', carNumbers: ['22', '7'], index: 1 }, { mode: 'car', carNumber: '7' }],
])('"%s" after %o', (mode, now, next) => {
  expect(followBy(mode, now, carChoices(race))).toEqual(next);
});

test('without cars there is none to follow', () => {
  // A mode that needs a car gives null, while 'none' works with an empty list.
  expect(followBy('car', { mode: 'focused' }, [])).toBeNull();
  expect(followBy('none', { mode: 'focused' }, [])).toEqual({ mode: 'none' });
});
