// Who is fastest in a class. The simulator's best laps decide; the first to set a time keeps the place.
import type { CarSample } from './carSample.ts';
import type { TimingModel } from './timingModel.ts';

export interface RankedCar {
  carIdx: number;
  time: number;
  setAt: number;
}

type Bests = Pick<TimingModel, 'simSeen' | 'bestLap'>;

/** Fastest first. */
export function rank({ simSeen, bestLap }: Bests, cars: readonly CarSample[]): RankedCar[] {
  return cars
    .flatMap(({ carIdx, key }) => {
      const time = simSeen.get(key)?.value ?? bestLap.get(key)?.time;
      return time === undefined ? [] : [{ carIdx, time, setAt: simSeen.get(key)?.changedAt ?? -Infinity }];
    })
    .sort((a, b) => a.time - b.time || Number(a.setAt > b.setAt) - Number(a.setAt < b.setAt));
}

/** The place of a lap that was driven after all others. */
export function placeAmong(rivals: readonly RankedCar[], time: number): number {
  return 1 + rivals.filter((rival) => rival.time <= time).length;
}
