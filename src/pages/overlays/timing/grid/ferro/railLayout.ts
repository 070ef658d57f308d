// The rail beside the walk shows the whole grid, a page of rows at a time. Sizes in px.
import { clamp } from '#common/lib/clamp.ts';

export const RAIL_ROWS = 15;
const TOP = 14;
export const ROW_PITCH = 44;
const OUTSIDE_OFFSET = 22;
const FOOT = 34;
const BOTTOM = 14;

const LEAST_CYCLE_MS = 2000;
const MOST_CYCLE_MS = 5000;
const ENTER_SEC = 0.7;

export function railHeight(rows: number): number {
  return TOP + Math.max(rows - 1, 0) * ROW_PITCH + OUTSIDE_OFFSET + FOOT + BOTTOM;
}

/** Of the slot's upper edge; the second car of a row stands half a length back. */
export function slotTop(index: number, isOutside: boolean): number {
  return TOP + index * ROW_PITCH + (isOutside ? OUTSIDE_OFFSET : 0);
}

/** How long each page stays while the summary is on, so that all are seen. */
export function railCycleMs(pages: number, holdSec: number): number {
  return clamp(((ENTER_SEC + holdSec) * 1000) / pages, LEAST_CYCLE_MS, MOST_CYCLE_MS);
}
