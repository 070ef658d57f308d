// How the rows of a standings board share the room that it has. All lengths in px of the picture.
import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';

type Settings = Pick<ChampionshipOverlay, 'columns' | 'density' | 'expandTop'>;

/** Rows that one column takes before there is a second. */
const COLUMN_ROWS = { over: { full: 24, compact: 38 }, takeover: { full: 19, compact: 27 } };

export function columnCount(rowCount: number, { columns, density }: Settings, isTakeover: boolean): number {
  if (columns !== 'auto') return columns;
  const most = COLUMN_ROWS[isTakeover ? 'takeover' : 'over'][density];
  return Math.min(3, Math.max(1, Math.ceil(rowCount / most)));
}

/** Share of a single column that is there for the teams beside the drivers: without it neither would stand there in full. */
export const TEAM_ROOM = 0.265;

/** In order, each column as long as the first; the last may be shorter. */
export function splitColumns<Row>(rows: readonly Row[], columns: number): Row[][] {
  const perColumn = Math.max(1, Math.ceil(rows.length / columns));
  const filled = Math.ceil(rows.length / perColumn);
  return Array.from({ length: filled }, (_, at) => rows.slice(at * perColumn, (at + 1) * perColumn));
}

/** Of a compressed row's height to that of a full one. */
export const COMPRESSED = 0.74;

interface Room {
  width: number;
  height: number;
  /** The tallest that a row may be. */
  pitch: number;
}

export interface RowSizes {
  /** From one row to the next. */
  pitch: number;
  /** Of names. */
  type: number;
}

/** `longest`: rows of the longest column, with headers; compressed ones count for less. */
export function rowSizes(
  longest: number,
  room: Room,
  density: Settings['density'],
  textScale: number,
): RowSizes {
  const tallest = density === 'compact' ? Math.min(40, room.pitch) : room.pitch;
  const pitch = Math.floor(Math.min(tallest * Math.max(1, textScale), room.height / Math.max(1, longest)));
  // Narrow columns need small type, or no name has room.
  const wanted = Math.min(Math.min(pitch * 0.5 + 3, 29) * textScale, room.width / 26);
  return { pitch, type: Math.round(Math.min(pitch * 0.72, Math.max(18, wanted)) * 10) / 10 };
}
