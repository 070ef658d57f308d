// What a cell for the gap to the leader or the interval to the car ahead in class says at each moment of a session.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { leaderContextOf } from '#common/race/carTables.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { lapsDownText, type RowLapsDown, rowLapsDown } from '#common/race/lapsDown.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { finishGapText, finishStatusText, formatGap, formatInterval, notRunningText } from './gapText.ts';

export type GapField = 'raceGap' | 'raceInterval';

/** What a timing row knows of its race. */
export interface GapRow extends RowLapsDown {
  t: Translate;
  isNonRace: boolean;
  /** Before the start of a race. */
  preGreen: boolean;
  gapIntDecimals: number;
  towToDnfSec: number;
  /** To the car ahead in class; absent = the car's own figure. */
  intSec?: number | null;
  leader?: StandingsCar | null;
  classAhead?: StandingsCar | null;
}

/** Words of a custom graphic in place of the usual ones; `lapsDown` holds "{n}". */
export interface GapWords {
  leader?: string;
  lapsDown?: string;
  notRunning?: string;
}

export interface StatusGapOptions {
  isNonRace: boolean;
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
  { isNonRace, preGreen = false, decimals, t, words, towToDnfSec }: StatusGapOptions,
): string {
  const context = leaderContextOf(cars);
  const text = cellText(
    field,
    car,
    {
      ...rowLapsDown(car, context, isNonRace),
      t,
      isNonRace,
      preGreen,
      gapIntDecimals: decimals,
      towToDnfSec,
      leader: context.leader,
      classAhead: context.classAhead.get(car.carIdx),
    },
    words,
  );
  return text === '—' ? '' : text;
}

/** Outside races: how much a car's best lap lacks to the best of its class. Only qualifying has a pole. */
export function poleGapText(
  { bestLapTimeSec }: Pick<StandingsCar, 'bestLapTimeSec'>,
  poleSec: number | null | undefined,
  { t, isQuali }: { t: Translate; isQuali: boolean },
): string {
  if (!bestLapTimeSec || !poleSec) return '';
  const behind = lapTimesApart(bestLapTimeSec, poleSec);
  if (behind > 0) return formatDelta(behind, 3);
  return isQuali ? t('overlay.pole') || 'POLE' : t('overlay.leader');
}

function cellText(field: GapField, car: StandingsCar, row: GapRow, words: GapWords = {}): string {
  const { t, gapIntDecimals: decimals } = row;
  const isGap = field === 'raceGap';
  const leaderWord = words.leader ?? t('overlay.leader');
  const lapsText = (laps: number | null | undefined) =>
    laps && laps >= 1 && words.lapsDown ? words.lapsDown.replace('{n}', String(laps)) : lapsDownText(laps);
  const intervalSec = row.intSec ?? car.classIntervalSec ?? car.intervalSec;
  if (row.preGreen) return '';
  if (!isClassified(car)) return '—';
  if (row.isNonRace) {
    if (!car.bestLapTimeSec) return t('overlay.noTime');
    return isGap
      ? formatGap(car.gapToLeaderSec, car.position, decimals, leaderWord)
      : formatInterval(intervalSec, decimals);
  }
  // Before his finish is looked at: the winner's gap would read "+0.0".
  if (isGap ? car.position === 1 : car.classPosition === 1) return isGap ? leaderWord : '';
  if (row.notRunning) return words.notRunning ?? notRunningText(car, t, row.towToDnfSec);
  if (car.finish) {
    return isGap
      ? finishGapText(car, row.leader ?? null, decimals, lapsText)
      : finishStatusText(car, row.classAhead, decimals, lapsText);
  }
  const lapsDown = isGap ? row.gapLapsDown : row.intLapsDown;
  if (lapsDown >= 1) return lapsText(lapsDown);
  return isGap
    ? formatGap(car.gapToLeaderSec, car.position, decimals)
    : formatInterval(intervalSec, decimals);
}
