/*
 * Writes championship points and the gap to a leader as text for a given language. Both kinds of
 * gap end in the same number format as plain points.
 */
import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import { exactPoints } from '#common/league/points/roundScore.ts';
import { formatFixed, formatLocale } from '../../../core/texts/locale.ts';
import { hasDecimalComma, writeNumber } from '../../../core/texts/numbers.ts';
import type { Language } from '../../../core/texts/translate.ts';

export type PointsFormat = Pick<ChampionshipOverlay['hero'], 'thousands' | 'gapFormat'> & {
  language: Language;
};

/** "1250", or as the language writes thousands; empty for no number. */
export function formatPoints(
  points: number,
  { thousands, language }: Pick<PointsFormat, 'thousands' | 'language'>,
): string {
  if (!Number.isFinite(points)) return '';
  // As many decimals as the value itself has, three at most: 1250.5 asks for one, 1250 for none.
  const decimals = String(points).split('.')[1]?.length ?? 0;
  return thousands
    ? formatFixed(formatLocale(language), points, Math.min(3, decimals))
    : writeNumber(points, hasDecimalComma(language));
}

/** The way to the leader: "12", or with its sign "-12". */
export function formatPointsGap(leader: number, points: number, format: PointsFormat): string {
  if (format.gapFormat !== 'signed') return formatPoints(exactPoints(leader - points), format);
  // The other way round than the plain gap: 88 points against 100 give -12. The sign is set apart
  // from the amount, and a zero gap gets none.
  const gap = exactPoints(points - leader);
  if (gap === 0 || !Number.isFinite(gap)) return gap === 0 ? '0' : '';
  return (gap > 0 ? '+' : '-') + formatPoints(Math.abs(gap), format);
}
