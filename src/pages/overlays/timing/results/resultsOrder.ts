// Order, gaps and laps of a classification.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapsDownBehind } from '#common/race/lapsDown.ts';
import { isClassified } from '#common/race/raceStates.ts';
import type { ResultsView } from './contracts.ts';

type Cars = readonly StandingsCar[];

/** Cars without a place, or whose finish the operator has taken back, come last. */
export function resultsOrder(cars: Cars, byBest: boolean, manualById: ResultsView['manualById']): Cars {
  if (byBest) return cars.toSorted((a, b) => bestOf(a) - bestOf(b) || 0);
  const isOut = (car: StandingsCar) => !isClassified(car) || manualById.has(car.custId);
  return cars.toSorted((a, b) => Number(isOut(a)) - Number(isOut(b)) || a.position - b.position);
}

/** Seconds to the first car. A car that is home keeps the gap of its finish, however far it rolls on. */
export function resultsGap(car: StandingsCar, first: StandingsCar | undefined, byBest: boolean) {
  if (!byBest) return car.finish?.gapToWinnerSec ?? car.gapToLeaderSec;
  const behindSec = first ? bestOf(car) - bestOf(first) : Number.NaN;
  return Number.isFinite(behindSec) ? behindSec : null;
}

export function resultsLapsDown(car: StandingsCar, first: StandingsCar | undefined, raceOver: boolean) {
  const official = car.finish?.lapsDown;
  if (typeof official === 'number') return official;
  if (!first) return 0;
  const laps = first.lapsCompleted - car.lapsCompleted;
  return raceOver && Number.isFinite(laps) ? Math.max(0, laps) : lapsDownBehind(first, car);
}

/** Infinite without a lap. */
function bestOf({ bestLapTimeSec }: StandingsCar): number {
  return bestLapTimeSec !== null && bestLapTimeSec > 0 ? bestLapTimeSec : Number.POSITIVE_INFINITY;
}
