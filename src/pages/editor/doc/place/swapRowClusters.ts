/*
 * Reorders the columns of a list's row by shifting their elements sideways, on a command or by a
 * drag. Both group the row into clusters and swap neighbouring pairs; a drag first counts the
 * columns it has passed and swaps once for each. A drag that passes none is a plain move.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { intersects } from '#common/lib/rects.ts';
import { moveSelected } from '../arrange.ts';
import type { Edit } from '../edit.ts';
import { elementsIn, type Selection, withElements } from '../elements.ts';
import { rowBox } from '../siblings.ts';
import { boundsOf, movedBy } from './keptIn.ts';
import { isDecoration, type RowContext, rowClusters } from './rowSlots.ts';

/** A column of a list's row changes places with its neighbour: with all elements that stand in it. */
export const swapRowClusters =
  (direction: -1 | 1): Edit =>
  (doc, selection) =>
    swapped(doc, selection, direction);

/** As `moveSelected`, but a column that is dragged over others of its row changes places with them. */
export const dragSelected =
  (dx: number, dy: number): Edit =>
  (doc, selection) => {
    const steps = columnsPassed(doc, selection, dx, dy);
    if (steps === 0) return moveSelected(dx, dy)(doc, selection);
    const direction = dx < 0 ? -1 : 1;
    // Each step groups the row anew from the document that the last one returned, because the
    // places have changed; the selected ids still find the column. `dy` and the exact `dx` no
    // longer matter: the column lands where the swaps put it.
    return Array.from({ length: steps }).reduce<GraphicDoc>((now) => swapped(now, selection, direction), doc);
  };

function swapped(doc: GraphicDoc, { ids, listId }: Selection, direction: -1 | 1): GraphicDoc {
  const context = rowOf(doc, listId);
  const pair = context && neighbours(context, ids, direction);
  if (!pair) return doc;
  const [left, right] = pair;
  // With `a` and `b` of 0 and 100 on the left, 120 and 180 on the right, the gap is 20: the right
  // elements move by -120, the left ones by 60 + 20 = 80. The pair still takes 0 to 180, so the
  // other columns can stay.
  const gap = right.a - left.b;
  const next = context.row.flatMap((element) => {
    if (right.ids.includes(element.id)) return movedBy([element], left.a - right.a, 0);
    return left.ids.includes(element.id) ? movedBy([element], right.b - right.a + gap, 0) : [element];
  });
  return withElements(doc, next, listId);
}

function rowOf(doc: GraphicDoc, listId: string | undefined): RowContext | null {
  const list = doc.elements.find(({ id }) => id === listId);
  const box = list && rowBox(list);
  return box ? { row: elementsIn(doc, listId), ...box } : null;
}

function neighbours(context: RowContext, ids: readonly string[], direction: -1 | 1) {
  const clusters = rowClusters(context);
  // One selected element is enough to find the column here, while a drag needs the whole of it.
  const at = clusters.findIndex((cluster) => ids.some((id) => cluster.ids.includes(id)));
  const [left, right] = direction < 0 ? [clusters[at - 1], clusters[at]] : [clusters[at], clusters[at + 1]];
  // At either end of the row one of the two is undefined, and nothing is swapped.
  return at >= 0 && left && right ? ([left, right] as const) : null;
}

/** Beyond how many others it would lie. What is put on a panel, or below other words, is no column that changes places. */
function columnsPassed(doc: GraphicDoc, { ids, listId }: Selection, dx: number, dy: number): number {
  const context = rowOf(doc, listId);
  if (!context) return 0;
  const clusters = rowClusters(context);
  const contentOf = (cluster: (typeof clusters)[number] | undefined) =>
    boundsOf(context.row.filter((one) => cluster?.ids.includes(one.id) && !isDecoration(one)));
  const at = clusters.findIndex((cluster) => cluster.ids.some((id) => ids.includes(id)));
  const own = contentOf(clusters[at]);
  const isWhole = ids.length === clusters[at]?.ids.length && clusters[at].ids.every((id) => ids.includes(id));
  if (!own || !isWhole) return 0;
  const dragged = { ...own, x: own.x + dx, y: own.y + dy };
  const middle = dragged.x + dragged.w / 2;
  const isPassed = (cluster: (typeof clusters)[number]) => {
    const other = contentOf(cluster);
    if (!other || !intersects(dragged, other)) return false;
    const half = other.x + other.w / 2;
    const isOver = middle > other.x && middle < other.x + other.w;
    // A narrow column counts once its middle is over the other, a wide one once its leading edge
    // is beyond the other's middle. Dragged right to 60 to 260 over 200 to 300, its middle is only
    // at 160, but 260 is past 250.
    return isOver || (dx < 0 ? dragged.x < half : dragged.x + dragged.w > half);
  };
  const [first, last] = [clusters.findIndex(isPassed), clusters.findLastIndex(isPassed)];
  // The dragged column can match itself, so the slices leave it out. Columns in between count even
  // if they didn't match, as the swaps go through them. Without the check a `first` of -1 would
  // slice from the end.
  const passed = dx < 0 ? first >= 0 && clusters.slice(first, at) : clusters.slice(at + 1, last + 1);
  const stays = new Set(context.row.flatMap(({ id, locked }) => (locked ? [id] : [])));
  // A single locked element on the way stops all the swaps, not just its own.
  if (!passed || passed.some((cluster) => cluster.ids.some((id) => stays.has(id)))) return 0;
  return passed.length;
}
