/*
 * Turns the careers of two drivers into rows of finished texts, with a mark on the better side. A
 * fixed table says how each figure is read, how many decimals it gets and whether the lower one
 * wins; its order is the order of the rows.
 */
import type { NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import type { CareerRecord, HeadToHeadRecord } from '#common/race/leagueHistoryStats.ts';
import type { HasPart } from '../../../overlays/kit/norvane/useCardParts.ts';

export interface DuelFigure {
  readonly label: string;
  readonly a: string;
  readonly b: string;
  /** Whose figure is the better one; absent for equals. */
  readonly better?: 'a' | 'b';
}

interface Row {
  readonly part: NorvaneCardPart<'headToHead'>;
  readonly label: string;
  readonly of: (career: CareerRecord) => number | null;
  readonly decimals?: number;
  readonly lowWins?: true;
}

const rows: readonly Row[] = [
  { part: 'wins', label: 'WINS', of: ({ wins }) => wins },
  { part: 'podiums', label: 'PODIUMS', of: ({ podiums }) => podiums },
  { part: 'poles', label: 'POLES', of: ({ poles }) => poles },
  { part: 'avgFinish', label: 'AVG FINISH', of: ({ avgFinish }) => avgFinish, decimals: 1, lowWins: true },
];

/** The careers of two drivers side by side. What one of them has no figure for is left out. */
export function duelFigures(
  { a, b }: Pick<HeadToHeadRecord, 'a' | 'b'>,
  has: HasPart<'headToHead'>,
): DuelFigure[] {
  return rows.flatMap(({ part, label, of, decimals = 0, lowWins }): DuelFigure[] => {
    const [ofA, ofB] = [of(a), of(b)];
    if (!has(part) || ofA === null || ofB === null) return [];
    const texts = { label, a: ofA.toFixed(decimals), b: ofB.toFixed(decimals) };
    // The raw figures are compared, not the texts: 4.26 and 4.34 both read 4.3, yet one of them is
    // marked.
    if (ofA === ofB) return [texts];
    // For averages 4.25 and 3, `4.25 > 3` is true and `!lowWins` false; they differ, so b is
    // better.
    return [{ ...texts, better: ofA > ofB === !lowWins ? 'a' : 'b' }];
  });
}
