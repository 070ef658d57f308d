import { clamp } from '#common/lib/clamp.ts';
import type { GridFace } from './driverGridPrefs.ts';

export interface GridLayout {
  readonly cols: number;
  readonly tileW: number;
  readonly tileH: number;
  readonly scrolls: boolean;
}

/** Between tiles, in px. */
export const GRID_GAP = 4;

/** `aspect`: width by height. */
const faces: Readonly<Record<GridFace, { aspect: number; min: number; max: number }>> = {
  livery: { aspect: 1.7, min: 92, max: 280 },
  number: { aspect: 2, min: 76, max: 200 },
};

/** The largest tiles that all have room; where they would be too small to read, the grid scrolls. */
export function fitDriverGrid(width: number, height: number, count: number, face: GridFace): GridLayout {
  const { aspect, min, max } = faces[face];
  if (count === 0 || width <= 0 || height <= 0)
    return { cols: 1, tileW: Math.max(1, width), tileH: Math.floor(min / aspect), scrolls: false };
  const columnWidth = (cols: number) => (width - GRID_GAP * (cols - 1)) / cols;
  let best = { cols: 1, tileW: Number.NEGATIVE_INFINITY };
  for (let cols = 1; cols <= count; cols++) {
    const rows = Math.ceil(count / cols);
    const byHeight = ((height - GRID_GAP * (rows - 1)) / rows) * aspect;
    const tileW = Math.min(columnWidth(cols), byHeight, max);
    if (tileW >= best.tileW) best = { cols, tileW };
  }
  if (best.tileW < min) return fixedGrid(width, min, face);
  return {
    cols: best.cols,
    tileW: Math.floor(Math.min(max, columnWidth(best.cols))),
    tileH: Math.floor(best.tileW / aspect),
    scrolls: false,
  };
}

/** Tiles of one width, as many beside each other as there is room for. */
export function fixedGrid(width: number, size: number, face: GridFace): GridLayout {
  const cols = Math.max(1, Math.floor((width + GRID_GAP) / (size + GRID_GAP)));
  const tileW = Math.floor(clamp(size, 1, Math.max(1, width)));
  return { cols, tileW, tileH: Math.floor(tileW / faces[face].aspect), scrolls: true };
}
