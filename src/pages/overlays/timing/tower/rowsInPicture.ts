// How many rows a tower may have, and how high they are, so that it ends within the picture. In px at design size.
import { use } from 'react';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { clamp } from '#common/lib/clamp.ts';
import { LayoutOffsetContext } from '../../../core/frame/frameContexts.ts';
import { DEFAULT_ROWS } from './selectRows.ts';

/** The margin at the foot of the picture, in its own px: below it run the tickers. */
const FOOT_PX = 1032;
/** Where towers begin in their frame, and how much larger they are than it: see "tower.css". */
const HOME = { top: 64.34, scale: 1.3405 } as const;
const PITCH_PX = { usual: 32, least: 24 } as const;

/** `besidePx`: of the head, and whatever else isn't a row. A tower of the usual size has its room wherever it stands. */
export function useRowsRoom(besidePx: number): number {
  const { y, scaleY } = use(LayoutOffsetContext);
  const towerPx = ((FOOT_PX - y) / scaleY - HOME.top) / HOME.scale;
  return Math.max(DEFAULT_ROWS * PITCH_PX.usual, towerPx - besidePx);
}

/** The operator's rules for the rows, with no more of them than can be read there. */
export function rowsWithin(roomPx: number): (tower: Leaderboard) => Leaderboard {
  const most = Math.floor(roomPx / PITCH_PX.least);
  return (tower) => ({ ...tower, maxRows: Math.min(tower.maxRows || DEFAULT_ROWS, most) });
}

/** From row to row. */
export function pitchWithin(roomPx: number, rowCount: number, usualPx: number = PITCH_PX.usual): number {
  return clamp(Math.floor(roomPx / Math.max(1, rowCount)), PITCH_PX.least, usualPx);
}
