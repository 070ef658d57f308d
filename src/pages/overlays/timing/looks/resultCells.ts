// What the cells of the Norvane result say. Its words are fixed.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { nvGapText } from '../../kit/norvane/nvText.ts';
import type { ResultsView } from '../results/contracts.ts';

/** Counted from the top of the list; null for a car that isn't classified. */
export function resultPlace(car: StandingsCar, index: number, { lossOf }: Pick<ResultsView, 'lossOf'>) {
  const loss = lossOf(car);
  return isClassified(car) && loss !== 'dnf' && loss !== 'dsq' ? index + 1 : null;
}

export function resultPositionText(
  car: StandingsCar,
  place: number | null,
  { lossOf }: Pick<ResultsView, 'lossOf'>,
): string {
  if (place !== null) return String(place);
  const loss = lossOf(car);
  return loss ? loss.toUpperCase() : '–';
}

export function resultGapText(
  car: StandingsCar,
  place: number | null,
  { lossOf, behindFirst }: Pick<ResultsView, 'lossOf' | 'behindFirst'>,
): string {
  if (place === null) return '';
  if (lossOf(car) === 'tow') return 'TOW';
  const { lapsDown, sec } = behindFirst(car);
  if (lapsDown > 0) return `+${lapsDown} ${lapsDown === 1 ? 'LAP' : 'LAPS'}`;
  return sec === null ? '' : nvGapText(sec);
}
