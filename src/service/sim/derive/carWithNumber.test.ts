/*
 * Checks which car a typed number picks when two cars share it, or when it differs from theirs
 * only by a leading zero.
 */
import { expect, test } from 'vitest';
import { emptySimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { carWithNumber } from './carWithNumber.ts';

test('of two cars with one number the camera goes to the one that was meant, or stays with its own', () => {
  const cars = ['7', '8', '7'].map((carNumber, carIdx) => simCar(carIdx, { carNumber }));
  const found = (carNumber: string, focusedCarIdx: number, carIdx?: number) =>
    carWithNumber({ ...emptySimState(), cars, focusedCarIdx }, carNumber, carIdx)?.carIdx;
  // Indexes 0 and 2 both carry 7: an explicit 2 beats the focused 0, and with the focus on 1,
  // which carries 8, the first match is taken.
  expect([found('7', 0, 2), found('7', 2), found('7', 1), found('8', 2, 0), found('9', 0)]).toEqual([
    ...[2, 2, 0, 1, undefined],
  ]);
  // "07" and "7" are two cars, but whoever types one of them means the other where there is no other.
  const zeros = ['07', '7', '08'].map((carNumber, carIdx) => simCar(carIdx, { carNumber }));
  const meant = ['07', '7', '8', '09'].map(
    (carNumber) => carWithNumber({ ...emptySimState(), cars: zeros }, carNumber)?.carIdx,
  );
  expect(meant).toEqual([0, 1, 2, undefined]);
});
