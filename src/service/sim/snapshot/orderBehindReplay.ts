import type { SimCar } from '#common/domain/live/simState.ts';
import type { CarMemory } from './carMemory.ts';

/**
 * A replay moves the cars, but the order and the gaps stay as they last were live: else the tower would go back in time
 * while its lap count goes on. Once the winner is home, the laps belong to the result, too.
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
    const { lap, lapsCompleted } = isWon ? live : car;
    const order = { position, classPosition, gapToLeaderSec, intervalSec, classIntervalSec };
    return { ...car, ...order, lap, lapsCompleted };
  });
  return isWon ? kept.sort((a, b) => a.position - b.position) : kept;
}
