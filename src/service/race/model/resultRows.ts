import { isPlaced, type SessionKind } from '#common/domain/enums.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import { rowsWithDisqualifiedLast } from '#common/race/disqualified.ts';
import { isNonRace } from '#common/race/raceStates.ts';

/**
 * Result blocks for pages: an entrant without a place has place 0 there, whatever the source wrote, and nobody disqualified
 * has won. Outside races a place comes with the first lap, as among the cars.
 */
export function placedBlocks<Block extends { rows: ResultRow[]; kind?: SessionKind }>(
  blocks: readonly Block[] | null,
): Block[] | null {
  return (
    blocks?.map((block) => {
      const rows = rowsWithDisqualifiedLast(block.rows.map(placedRow));
      return { ...block, rows: isNonRace(block.kind ?? 'race') ? rows.map(timedRow) : rows };
    }) ?? null
  );
}

function timedRow(row: ResultRow): ResultRow {
  return row.bestLapTimeSec ? row : { ...row, position: 0, classPosition: 0 };
}

function placedRow(row: ResultRow): ResultRow {
  const { position, classPosition } = row;
  if (isPlaced(position) && isPlaced(classPosition)) return row;
  return { ...row, position: placeOrZero(position), classPosition: placeOrZero(classPosition) };
}

function placeOrZero(position: number | null): number {
  return isPlaced(position) ? position : 0;
}
