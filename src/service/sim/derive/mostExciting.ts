import type { SimCar, SimState } from '#common/domain/live/simState.ts';

/** The car behind in the closest fight; without one the leader. */
export function mostExciting({ cars, sessionKind }: SimState): SimCar | undefined {
  const running = cars.filter((car) => car.trackLoc === 'on-track');
  const fights = running.filter((car) => sessionKind === 'race' && car.intervalSec !== null);
  const closest = fights.toSorted((a, b) => (a.intervalSec ?? 0) - (b.intervalSec ?? 0))[0];
  return closest ?? running.toSorted((a, b) => a.position - b.position)[0];
}
