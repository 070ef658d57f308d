import type { SimCar } from '#common/domain/live/simState.ts';
import type { CarMemory } from './carMemory.ts';

/**
 * Once the winner is home, the order and the gaps are a result: a replay moves the cars, but takes nobody's place away.
 * Mixed with the gaps of the replay the third would be closer to the winner than the second.
 */
export function withResultBehindReplay(
  cars: readonly SimCar[],
  memories: ReadonlyMap<number, CarMemory>,
): SimCar[] {
  const kept = cars.map((car) => {
    const live = memories.get(car.carIdx)?.live;
    if (!live) return car;
    const { lap, lapsCompleted, position, classPosition, gapToLeaderSec, intervalSec, classIntervalSec } =
      live;
    const result = { lap, lapsCompleted, position, classPosition };
    return { ...car, ...result, gapToLeaderSec, intervalSec, classIntervalSec };
  });
  return kept.sort((a, b) => a.position - b.position);
}
