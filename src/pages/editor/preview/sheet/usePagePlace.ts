import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { useElementSize } from '../../../control/monitor/useElementSize.ts';
import { canvasScale, canvasTools } from '../../graphic/canvasTools.ts';
import { useFitRequest } from '../../graphic/useFitRequest.ts';
import { useWheelZoom } from '../../graphic/useWheelZoom.ts';
import { useStore } from '../../state/store.ts';
import { type PagePlace, placePage } from './pagePlace.ts';

/**
 * Zoom and scrolling of a large picture, by the same bar below it that graphics are zoomed by. `drawn`: where the graphic
 * stands on it. Null until the window has a size.
 */
export function usePagePlace(viewport: HTMLElement | null, drawn: Rect | null): PagePlace | null {
  const { width, height } = useElementSize(viewport);
  const zoom = useStore(canvasTools, (tools) => tools.zoom);
  const request = useFitRequest();
  const place = placePage(zoom, { w: width, h: height }, drawn);
  const last = useRef<PagePlace | null>(null);
  /** Stays where it is in the window while the picture is zoomed; without one the middle does. */
  const pointer = useRef<Point | null>(null);

  const scroll = useEffectEvent((): Point => {
    const before = last.current;
    const { scale, left, top } = place;
    if (typeof zoom === 'number' && viewport && before) {
      const held = pointer.current ?? { x: width / 2, y: height / 2 };
      const x = (viewport.scrollLeft + held.x - before.left) / before.scale;
      const y = (viewport.scrollTop + held.y - before.top) / before.scale;
      return { x: left + x * scale - held.x, y: top + y * scale - held.y };
    }
    if (zoom !== 'graphic' || !drawn) return { x: 0, y: 0 };
    return {
      x: left + (drawn.x + drawn.w / 2) * scale - width / 2,
      y: top + (drawn.y + drawn.h / 2) * scale - height / 2,
    };
  });
  const { scale, left, top } = place;
  useLayoutEffect(() => {
    if (!viewport || width === 0) return;
    const { x, y } = scroll();
    viewport.scrollTo({ left: Math.max(0, x), top: Math.max(0, y), behavior: 'instant' });
    last.current = { scale, left, top };
    pointer.current = null;
    canvasScale.set(scale);
  }, [viewport, width, scale, left, top, zoom, drawn, request]);

  useWheelZoom(viewport, scale, (at) => {
    pointer.current = at;
  });
  return width > 0 ? place : null;
}
