// A corner that is pulled while the shape is kept can hold to one line only: the other side follows.
import type { Rect } from '#common/lib/rects.ts';
import type { Grip } from '../../../core/edit/editGeometry.ts';
import { noGuides, type Pull, pullOf, type SnapGuides, type SnapTargets, sideOf, spanOf } from './snap.ts';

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
