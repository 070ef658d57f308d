/*
 * Checks that laps led add up per car index and simulator number: 5 and 4 make 9, which moves that
 * car ahead of the one with 6.
 */
import { expect, test } from 'vitest';
import { lapsLedByCar } from './lapsLedByCar.ts';

test('drivers who share a car have led together, those of two cars with one number have not', () => {
  const led = (carIdx: number, custId: number, lapsLed: number) =>
    ({ carIdx, custId, carNumber: '7', name: `Driver ${custId}`, lapsLed }) as const;
  const leaders = lapsLedByCar([
    led(1, 11, 6),
    led(2, 21, 5),
    { ...led(2, 22, 4), carNumber: '22', simCarNumber: '7' },
  ]);
  expect(leaders.map(({ name, lapsLed }) => [name, lapsLed])).toEqual([
    ['Driver 21', 9],
    ['Driver 11', 6],
  ]);
});
