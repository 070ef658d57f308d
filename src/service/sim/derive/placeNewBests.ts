// Outside races the best lap gives a car its place. Simulators can tell the lap some seconds before the place, and then the
// car on pole would stand behind somebody slower.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { byPlace } from './byPlace.ts';

/** Lets cars with a new best lap, or their first one, pass the slower ones ahead of them. Writes the places into the cars. */
export function placeNewBests(cars: readonly SimCar[], isNew: (car: SimCar) => boolean): void {
  const first = cars.filter((car) => !isPlaced(car.position) && car.bestLapTimeSec && isNew(car));
  const order = [...byPlace(cars, (car) => car.position), ...first];
  let hasMoved = first.length > 0;
  for (const car of order.filter(isNew)) {
    const from = order.indexOf(car);
    let to = from;
    while (to > 0 && isFaster(car, order[to - 1])) to -= 1;
    if (to === from) continue;
    order.splice(to, 0, ...order.splice(from, 1));
    hasMoved = true;
  }
  if (!hasMoved) return;
  const placeInClass = classCounter();
  order.forEach((car, i) => {
    car.position = i + 1;
    car.classPosition = placeInClass(car.classId);
  });
}

function isFaster({ bestLapTimeSec: sec }: SimCar, other: SimCar | undefined): boolean {
  return sec !== null && sec > 0 && sec < (other?.bestLapTimeSec || Number.POSITIVE_INFINITY);
}
