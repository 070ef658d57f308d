import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { carByNumber } from '#common/race/carTables.ts';

/** Several cars may have it: then the one with that index is meant, else the one in the picture. */
export function carWithNumber(
  state: SimState | null,
  carNumber: string,
  carIdx = state?.focusedCarIdx,
): SimCar | null {
  return carByNumber(state?.cars ?? [], carNumber, carIdx);
}
