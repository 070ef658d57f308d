import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import { carByNumber } from './carTables.ts';

test.each<[number: string, carIdx: number | undefined, found: number | undefined, which: string]>([
  ['12', undefined, 1, 'the simulator calls so, though another one shows it on air'],
  ['12', 2, 2, 'shows it on air, when that one is meant'],
  ['99', undefined, 6, 'only the league calls so'],
  ['07', undefined, 3, 'has exactly that number'],
  ['7', undefined, 4, 'has the lowest index of two with that number, whatever their places'],
  ['7', 5, 5, 'is meant of the two'],
  ['7', 1, 4, 'has the number, when the index is that of another car'],
  ['012', undefined, 1, 'is the same but for a zero'],
  ['8', undefined, undefined, 'nobody has'],
])('number %s with index %s is car %s: the one that %s', (number, carIdx, found) => {
  const cars = [
    simCar(5, { carNumber: '7', position: 1 }),
    simCar(4, { carNumber: '7', position: 2 }),
    simCar(3, { carNumber: '07' }),
    simCar(2, { carNumber: '12', simCarNumber: '5' }),
    simCar(1, { carNumber: '1', simCarNumber: '12' }),
    simCar(6, { carNumber: '99', simCarNumber: '41' }),
  ];
  expect(carByNumber(cars, number, carIdx)?.carIdx).toBe(found);
});
