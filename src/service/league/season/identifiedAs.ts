/*
 * Carries names, teams and classes from an earlier state of a race over to a later one, car by
 * car, and then counts the places in class again, because a class carried over can change them. A
 * car is recognised only if both its index and its customer id agree.
 */
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import type { RacedField } from '../contracts.ts';

/** The field of a race with the names and classes that its drivers had in it before. */
export function identifiedAs(raced: RacedField, before: RacedField): RacedField {
  if (raced.cars === before.cars) return raced;
  const known = new Map(before.cars.map((car) => [car.carIdx, car]));
  const cars = raced.cars.map((car): SimCar => {
    const same = known.get(car.carIdx);
    if (same?.custId !== car.custId) return { ...car };
    const { driverName, team, country, classId, className, classColor, division } = same;
    return {
      ...car,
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
  const placed = cars.filter(({ position }) => isPlaced(position)).sort((a, b) => a.position - b.position);
  // Writes to the cars directly, which is harmless to the input because both branches above return
  // copies.
  for (const car of placed) car.classPosition = placeInClass(car.classId);
  return { ...raced, cars };
}
