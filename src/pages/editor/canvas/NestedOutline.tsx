import { useEffectEvent, useLayoutEffect, useState } from 'react';
import { useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';

interface Props {
  id: string;
  isActive: boolean;
}

/** Around a selected element that stands in a stack, which gives it its place: only the browser knows where it is. */
export function NestedOutline({ id, isActive }: Props) {
  const { scale, toStage } = useCanvasView();
  const doc = useGraphic((draft, { tried }) => tried ?? draft);
  const [seen, setSeen] = useState<{ x: number; y: number; w: number; h: number } | null>(null);
  const measure = useEffectEvent((node: Element) => {
    const { x, y, width, height } = node.getBoundingClientRect();
    const next = { ...toStage({ x, y }), w: width / scale, h: height / scale };
    const isSame =
      seen && Math.abs(seen.x - next.x) + Math.abs(seen.y - next.y) + Math.abs(seen.w - next.w) < 0.5;
    if (!isSame || seen.h !== next.h) setSeen(next);
  });
  useLayoutEffect(() => {
    const node = document.querySelector(`.cv-picture [data-el="${CSS.escape(id)}"]`);
    if (!node) return setSeen(null);
    measure(node);
    // Live texts change their size by themselves.
    const sizes = new ResizeObserver(() => measure(node));
    sizes.observe(node);
    return () => sizes.disconnect();
  }, [id, doc, scale]);
  if (!seen) return null;
  const place = { left: seen.x * scale, top: seen.y * scale, width: seen.w * scale, height: seen.h * scale };
  return <div className="cv-outline" data-active={isActive || undefined} style={place} />;
}
