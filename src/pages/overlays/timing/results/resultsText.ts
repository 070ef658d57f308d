// What the cells of a classification say.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { formatDriverName } from '#common/race/driverNames.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { formatInterval } from '../../../logic/race/gapText.ts';
import type { ResultsView } from './contracts.ts';

/** The place on the board, or the word for a car that has none; `index` counts from 0. */
export function resultsPositionText(
  car: Pick<StandingsCar, 'carFlag' | 'position'>,
  index: number,
  status: 'dnf' | 'dsq' | undefined,
): string {
  if (car.carFlag === 'dsq' || status === 'dsq') return 'DSQ';
  if (status === 'dnf') return 'DNF';
  return isClassified(car) ? String(index + 1) : '—';
}

export function resultsGapText(
  gapSec: number | null,
  isFirst: boolean,
  lapsDown: number,
  t: Translate,
  decimals: number,
): string {
  if (isFirst) return '—';
  if (lapsDown > 0)
    return t(lapsDown === 1 ? 'overlay.results.lapDown' : 'overlay.results.lapsDown', { n: lapsDown });
  return formatInterval(gapSec, decimals) || '—';
}

/** All who share the car, where the operator wants that. */
export function resultsNameText(
  { driverName, teamDrivers }: StandingsCar,
  { nameFormat, showTeamDrivers }: Pick<ResultsView, 'nameFormat' | 'showTeamDrivers'>,
): string {
  if (showTeamDrivers && teamDrivers && teamDrivers.length > 0) return teamDrivers.join(' · ');
  return formatDriverName(driverName, nameFormat);
}
