import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Point, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import { newFault } from '../check.ts';
import { copyElement } from '../copyElement.ts';
import type { Edit } from '../edit.ts';
import { elementsIn, withElements } from '../elements.ts';
import { rowBox } from '../siblings.ts';
import { boundsOf, movedBy } from './keptIn.ts';

/** Where new elements belong. */
export interface Spot {
  /** Where their middle should lie. */
  readonly at?: Point | null;
  /** What is seen of the graphic: there they belong. */
  readonly view?: Rect | null;
}

/**
 * New elements, as copies, in the row that is being edited or else in the graphic: also where the row can't take them.
 * They are selected then.
 */
export const addElements =
  (made: readonly GraphicElement[], spot: Spot = {}): Edit =>
  (doc, { listId }) => {
    if (made.length === 0) return doc;
    const copies = made.map(copyElement);
    const ids = copies.map(({ id }) => id);
    const list = doc.elements.find(({ id }) => id === listId);
    const box = list && rowBox(list);
    if (list && box) {
      const inRow = append(doc, placed(copies, box), list.id);
      if (newFault(doc, inRow) === null) return { doc: inRow, selection: { ids, listId: list.id } };
    }
    return { doc: append(doc, placed(copies, doc.box, spot)), selection: { ids } };
  };

function append(doc: GraphicDoc, elements: readonly GraphicElement[], listId?: string): GraphicDoc {
  return withElements(doc, [...elementsIn(doc, listId), ...elements], listId);
}

/** Together, with their middle on the spot, and as far in the box as they fit. */
function placed(elements: readonly GraphicElement[], box: Size, { at, view }: Spot = {}): GraphicElement[] {
  const bounds = boundsOf(elements);
  if (!bounds) return [];
  const seen = view ?? { x: 0, y: 0, ...box };
  const middle = at ?? { x: seen.x + seen.w / 2, y: seen.y + seen.h / 2 };
  const along = (centre: number, size: number, room: number) =>
    clamp(Math.round(centre - size / 2), Math.min(0, room - size), Math.max(0, room - size));
  const dx = along(middle.x, bounds.w, box.w) - bounds.x;
  const dy = along(middle.y, bounds.h, box.h) - bounds.y;
  return movedBy(elements, dx, dy);
}
