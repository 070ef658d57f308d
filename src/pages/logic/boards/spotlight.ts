// What the card of a single driver shows.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OnesToWatch, Spotlight, SpotlightBlock } from '#common/domain/scene/onesToWatch.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { packOrdinal } from '#common/lib/ordinals.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { hasDecimalComma, writeNumber } from '../../core/texts/numbers.ts';
import { pointsGapText } from '../race/championshipBubble.ts';
import type { RacePlaces } from '../race/places.ts';
import type { WatchPick } from './onesToWatchPicks.ts';

/** The followed car, also when it isn't among the picks; else the first pick. */
export function spotlightSubject(
  picks: readonly WatchPick[],
  cars: readonly StandingsCar[],
  focusedCarIdx: number | null,
  subject: Spotlight['subject'],
): WatchPick | null {
  const first = picks[0] ?? null;
  if (subject === 'manual' || focusedCarIdx === null) return first;
  const picked = picks.find(({ car }) => car.carIdx === focusedCarIdx);
  const car = cars.find((one) => one.carIdx === focusedCarIdx);
  return picked ?? (car ? { car, net: null } : first);
}

/** The operator's blocks that have something to show for this driver. */
export function spotlightBlocks(
  { blocks }: Pick<Spotlight, 'blocks'>,
  has: Readonly<Record<SpotlightBlock, boolean>>,
): SpotlightBlock[] {
  return blocks.filter((block) => has[block]);
}

/** An empty text stands for the usual title of the mode; null for a card without a title. */
export function spotlightTitle({
  title,
  feature,
}: Pick<OnesToWatch, 'title' | 'feature'>): { mode: Spotlight['titleMode']; text: string } | null {
  const text = title.trim();
  return feature.titleMode === 'custom' && !text ? null : { mode: feature.titleMode, text };
}

export interface SpotlightLine<Id extends string = string> {
  id: Id;
  label: string;
  value: string;
}

type LiveLine = Spotlight['liveLines'][number];
type ChampLine = Spotlight['champLines'][number];

/** Lines without a value are left out. */
export function liveLines(
  ids: readonly LiveLine[],
  places: RacePlaces,
  net: number | null,
  language: string,
  t: Translate,
): SpotlightLine<LiveLine>[] {
  const place = (value: number | null) => (isPlaced(value) ? packOrdinal(value, language) : '');
  const values: Readonly<Record<LiveLine, readonly [label: string, value: string]>> = {
    current: [t('overlay.spotlight.line.current'), place(places.now)],
    started: [t('overlay.spotlight.line.started'), place(places.start)],
    gained:
      net !== null && net < 0
        ? [t('overlay.spotlight.line.lost'), String(net)]
        : [t('overlay.spotlight.line.gained'), net ? `+${net}` : ''],
  };
  return ids.map((id) => ({ id, label: values[id][0], value: values[id][1] })).filter(({ value }) => value);
}

export interface ChampionshipStanding {
  row: Pick<DriverStandingsRow, 'rank'>;
  /** Null when there is nothing to tell. */
  points: number | null;
  /** Null when the driver leads. */
  leader: { points: number } | null;
  /** Points to the last rank that goes through; null without a cut. */
  toCut: number | null;
}

export function championshipLines(
  ids: readonly ChampLine[],
  { row, points, leader, toCut }: ChampionshipStanding,
  language: string,
  t: Translate,
  customLabel = '',
): SpotlightLine<ChampLine>[] {
  const behindLeader = row.rank > 1 && leader && points !== null ? points - leader.points : null;
  const rankLabel = customLabel.trim() || t('overlay.spotlight.line.champPos');
  function textOf(id: ChampLine): string {
    if (id === 'points')
      return points !== null && Number.isFinite(points) ? writeNumber(points, hasDecimalComma(language)) : '';
    if (!(row.rank > 0)) return '';
    const way = id === 'rankToCut' ? toCut : id === 'rankBehindLeader' ? behindLeader : null;
    const gap = pointsGapText(way, language);
    return `${packOrdinal(row.rank, language)}${gap && ` (${gap})`}`;
  }
  return ids
    .map((id) => ({
      id,
      label: id === 'points' ? t('overlay.spotlight.line.points') : rankLabel,
      value: textOf(id),
    }))
    .filter(({ value }) => value);
}
