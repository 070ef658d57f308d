import type { Edit } from '../edit.ts';
import { elementsIn, withElements } from '../elements.ts';
import { rowBox } from '../siblings.ts';
import { movedBy } from './keptIn.ts';
import { type RowContext, rowClusters } from './rowSlots.ts';

/** A column of a list's row changes places with its neighbour: with all elements that stand in it. */
export const swapRowClusters =
  (direction: -1 | 1): Edit =>
  (doc, { ids, listId }) => {
    const list = doc.elements.find(({ id }) => id === listId);
    const box = list && rowBox(list);
    if (!list || !box) return doc;
    const row = elementsIn(doc, listId);
    const pair = neighbours({ row, ...box }, ids, direction);
    if (!pair) return doc;
    const [left, right] = pair;
    const gap = right.a - left.b;
    const next = row.flatMap((element) => {
      if (right.ids.includes(element.id)) return movedBy([element], left.a - right.a, 0);
      return left.ids.includes(element.id) ? movedBy([element], right.b - right.a + gap, 0) : [element];
    });
    return withElements(doc, next, listId);
  };

function neighbours(context: RowContext, ids: readonly string[], direction: -1 | 1) {
  const clusters = rowClusters(context);
  const at = clusters.findIndex((cluster) => ids.some((id) => cluster.ids.includes(id)));
  const [left, right] = direction < 0 ? [clusters[at - 1], clusters[at]] : [clusters[at], clusters[at + 1]];
  return at >= 0 && left && right ? ([left, right] as const) : null;
}
