/*
 * Asks for the colour of a driver who is in no car, by way of the class names of the simulator and
 * those of the championship.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import { championshipColours, driverColour } from './driverColours.ts';

test('an absent driver has the colour of his class, also where the championship calls it by another name', () => {
  const cars = [
    simCar(0, { custId: 1, className: 'GT3 Class', classColor: '#111111' }),
    simCar(1, { custId: 2, className: 'GT3 Class', classColor: '#111111' }),
    simCar(2, { custId: 3, className: 'GT4', classColor: '#222222' }),
  ];
  const entrants = [
    { custId: 1, carClass: 'GT3' },
    { custId: 2, carClass: 'Mixed' },
    { custId: 3, carClass: 'Mixed' },
  ];
  const colours = championshipColours(cars, entrants);
  // No car has custId 9, so the class decides: "GT3" through driver 1, "GT4" by its own name.
  // "Mixed" has drivers in two colours and gets none.
  const absent = ['GT3', 'GT4', 'Mixed', 'LMP2'].map((carClass) =>
    driverColour(colours, { custId: 9, carClass }),
  );
  expect(absent).toEqual(['#111111', '#222222', undefined, undefined]);
});
