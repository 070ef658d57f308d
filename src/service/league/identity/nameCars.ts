import type { SimCar } from '#common/domain/live/simState.ts';

export type CarIdentity = Partial<
  Pick<SimCar, 'driverName' | 'team' | 'country' | 'hometown' | 'iRating' | 'rosterUnmatched'>
>;

/**
 * Cars with what a source says of them; blank and absent fields stay as they were. What doesn't change stays the same
 * object, the list too: this runs with every state of the race.
 */
export function nameCars(cars: SimCar[], identityOf: (car: SimCar) => CarIdentity | undefined): SimCar[] {
  let changed: SimCar[] | null = null;
  for (const [index, car] of cars.entries()) {
    const identity = identityOf(car);
    if (!identity) continue;
    let named = car;
    for (const field in identity) {
      const value = identity[field as keyof CarIdentity];
      if ((value ?? '') === '' || value === car[field as keyof CarIdentity]) continue;
      if (named === car) named = { ...car };
      Object.assign(named, { [field]: value });
    }
    if (named === car) continue;
    changed ??= [...cars];
    changed[index] = named;
  }
  return changed ?? cars;
}
