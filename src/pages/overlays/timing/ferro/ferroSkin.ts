// Measures and moves of the Ferro tower.
import { MAX_SECTOR_CHIPS } from '../../../logic/tower/sectorWindow.ts';
import type { GridSkin } from '../tower/columnTracks.ts';
import type { RowMotion } from '../tower/rowMotion.ts';
import { pitchWithin } from '../tower/rowsInPicture.ts';

const CHIP_PX = 11;
const CHIP_GAP_PX = 3;
const LABEL_PX = 34;

export const ferroSkin: GridSkin = {
  widths: { pos: '34px', num: '46px', stops: '28px', int: '62px' },
  besideName: 8,
  sectorsWidth(count) {
    const chips = Math.min(count, MAX_SECTOR_CHIPS);
    return chips * (CHIP_PX + CHIP_GAP_PX) + 8 + (count > MAX_SECTOR_CHIPS ? LABEL_PX : 0);
  },
};

const places = {
  initial: { opacity: 0, x: -16 },
  animate: { opacity: 1 },
  exit: { opacity: 0, x: 16 },
} as const;

export const ferroRowMotion: Readonly<Record<'race' | 'session', RowMotion>> = {
  race: {
    ...places,
    transition: {
      duration: 0.24,
      layout: { type: 'tween', ease: 'cubic-bezier(0.2, 0.8, 0.2, 1)', duration: 0.7 },
    },
  },
  /** A lap can win many places at once. */
  session: {
    ...places,
    transition: {
      duration: 0.24,
      layout: { type: 'tween', ease: 'cubic-bezier(0.16, 1, 0.3, 1)', duration: 0.9 },
    },
  },
};

/** Px for the rows of a tower of the usual size. */
const ROWS_PX = 544;
const USUAL_ROWS = 17;

/**
 * From row to row. What opens above the rows of a full tower takes its room from them, so that it keeps to its place on the
 * screen. `mostPx`: for the rows of a larger one.
 */
export function ferroPitch(rowCount: number, abovePx: number, mostPx: number): number {
  return pitchWithin((rowCount > USUAL_ROWS ? mostPx : ROWS_PX) - abovePx, rowCount);
}
