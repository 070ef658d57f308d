import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useCrewNames } from '../../kit/useCrewNames.ts';
import type { ResultsView } from './contracts.ts';
import { resultsNameText } from './resultsText.ts';

/** Whoever is named beside a place; crews that have no room for whole names by initials or surnames. */
export function useResultsNames(
  view: ResultsView,
  cars: readonly StandingsCar[],
  place: { room: number; size: number },
): (car: StandingsCar) => string {
  const crews = view.showTeamDrivers ? cars.map((car) => resultsNameText(car, view)) : [];
  const crewName = useCrewNames(crews, { themeId: useOverlayThemeId(), ...place });
  return (car) => crewName(resultsNameText(car, view));
}
