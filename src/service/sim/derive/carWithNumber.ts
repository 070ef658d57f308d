import type { SimCar, SimState } from '#common/domain/live/simState.ts';

/** Several cars may have it: then the one with that index is meant, else the one in the picture. */
export function carWithNumber(
  state: SimState | null,
  carNumber: string,
  carIdx = state?.focusedCarIdx,
): SimCar | undefined {
  const cars = state?.cars.filter((car) => car.carNumber === carNumber) ?? [];
  return cars.find((car) => car.carIdx === carIdx) ?? cars[0];
}
