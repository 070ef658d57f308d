// The figures that the driver's card can show.
import type { ReactNode } from 'react';
import type { DriverCardStat } from '#common/domain/columns/surfaces.ts';
import type { DriverContext, StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { formatFixed, formatLicence } from '../../../core/texts/locale.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { LapFigure } from '../../kit/LastLap.tsx';
import { pickCareerLine } from '../career/careerContent.ts';

export interface StatContext {
  t: Translate;
  /** "de-DE". */
  locale: string;
  timeDecimals: number;
  /**
   * Null when the session holds nothing about this driver; form then gives no figure.
   */
  driver: DriverContext | null;
  isNonRace: boolean;
}

/** Null where there is nothing to tell of the driver. */
type StatText = (car: StandingsCar, context: StatContext) => string | null;

/**
 * As a full record over the type, this and `texts` must each have an entry for a new kind of
 * figure, or the types don't check.
 */
const labels: Readonly<Record<DriverCardStat, string>> = {
  num: 'overlay.stat.car',
  ir: 'overlay.stat.irating',
  best: 'overlay.stat.best',
  last: 'overlay.stat.last',
  overallpos: 'overlay.stat.pos',
  stops: 'overlay.stat.stops',
  form: 'overlay.stat.form',
  career: 'overlay.stat.career',
};

const texts: Readonly<Record<DriverCardStat, StatText>> = {
  num: ({ carNumber }) => carNumber,
  // Either part can stand alone, without the dot. A rating of null or 0 is left out, and if both
  // parts are empty the joined text is '', which `||` turns into null.
  ir: ({ iRating, licString }, { locale }) =>
    [iRating && iRating > 0 ? formatFixed(locale, iRating) : '', formatLicence(locale, licString)]
      .filter(Boolean)
      .join(' · ') || null,
  best: (car, { timeDecimals }) => formatLapTime(car.bestLapTimeSec, timeDecimals),
  last: ({ lastLapTimeSec }, { timeDecimals }) => formatLapTime(lastLapTimeSec, timeDecimals),
  overallpos: (car) => positionText(car.position),
  stops: (car, { isNonRace }) => stopCount(car, isNonRace)?.toString() ?? null,
  // Finishes of 3, 1 and 7 read "3 · 1 · 7". An empty list joins to '' and so ends as null, the
  // same as a missing one.
  form: (_, { driver }) => driver?.recentForm?.map(({ finish }) => finish).join(' · ') || null,
  // The counts are formatted for the locale before they go into the translated sentence.
  career: (_, { driver, t, locale }) => {
    const line = pickCareerLine(driver?.career);
    if (!line) return null;
    const count = (n: number) => formatFixed(locale, n);
    return t('overlay.driverCard.career', { wins: count(line.wins), starts: count(line.starts) });
  },
};

export interface CardStat {
  key: DriverCardStat;
  label: string;
  text: string;
  /** The lap was deleted. */
  isStruck?: boolean;
}

/** In the operator's order. */
export function cardStats(
  stats: readonly DriverCardStat[],
  car: StandingsCar,
  context: StatContext,
): CardStat[] {
  // The order of `stats` is kept, and a figure whose text is null vanishes, because `flatMap`
  // flattens the empty array away. Only null does this; an empty string would stay as a figure.
  return stats.flatMap((key) => {
    const text = texts[key](car, context);
    if (text === null) return [];
    const isStruck = isDeletedLap(key, car);
    // Spreading `false` adds nothing, so `isStruck` is missing unless it is true. `StatFigure`
    // therefore compares it with `true`.
    return { key, label: context.t(labels[key]), text, ...(isStruck && { isStruck }) };
  });
}

export function StatFigure({ stat: { label, text, isStruck } }: { stat: CardStat }): ReactNode {
  return (
    <>
      <span className="air-say" data-slot="statLabel">
        {label}
      </span>
      <b className="air-big" data-slot="statValue">
        <LapFigure isDeleted={isStruck === true}>{text}</LapFigure>
      </b>
    </>
  );
}
