import { findOverlay } from '../domain/overlays/lookup.ts';

interface Point {
  x: number;
  y: number;
}

interface Size {
  w: number;
  h: number;
}

interface PlacedDoc {
  readonly box: Readonly<Size>;
  readonly anchor?: Readonly<Point>;
  readonly elements: readonly { readonly frame: Readonly<Point & Size> }[];
}

/**
 * Cuts a design that was drawn on the full picture down to its content, so that it can stand in for a smaller
 * overlay. Its place on the picture stays the same.
 */
export function fitElementBounds<Doc extends PlacedDoc>(doc: Doc, overlayKey: string): Doc {
  const target = findOverlay(overlayKey);
  const bounds = unionOf(doc.elements.map((element) => element.frame));
  if (!target || !bounds || (target.w >= 1920 && target.h >= 1080)) return doc;
  const { x, y } = bounds;
  const box = { w: Math.max(target.w, bounds.w), h: Math.max(target.h, bounds.h) };
  if (x === 0 && y === 0 && box.w === doc.box.w && box.h === doc.box.h) return doc;
  const elements = doc.elements.map((element) => ({
    ...element,
    frame: { ...element.frame, x: element.frame.x - x, y: element.frame.y - y },
  }));
  return { ...doc, box, anchor: { x, y }, elements };
}

/** Null without elements, or when none has an area. */
function unionOf(frames: readonly (Point & Size)[]): (Point & Size) | null {
  const x = Math.min(...frames.map((frame) => frame.x));
  const y = Math.min(...frames.map((frame) => frame.y));
  const w = Math.max(...frames.map((frame) => frame.x + frame.w)) - x;
  const h = Math.max(...frames.map((frame) => frame.y + frame.h)) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}
