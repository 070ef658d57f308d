import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import { UNCLASSIFIED } from '../domain/enums.ts';
import { shownCars } from './shownRace.ts';

test('outside races a place comes with the first lap, though some simulators give one before', () => {
  const cars = [
    simCar(0, { position: 1, classPosition: 1, bestLapTimeSec: 83.1 }),
    simCar(1, { position: 2, classPosition: 2, bestLapTimeSec: null }),
  ];
  const placesIn = (kind: 'practice' | 'qualifying' | 'race') =>
    shownCars(cars, kind).map(({ position, classPosition }) => [position, classPosition]);
  const first = [1, 1];
  expect(placesIn('practice')).toEqual([first, [UNCLASSIFIED, UNCLASSIFIED]]);
  expect(placesIn('qualifying')).toEqual([first, [UNCLASSIFIED, UNCLASSIFIED]]);
  expect(placesIn('race')).toEqual([first, [2, 2]]);
});
