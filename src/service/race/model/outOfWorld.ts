// For how long cars have been gone from a race: at first one is towed, after a while it counts as retired.
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { isHome } from '#common/race/raceStates.ts';

/** Car index → session time at which the car was first missed. */
export function stepOutOfWorld(
  before: ReadonlyMap<number, number>,
  state: SimState,
): ReadonlyMap<number, number> {
  const { cars, sessionKind, sessionTime } = state;
  // Whoever leaves after the finish has finished all the same.
  const isGone = (car: SimCar) => car.trackLoc === 'not-in-world' && !isHome(car);
  const gone = sessionKind === 'race' ? cars.filter(isGone) : [];
  if (gone.length === 0 && before.size === 0) return before;
  return new Map(
    gone.map(({ carIdx }) => [carIdx, Math.min(sessionTime, before.get(carIdx) ?? sessionTime)]),
  );
}

export function withOutOfWorldSec(
  cars: SimCar[],
  gone: ReadonlyMap<number, number>,
  sessionTime: number,
): SimCar[] {
  if (gone.size === 0) return cars;
  return cars.map((car) => {
    const { trackLoc } = car.liveRoad ?? car;
    const since = trackLoc === 'not-in-world' ? gone.get(car.carIdx) : undefined;
    return since === undefined ? car : { ...car, outOfWorldSec: Math.max(0, sessionTime - since) };
  });
}
