import { findOverlay } from '../domain/overlays/lookup.ts';
import type { GraphicDesign, QuickControl } from './format/document.ts';
import type { Frame } from './format/style.ts';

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
  readonly elements: readonly { readonly id?: string; readonly frame: Readonly<Point & Size> }[];
  readonly controls?: GraphicDesign['controls'];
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
  const move = (frame: Readonly<Point & Size>) => ({ ...frame, x: frame.x - x, y: frame.y - y });
  const elements = doc.elements.map((element) => ({ ...element, frame: move(element.frame) }));
  const ids = new Set(doc.elements.map((element) => element.id));
  const controls = doc.controls?.map((control) => moveOptions(control, ids, move));
  return { ...doc, box, anchor: { x, y }, elements, ...(controls && { controls }) };
}

/** Options that place an element place it from the new corner; those in rows stand where they stood. */
function moveOptions(
  control: QuickControl,
  ids: ReadonlySet<string | undefined>,
  move: (frame: Frame) => Frame,
): QuickControl {
  if (control.kind !== 'choice') return control;
  const options = control.options.map((option) => ({
    ...option,
    patches: option.patches.map(({ elementId, set }) => ({
      elementId,
      set: set.frame && ids.has(elementId) ? { ...set, frame: move(set.frame as Frame) } : set,
    })),
  }));
  return { ...control, options };
}

/** Null without elements, or when none has an area. */
function unionOf(frames: readonly (Point & Size)[]): (Point & Size) | null {
  const x = Math.min(...frames.map((frame) => frame.x));
  const y = Math.min(...frames.map((frame) => frame.y));
  const w = Math.max(...frames.map((frame) => frame.x + frame.w)) - x;
  const h = Math.max(...frames.map((frame) => frame.y + frame.h)) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}
