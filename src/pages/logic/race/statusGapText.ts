// What a cell for the gap to the leader or the interval to the car ahead in class says at each moment of a session.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';
import { isClassified, isHome } from '#common/race/raceStates.ts';
import { type ListedAs, type RowGaps, rowGaps } from '#common/race/rowGaps.ts';
import { carInterval, notRunningText } from './gapText.ts';

export type GapField = 'raceGap' | 'raceInterval';

/** What a timing row knows of its race. */
export interface GapRow extends RowGaps {
  t: Translate;
  isNonRace: boolean;
  /** Before the start of a race. */
  preGreen: boolean;
  gapIntDecimals: number;
  towToDnfSec: number;
  /** In the leader's own cell; the usual word when absent. */
  leaderText?: string;
}

/** Words of a custom graphic in place of the usual ones; `lapsDown` holds "{n}". */
export interface GapWords {
  leader?: string;
  /** The leader once he is home; as before when absent. */
  winner?: string;
  lapsDown?: string;
  notRunning?: string;
}

export interface StatusGapOptions {
  isNonRace: boolean;
  /** By classes when absent. */
  listedAs?: ListedAs;
  preGreen?: boolean;
  decimals: number;
  t: Translate;
  words?: GapWords;
  towToDnfSec: number;
}

export function gapText(car: StandingsCar, row: GapRow): string {
  return cellText('raceGap', car, row);
}

export function intervalText(car: StandingsCar, row: GapRow): string {
  return cellText('raceInterval', car, row);
}

/** The same for a car of the standings; empty where a timing row has a dash. */
export function statusGapText(
  field: GapField,
  car: StandingsCar,
  cars: readonly StandingsCar[],
  { isNonRace, listedAs = 'classes', preGreen = false, decimals, t, words, towToDnfSec }: StatusGapOptions,
): string {
  const gaps = rowGaps(car, cars, listedAs, isNonRace);
  const row = { ...gaps, t, isNonRace, preGreen, gapIntDecimals: decimals, towToDnfSec };
  const text = cellText(field, car, row, words);
  return text === '—' ? '' : text;
}

/** What the first car is called: only qualifying has a pole. */
export function fastestWord(t: Translate, isQuali: boolean, leader = t('overlay.leader')): string {
  return isQuali ? t('overlay.pole') || 'POLE' : leader;
}

/** The same in the car's own cell: who is home has won. */
export function firstWord(t: Translate, car: Pick<StandingsCar, 'finish'>, isQuali = false): string {
  return isHome(car) ? t('overlay.winner') : fastestWord(t, isQuali);
}

/** Outside races: how much a car's best lap lacks to the best of its class, `pole`. Of two equal laps the first holds it. */
export function poleGapText(
  { carIdx, bestLapTimeSec }: Pick<StandingsCar, 'carIdx' | 'bestLapTimeSec'>,
  pole: Pick<StandingsCar, 'carIdx' | 'bestLapTimeSec'> | null | undefined,
  { t, isQuali }: { t: Translate; isQuali: boolean },
): string {
  if (!bestLapTimeSec || !pole?.bestLapTimeSec) return '';
  if (carIdx !== pole.carIdx) return formatDelta(lapTimesApart(bestLapTimeSec, pole.bestLapTimeSec), 3);
  return fastestWord(t, isQuali);
}

function cellText(field: GapField, car: StandingsCar, row: GapRow, words: GapWords = {}): string {
  const { t } = row;
  const isGap = field === 'raceGap';
  if (row.preGreen) return '';
  if (!isClassified(car)) return '—';
  if (row.isNonRace && !car.bestLapTimeSec) return t('overlay.noTime');
  // The only car of its class stays its first one.
  if (!row.notRunning && (isGap ? row.leads : row.isFirst)) {
    const given = (isHome(car) && words.winner) || words.leader;
    return isGap ? (given ?? row.leaderText ?? firstWord(t, car)) : '';
  }
  if (row.notRunning) return words.notRunning ?? notRunningText(car, t, row.towToDnfSec);
  const laps = isGap ? row.gapLapsDown : row.intLapsDown;
  if (laps >= 1) return words.lapsDown?.replace('{n}', String(laps)) || lapsDownText(laps);
  const text = carInterval(car, isGap ? row.gapSec : row.intSec, row.gapIntDecimals);
  return text || (isGap ? '—' : '');
}
