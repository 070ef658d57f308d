/*
 * Checks which paint is chosen for a car number and a customer number: from the field, from
 * memory, or from an address made for a driver never seen.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { createCarPaints } from './carPaints.ts';
import { absentDriverUrl } from './simRenderer.ts';

test('finds the car of a driver, also after he has left it', () => {
  const paints = createCarPaints((custId, carPath) => `${carPath}/${custId}`);
  const car = (carIdx: number, patch = {}) =>
    simCar(carIdx, { carPath: 'gt3', paintUrl: `paint-${carIdx}`, ...patch });
  const field = [car(0), car(1)];
  paints.observe(field);
  // Car 0 comes back without a paint but in the same model, so its remembered paint-0 must survive
  // this round.
  paints.observe([car(0, { paintUrl: null })]);
  const paintAt = (carIdx: number, custId: number, cars = field) =>
    paints.resolve(cars, carIdx, custId)?.paintUrl;

  expect(paintAt(1, 0)).toBe('paint-1');
  expect(paintAt(0, 100, [car(0, { paintUrl: null })])).toBe('paint-0');
  // The number of a car is given away again when its driver leaves.
  expect(paintAt(1, 101, [car(1, { custId: 7 })])).toBe('paint-1');
  // Car 0 belongs to somebody else, so the customer number decides and finds car 1.
  expect(paintAt(0, 101)).toBe('paint-1');
  expect(paintAt(9, 555)).toBe('gt3/555');
  // With gt3 and gt4 in the field, nobody can tell which model driver 555 would drive.
  expect(paintAt(9, 555, [car(0), car(1, { carPath: 'gt4' })])).toBeUndefined();
  expect(paintAt(9, 0)).toBeUndefined();
});

test('draws a driver who never came only in a paint that lies here', () => {
  const hasPaint = (path: string) => path === 'C:\\paint\\gt3\\car_5.tga';
  const addressOf = (custId: number) => absentDriverUrl(custId, 'gt3', 'C:\\paint', hasPaint);
  expect(addressOf(5)).toContain('carCustPaint=C:\\paint\\gt3\\car_5.tga');
  expect(addressOf(6)).toBeNull();
});
