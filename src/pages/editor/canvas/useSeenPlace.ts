import { useEffectEvent, useLayoutEffect, useState } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';

/** Where the page has put a part of the graphic, in pixels of the graphic: stacks give their content its place. */
export function useSeenPlace(selector: string): Rect | null {
  const { scale, toStage } = useCanvasView();
  const doc = useGraphic((draft, { tried }) => tried ?? draft);
  const [seen, setSeen] = useState<Rect | null>(null);
  const measure = useEffectEvent((node: Element) => {
    const { x, y, width, height } = node.getBoundingClientRect();
    const next = { ...toStage({ x, y }), w: width / scale, h: height / scale };
    const isSame =
      seen && Math.abs(seen.x - next.x) + Math.abs(seen.y - next.y) + Math.abs(seen.w - next.w) < 0.5;
    if (!isSame || seen.h !== next.h) setSeen(next);
  });
  useLayoutEffect(() => {
    const node = document.querySelector(`.cv-picture ${selector}`);
    if (!node) return setSeen(null);
    measure(node);
    // Live texts change their size by themselves.
    const sizes = new ResizeObserver(() => measure(node));
    sizes.observe(node);
    return () => sizes.disconnect();
  }, [selector, doc, scale]);
  return seen;
}
