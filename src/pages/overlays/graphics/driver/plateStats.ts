// The line of figures under the number plate.

import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { RaceStats } from '#common/domain/live/raceRecords.ts';
import type { PLATE_CHAMP_STATS, PylonPlate } from '#common/domain/scene/driverCard.ts';
import type { DriverStandingsRow, StandingsTable } from '#common/league/points/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { initialDotSurname } from '../../../core/drivers/names.ts';
import type { Language } from '../../../core/texts/translate.ts';
import { championshipBands, pointsGapText } from '../../../logic/race/championshipBubble.ts';
import { formatPoints } from '../championship/pointsText.ts';
import { storyOrdinal } from './places.ts';

export interface PlateStat {
  key: 'led' | 'pit' | 'champ' | 'behind' | 'cut';
  label: string;
  value: string;
  sign: 'up' | 'down' | null;
  extra: string | null;
}

export interface ChampionshipPlace {
  row: DriverStandingsRow;
  /** Null when the driver leads. */
  leader: DriverStandingsRow | null;
  /** Null without a cut. */
  toCut: number | null;
  cutLine: number | null;
  projected: boolean;
  championship: string;
}

interface PlateContext {
  t: Translate;
  language: Language;
  locale: string;
}

/** Null for a driver who isn't in the championship. */
export function championshipPlace(
  table: StandingsTable | null | undefined,
  custId: number,
): ChampionshipPlace | null {
  const row = custId > 0 ? table?.drivers.find((driver) => driver.custId === custId) : undefined;
  if (!table || !row) return null;
  const { drivers, cutLine, projected, name } = table;
  const leader = drivers.find(({ rank }) => rank === 1) ?? drivers[0];
  const pointsOf = (driver: DriverStandingsRow) => pointsOfRow(driver, projected);
  const bands = championshipBands({ rows: drivers, cutLine, bubbleSize: 0, pointsOf });
  return {
    row,
    leader: leader && leader !== row ? leader : null,
    toCut: bands?.rows.find((entry) => entry.row === row)?.toCut ?? null,
    cutLine,
    projected,
    championship: name.trim(),
  };
}

/** Null when the counting began during the race, or nobody has led. */
export function lapsLedBy(car: StandingsCar, stats: RaceStats | null | undefined): number | null {
  if (!stats || stats.countedFromLap > 1) return null;
  const entry = stats.leaders.find(({ custId, carNumber }) =>
    custId > 0 && car.custId > 0 ? custId === car.custId : carNumber === car.carNumber,
  );
  return entry?.lapsLed ?? null;
}

export function lapsLedStat(lapsLed: number | null, { t }: PlateContext): PlateStat[] {
  if (lapsLed === null) return [];
  return [
    { key: 'led', label: t('overlay.driverCard.lapsLed'), value: String(lapsLed), sign: null, extra: null },
  ];
}

/** Places won or lost in the round of pit stops. */
export function pitStat({ pitCycleDelta: delta }: StandingsCar, { t, language }: PlateContext): PlateStat[] {
  if (delta === null) return [];
  const label = t('overlay.driverCard.gainedInPits');
  const sign = delta > 0 ? 'up' : delta < 0 ? 'down' : null;
  return [{ key: 'pit', label, value: pointsGapText(delta, language), sign, extra: null }];
}

export function championshipStats(
  place: ChampionshipPlace | null,
  { champStats, championLabel }: Pick<PylonPlate, 'champStats' | 'championLabel'>,
  { t, language, locale }: PlateContext,
): PlateStat[] {
  if (!place) return [];
  const { row, leader, toCut, projected, championship } = place;
  const points = pointsOfRow(row, projected);
  const signed = (value: number) => `${pointsGapText(value, language)} ${t('overlay.driverCard.champ.pts')}`;
  const stats: Record<(typeof PLATE_CHAMP_STATS)[number], () => PlateStat | null> = {
    champRank: () => {
      if (row.rank <= 0) return null;
      const title = championLabel.trim() || championship || t('overlay.driverCard.champ.standings');
      return {
        key: 'champ',
        label: title.toLocaleUpperCase(locale),
        value: storyOrdinal(row.rank, language),
        sign: null,
        extra: `${formatPoints(points, { thousands: true, language })} ${t('overlay.driverCard.champ.pts')}`,
      };
    },
    behindLeader: () =>
      leader && row.rank > 1
        ? {
            key: 'behind',
            label: t('overlay.driverCard.champ.toLeader'),
            value: signed(points - pointsOfRow(leader, projected)),
            sign: null,
            extra: initialDotSurname(leader.displayName),
          }
        : null,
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

function pointsOfRow({ projectedPoints, confirmedPoints }: DriverStandingsRow, projected: boolean): number {
  return projected ? projectedPoints : confirmedPoints;
}
