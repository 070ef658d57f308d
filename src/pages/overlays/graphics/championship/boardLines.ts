// What stands in the columns of a standings board, from top to bottom: drivers, and what tells where the cut is.
import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import { rowAtCut } from '#common/league/points/rowAtCut.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import type { BubbleBand, ChampionshipBands } from '../../../logic/race/championshipBubble.ts';
import { COMPRESSED } from './boardLayout.ts';

/**
 * Headings and the cut are lines of their own, so they take up height in a column just as drivers
 * do.
 */
export type BoardLine =
  | { kind: 'band'; band: BubbleBand }
  | { kind: 'cut' }
  | {
      kind: 'row';
      row: DriverStandingsRow;
      isCut: boolean;
      isCompressed: boolean;
      band?: BubbleBand;
      toCut?: number;
    };

interface Options {
  cutLine: number | null;
  /** Null = no bands. */
  bands: ChampionshipBands<DriverStandingsRow> | null;
  mode: ChampionshipOverlay['bubble']['mode'];
  expandTop: number;
}

export function boardLines(
  columns: readonly (readonly DriverStandingsRow[])[],
  { cutLine, bands, mode, expandTop }: Options,
): BoardLine[][] {
  // Keyed by the row object itself: the bands have to be made from the same objects that stand in
  // the columns, since a copy would find no entry.
  const banded = new Map(bands?.rows.map((entry) => [entry.row, entry]));
  const cutRow = cutLine === null ? null : rowAtCut(columns.flat(), cutLine);
  // Runs on from column to column, so `expandTop` counts from the top of the table.
  let counted = 0;
  return columns.map((column) => {
    // Starts afresh in each column, which repeats the band's heading where a band goes on in the
    // next one.
    let last: BubbleBand | undefined;
    return column.flatMap((row) => {
      const entry = banded.get(row);
      const isCut = row === cutRow;
      const lines: BoardLine[] = [];
      if (entry && mode === 'grouped' && entry.band !== last) lines.push({ kind: 'band', band: entry.band });
      last = entry?.band;
      // With 3, the fourth row is the first compressed one; with 0, none is.
      const isCompressed = expandTop > 0 && counted++ >= expandTop;
      lines.push({ kind: 'row', row, isCut, isCompressed, band: entry?.band, toCut: entry?.toCut });
      if (isCut && !bands) lines.push({ kind: 'cut' });
      return lines;
    });
  });
}

/** Rows of full height that the longest column is as tall as. */
export function longestColumn(columns: readonly (readonly BoardLine[])[]): number {
  // One heading, 3 full rows and 10 compressed ones come to 4 + 7.4 = 11.4.
  const heightOf = (line: BoardLine) => (line.kind === 'row' && line.isCompressed ? COMPRESSED : 1);
  return Math.max(0, ...columns.map((lines) => lines.reduce((sum, line) => sum + heightOf(line), 0)));
}
