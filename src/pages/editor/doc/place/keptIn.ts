import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Rect, union } from '#common/lib/rects.ts';

/** The elements, moved together until they stand in the box, or at its corner when they are larger. */
export function keptIn(
  box: Size,
  elements: readonly GraphicElement[],
  /** To the right and down, px, before that. */
  offset = 0,
): GraphicElement[] {
  const bounds = boundsOf(elements);
  if (!bounds) return [];
  const along = (from: number, size: number, room: number) =>
    clamp(from + offset, 0, Math.max(0, room - size)) - from;
  return movedBy(elements, along(bounds.x, bounds.w, box.w), along(bounds.y, bounds.h, box.h));
}

export function boundsOf(elements: readonly Pick<GraphicElement, 'frame'>[]): Rect | null {
  return elements.reduce<Rect | null>((bounds, { frame }) => union(bounds, frame), null);
}

export function movedBy(elements: readonly GraphicElement[], dx: number, dy: number): GraphicElement[] {
  return elements.map((element) => {
    const { frame } = element;
    return { ...element, frame: { ...frame, x: frame.x + dx, y: frame.y + dy } };
  });
}
