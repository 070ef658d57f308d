import type { Rect } from '#common/lib/rects.ts';

/** In page pixels. Null for what takes no room. */
export function rectOf(element: Element | null | undefined): Rect | null {
  if (!element) return null;
  const { x, y, width: w, height: h } = element.getBoundingClientRect();
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}
