/*
 * Picks the text of one time cell by a chain of early returns, so their order is the rule: lap
 * times first, then the gap to pole, then the states that silence gaps.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { gapText, intervalText, poleGapText } from '../../../logic/race/statusGapText.ts';
import type { TowerRowContext } from './contracts.ts';

export const roadTimeColumns = ['gap', 'int', 'best', 'last', 'avg'] as const;
export type RoadTimeColumn = (typeof roadTimeColumns)[number];

type Row = Omit<TowerRowContext, 'shownPos' | 'flagged' | 'pitAtInterval'>;

/** What a time cell of the road tower says. */
export function roadTowerCellText(key: RoadTimeColumn, car: StandingsCar, row: Row): string {
  if (key === 'best') return formatLapTime(car.bestLapTimeSec, row.timeDecimals);
  if (key === 'last') return formatLapTime(car.lastLapTimeSec, row.timeDecimals);
  if (key === 'avg') return formatLapTime(car.avgLapTimeSec, row.timeDecimals);
  if (key === 'gap' && row.isNonRace) return poleGapText(car, row.pole, row);
  // Lap times have returned above, so they show even before the green flag.
  if (row.preGreen) return '';
  if (row.notRunning) return '—';
  // True for "int" unswapped (false === false) and for "gap" swapped (true === true).
  if ((key === 'gap') === row.swapGapInt) return intervalText(car, row);
  // The leaders of other classes have a gap to him too.
  return !row.isNonRace && row.leads ? '' : gapText(car, row);
}
