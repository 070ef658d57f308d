// How large the graphic is drawn, and what of it is brought into view.
import { canvasOffAir, docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Rect, union } from '#common/lib/rects.ts';
import { drawnBounds } from '../doc/place/drawn.ts';
import { pictureAround } from '../doc/place/screenPlace.ts';
import { type CanvasTools, type FitRequest, zoomLimits } from '../graphic/canvasTools.ts';

/** Screen pixels around the whole picture, and around a graphic that is fitted. */
const PICTURE_MARGIN = 14;
const GRAPHIC_MARGIN = 32;
/** At least so much room is around the picture when it can be scrolled. */
const LEAST_INSET = 16;
/** Larger, a single word would fill the canvas, and nobody sees where on the picture it stands. */
const LARGEST_FIT = 2;
/** Of the picture: what takes more isn't one small graphic on it. */
const LARGEST_CLUSTER = 0.35;

/** `left`, `top`: from the corner of what is scrolled to the picture, in screen pixels. */
export interface Placing {
  readonly scale: number;
  readonly left: number;
  readonly top: number;
}

export function placeStage(zoom: CanvasTools['zoom'], room: Size, doc: GraphicDoc, fit: Fit): Placing {
  if (zoom === 'fit') {
    const within = (size: number) => Math.max(1, size - 2 * PICTURE_MARGIN);
    const { x, y, w, h } = union(pictureAround(doc), { x: 0, y: 0, ...doc.box });
    const scale = Math.min(within(room.w) / w, within(room.h) / h);
    return { scale, left: (room.w - w * scale) / 2 - x * scale, top: (room.h - h * scale) / 2 - y * scale };
  }
  const within = (size: number) => Math.max(1, size - 2 * GRAPHIC_MARGIN);
  const { w, h } = fit.bounds;
  const wanted = Math.min(within(room.w) / Math.max(1, w), within(room.h) / Math.max(1, h));
  return {
    scale: zoom === 'graphic' ? Math.min(fit.maxScale, clamp(wanted, zoomLimits.min, LARGEST_FIT)) : zoom,
    left: Math.max(LEAST_INSET, room.w / 2),
    top: Math.max(LEAST_INSET, room.h / 2),
  };
}

/** What the graphic was last fitted to: no edit moves the picture under the pointer. */
export interface Fit {
  readonly docId: string;
  readonly ids: readonly string[];
  readonly zoom: CanvasTools['zoom'];
  readonly request: FitRequest;
  /** All that the graphic drew then. */
  readonly bounds: Rect;
  readonly maxScale: number;
}

interface Shown {
  readonly doc: GraphicDoc;
  readonly hidden: ReadonlySet<string>;
  readonly zoom: CanvasTools['zoom'];
  readonly request: FitRequest;
}

/** The very same record while nothing asks for another view. */
export function nextFit(before: Fit | null, { doc, hidden, zoom, request }: Shown): Fit {
  const ids = doc.elements.map(({ id }) => id);
  const isNew =
    before === null ||
    before.docId !== doc.id ||
    isReplaced(before.ids, ids) ||
    (zoom === 'graphic' && before.zoom !== 'graphic') ||
    before.request !== request;
  if (!isNew) {
    const isSame = before.zoom === zoom && ids.join() === before.ids.join();
    return isSame ? before : { ...before, ids, zoom };
  }
  const { maxScale = zoomLimits.max } = request;
  return { docId: doc.id, ids, zoom, request, bounds: graphicBounds(doc, hidden), maxScale };
}

/** Another graphic has taken its place, as when a template is applied. */
function isReplaced(before: readonly string[], now: readonly string[]): boolean {
  if (before.length === 0) return now.length > 1;
  return now.length > 0 && !now.some((id) => before.includes(id));
}

/** What the graphic draws since then; null while that is no more than was fitted. */
export function grownSince({ bounds }: Fit, doc: GraphicDoc, hidden: ReadonlySet<string>): Rect | null {
  const now = graphicBounds(doc, hidden);
  return covers(bounds, now) ? null : now;
}

/** Of what was fitted, as after the first element on an empty graphic. */
const SMALL_PART = 0.7;

/** Whether it would be drawn clearly larger if it was fitted anew. */
export function isSmallerNow(
  { bounds, maxScale }: Fit,
  doc: GraphicDoc,
  hidden: ReadonlySet<string>,
): boolean {
  const now = graphicBounds(doc, hidden);
  const isFree = maxScale === zoomLimits.max;
  return isFree && now.w < SMALL_PART * bounds.w && now.h < SMALL_PART * bounds.h;
}

/** Where it draws something; the whole picture for an empty one, and for one to post. */
function graphicBounds(doc: GraphicDoc, hidden: ReadonlySet<string>): Rect {
  if (canvasOffAir(doc)) return { x: 0, y: 0, ...doc.box };
  const cluster = clusterToFit(doc, hidden);
  const drawn = cluster ? doc.elements.filter(({ id }) => cluster.has(id)) : doc.elements;
  return boundsOf(drawn) ?? { x: 0, y: 0, ...doc.box };
}

/** As they are seen; null for none. */
export function boundsOf(elements: readonly GraphicElement[]): Rect | null {
  return elements
    .filter(({ off }) => !off)
    .reduce<Rect | null>((bounds, { frame, style }) => union(bounds, drawnBounds(frame, style)), null);
}

/**
 * On a graphic as large as the picture, the elements that make up the one small thing on it, like a lower third; null
 * where there is no such thing.
 */
export function clusterToFit(doc: GraphicDoc, hidden: ReadonlySet<string>): ReadonlySet<string> | null {
  const { box, anchor } = doc;
  const picture = docCanvas(doc);
  if (box.w < picture.w || box.h < picture.h || anchor?.x || anchor?.y) return null;
  const candidates = doc.elements.filter(
    ({ id, locked, off, frame }) =>
      !hidden.has(id) && !locked && !off && !covers(frame, { x: 0, y: 0, ...box }),
  );
  const bounds = boundsOf(candidates);
  if (candidates.length < 2 || !bounds) return null;
  if (bounds.w * bounds.h > LARGEST_CLUSTER * picture.w * picture.h) return null;
  return new Set(candidates.map(({ id }) => id));
}

export function covers(outer: Rect, inner: Rect): boolean {
  return (
    outer.x <= inner.x &&
    outer.y <= inner.y &&
    outer.x + outer.w >= inner.x + inner.w &&
    outer.y + outer.h >= inner.y + inner.h
  );
}
