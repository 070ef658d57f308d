/*
 * Passes made-up fields through the clean-up that precedes publishing and reads back only the
 * places. Car order in the results is that of the input.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import { UNCLASSIFIED } from '../domain/enums.ts';
import { emptySimState } from '../domain/live/simState.ts';
import type { ExcludedEntities } from '../domain/scene/switches.ts';
import { shownCars, shownRace } from './shownRace.ts';

test('outside races a place comes with the first lap, though some simulators give one before', () => {
  const cars = [
    simCar(0, { position: 1, classPosition: 1, bestLapTimeSec: 83.1 }),
    simCar(1, { position: 2, classPosition: 2, bestLapTimeSec: null }),
  ];
  // The second car has no best lap, which costs it both places except in a race, where laps don't
  // decide them.
  const placesIn = (kind: 'practice' | 'qualifying' | 'race') =>
    shownCars(cars, kind).map(({ position, classPosition }) => [position, classPosition]);
  const first = [1, 1];
  expect(placesIn('practice')).toEqual([first, [UNCLASSIFIED, UNCLASSIFIED]]);
  expect(placesIn('qualifying')).toEqual([first, [UNCLASSIFIED, UNCLASSIFIED]]);
  expect(placesIn('race')).toEqual([first, [2, 2]]);
});

test('places in a division are those of the cars that are shown and count', () => {
  // Car 1 is alone in East, the others are in West, and car 4 is disqualified, so it gets no
  // division place.
  const cars = [0, 1, 2, 3, 4].map((carIdx) =>
    simCar(carIdx, {
      position: carIdx + 1,
      classPosition: carIdx + 1,
      division: carIdx === 1 ? 'East' : 'West',
      carFlag: carIdx === 4 ? 'dsq' : 'none',
    }),
  );
  const state = { ...emptySimState(), sessionKind: 'race', cars } as const;
  const placesWithout = (drivers: string[], keeps: Pick<ExcludedEntities, 'keepIracingPositions'> = {}) =>
    shownRace({ ...state, cars }, { drivers, classes: [], ...keeps }).cars.map(
      ({ divisionPosition }) => divisionPosition,
    );
  const first = cars[0]?.carNumber ?? '';
  expect(placesWithout([])).toEqual([1, 1, 2, 3, undefined]);
  // With car 0 hidden, West is counted from car 2, which moves up to 1.
  expect(placesWithout([first])).toEqual([1, 1, 2, undefined]);
  // Here the count runs over the full field, so hidden car 0 still holds West's first place and
  // car 2 stays second.
  expect(placesWithout([first], { keepIracingPositions: true })).toEqual([1, 2, 3, undefined]);
});
