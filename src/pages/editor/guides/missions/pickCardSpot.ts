import type { Size } from '#common/document/format/style.ts';
import { type Rect, sharedArea } from '#common/lib/rects.ts';

/** Of the card from the edge of the window, px. */
const MARGIN = 16;
/** What is worked on counts more than what the step points at. */
const WORK_WEIGHT = 3;

export interface CardRoom {
  readonly window: Size;
  /** What lies above and below the canvas, px. */
  readonly top: number;
  readonly bottom: number;
  /** What the step points at. */
  readonly targets: readonly Rect[];
  /** What the operator is working on. */
  readonly work: readonly Rect[];
}

/** The first place in which the card covers nothing; without one the place in which it covers least. */
export function pickCardSpot(card: Size, { window, top, bottom, targets, work }: CardRoom): Rect {
  const low = window.h - bottom - card.h;
  const right = window.w - MARGIN - card.w;
  const spots = [
    { ...card, x: (window.w - card.w) / 2, y: low },
    { ...card, x: right, y: low },
    { ...card, x: right, y: top },
  ];
  const covered = (spot: Rect, rects: readonly Rect[]) =>
    rects.reduce((sum, rect) => sum + sharedArea(spot, rect), 0);
  const costs = spots.map((spot) => covered(spot, targets) + WORK_WEIGHT * covered(spot, work));
  return spots[costs.indexOf(Math.min(...costs))] as Rect;
}
