import type { Point } from '#common/document/format/style.ts';
import { type Rect, sharedArea } from '#common/lib/rects.ts';

const SCREEN = { w: 1920, h: 1080 };
/** Kept free between two graphics, px. */
const GAP = 16;
/** So near to the margin a graphic belongs to the edge, px. */
const AT_EDGE = 36;
/** So little a graphic may move and stay where it is, px: a board in the middle needn't go to a side. */
const NUDGE = 48;
/** A move that leaves more than that covered isn't worth it. */
const WORTH = 0.5;

interface ClearSpot {
  /** How far the graphic has to move. */
  readonly by: Point;
  /** False: there is no free place, and this one covers least. */
  readonly isFree: boolean;
}

/** Null: it covers nothing, or just as much wherever it stands. `margin`: kept free at the edges of the picture. */
export function findClearSpot(box: Rect, obstacles: readonly Rect[], margin: Point): ClearSpot | null {
  const right = Math.max(SCREEN.w - margin.x, box.x + box.w) - box.w;
  const bottom = Math.max(SCREEN.h - margin.y, box.y + box.h) - box.h;
  const [left, top] = [Math.min(margin.x, box.x), Math.min(margin.y, box.y)];
  const xs = new Set([box.x, left, right, ...obstacles.flatMap((o) => [o.x - box.w - GAP, o.x + o.w + GAP])]);
  const ys = new Set([box.y, top, bottom, ...obstacles.flatMap((o) => [o.y - box.h - GAP, o.y + o.h + GAP])]);
  let best: Spot | null = null;
  for (const x of xs) {
    if (x < left || x > right) continue;
    for (const y of ys) {
      if (y < top || y > bottom) continue;
      const covered = coveredArea({ ...box, x, y }, obstacles, best?.covered);
      if (best && covered > best.covered) continue;
      const atSide = x <= left + AT_EDGE || x >= right - AT_EDGE;
      const atTopOrFoot = y <= top + AT_EDGE || y >= bottom - AT_EDGE;
      // A tower belongs to a side, a strip to the top or the foot.
      const isAtHome = box.h > box.w ? atSide : atTopOrFoot;
      const by = { x: x - box.x, y: y - box.y };
      const distance = Math.hypot(by.x, by.y);
      const rank = isAtHome || distance <= NUDGE ? 0 : atSide || atTopOrFoot ? 1 : 2;
      const ring = { x: x - GAP, y: y - GAP, w: box.w + 2 * GAP, h: box.h + 2 * GAP };
      // The place beside a short part may still touch a longer one: the next is hardly farther.
      const isTight = coveredArea(ring, obstacles, covered + 1) > covered + 1;
      const spot = { by, covered, rank, way: distance + (isTight ? 2 * GAP : 0) };
      if (!best || compareSpots(spot, best) < 0) best = spot;
    }
  }
  if (!best || (best.by.x === 0 && best.by.y === 0) || best.covered > WORTH * coveredArea(box, obstacles))
    return null;
  return { by: best.by, isFree: best.covered === 0 };
}

interface Spot {
  readonly by: Point;
  readonly covered: number;
  readonly rank: number;
  readonly way: number;
}

const compareSpots = (a: Spot, b: Spot) => a.covered - b.covered || a.rank - b.rank || a.way - b.way;

/** Counts no further than past `most`: with many graphics on screen there are thousands of places to compare. */
function coveredArea(box: Rect, obstacles: readonly Rect[], most = Number.POSITIVE_INFINITY): number {
  let sum = 0;
  for (const other of obstacles) {
    sum += sharedArea(other, box);
    if (sum > most) break;
  }
  return sum;
}
