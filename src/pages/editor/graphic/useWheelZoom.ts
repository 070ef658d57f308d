import { useEffect, useEffectEvent } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { zoomCanvas, zoomedBy } from './canvasTools.ts';

/** The wheel zooms what `viewport` shows while Ctrl or Command is held. `hold` hears first where the pointer is in it. */
export function useWheelZoom(
  viewport: HTMLElement | null,
  scale: number,
  hold: (pointer: Point) => void,
): void {
  const onWheel = useEffectEvent((event: WheelEvent) => {
    if (!(event.ctrlKey || event.metaKey) || !viewport) return;
    event.preventDefault();
    const steps = -event.deltaY / (event.deltaMode === WheelEvent.DOM_DELTA_LINE ? 3 : 100);
    const wanted = zoomedBy(scale, steps);
    if (wanted === scale) return;
    const corner = viewport.getBoundingClientRect();
    hold({ x: event.clientX - corner.x, y: event.clientY - corner.y });
    zoomCanvas(wanted);
  });
  useEffect(() => {
    if (!viewport) return;
    const wheel = (event: WheelEvent) => onWheel(event);
    // The page's own zoom would follow, too.
    viewport.addEventListener('wheel', wheel, { passive: false });
    return () => viewport.removeEventListener('wheel', wheel);
  }, [viewport]);
}
