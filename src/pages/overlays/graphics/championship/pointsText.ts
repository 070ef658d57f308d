import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import { exactPoints } from '#common/league/points/roundScore.ts';
import { formatFixed } from '../../../core/texts/locale.ts';
import { writeNumber } from '../../../core/texts/numbers.ts';

export type PointsFormat = Pick<ChampionshipOverlay['hero'], 'thousands' | 'gapFormat'> & { locale: string };

/** "1250", or as the language writes thousands; empty for no number. */
export function formatPoints(
  points: number,
  { thousands, locale }: Pick<PointsFormat, 'thousands' | 'locale'>,
): string {
  if (!Number.isFinite(points)) return '';
  const decimals = String(points).split('.')[1]?.length ?? 0;
  return thousands
    ? formatFixed(locale, points, Math.min(3, decimals))
    : writeNumber(points, formatFixed(locale, 0.5, 1).includes(','));
}

/** The way to the leader: "12", or with its sign "-12". */
export function formatPointsGap(leader: number, points: number, format: PointsFormat): string {
  if (format.gapFormat !== 'signed') return formatPoints(exactPoints(leader - points), format);
  const gap = exactPoints(points - leader);
  if (gap === 0 || !Number.isFinite(gap)) return gap === 0 ? '0' : '';
  return (gap > 0 ? '+' : '-') + formatPoints(Math.abs(gap), format);
}
