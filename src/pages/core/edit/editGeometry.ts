// Moving and stretching an overlay on the stage, all in stage pixels.

import { defaultCanvas as STAGE } from '#common/document/format/canvas.ts';
import { type LayoutBox, scaleLimits } from '#common/domain/scene/layout.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import { SNAP_PX } from './constants.ts';

export const GRIPS = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w'] as const;
export type Grip = (typeof GRIPS)[number];

export interface DragStart {
  /** Where the overlay was seen. */
  readonly rect: Rect;
  readonly box: LayoutBox;
}

export interface Moved {
  readonly box: LayoutBox;
  /** The middle line that it holds to. */
  readonly guides: { readonly x: boolean; readonly y: boolean };
}

/** Within the stage, and drawn to its middle lines. */
export function moveBy({ rect, box }: DragStart, dx: number, dy: number): Moved {
  const x = place(rect.x + dx, rect.w, STAGE.w);
  const y = place(rect.y + dy, rect.h, STAGE.h);
  return {
    box: {
      x: Math.round((box.x ?? 0) + x.at - rect.x),
      y: Math.round((box.y ?? 0) + y.at - rect.y),
      ax: Math.round(x.at),
      ay: Math.round(y.at),
    },
    guides: { x: x.isCentred, y: y.isCentred },
  };
}

/** By a key: within the stage, and without the pull of the middle lines, which no single step would leave. */
export function nudge({ rect, box }: DragStart, dx: number, dy: number): LayoutBox {
  const stepX = clamp(rect.x + dx, 0, Math.max(0, STAGE.w - rect.w)) - rect.x;
  const stepY = clamp(rect.y + dy, 0, Math.max(0, STAGE.h - rect.h)) - rect.y;
  return {
    x: Math.round((box.x ?? 0) + stepX),
    y: Math.round((box.y ?? 0) + stepY),
    ax: Math.round((box.ax ?? rect.x) + stepX),
    ay: Math.round((box.ay ?? rect.y) + stepY),
  };
}

function place(wanted: number, size: number, room: number): { at: number; isCentred: boolean } {
  const at = clamp(wanted, 0, Math.max(0, room - size));
  const centred = (room - size) / 2;
  const isCentred = Math.abs(at - centred) <= SNAP_PX && centred >= 0;
  return { at: isCentred ? centred : at, isCentred };
}

/** The opposite edge stays where it is. Null when nothing changes. */
export function resizeByGrip(
  grip: Grip,
  { rect, box }: DragStart,
  dx: number,
  dy: number,
  aspectLocked: boolean,
): LayoutBox | null {
  const { scale = 1, scaleX = scale, scaleY = scale, x = 0, y = 0 } = box;
  const ratioX = grip.includes('e') ? 1 + dx / rect.w : grip.includes('w') ? 1 - dx / rect.w : null;
  const ratioY = grip.includes('s') ? 1 + dy / rect.h : grip.includes('n') ? 1 - dy / rect.h : null;
  const isCorner = ratioX !== null && ratioY !== null;
  const isUniform = isCorner || aspectLocked;
  const both = limited(scaleX * (isCorner ? (ratioX + ratioY) / 2 : (ratioX ?? ratioY ?? 1)));
  const nextX = isUniform ? both : limited(scaleX * (ratioX ?? 1));
  const nextY = isUniform ? both : limited(scaleY * (ratioY ?? 1));

  const nextBox: LayoutBox = {
    ...(isUniform && { scale: both, scaleX: undefined, scaleY: undefined }),
    ...(!isUniform && (ratioX === null ? { scaleY: nextY } : { scaleX: nextX })),
    ...movedAxis('x', x, offsetKeeping(x, grip.includes('w') ? rect.x + rect.w : rect.x, nextX / scaleX)),
    ...movedAxis('y', y, offsetKeeping(y, grip.includes('n') ? rect.y + rect.h : rect.y, nextY / scaleY)),
  };
  const isSame = Object.entries(nextBox).every(([key, value]) => box[key as keyof LayoutBox] === value);
  return isSame ? null : nextBox;
}

function limited(scale: number): number {
  return Math.round(clamp(scale, scaleLimits.min, scaleLimits.max) * 1000) / 1000;
}

/** The offset at which that edge stays at its place on the stage when the overlay grows by so much. */
function offsetKeeping(offset: number, edge: number, growth: number): number {
  return Math.round(edge - (edge - offset) * growth);
}

function movedAxis(axis: 'x' | 'y', before: number, after: number): LayoutBox {
  return after === Math.round(before) ? {} : { [axis]: after };
}
