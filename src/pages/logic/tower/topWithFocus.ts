import type { StandingsCar } from '#common/domain/live/payloads.ts';

/**
 * The first `rowCount` cars. When the followed car or the one behind it is further down, both take the last of these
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
  if (focused < 0) return top;
  // In a list of one class, the next of that class.
  const pair = cars.slice(focused, focused + 2);
  if (pair.every((car) => top.includes(car))) return top;
  const others = cars.filter((car) => !pair.includes(car)).slice(0, Math.max(0, rowCount - pair.length));
  const shown = new Set([...cars.slice(0, 1), ...others, ...pair]);
  return cars.filter((car) => shown.has(car));
}
