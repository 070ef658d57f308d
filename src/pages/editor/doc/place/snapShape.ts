// A corner that is pulled while the shape is kept can hold to one line only: the other side follows.
import type { Rect } from '#common/lib/rects.ts';
import type { Grip } from '../../../core/edit/editGeometry.ts';
import {
  noGuides,
  type Pull,
  pullOf,
  type ResizeLimits,
  resizeByGrip,
  type SnapGuides,
  type SnapTargets,
  sideOf,
  spanOf,
} from './snap.ts';

interface Held {
  /** To be multiplied with the size, from the side or corner that stays. */
  readonly by: number;
  readonly guides: SnapGuides;
}

/** How much larger or smaller the frame must get, so that an edge which the grip moves lies on the nearest line. */
export function snapShape(grip: Grip, frame: Rect, targets: SnapTargets): Held {
  const across = heldBy(frame, 'h', sideOf(grip, 'w', 'e'), targets);
  const down = heldBy(frame, 'v', sideOf(grip, 'n', 's'), targets);
  if (across && (!down || Math.abs(across.pull.delta) <= Math.abs(down.pull.delta)))
    return { by: across.by, guides: { ...noGuides, v: [across.pull.line] } };
  return down ? { by: down.by, guides: { ...noGuides, h: [down.pull.line] } } : { by: 1, guides: noGuides };
}

/** The frame after a drag of the grip, with an edge on the nearest line. `wanted`: where the pointer has brought it. */
export function resizeInShape(
  grip: Grip,
  wanted: Rect,
  base: Rect,
  limits: ResizeLimits & { readonly aspect: number },
  targets: SnapTargets,
): { frame: Rect; guides: SnapGuides } {
  const { by, guides } = snapShape(grip, wanted, targets);
  if (by === 1) return { frame: wanted, guides };
  // Reckoned from the side that is held: the other one is rounded already.
  const isHeldAcross = guides.v.length > 0;
  const w = isHeldAcross ? wanted.w * by : wanted.h * by * limits.aspect;
  const h = isHeldAcross ? w / limits.aspect : wanted.h * by;
  const [dx, dy] = [sideOf(grip, 'w', 'e') * (w - base.w), sideOf(grip, 'n', 's') * (h - base.h)];
  return { frame: resizeByGrip(grip, dx, dy, base, limits), guides };
}

function heldBy(
  frame: Rect,
  axis: 'h' | 'v',
  side: -1 | 0 | 1,
  targets: SnapTargets,
): { by: number; pull: Pull } | null {
  if (!side) return null;
  const { from, to } = spanOf(frame, axis);
  const pull = pullOf(side < 0 ? from : to, axis, targets);
  const size = to - from;
  return pull && size + side * pull.delta > 0 ? { by: (size + side * pull.delta) / size, pull } : null;
}
