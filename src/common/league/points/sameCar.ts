import type { RoundRow } from './types.ts';

type Driven = Pick<RoundRow, 'carNumber' | 'carClass' | 'finishPos' | 'startPos'>;
type IsSameCar = (one: Driven, other: Driven) => boolean;

/**
 * Drivers who share a car share its place, too, its class and its box on the grid, as far as those are told of each. Two cars
 * may have the same number, also when one of them has been moved to the place of the other.
 */
export function sameCarIn(rows: readonly Driven[]): IsSameCar {
  const started = Map.groupBy(rows, ({ startPos }) => startPos);
  started.delete(0);
  /** Some lists count the grid of each class from 1. */
  const hasGrids = [...started.values()].some(
    (ofBox) => new Set(ofBox.map(({ carNumber }) => carNumber)).size > 1,
  );
  return (one, other) => {
    if (one === other) return true;
    const isAlike = (field: 'carClass' | 'startPos') =>
      !one[field] || !other[field] || one[field] === other[field];
    const number = one.carNumber?.trim();
    const isNumberAlike = Boolean(number) && number === other.carNumber?.trim();
    // A professional and an amateur can share a car, and each be in a class of his own.
    const isSameBox = !hasGrids && one.startPos > 0 && one.startPos === other.startPos;
    const isOfClass = isSameBox || isAlike('carClass');
    return isNumberAlike && one.finishPos === other.finishPos && isOfClass && isAlike('startPos');
  };
}
