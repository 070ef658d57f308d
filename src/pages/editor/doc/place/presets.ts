// The nine usual places on a picture, each with some air to its edges.
import type { CanvasSize } from '#common/document/format/canvas.ts';
import type { Point, Size } from '#common/document/format/style.ts';

const rows = ['top', 'middle', 'bottom'] as const;
const columns = ['left', 'centre', 'right'] as const;

export interface PlacePreset {
  /** "topLeft": the last part of the key of its name. */
  readonly id: string;
  /** 0 at the left or the top, 1 at the right or the bottom. */
  readonly at: Point;
}

/** Row by row, as they are drawn. */
export const placePresets: readonly PlacePreset[] = rows.flatMap((row, y) =>
  columns.map((column, x) => ({
    id: row + column[0]?.toUpperCase() + column.slice(1),
    at: { x: x / 2, y: y / 2 },
  })),
);

/** Between a graphic and the edges of the picture, in px. Older television sets cut off a twentieth at each side. */
export function placeMargin({ w, h }: CanvasSize, isTvSafe: boolean): Point {
  if (isTvSafe) return { x: Math.round(w / 20), y: Math.round(h / 20) };
  const usual = Math.round(64 * Math.min(w / 1920, h / 1080));
  return { x: usual, y: usual };
}

/** Where the corner of something as large as that belongs. */
export function presetTarget({ w, h }: Size, room: CanvasSize, { at }: PlacePreset, margin: Point): Point {
  return { x: along(at.x, w, room.w, margin.x), y: along(at.y, h, room.h, margin.y) };
}

function along(share: number, size: number, room: number, margin: number): number {
  // What hardly fits stands in the middle.
  const air = size + 2 * margin > room ? 0 : margin;
  return Math.round(air + share * (room - size - 2 * air));
}
