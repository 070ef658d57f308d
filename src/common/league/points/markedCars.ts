import type { SimCar } from '../../domain/live/simState.ts';
import type { SceneConfig } from '../../domain/scene/sceneConfig.ts';

/** The field with what the operator has decided about single cars, as the results on air show it. */
export function markedCars(cars: readonly SimCar[], marks: SceneConfig['manualStatus']): SimCar[] {
  const statusOf = new Map(marks.map(({ custId, status }) => [custId, status]));
  return cars.map((car) => {
    const status = statusOf.get(car.custId);
    if (status === 'dsq') return { ...car, carFlag: 'dsq' };
    // Gone for longer than any car that may come back.
    return status === 'dnf' ? { ...car, outOfWorldSec: Number.POSITIVE_INFINITY } : car;
  });
}
