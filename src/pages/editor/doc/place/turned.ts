// Elements that are turned or slanted follow the pointer in their own axes.

import { styleLimits } from '#common/document/format/limits.ts';
import type { Frame, Point, Size, StyleSpec } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Grip } from '../../../core/edit/editGeometry.ts';
import { drawnMatrix, placeUnder, seenAt } from './drawn.ts';
import { type ResizeLimits, resizeByGrip, sideOf } from './snap.ts';

/** Degrees between the angles that are held to while Shift is down. */
const ANGLE_STEP = 15;

/** So large that no edge is in the way. */
const FAR = 100_000;

/** The point that transforms turn about, as shares of the frame. */
export function pivotShare({ transformOrigin = 'center' }: StyleSpec): Point {
  const share = (near: string, far: string) =>
    transformOrigin.includes(near) ? 0 : transformOrigin.includes(far) ? 1 : 0.5;
  return { x: share('left', 'right'), y: share('top', 'bottom') };
}

/** In perspective each new size is seen in another way: so often the frame is corrected at the most. */
const ROUNDS = 8;

/** The frame after a drag of the grip: what is opposite of it stays where it is seen. */
export function resizeTurned(
  grip: Grip,
  dx: number,
  dy: number,
  frame: Frame,
  style: StyleSpec,
  { box, ...limits }: ResizeLimits,
): Frame {
  const [sideX, sideY] = [sideOf(grip, 'w', 'e'), sideOf(grip, 'n', 's')];
  const dragged = { x: (1 + sideX) / 2, y: (1 + sideY) / 2 };
  const opposite = { x: (1 - sideX) / 2, y: (1 - sideY) / 2 };
  const pointOf = ({ x, y, w, h }: Frame, share: Point) => ({ x: x + share.x * w, y: y + share.y * h });
  const seen = (of: Frame, share: Point) => seenAt(drawnMatrix(of, style), pointOf(of, share));
  const held = seen(frame, opposite);
  const from = seen(frame, dragged);
  const target = { x: from.x + dx, y: from.y + dy };

  let now = frame;
  for (let round = 0; round < ROUNDS; round++) {
    const to = placeUnder(drawnMatrix(now, style), target);
    if (!to) break;
    const at = pointOf(now, dragged);
    const far = { ...now, x: FAR, y: FAR };
    const grown = resizeByGrip(grip, to.x - at.x, to.y - at.y, far, {
      ...limits,
      box: { w: 3 * FAR, h: 3 * FAR },
    });
    const next = { ...now, ...fitted(grown, box, limits.aspect) };
    const moved = seen(next, opposite);
    const isSame = next.w === now.w && next.h === now.h;
    now = { ...next, x: next.x + held.x - moved.x, y: next.y + held.y - moved.y };
    if (isSame) break;
  }
  const x = clamp(now.x, -now.w / 2, box.w - now.w / 2);
  const y = clamp(now.y, -now.h / 2, box.h - now.h / 2);
  return { ...now, x: Math.round(x), y: Math.round(y) };
}

function fitted({ w, h }: Size, box: Size, aspect: number | undefined): Size {
  if (!aspect) return { w: Math.min(w, box.w), h: Math.min(h, box.h) };
  const share = Math.min(1, box.w / w, box.h / h);
  return { w: Math.round(w * share), h: Math.round(h * share) };
}

/** The angle after the pointer went from one place to another around the element's pivot, in whole degrees. */
export function rotateFromDrag(
  from: Point,
  to: Point,
  frame: Frame,
  style: StyleSpec,
  holds: boolean,
): number {
  const share = pivotShare(style);
  const pivot = { x: frame.x + share.x * frame.w, y: frame.y + share.y * frame.h };
  const angleOf = ({ x, y }: Point) => Math.atan2(y - pivot.y, x - pivot.x);
  const turned = (style.rotate ?? 0) + ((angleOf(to) - angleOf(from)) * 180) / Math.PI;
  const whole = inSteps(turned, holds);
  // The same direction, the short way round.
  return whole - 360 * Math.round(whole / 360) || 0;
}

/** The slant after its handle was dragged, in whole degrees. */
export function skewFromDrag(
  axis: 'x' | 'y',
  dx: number,
  dy: number,
  frame: Frame,
  style: StyleSpec,
  holds: boolean,
): number {
  const start = (axis === 'x' ? style.skewX : style.skewY) ?? 0;
  const turn = ((style.rotate ?? 0) * Math.PI) / 180;
  const way =
    axis === 'x' ? Math.cos(turn) * dx + Math.sin(turn) * dy : Math.cos(turn) * dy - Math.sin(turn) * dx;
  const lever = skewLever(axis, frame, style);
  if (Math.abs(lever) < 1) return Math.round(start);
  const angle = (Math.atan(Math.tan((start * Math.PI) / 180) + way / lever) * 180) / Math.PI;
  const [low, high] = styleLimits.skew;
  return clamp(inSteps(angle, holds), low, high) || 0;
}

/** From the pivot to the edge at which the handle stands: the lower or the right one, unless the pivot lies there. */
function skewLever(axis: 'x' | 'y', frame: Frame, style: StyleSpec): number {
  const pivot = pivotShare(style);
  const [share, size] = axis === 'x' ? [pivot.y, frame.h] : [pivot.x, frame.w];
  return share === 1 ? -size : (1 - share) * size;
}

function inSteps(angle: number, holds: boolean): number {
  return holds ? Math.round(angle / ANGLE_STEP) * ANGLE_STEP : Math.round(angle);
}
