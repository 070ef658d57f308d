// The pylon tower of a field with several classes, which shows one class after the other.
import type { StandingsCar } from '#common/domain/live/payloads.ts';

export type ClassEntry = Pick<StandingsCar, 'classId' | 'className' | 'classColor'>;

/** Null when no car has the class any more. */
export function followedClassIfPresent(
  cars: readonly StandingsCar[],
  classId: number | null | undefined,
): number | null {
  return cars.find((car) => car.classId === classId)?.classId ?? null;
}

/** Each class together, in the order of their first cars. */
export function orderByClassAppearance(cars: readonly StandingsCar[]): StandingsCar[] {
  return [...Map.groupBy(cars, (car) => car.classId).values()].flat();
}

/** The cars (by index) that carry the tag of their class: the first of each run. */
export function classHeadCars(cars: readonly StandingsCar[]): ReadonlySet<number> {
  const heads = cars.filter((car, index) => car.classId !== cars[index - 1]?.classId);
  return new Set(heads.map((car) => car.carIdx));
}

/** In the order of their first cars. */
export function classesInOrder(cars: readonly StandingsCar[]): ClassEntry[] {
  const classes = new Map<number, ClassEntry>();
  for (const { classId, className, classColor } of cars) {
    if (!classes.has(classId)) classes.set(classId, { classId, className, classColor });
  }
  return [...classes.values()];
}
