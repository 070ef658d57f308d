import { isPlaced } from '../domain/enums.ts';
import type { SimCar } from '../domain/live/simState.ts';
import { classCounter } from './classCounter.ts';

/** Gives the placed cars places without holes, overall and in class, and answers the new places. */
export function orderPlacedCars(cars: readonly SimCar[]): Map<number, { pos: number }> {
  const placed = cars.filter((car) => isPlaced(car.position));
  if (placed.length >= 2) {
    const placeInClass = classCounter();
    placed.sort((a, b) => a.position - b.position);
    placed.forEach((car, i) => {
      car.position = i + 1;
      car.classPosition = placeInClass(car.classId);
    });
  }
  return new Map(placed.map((car) => [car.carIdx, { pos: car.position }]));
}
