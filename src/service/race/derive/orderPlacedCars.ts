import { isPlaced } from '../../../common/domain/enums.ts';
import type { SimCar } from '../../../common/domain/live/simState.ts';

/** Gives the placed cars places without holes, overall and in class, and answers the new places. */
export function orderPlacedCars(cars: readonly SimCar[]): Map<number, { pos: number }> {
  const placed = cars.filter((car) => isPlaced(car.position));
  if (placed.length >= 2) {
    const classCounts = new Map<number, number>();
    placed.sort((a, b) => a.position - b.position);
    placed.forEach((car, i) => {
      const classPosition = (classCounts.get(car.classId) ?? 0) + 1;
      classCounts.set(car.classId, classPosition);
      car.position = i + 1;
      car.classPosition = classPosition;
    });
  }
  return new Map(placed.map((car) => [car.carIdx, { pos: car.position }]));
}
