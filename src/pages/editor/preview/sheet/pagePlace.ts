// How large the picture of an overlay stands in the window, and where.
import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import { type CanvasTools, zoomLimits } from '../../graphic/canvasTools.ts';

export interface Room {
  readonly w: number;
  readonly h: number;
}

/** `left`, `top`: from the corner of what is scrolled to the picture, in screen pixels. */
export interface PagePlace {
  readonly scale: number;
  readonly left: number;
  readonly top: number;
}

export const page: Room = { w: 1920, h: 1080 };
/** Around the picture at least. */
const INSET = 16;

/** `drawn`: where the graphic stands on the picture; null until that is known. */
export function placePage(zoom: CanvasTools['zoom'], room: Room, drawn: Rect | null): PagePlace {
  if (typeof zoom === 'number') return around(clamp(zoom, zoomLimits.min, zoomLimits.max), room);
  if (zoom === 'graphic' && drawn) {
    const margin = clamp(Math.round(Math.min(room.w, room.h) * 0.06), 8, 32);
    const scale = fitted({ w: room.w - 2 * margin, h: room.h - 2 * margin }, drawn);
    return around(clamp(scale, zoomLimits.min, zoomLimits.max), room);
  }
  const scale = Math.max(0.05, fitted({ w: room.w - 2 * INSET, h: room.h - 2 * INSET }, page));
  return {
    scale,
    left: Math.max(INSET, (room.w - page.w * scale) / 2),
    top: Math.max(INSET, (room.h - page.h * scale) / 2),
  };
}

/** Any point of the picture can be scrolled to the middle. */
function around(scale: number, room: Room): PagePlace {
  return { scale, left: Math.max(INSET, room.w / 2), top: Math.max(INSET, room.h / 2) };
}

function fitted(room: Room, size: Room): number {
  return Math.min(room.w / Math.max(1, size.w), room.h / Math.max(1, size.h));
}
