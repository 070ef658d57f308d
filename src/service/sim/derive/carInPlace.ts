import type { SimCar, SimState } from '#common/domain/live/simState.ts';

/** The car that a camera is sent to by place. −1: the most exciting one; −2: the leader; −3: the last in trouble. */
export function carInPlace(
  state: SimState | null,
  place: number,
  lastInTrouble: number | null | undefined,
): SimCar | undefined {
  if (!state) return undefined;
  if (place === -1) return mostExciting(state);
  if (place === -3) return state.cars.find((car) => car.carIdx === lastInTrouble);
  return state.cars.find((car) => car.position === (place === -2 ? 1 : place));
}

/** The car behind in the closest fight; without one the leader. */
function mostExciting({ cars, sessionKind }: SimState): SimCar | undefined {
  const running = cars.filter((car) => car.trackLoc === 'on-track');
  const fights = running.filter((car) => sessionKind === 'race' && car.intervalSec !== null);
  const closest = fights.toSorted((a, b) => (a.intervalSec ?? 0) - (b.intervalSec ?? 0))[0];
  return closest ?? running.toSorted((a, b) => a.position - b.position)[0];
}
