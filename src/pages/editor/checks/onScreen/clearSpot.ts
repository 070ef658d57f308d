import type { Point } from '#common/document/format/style.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';

const SCREEN = { w: 1920, h: 1080 };
/** Kept free at the edges of the picture, and between two graphics, px. */
const INSET = 24;
const GAP = 16;
/** So near to an edge a graphic belongs to it, px. */
const AT_EDGE = 60;

/** How far the graphic has to move so that it covers nothing; null: there is no room, or it covers nothing. */
export function findClearSpot(box: Rect, obstacles: readonly Rect[]): Point | null {
  const right = Math.max(SCREEN.w - INSET, box.x + box.w) - box.w;
  const bottom = Math.max(SCREEN.h - INSET, box.y + box.h) - box.h;
  const [left, top] = [Math.min(INSET, box.x), Math.min(INSET, box.y)];
  const xs = new Set([box.x, left, right, ...obstacles.flatMap((o) => [o.x - box.w - GAP, o.x + o.w + GAP])]);
  const ys = new Set([box.y, top, bottom, ...obstacles.flatMap((o) => [o.y - box.h - GAP, o.y + o.h + GAP])]);
  let best: { readonly at: Point; readonly rank: number; readonly distance: number } | null = null;
  for (const x of xs)
    for (const y of ys) {
      if (x < left || x > right || y < top || y > bottom) continue;
      if (obstacles.some((other) => intersects(other, { ...box, x, y }))) continue;
      const atSide = x <= left + AT_EDGE || x >= right - AT_EDGE;
      const atTopOrFoot = y <= top + AT_EDGE || y >= bottom - AT_EDGE;
      // A tower belongs to a side, a strip to the top or the foot.
      const isAtHome = box.h > box.w ? atSide : atTopOrFoot;
      const rank = isAtHome ? 0 : atSide || atTopOrFoot ? 1 : 2;
      const distance = (x - box.x) ** 2 + (y - box.y) ** 2;
      if (best && (rank > best.rank || (rank === best.rank && distance >= best.distance))) continue;
      best = { at: { x: x - box.x, y: y - box.y }, rank, distance };
    }
  return best && best.distance > 0 ? best.at : null;
}
