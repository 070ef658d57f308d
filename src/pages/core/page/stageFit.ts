// How the stage of 1920 × 1080 is laid behind the window of a source.
import type { Rect } from '#common/lib/rects.ts';

export interface StageBox {
  readonly w: number;
  readonly h: number;
}

/** Where the stage's top left corner lies in the window, and its scale. */
export interface StageFit {
  readonly scale: number;
  readonly x: number;
  readonly y: number;
}

export const usualBox: StageBox = { w: 1920, h: 1080 };

/** Room for the outlines and shadows of a graphic, where its source has any to spare. */
const EDGE_PX = 12;

/** The whole canvas, as large as the window allows. */
export function fitCanvas(room: StageBox, box: StageBox): StageFit {
  return { scale: Math.min(room.w / box.w, room.h / box.h) || 1, x: 0, y: 0 };
}

/**
 * The part of the stage where the overlay stands. Its source has a size of its own, so that the graphic keeps its scale
 * whatever it has to say; it only shrinks to stay whole. A source for the whole picture shows it in its usual place.
 */
export function fitOverlay(room: StageBox, size: StageBox, drawn: Rect): StageFit | null {
  if (isWholePicture(room)) return fitCanvas(room, usualBox);
  const scale = Math.min(room.w / Math.max(size.w, drawn.w), room.h / Math.max(size.h, drawn.h));
  if (!(scale > 0)) return null;
  const x = viewStart(drawn.x, drawn.w, room.w / scale, usualBox.w);
  const y = viewStart(drawn.y, drawn.h, room.h / scale, usualBox.h);
  return { scale, x: -scale * x, y: -scale * y };
}

/** Nobody's whole picture is narrower, px. */
const LEAST_PICTURE = 1280;

/**
 * Whether a source has the shape of the overlay that it shows, and so is meant for it alone. One with the shape of the
 * picture, too, could show all of that, unless it is small and has just the size of the overlay.
 */
export function isOwnSource(room: StageBox, size: StageBox): boolean {
  const hasItsSize = room.w === size.w && room.h === size.h;
  return hasShape(room, size) && (!hasShape(room, usualBox) || (hasItsSize && room.w < LEAST_PICTURE));
}

/** As the list of sources counts it, which finds no fault with such a size. */
function isWholePicture(room: StageBox): boolean {
  return room.w >= usualBox.w * 0.95 && hasShape(room, usualBox);
}

function hasShape(room: StageBox, { w, h }: StageBox): boolean {
  return Math.abs(((room.w / room.h) * h) / w - 1) <= 0.02;
}

/** What grows with its words stays at the edge that it is nearer to, or in the middle. */
function viewStart(at: number, size: number, view: number, picture: number): number {
  const spare = Math.max(0, view - size);
  const edge = Math.min(EDGE_PX, spare / 2);
  const after = picture - at - size;
  if (Math.abs(at - after) < picture / 10) return at - spare / 2;
  return at < after ? at - edge : at - spare + edge;
}
