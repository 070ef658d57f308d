// Which cars a pit cycle is about.
import type { SimCar } from '#common/domain/live/simState.ts';
import type { PitCycleSettings } from '#common/domain/scene/strategy.ts';
import { lapsDownTo } from '#common/race/lapsDown.ts';
import { isClassified } from '#common/race/raceStates.ts';

type Eligibility = Pick<PitCycleSettings, 'eligible' | 'topN'>;

export function isPitEligible(
  car: SimCar,
  cars: readonly SimCar[],
  { eligible, topN }: Eligibility,
): boolean {
  if (!isClassified(car)) return false;
  if (eligible === 'topN') return car.position <= topN;
  if (eligible === 'all') return true;
  // Without a car in first place nobody counts as being on the lead lap.
  const leader = cars.find((other) => other.position === 1);
  return leader !== undefined && lapsDownTo(leader, car) === 0;
}

/** `cameIn`: cars that were eligible when they came in. They stay so, though the stop cost them places. */
export function pitCandidates(
  cars: readonly SimCar[],
  cameIn: ReadonlySet<number>,
  settings: Eligibility,
): number[] {
  // `filter` makes a new array, so the sort below leaves the caller's `cars` in order.
  const running = cars.filter((car) => isClassified(car) && car.trackLoc !== 'not-in-world');
  const isIn = (car: SimCar) => cameIn.has(car.carIdx);
  // Cars that came in while eligible sort first. With topN 3 and one of them fallen to 15th, it
  // keeps a slot and the cars in 1st and 2nd fill the rest; the one in 3rd is left out.
  const candidates =
    settings.eligible === 'topN'
      ? running
          .sort((a, b) => Number(isIn(b)) - Number(isIn(a)) || a.position - b.position)
          .slice(0, settings.topN)
      : running.filter((car) => isIn(car) || isPitEligible(car, cars, settings));
  return candidates.map((car) => car.carIdx);
}
