import { isPlaced } from '#common/domain/enums.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import { rowsWithDisqualifiedLast } from '#common/race/disqualified.ts';

/** Result blocks for pages: an entrant without a place has place 0 there, whatever the source wrote, and nobody disqualified has won. */
export function placedBlocks<Block extends { rows: ResultRow[] }>(
  blocks: readonly Block[] | null,
): Block[] | null {
  return (
    blocks?.map((block) => ({ ...block, rows: rowsWithDisqualifiedLast(block.rows.map(placedRow)) })) ?? null
  );
}

function placedRow(row: ResultRow): ResultRow {
  const { position, classPosition } = row;
  if (isPlaced(position) && isPlaced(classPosition)) return row;
  return { ...row, position: placeOrZero(position), classPosition: placeOrZero(classPosition) };
}

function placeOrZero(position: number | null): number {
  return isPlaced(position) ? position : 0;
}
