import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Point, Size } from '#common/document/format/style.ts';
import { movedBy } from './keptIn.ts';

/** All of it stays where viewers see it; `by`: how far that is from its corner now. */
interface Roomier {
  readonly doc: GraphicDoc;
  readonly by: Point;
}

/** The graphic as large as its picture, when it is too small for something of that size. */
export function withRoomFor(doc: GraphicDoc, { w, h }: Size): Roomier {
  const { box } = doc;
  const canvas = docCanvas(doc);
  const isTooSmall = (w > box.w && box.w < canvas.w) || (h > box.h && box.h < canvas.h);
  return isTooSmall ? onWholePicture(doc) : { doc, by: { x: 0, y: 0 } };
}

/** The graphic as large as its picture, if it isn't yet. */
export function onWholePicture(doc: GraphicDoc): Roomier {
  const { box, anchor, ...others } = doc;
  const canvas = docCanvas(doc);
  const by = anchor ?? { x: 0, y: 0 };
  if (box.w >= canvas.w && box.h >= canvas.h) return { doc, by: { x: 0, y: 0 } };
  return { doc: { ...others, box: canvas, elements: movedBy(doc.elements, by.x, by.y) }, by };
}
