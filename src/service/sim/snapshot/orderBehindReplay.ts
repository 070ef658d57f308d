import type { SimCar } from '#common/domain/live/simState.ts';
import type { CarMemory } from './carMemory.ts';

/**
 * A replay moves the cars, but the order, the laps and the gaps stay as they last were live: else the tower would go back
 * in time while its lap count goes on.
 */
export function withOrderBehindReplay(
  cars: readonly SimCar[],
  memories: ReadonlyMap<number, CarMemory>,
  isWon: boolean,
): SimCar[] {
  const kept = cars.map((car) => {
    const live = memories.get(car.carIdx)?.live;
    if (!live) return car;
    const { position, classPosition, gapToLeaderSec, intervalSec, classIntervalSec } = live;
    const { lap, lapsCompleted, lapDistPct, trackLoc } = live;
    const order = { position, classPosition, gapToLeaderSec, intervalSec, classIntervalSec };
    const replayed = { liveRoad: { lapDistPct, trackLoc }, replayedLap: car.lap };
    return { ...car, ...order, lap, lapsCompleted, ...replayed };
  });
  return isWon ? kept.sort((a, b) => a.position - b.position) : kept;
}
