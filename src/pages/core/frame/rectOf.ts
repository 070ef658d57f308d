import type { Rect } from '#common/lib/rects.ts';

/** In page pixels. Null for what takes no room. */
export function rectOf(element: Element | null | undefined): Rect | null {
  if (!element) return null;
  const { x, y, width: w, height: h } = element.getBoundingClientRect();
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}

/**
 * What `measure` answers once the overlay's layer has come in: while that turns or grows, it is narrower than it will be,
 * and at first nothing at all.
 */
export function whenIn<T>(host: Element, measure: () => T): T {
  const entrances = host.closest('.ovl-anim:not([aria-hidden])')?.getAnimations() ?? [];
  const stopped = entrances.map((entrance) => {
    const { currentTime } = entrance;
    entrance.currentTime = entrance.effect?.getComputedTiming().endTime ?? currentTime;
    return { entrance, currentTime };
  });
  const result = measure();
  for (const { entrance, currentTime } of stopped) entrance.currentTime = currentTime;
  return result;
}
