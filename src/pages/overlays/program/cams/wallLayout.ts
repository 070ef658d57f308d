// Where the tiles of the camera wall stand.
import type { DriverCamWall } from '#common/domain/scene/cameras/camWall.ts';
import type { Rect } from '#common/lib/rects.ts';

export interface TilePlace {
  readonly x: number;
  readonly y: number;
  readonly w: number;
}

interface Box {
  readonly w: number;
  readonly h: number;
}

export const WALL_PANEL_BOX: Box = { w: 1280, h: 720 };
/** Free on all sides of the full picture. */
export const WALL_TAKEOVER_INSET = 60;
/** Px: the line below the picture of a tile, and the ring round the one that is on air. */
export const WALL_TILE_CHROME = { rule: 3, ring: 3 } as const;
export const WALL_GAP = 12;
const ASPECT = 9 / 16;

/** In whole pixels. A tile is as high as its picture, its rule and its strap. */
export function wallPlaces(
  layout: DriverCamWall['layout'],
  count: number,
  area: Box,
  strap: number,
): TilePlace[] {
  if (count <= 0) return [];
  const { rule, ring } = WALL_TILE_CHROME;
  const inner = { w: Math.max(0, area.w - 2 * ring), h: Math.max(0, area.h - 2 * ring) };
  const places =
    layout === 'hero'
      ? heroPlaces(count, inner, strap + rule)
      : gridPlaces(layout === 'twoUp' ? Math.min(count, 2) : count, inner, strap + rule);
  return places.map(({ x, y, w }) => ({ x: x + ring, y: y + ring, w }));
}

/** What lies behind the tiles, so that no race flickers between them; with room for the ring. Null without tiles. */
export function wallGround(places: readonly TilePlace[], strap: number): Rect | null {
  if (places.length === 0) return null;
  const { rule, ring } = WALL_TILE_CHROME;
  const x = Math.min(...places.map((tile) => tile.x)) - ring;
  const y = Math.min(...places.map((tile) => tile.y)) - ring;
  const right = Math.max(...places.map((tile) => tile.x + tile.w)) + ring;
  const bottom = Math.max(...places.map((tile) => tile.y + tile.w * ASPECT + rule + strap)) + ring;
  return { x, y, w: right - x, h: Math.ceil(bottom - y) };
}

function gridPlaces(count: number, area: Box, strap: number): TilePlace[] {
  const cols = count <= 3 ? count : count === 4 ? 2 : 3;
  const rows = Math.ceil(count / cols);
  const wide = (area.w - (cols - 1) * WALL_GAP) / cols;
  const high = ((area.h - (rows - 1) * WALL_GAP) / rows - strap) / ASPECT;
  const w = Math.max(0, Math.floor(Math.min(wide, high)));
  const h = w * ASPECT + strap;
  const top = (area.h - (rows * h + (rows - 1) * WALL_GAP)) / 2;
  return Array.from({ length: count }, (_, i) => {
    const row = Math.floor(i / cols);
    const inRow = Math.min(cols, count - row * cols);
    const left = (area.w - rowWidth(inRow, w)) / 2;
    return {
      x: Math.floor(left + (i % cols) * (w + WALL_GAP)),
      y: Math.floor(top + row * (h + WALL_GAP)),
      w,
    };
  });
}

/** One large picture above a row of small ones. */
function heroPlaces(count: number, area: Box, strap: number): TilePlace[] {
  if (count <= 1) return gridPlaces(count, area, strap);
  const others = count - 1;
  const small = Math.max(0, Math.floor(Math.min((area.w - (others - 1) * WALL_GAP) / others, area.w / 4)));
  const smallHeight = small * ASPECT + strap;
  const hero = Math.max(0, Math.floor(Math.min(area.w, (area.h - smallHeight - WALL_GAP - strap) / ASPECT)));
  const heroHeight = hero * ASPECT + strap;
  const top = (area.h - heroHeight - WALL_GAP - smallHeight) / 2;
  const left = (area.w - rowWidth(others, small)) / 2;
  return [
    { x: Math.floor((area.w - hero) / 2), y: Math.floor(top), w: hero },
    ...Array.from({ length: others }, (_, i) => ({
      x: Math.floor(left + i * (small + WALL_GAP)),
      y: Math.floor(top + heroHeight + WALL_GAP),
      w: small,
    })),
  ];
}

function rowWidth(count: number, w: number): number {
  return count * w + (count - 1) * WALL_GAP;
}
