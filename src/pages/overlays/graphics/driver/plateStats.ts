// The line of figures under the number plate.

import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { RaceStats } from '#common/domain/live/raceRecords.ts';
import type { PLATE_CHAMP_STATS, PylonPlate } from '#common/domain/scene/driverCard.ts';
import { ordinalText } from '#common/lib/ordinals.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { initialDotSurname } from '../../../core/drivers/names.ts';
import type { Language } from '../../../core/texts/translate.ts';
import { pointsGapText } from '../../../logic/race/championshipBubble.ts';
import { pitDeltas } from '../../../logic/race/places.ts';
import type { DriverStanding } from '../championship/driverStanding.ts';
import { formatPoints } from '../championship/pointsText.ts';

export interface PlateStat {
  /**
   * Tells the figures of one line apart; champ, behind and cut come from championshipStats.
   */
  key: 'led' | 'pit' | 'champ' | 'behind' | 'cut';
  label: string;
  value: string;
  /**
   * Set by pitStat alone; the championship gaps leave it null even when they are negative.
   */
  sign: 'up' | 'down' | null;
  extra: string | null;
}

interface PlateContext {
  t: Translate;
  language: Language;
  locale: string;
}

/** Null when the counting began during the race, or nobody has led. */
export function lapsLedBy(car: StandingsCar, stats: RaceStats | null | undefined): number | null {
  // With countedFromLap at 3, laps led before lap 3 would be lacking, so no total is given at all.
  if (!stats || stats.countedFromLap > 1) return null;
  // Two known custIds decide alone, even if the numbers agree. Otherwise index and number must
  // both match; an entry without a carIdx takes the car's own, which leaves the number to decide.
  const entry = stats.leaders.find(({ custId, carIdx = car.carIdx, carNumber }) =>
    custId > 0 && car.custId > 0
      ? custId === car.custId
      : carIdx === car.carIdx && carNumber === car.carNumber,
  );
  return entry?.lapsLed ?? null;
}

/**
 * An empty array stands for no figure, so callers can spread or join the results without a null
 * check. A count of 0 would still be shown.
 */
export function lapsLedStat(lapsLed: number | null, { t }: PlateContext): PlateStat[] {
  if (lapsLed === null) return [];
  return [
    { key: 'led', label: t('overlay.driverCard.lapsLed'), value: String(lapsLed), sign: null, extra: null },
  ];
}

/** Places won or lost in the round of pit stops. */
export function pitStat(car: StandingsCar, inClass: boolean, { t, language }: PlateContext): PlateStat[] {
  const delta = pitDeltas(car, inClass).cycle;
  // Null means no figure, while a delta of 0 is told as "0" with no sign.
  if (delta === null) return [];
  const label = t('overlay.driverCard.gainedInPits');
  const sign = delta > 0 ? 'up' : delta < 0 ? 'down' : null;
  return [{ key: 'pit', label, value: pointsGapText(delta, language), sign, extra: null }];
}

/**
 * Turns the standing into the figures that champStats names, in that order. Without a standing
 * there are none.
 */
export function championshipStats(
  standing: DriverStanding | null,
  { champStats, championLabel }: Pick<PylonPlate, 'champStats' | 'championLabel'>,
  { t, language, locale }: PlateContext,
): PlateStat[] {
  if (!standing) return [];
  const { row, points, leader, toCut } = standing;
  const signed = (value: number) => `${pointsGapText(value, language)} ${t('overlay.driverCard.champ.pts')}`;
  // Functions rather than values, so a figure is worked out only when it is chosen; the Record
  // type demands one for each possible choice.
  const stats: Record<(typeof PLATE_CHAMP_STATS)[number], () => PlateStat | null> = {
    champRank: () => {
      if (row.rank <= 0) return null;
      // The first that isn't empty wins: the operator's label without its outer spaces, the
      // table's title, the general text.
      const title = championLabel.trim() || standing.title || t('overlay.driverCard.champ.standings');
      return {
        key: 'champ',
        label: title.toLocaleUpperCase(locale),
        value: ordinalText(row.rank, language),
        sign: null,
        extra:
          points === null
            ? null
            : `${formatPoints(points, { thousands: true, language })} ${t('overlay.driverCard.champ.pts')}`,
      };
    },
    // Left out for rank 1, and where either side's points aren't known. The driver's points come
    // first, so 1150.25 against 1250 reads -99.75.
    behindLeader: () =>
      leader && points !== null && row.rank > 1
        ? {
            key: 'behind',
            label: t('overlay.driverCard.champ.toLeader'),
            value: signed(points - leader.points),
            sign: null,
            extra: initialDotSurname(leader.displayName),
          }
        : null,
    // toCut comes with its sign from the standing: +50 is above the cut, -49.75 below it.
    toCut: () =>
      toCut === null
        ? null
        : {
            key: 'cut',
            label: t('overlay.driverCard.champ.toCut'),
            value: signed(toCut),
            sign: null,
            extra: null,
          },
  };
  return champStats.map((stat) => stats[stat]()).filter((stat) => stat !== null);
}
