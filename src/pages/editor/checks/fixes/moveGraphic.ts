import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Point } from '#common/document/format/style.ts';
import { contains } from '../../doc/place/freeSpot.ts';
import { movedBy } from '../../doc/place/keptIn.ts';

/** Its elements move where they have room in the graphic, and otherwise the graphic as a whole. */
export function moveGraphic(doc: GraphicDoc, by: Point): GraphicDoc {
  const [x, y] = [Math.round(by.x), Math.round(by.y)];
  if (x === 0 && y === 0) return doc;
  const { anchor, ...others } = doc;
  const moved = movedBy(doc.elements, x, y);
  const fits = moved.every(({ off, frame }) => off || contains({ x: 0, y: 0, ...doc.box }, frame));
  if (!anchor && fits) return { ...doc, elements: moved };
  const next = { x: (anchor?.x ?? 0) + x, y: (anchor?.y ?? 0) + y };
  return next.x === 0 && next.y === 0 ? others : { ...doc, anchor: next };
}
