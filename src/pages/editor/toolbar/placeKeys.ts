import type { Point, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Rect, sharedArea } from '#common/lib/rects.ts';
import { covers } from '../canvas/fit.ts';

interface Room {
  /** Around all that is selected. */
  readonly selection: Rect;
  /** What should stay in sight. */
  readonly others: readonly Rect[];
  /** What is in sight, with the room around the graphic. */
  readonly view: Rect;
}

/** Where the keys of the selection stand, in pixels of the graphic: beside it, and over as little as possible. */
export function placeKeys({ selection, others, view }: Room, keys: Size, gap: Point): Point {
  const { x, y, w, h } = selection;
  const [above, below] = [y - gap.y - keys.h, y + h + gap.y];
  const atRight = x + w - keys.w;
  const places: readonly Point[] = [
    ...[
      { x, y: above },
      { x, y: below },
      { x: atRight, y: above },
      { x: atRight, y: below },
    ],
    ...[
      { x: x + w + gap.x, y },
      { x: x - gap.x - keys.w, y },
    ],
  ];
  // What lies behind the whole selection is hidden no more by keys than by the selection itself.
  const covered = others.filter((other) => other.w > 0 && other.h > 0 && !covers(other, selection));
  let best: Point | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const place of places) {
    if (!covers(view, { ...place, ...keys })) continue;
    const cost = covered.reduce((sum, other) => sum + sharedArea({ ...place, ...keys }, other), 0);
    if (cost < least) [best, least] = [place, cost];
  }
  // The selection fills all that is seen: there they lie on it.
  return (
    best ?? {
      x: clamp(x, view.x, Math.max(view.x, view.x + view.w - keys.w)),
      y: clamp(above, view.y, Math.max(view.y, view.y + view.h - keys.h)),
    }
  );
}
