import type { StandingsCar } from '#common/domain/live/payloads.ts';

/**
 * The first `rowCount` cars. When the followed car is further down, it and the one behind it take the last of these
 * rows; the leader always stays. The cars keep their order.
 */
export function topWithFocus(
  cars: readonly StandingsCar[],
  rowCount: number,
  focusedIdx: number | null | undefined,
): readonly StandingsCar[] {
  if (rowCount <= 0 || cars.length <= rowCount) return cars;
  const top = cars.slice(0, rowCount);
  const focused = cars.findIndex((car) => car.carIdx === focusedIdx);
  // Nobody makes room for the car behind the last row: the one that the followed car is chasing would be missing.
  if (focused < rowCount) return top;
  // In a list of one class, the next of that class.
  const pair = cars.slice(focused, focused + 2);
  const others = cars.filter((car) => !pair.includes(car)).slice(0, Math.max(0, rowCount - pair.length));
  const shown = new Set([...cars.slice(0, 1), ...others, ...pair]);
  return cars.filter((car) => shown.has(car));
}
