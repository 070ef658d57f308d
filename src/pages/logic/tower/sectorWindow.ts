import { clamp } from '#common/lib/clamp.ts';

/** Sectors that a row has room for. */
export const MAX_SECTOR_CHIPS = 6;

/** The first sector shown, so that the one being driven is the last in view; both count from 0. */
export function sectorWindowStart(count: number, sector: number): number {
  return clamp(sector - (MAX_SECTOR_CHIPS - 1), 0, Math.max(0, count - MAX_SECTOR_CHIPS));
}
