// What the cells of a classification say.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { initialDotSurname, lastNameOf } from '../../../core/drivers/names.ts';
import { carInterval, lapsBehindText } from '../../../logic/race/gapText.ts';
import { lettersWide } from '../../kit/lettersWide.ts';
import { eachOfCrew } from '../../kit/useCrewNames.ts';
import type { BoardLoss, ResultsView } from './contracts.ts';

/** The place on the board, or the word for a car that has none; `index` counts from 0. */
export function resultsPositionText(
  car: Pick<StandingsCar, 'carFlag' | 'position'>,
  index: number,
  loss: BoardLoss | null,
): string {
  if (loss === 'dsq') return 'DSQ';
  if (loss === 'dnf') return 'DNF';
  return isClassified(car) ? String(index + 1) : '—';
}

/** Behind the first car of the board. */
export function resultsGapText(
  car: StandingsCar,
  index: number,
  { lossOf, behindFirst, gapDecimals }: Pick<ResultsView, 'lossOf' | 'behindFirst' | 'gapDecimals'>,
  t: Translate,
): string {
  const loss = lossOf(car);
  if (loss === 'tow') return t('overlay.tow');
  if (index === 0 || loss) return '—';
  const { lapsDown, sec } = behindFirst(car);
  if (lapsDown > 0) return lapsBehindText(lapsDown, t);
  return carInterval(car, sec, gapDecimals) || '—';
}

/** Of the longest name on the board, in usual ones: as such, with an initial, and the surname alone. */
export function nameLetters(
  cars: readonly StandingsCar[],
  view: Pick<ResultsView, 'nameOf' | 'showTeamDrivers'>,
): readonly number[] {
  const names = cars.map((car) => resultsNameText(car, view));
  return [String, initialDotSurname, lastNameOf].map((form) =>
    Math.max(0, ...names.map((name) => lettersWide(eachOfCrew(name, form)))),
  );
}

/** All who share the car, where the operator wants that. */
export function resultsNameText(
  { driverName, teamDrivers }: StandingsCar,
  { nameOf, showTeamDrivers }: Pick<ResultsView, 'nameOf' | 'showTeamDrivers'>,
): string {
  if (showTeamDrivers && teamDrivers && teamDrivers.length > 0) return teamDrivers.join(' · ');
  return nameOf(driverName);
}
