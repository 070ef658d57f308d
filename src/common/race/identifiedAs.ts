/*
 * Gives each car whose carIdx and custId match the earlier field its driver, team and class from
 * there, then counts the places in class again, because they depend on the classes just restored.
 */
import { isPlaced } from '../domain/enums.ts';
import type { SimCar } from '../domain/live/simState.ts';
import { classCounter } from './classCounter.ts';

/** The field of a race with the names and classes that its drivers had in it before: another league has others. */
export function identifiedAs(cars: readonly SimCar[], before: readonly SimCar[]): readonly SimCar[] {
  if (cars === before) return cars;
  const known = new Map(before.map((car) => [car.carIdx, car]));
  const named = cars.map((car): SimCar => {
    const same = known.get(car.carIdx);
    if (same?.custId !== car.custId) return { ...car };
    const { driverName, team, country, classId, className, classColor, division } = same;
    // The car's own division is taken out first, so one that had none before ends up with none.
    const { division: _division, ...raced } = car;
    return {
      ...raced,
      driverName,
      team,
      country,
      classId,
      className,
      classColor,
      ...(division && { division }),
    };
  });
  const placeInClass = classCounter();
  const placed = named.filter(({ position }) => isPlaced(position)).sort((a, b) => a.position - b.position);
  // This writes to the copies made above, not to the cars passed in; cars without a place keep
  // their classPosition.
  for (const car of placed) car.classPosition = placeInClass(car.classId);
  return named;
}
