import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { isRaceLive } from '../../../../common/race/raceTests.ts';
import type { TowerField } from './useTowerField.ts';

/** The cars, by index, that are close behind the car in the row above. */
export function battleRows(
  { rows, kind, phase }: Pick<TowerField, 'rows' | 'kind' | 'phase'>,
  thresholdSec: number,
): ReadonlySet<number> {
  if (!isRaceLive(kind, phase)) return new Set();
  const chasers = rows.cars.filter((car, index) => {
    const ahead = rows.cars[index - 1];
    const gap = car.classIntervalSec;
    if (!ahead || gap === null || gap > thresholdSec) return false;
    const isNext = ahead.classId === car.classId && ahead.classPosition === car.classPosition - 1;
    return isNext && isRacing(ahead) && isRacing(car);
  });
  return new Set(chasers.map((car) => car.carIdx));
}

function isRacing({ onPitRoad, trackLoc, finish }: StandingsCar): boolean {
  return !onPitRoad && !finish && trackLoc !== 'not-in-world';
}
