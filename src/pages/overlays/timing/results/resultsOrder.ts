// Order and gaps of a classification.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { bestLapOf } from '../../../logic/boards/podiumGroups.ts';
import type { ResultsView } from './contracts.ts';

type Cars = readonly StandingsCar[];

/** Customer → what the operator has decided about his finish. */
export type ManualStatus = ReadonlyMap<number, 'dnf' | 'dsq'>;

/** Cars without a place, or whose finish the operator has taken back, come last. */
export function resultsOrder(cars: Cars, byBest: boolean, manualById: ManualStatus): Cars {
  const hasNoPlace = (car: StandingsCar) => (byBest ? car.carFlag === 'dsq' : !isClassified(car));
  const isOut = (car: StandingsCar) => hasNoPlace(car) || manualById.has(car.custId);
  const apart = (a: StandingsCar, b: StandingsCar) =>
    byBest ? bestLapOf(a) - bestLapOf(b) || 0 : a.position - b.position;
  return cars.toSorted((a, b) => Number(isOut(a)) - Number(isOut(b)) || apart(a, b));
}

/**
 * How many are ahead of the car in this row, from 0, where hidden cars keep their places. Who was taken out of the
 * result leaves his to the others.
 */
export function aheadWithHidden(cars: Cars, row: number): number {
  const placesOf = (some: Cars) => some.map(({ position }) => position).filter(isPlaced);
  const last = Math.max(0, ...placesOf(cars.slice(0, row + 1)));
  const hidden = last - placesOf(cars).filter((place) => place <= last).length;
  return row + Math.max(0, hidden);
}

/** Seconds that the best lap lacks to that of the first car; null without a lap. */
export function bestLapBehind(first: StandingsCar, car: StandingsCar): number | null {
  const sec = lapTimesApart(bestLapOf(car), bestLapOf(first));
  return Number.isFinite(sec) ? sec : null;
}

/** The first car of each class on the board; one that is out may stand in its place for a while. */
export function classLeaders({
  cars,
  lossOf,
}: Pick<ResultsView, 'cars' | 'lossOf'>): ReadonlySet<StandingsCar> {
  const firsts = new Map<number, StandingsCar>();
  for (const car of cars) {
    const loss = lossOf(car);
    if (!firsts.has(car.classId) && (loss === null || loss === 'tow')) firsts.set(car.classId, car);
  }
  return new Set(firsts.values());
}
