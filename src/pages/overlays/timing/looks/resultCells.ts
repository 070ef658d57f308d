// What the cells of the Norvane result say. Its words are fixed.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { nvGapText } from '../../kit/norvane/nvText.ts';
import type { ResultsView } from '../results/contracts.ts';

type View = Pick<ResultsView, 'gapFor' | 'lapsDownFor' | 'manualById'>;

/** Counted from the top of the list; null for a car that isn't classified. */
export function resultPlace(car: StandingsCar, index: number, { manualById }: Pick<View, 'manualById'>) {
  return isClassified(car) && !manualById.has(car.custId) ? index + 1 : null;
}

export function resultPositionText(
  car: StandingsCar,
  place: number | null,
  { manualById }: Pick<View, 'manualById'>,
): string {
  const decided = manualById.get(car.custId);
  if (car.carFlag === 'dsq' || decided === 'dsq') return 'DSQ';
  if (decided === 'dnf') return 'DNF';
  return place === null ? '–' : String(place);
}

/** The first car on a tie; null while nobody has a time. */
export function fastestLapCar(cars: readonly StandingsCar[]): StandingsCar | null {
  return cars.reduce<StandingsCar | null>((best, car) => {
    const time = car.bestLapTimeSec ?? 0;
    return time > 0 && time < (best?.bestLapTimeSec ?? Number.POSITIVE_INFINITY) ? car : best;
  }, null);
}

export function resultGapText(car: StandingsCar, place: number | null, view: View): string {
  const lapsDown = view.lapsDownFor(car);
  if (lapsDown > 0) return `+${lapsDown} ${lapsDown === 1 ? 'LAP' : 'LAPS'}`;
  const gap = car.finish?.gapToWinnerSec ?? view.gapFor(car);
  return place === null || gap === null ? '' : nvGapText(gap);
}
