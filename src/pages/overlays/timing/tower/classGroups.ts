import type { StandingsCar } from '#common/domain/live/payloads.ts';

export interface ClassGroup {
  classId: number;
  className: string;
  classColor: string;
  cars: StandingsCar[];
}

/** The classes as they first appear, each with its cars in their order. */
export function groupByClassInOrder(cars: readonly StandingsCar[]): ClassGroup[] {
  const groups = new Map<number, ClassGroup>();
  for (const car of cars) {
    const { classId, className, classColor } = car;
    const group = groups.get(classId);
    if (group) group.cars.push(car);
    else groups.set(classId, { classId, className, classColor, cars: [car] });
  }
  return [...groups.values()];
}
