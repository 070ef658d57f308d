// Where a graphic lies on the picture, and moves there.
import { type CanvasSize, docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Point, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import type { Edit } from '../edit.ts';
import { boundsOf, movedBy } from './keptIn.ts';
import { coversBox } from './textHosts.ts';

/** All that viewers see, from the corner of the graphic. */
export function pictureAround(doc: GraphicDoc): Rect {
  const { x = 0, y = 0 } = doc.anchor ?? {};
  return { x: 0 - x, y: 0 - y, ...docCanvas(doc) };
}

/**
 * Some televisions don't show what lies nearer to the edge: 5 % of the height, px. In proportion as `placeMargin`: what
 * stands in one of the nine places isn't too near to it.
 */
export const edgeMargin = ({ w, h }: Size) => Math.round(54 * Math.min(w / 1920, h / 1080));

/** What every television shows, from the corner of the graphic. */
export function safePicture(doc: GraphicDoc): Rect {
  const { x, y, w, h } = pictureAround(doc);
  const margin = edgeMargin({ w, h });
  return { x: x + margin, y: y + margin, w: w - 2 * margin, h: h - 2 * margin };
}

/** What viewers see of the graphic; all of it when it lies beside the picture. */
export function seenOf(doc: GraphicDoc): Rect {
  const picture = pictureAround(doc);
  const [x, y] = [Math.max(0, picture.x), Math.max(0, picture.y)];
  const w = Math.min(doc.box.w, picture.x + picture.w) - x;
  const h = Math.min(doc.box.h, picture.y + picture.h) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : { x: 0, y: 0, ...doc.box };
}

export interface CanvasPlacement {
  /** "anchor": the graphic moves as a whole. "layers": it is as large as the picture, and its elements move in it. */
  readonly mode: 'anchor' | 'layers';
  /** What of the picture it takes; null: nothing in it can move. */
  readonly rect: Rect | null;
  readonly screen: CanvasSize;
  /** The elements that move. */
  readonly ids: readonly string[];
  readonly locked: boolean;
  /** All its elements are backgrounds. */
  readonly fills: boolean;
}

export function canvasPlacement(doc: GraphicDoc): CanvasPlacement {
  const { box, anchor, elements } = doc;
  const screen = docCanvas(doc);
  if (box.w < screen.w || box.h < screen.h || anchor?.x || anchor?.y) {
    const rect = { x: anchor?.x ?? 0, y: anchor?.y ?? 0, ...box };
    return { mode: 'anchor', rect, screen, ids: [], locked: false, fills: false };
  }
  const moving = elements.filter(({ frame }) => !coversBox(frame, box));
  return {
    mode: 'layers',
    rect: boundsOf(moving),
    screen,
    ids: moving.map(({ id }) => id),
    locked: moving.some(({ locked }) => locked),
    fills: moving.length === 0 && elements.length > 0,
  };
}

/** Moves its corner there; nothing when something in it is locked. */
export const movePlacement =
  (target: Point): Edit =>
  (doc) => {
    const { mode, rect, screen, ids, locked } = canvasPlacement(doc);
    if (!rect || locked) return doc;
    if (mode === 'anchor') {
      const { anchor: _, ...rest } = doc;
      const x = clamp(Math.round(target.x), -screen.w, screen.w);
      const y = clamp(Math.round(target.y), -screen.h, screen.h);
      if (x === rect.x && y === rect.y) return doc;
      return x === 0 && y === 0 ? rest : { ...rest, anchor: { x, y } };
    }
    const along = (to: number, size: number, room: number) =>
      clamp(Math.round(to), Math.min(0, room - size), Math.max(0, room - size));
    const dx = along(target.x, rect.w, screen.w) - rect.x;
    const dy = along(target.y, rect.h, screen.h) - rect.y;
    if (dx === 0 && dy === 0) return doc;
    return {
      ...doc,
      elements: doc.elements.flatMap((element) =>
        ids.includes(element.id) ? movedBy([element], dx, dy) : [element],
      ),
    };
  };
