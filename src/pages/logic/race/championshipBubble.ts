// A championship table around its cut: who goes through, who is close to the line, who is out.

import { exactPoints } from '#common/league/points/roundScore.ts';
import { rowAtCut } from '#common/league/points/rowAtCut.ts';
import { hasDecimalComma, writeNumber } from '../../core/texts/numbers.ts';

export type BubbleBand = 'in' | 'bubble' | 'out';

interface BubbleRow {
  readonly rank: number;
  /** Can't go through any more. */
  readonly eliminated?: boolean;
  /** Still races for the title in a playoff. */
  readonly advancing?: boolean | null;
  /** Would go through with the points of now. */
  readonly aboveCut?: boolean;
}

export interface ChampionshipBands<Row> {
  cutLine: number;
  /** Of the last row that goes through. */
  cutPoints: number;
  rows: { row: Row; band: BubbleBand; toCut: number }[];
  counts: Record<BubbleBand, number>;
}

/** Null without a cut, and before anybody has points. `cutLine`: the last rank that goes through; `bubbleSize`: ranks on either side of it. */
export function championshipBands<Row extends BubbleRow>({
  rows,
  cutLine,
  bubbleSize,
  pointsOf,
}: {
  rows: readonly Row[];
  cutLine: number | null | undefined;
  bubbleSize: number;
  pointsOf: (row: Row) => number;
}): ChampionshipBands<Row> | null {
  const cutRow = cutLine ? rowAtCut(rows, cutLine) : null;
  if (!cutLine || !cutRow || rows.every((row) => pointsOf(row) === 0)) return null;
  // Between two stages of a playoff only those are left who are through.
  const isDecided =
    rows.some(({ eliminated }) => eliminated) &&
    rows.every(({ rank, eliminated }) => eliminated || rank <= cutLine);
  const cutPoints = pointsOf(cutRow);
  const counts = { in: 0, bubble: 0, out: 0 };
  const banded = rows.map((row) => {
    const band = bandOf(row, cutLine, isDecided ? 0 : Math.round(bubbleSize) || 0);
    counts[band]++;
    return { row, band, toCut: pointsOf(row) - cutPoints };
  });
  return { cutLine, cutPoints, rows: banded, counts };
}

function bandOf(
  { rank, eliminated, advancing, aboveCut }: BubbleRow,
  cutLine: number,
  size: number,
): BubbleBand {
  if (eliminated) return 'out';
  const isNear = aboveCut
    ? rank > cutLine - size && rank <= cutLine
    : rank > cutLine && rank <= cutLine + size;
  // Whoever is still in a playoff isn't out, however far behind: among those who are he would look like it.
  if (isNear || (advancing && !aboveCut && size > 0)) return 'bubble';
  return aboveCut ? 'in' : 'out';
}

/** The rank after which the cut is drawn, when the bands are shown in this order; null when nobody is inside. */
export function lastInsideRank(
  { rows, cutLine }: Pick<ChampionshipBands<BubbleRow>, 'rows' | 'cutLine'>,
  bandOrder: readonly BubbleBand[] = ['in', 'bubble', 'out'],
): number | null {
  const shown = bandOrder.flatMap((band) => rows.filter((entry) => entry.band === band));
  const last = shown.findLast(({ row, band }) => band === 'in' || (band === 'bubble' && row.rank <= cutLine));
  return last?.row.rank ?? null;
}

/** "+12", "0", "-0.5", with the decimal sign of the language; empty without a value. */
export function pointsGapText(points: number | null | undefined, language: string): string {
  if (typeof points !== 'number' || !Number.isFinite(points)) return '';
  const exact = exactPoints(points);
  return (exact > 0 ? '+' : '') + writeNumber(exact + 0, hasDecimalComma(language));
}

/** "3", and "=3" when others have the same points. */
export function champPlaceText({ rank, tied }: { readonly rank: number; readonly tied?: boolean }): string {
  return `${tied ? '=' : ''}${rank}`;
}
