// Simulators place cars at timing lines only: whoever stops would keep his old place until the others have come round.
import type { SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { byPlace } from './byPlace.ts';
import { LIVE_ORDER_TOLERANCE } from './constants.ts';

/** Puts all that have passed a car in the pit lane, or since, ahead of it. Writes the places into the cars. */
export function placeStoppedCars(
  cars: readonly SimCar[],
  hasStopped: (car: SimCar) => boolean,
  /** Laps driven, with the part of the one it is on. */
  wayOf: (car: SimCar) => number,
): void {
  if (!cars.some(hasStopped)) return;
  let order = byPlace(cars, (car) => car.position);
  // From the last one on, so that whoever is behind a car stands where he belongs already.
  for (const car of order.toReversed()) {
    if (!hasStopped(car)) continue;
    const place = order.indexOf(car);
    const way = wayOf(car);
    const hasPassed = (other: SimCar) => {
      if (other.trackLoc === 'not-in-world') return false;
      // On their way to their boxes cars drive past each other; who comes in a lap later is a lap ahead.
      const isBesideInLane = other.onPitRoad && car.onPitRoad;
      return wayOf(other) - way >= (isBesideInLane ? 0.5 : LIVE_ORDER_TOLERANCE);
    };
    const behind = order.slice(place + 1);
    const passed = behind.filter(hasPassed);
    if (passed.length === 0) continue;
    order = [...order.slice(0, place), ...passed, car, ...behind.filter((other) => !hasPassed(other))];
  }
  const placeInClass = classCounter();
  order.forEach((car, i) => {
    car.position = i + 1;
    car.classPosition = placeInClass(car.classId);
  });
}
