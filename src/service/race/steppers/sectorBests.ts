// The best time of each car in each sector of the session.
import type { SimCar } from '#common/domain/live/simState.ts';
import { fasterSectors, type SectorTimes } from '#common/race/sectorBests.ts';

/** By car index. A car's list stays the same until it is faster somewhere. */
export type SectorBests = Map<number, SectorTimes>;

/** Changes the bests. */
export function stepSectorBests(bests: SectorBests, cars: readonly SimCar[]): void {
  for (const { carIdx, sectorTimes } of cars) {
    const before = bests.get(carIdx) ?? none;
    const best = fasterSectors(before, sectorTimes);
    if (best !== before) bests.set(carIdx, best);
  }
}

export function withSectorBests(cars: SimCar[], bests: ReadonlyMap<number, SectorTimes>): SimCar[] {
  if (bests.size === 0) return cars;
  return cars.map((car) => {
    const sectorBests = bests.get(car.carIdx);
    return sectorBests ? { ...car, sectorBests } : car;
  });
}

const none: SectorTimes = [];
