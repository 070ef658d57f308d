// Order and gaps of a classification.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { secondsBehind } from '../../../logic/boards/behindLeader.ts';
import { bestLapOf } from '../../../logic/boards/podiumGroups.ts';
import type { ResultsView } from './contracts.ts';

type Cars = readonly StandingsCar[];

/** Cars without a place, or whose finish the operator has taken back, come last. */
export function resultsOrder(cars: Cars, byBest: boolean, manualById: ResultsView['manualById']): Cars {
  if (byBest) return cars.toSorted((a, b) => bestLapOf(a) - bestLapOf(b) || 0);
  const isOut = (car: StandingsCar) => !isClassified(car) || manualById.has(car.custId);
  return cars.toSorted((a, b) => Number(isOut(a)) - Number(isOut(b)) || a.position - b.position);
}

/** Seconds to the first car. */
export function resultsGap(car: StandingsCar, first: StandingsCar | undefined, byBest: boolean) {
  if (!byBest) return secondsBehind(car);
  const behindSec = first ? lapTimesApart(bestLapOf(car), bestLapOf(first)) : Number.NaN;
  return Number.isFinite(behindSec) ? behindSec : null;
}
