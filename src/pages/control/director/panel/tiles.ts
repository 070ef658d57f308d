// The tiles of the director's panel and where they stand on its grid.
import type { SimCapability } from '#common/domain/simulators.ts';
import { clamp } from '#common/lib/clamp.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';

export const GRID = { columns: 24, rowPx: 18, gapPx: 4, maxRows: 16 } as const;
/** From one row to the next. */
export const ROW_STEP_PX = GRID.rowPx + GRID.gapPx;

/** In cells. */
export type TileRect = Rect;

interface TileRow {
  readonly id: string;
  readonly labelKey: string;
  readonly at: readonly [x: number, y: number, w: number, h: number];
  /** One of these must be there, or the tile is greyed. */
  readonly needs: readonly SimCapability[];
}

// biome-ignore format: one tile a line
const rows = [
  { id: 'focus-leader', labelKey: 'control.director.leader', at: [0, 0, 2, 2], needs: ['cameraControl'] },
  { id: 'focus-mycar', labelKey: 'control.director.myCar', at: [2, 0, 2, 2], needs: ['cameraControl'] },
  { id: 'focus-incident', labelKey: 'control.director.incident', at: [0, 2, 2, 2], needs: ['cameraControl'] },
  { id: 'focus-exciting', labelKey: 'control.director.exciting', at: [2, 2, 2, 2], needs: ['cameraControl'] },
  { id: 'quick', labelKey: 'control.director.tile.quick', at: [4, 0, 8, 6], needs: ['cameraControl'] },
  { id: 'transport', labelKey: 'control.director.tile.transport', at: [12, 0, 12, 2], needs: ['replay'] },
  { id: 'speed', labelKey: 'control.director.tile.speed', at: [12, 2, 12, 2], needs: ['replay'] },
  { id: 'lap', labelKey: 'control.director.tile.lap', at: [0, 6, 4, 2], needs: ['replay'] },
  { id: 'inc', labelKey: 'control.director.tile.inc', at: [4, 6, 4, 2], needs: ['replay'] },
  { id: 'ontrack', labelKey: 'control.director.tile.ontrack', at: [20, 4, 4, 2], needs: ['cameraControl'] },
  { id: 'simui', labelKey: 'control.director.tile.simui', at: [12, 4, 4, 2], needs: ['hudPages'] },
  { id: 'replay', labelKey: 'control.director.tile.replay', at: [16, 4, 4, 2], needs: ['replay', 'instantReplay'] },
] as const satisfies readonly TileRow[];

export type TileId = (typeof rows)[number]['id'];
export interface Tile extends TileRow {
  readonly id: TileId;
}
export const tiles: readonly Tile[] = rows;
export type TileLayout = Readonly<Record<TileId, TileRect>>;

export const defaultLayout = Object.fromEntries(
  rows.map(({ id, at: [x, y, w, h] }) => [id, { x, y, w, h }]),
) as TileLayout;
export const hiddenAtFirst: readonly TileId[] = ['lap', 'inc'];

/** What the browser has stored, over the places that tiles have at first. */
export function readTileLayout(stored: string | null): TileLayout {
  try {
    const value: unknown = JSON.parse(stored ?? '{}');
    const known = isRecord(value) ? tiles.filter(({ id }) => isRect(value[id])) : [];
    const placed = known.map(({ id }) => [id, (value as Record<string, TileRect>)[id]]);
    return { ...defaultLayout, ...Object.fromEntries(placed) };
  } catch {
    return defaultLayout;
  }
}

/** Moves tiles down until none lies over another. Hidden ones keep their place for later. */
export function packTiles(layout: TileLayout, hidden: readonly TileId[]): TileLayout {
  const placed: TileRect[] = [];
  const packed: Partial<Record<TileId, TileRect>> = {};
  const shown = tiles.map(({ id }) => id).filter((id) => !hidden.includes(id));
  for (const id of shown.sort((a, b) => layout[a].y - layout[b].y || layout[a].x - layout[b].x)) {
    const w = clamp(layout[id].w, 1, GRID.columns);
    const h = clamp(layout[id].h, 1, GRID.maxRows);
    const x = clamp(layout[id].x, 0, GRID.columns - w);
    let y = Math.max(0, layout[id].y);
    while (placed.some((other) => intersects({ x, y, w, h }, other))) y++;
    packed[id] = { x, y, w, h };
    placed.push({ x, y, w, h });
  }
  return { ...layout, ...packed };
}

/** Keys that stand one below another belong together: the keyboard and narrow panels go through them column by column. */
export function inReadingOrder(layout: TileLayout): readonly Tile[] {
  const columnOf = ({ id }: Tile) => Math.floor(layout[id].x / 4);
  return tiles.toSorted(
    (a, b) => columnOf(a) - columnOf(b) || layout[a.id].y - layout[b.id].y || layout[a.id].x - layout[b.id].x,
  );
}

export function movedTile(tile: TileRect, column: number, row: number): TileRect {
  return { ...tile, x: clamp(column, 0, GRID.columns - tile.w), y: Math.max(0, row) };
}

/** With its lower right corner in that cell. */
export function resizedTile(tile: TileRect, column: number, row: number): TileRect {
  return {
    ...tile,
    w: clamp(column - tile.x + 1, 1, GRID.columns - tile.x),
    h: clamp(row - tile.y + 1, 1, GRID.maxRows),
  };
}

function isRect(value: unknown): value is TileRect {
  return isRecord(value) && [value.x, value.y, value.w, value.h].every(Number.isInteger);
}
