import type { SimCar } from '#common/domain/live/simState.ts';

/** Says whether one of these values has changed in the field since the last call. Runs at each snapshot, so it makes no texts. */
export function watchField(...fields: (keyof SimCar)[]): (cars: readonly SimCar[]) => boolean {
  let seen: readonly SimCar[] | null = null;
  return (cars) => {
    const before = seen;
    const isSame =
      before?.length === cars.length &&
      cars.every((car, i) => fields.every((field) => car[field] === before[i]?.[field]));
    if (!isSame) seen = cars;
    return !isSame;
  };
}
