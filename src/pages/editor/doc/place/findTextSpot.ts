import type { Frame, Point, Size } from '#common/document/format/style.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { contains } from './freeSpot.ts';
import { TEXT_GAP } from './textHosts.ts';

export interface TextSpot extends Point {
  /** It ends where texts beside it end. */
  readonly alignRight: boolean;
}

interface Search {
  /** It must lie in there. */
  readonly area: Rect;
  readonly obstacles: readonly Rect[];
  /** To line up with. */
  readonly texts: readonly { readonly frame: Frame; readonly alignsRight: boolean }[];
  /** The nearer to it the better. */
  readonly target: Point;
  readonly view?: Rect | null;
  /** Only where it lines up both ways. */
  readonly alignedOnly?: boolean;
}

/** Edges so near count as one line, px. */
const TOLERANCE = 2;
/** What makes a spot worse, in px of distance. */
const cost = { offView: 10_000, noRow: 120, noColumn: 60, besideLine: 1, distance: 0.2 };

/** A free spot for a text, in line with those that are there. Null: there is none. */
export function findTextSpot(
  { w, h }: Size,
  { area, obstacles, texts, target, view, alignedOnly = false }: Search,
): TextSpot | null {
  if (w > area.w || h > area.h) return null;
  const grown = obstacles.map((other) => ({
    x: other.x - TEXT_GAP.x,
    y: other.y - TEXT_GAP.y,
    w: other.w + 2 * TEXT_GAP.x,
    h: other.h + 2 * TEXT_GAP.y,
  }));
  const near = (a: number, b: number) => Math.abs(a - b) <= TOLERANCE;
  let best: TextSpot | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const x of across(w, { area, obstacles, texts, view }))
    for (const y of down(h, { area, obstacles, texts, view })) {
      const spot = { x, y, w, h };
      const distance = Math.hypot(x - target.x, 1.5 * (y - target.y));
      let price = cost.distance * distance;
      // Most can't win any more, before anything else is asked.
      if (price >= least || !contains(area, spot)) continue;
      const isInRow = texts.some(
        ({ frame }) =>
          near(frame.y + frame.h / 2, y + h / 2) || near(frame.y, y) || near(frame.y + frame.h, y + h),
      );
      const startsAlike = texts.some(({ frame }) => near(frame.x, x));
      const endsAlike = texts.some(({ frame, alignsRight }) => alignsRight && near(frame.x + frame.w, x + w));
      const isInColumn = startsAlike || endsAlike;
      if (alignedOnly && !(isInRow && isInColumn)) continue;
      if (view && !contains(view, spot)) price += cost.offView;
      if (!isInRow) price += cost.noRow;
      if (!isInColumn) price += cost.noColumn;
      // Two lines that begin a pixel apart look like a mistake.
      if (startsAlike && !texts.some(({ frame }) => frame.x === x)) price += cost.besideLine;
      if (price >= least || grown.some((other) => intersects(other, spot))) continue;
      best = { x, y, alignRight: endsAlike && !startsAlike };
      least = price;
    }
  return best;
}

type Lines = Pick<Search, 'area' | 'obstacles' | 'texts' | 'view'>;

function across(w: number, { area, obstacles, texts, view }: Lines): Iterable<number> {
  return rounded([
    area.x,
    area.x + area.w - w,
    ...(view ? [view.x + TEXT_GAP.x, view.x + view.w - TEXT_GAP.x - w] : []),
    ...obstacles.flatMap((other) => [other.x + other.w + TEXT_GAP.x, other.x - TEXT_GAP.x - w]),
    ...texts.flatMap(({ frame }) => [frame.x, frame.x + frame.w - w]),
  ]);
}

function down(h: number, { area, obstacles, texts, view }: Lines): Iterable<number> {
  return rounded([
    area.y,
    area.y + area.h - h,
    area.y + (area.h - h) / 2,
    ...(view ? [view.y + TEXT_GAP.y, view.y + view.h - TEXT_GAP.y - h] : []),
    ...obstacles.flatMap((other) => [other.y + other.h + TEXT_GAP.y, other.y - TEXT_GAP.y - h]),
    ...texts.flatMap(({ frame }) => [frame.y, frame.y + (frame.h - h) / 2, frame.y + frame.h - h]),
  ]);
}

const rounded = (places: readonly number[]) => new Set(places.map(Math.round));
