// Lists of elements that stand side by side: those of the graphic, of a row, a heading, a card or a stack.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import type { Point, Size } from '#common/document/format/style.ts';
import { patched } from '#common/lib/patched.ts';
import { listGrid } from '../../overlays/custom/lists/listGrid.ts';
import { type Selection, withElements } from './elements.ts';
import { isFullWidth, stretchRow } from './place/rowSlots.ts';

export type Siblings = readonly GraphicElement[];

/** `box`: what they stand in; null in a stack, which gives its content its places. */
type ChangeSiblings = (siblings: Siblings, box: Size | null) => Siblings;

/**
 * Changes every list of siblings in which something selected stands. The very same graphic when they are the same. A
 * stack or a card that loses its last element goes with it.
 */
export function changeSiblings(
  doc: GraphicDoc,
  { ids, listId }: Selection,
  change: ChangeSiblings,
): GraphicDoc {
  const wanted = new Set(ids);
  const inside = (siblings: Siblings, box: Size | null): Siblings => {
    const kept = eachOf(siblings, (element) => {
      if (element.type !== 'stack') return element;
      const children = inside(element.children, null);
      return children.length > 0 || element.children.length === 0 ? patched(element, { children }) : null;
    });
    return kept.some(({ id }) => wanted.has(id)) ? change(kept, box) : kept;
  };
  if (listId === undefined) return withElements(doc, inside(doc.elements, doc.box));
  return withElements(
    doc,
    eachOf(doc.elements, (list) => (list.id === listId ? changeParts(list, inside) : list)),
  );
}

/** What the elements of a list's row stand in. */
export function rowBox(list: GraphicElement): Size | null {
  if (list.type === 'ticker') return { w: list.itemWidth, h: list.frame.h };
  return list.type === 'repeater' ? { w: listGrid(list, 0, []).columnWidth, h: list.rowHeight } : null;
}

/** What filled the width of its rows goes on doing so, or rows side by side would cover each other. */
export function withRowsFilled(before: RepeaterElement, next: RepeaterElement): RepeaterElement {
  const [old, now] = [rowBox(before), rowBox(next)];
  if (!old || !now || now.w === old.w || Math.min(now.w, old.w) < 1) return next;
  const row = eachOf(next.row, (part) =>
    isFullWidth(part, old)
      ? patched(part, { frame: { ...part.frame, w: Math.max(1, Math.floor(now.w) - part.frame.x) } })
      : part,
  );
  return patched(next, { row });
}

/** A list that is pulled wider or narrower: its names take the room, or give it, and what stands behind them follows. */
export function withColumnsMoved(before: RepeaterElement, next: RepeaterElement): RepeaterElement {
  const [old, now] = [rowBox(before), rowBox(next)];
  const row = old && now ? stretchRow({ row: next.row, ...old }, now.w) : next.row;
  return withRowsFilled(before, patched(next, { row }));
}

/** Where the first row of a list begins on the graphic; headings stand over it. */
export function rowOrigin(list: GraphicElement): Point {
  const { x, y } = list.frame;
  if (list.type !== 'repeater' || list.groupBy !== 'class') return { x, y };
  return { x, y: y + (listGrid(list, 1, [1]).rows[0]?.top ?? 0) };
}

/** Where that which the element stands in begins on the graphic: the heading of the list, or its first row. */
export function originOf(list: GraphicElement, id: string): Point {
  const isInHeading = list.type === 'repeater' && list.groupHeader?.some((element) => element.id === id);
  return isInHeading ? { x: list.frame.x, y: list.frame.y } : rowOrigin(list);
}

/** Changes what stands in the row of a list, in its headings and on its card. */
export function changeParts(list: GraphicElement, change: ChangeSiblings): GraphicElement {
  if (list.type === 'ticker') return patched(list, { row: change(list.row, rowBox(list)) });
  if (list.type !== 'repeater') return list;
  const { groupHeader, popout, frame, groupHeaderHeight = 0 } = list;
  return patched(list, {
    row: change(list.row, rowBox(list)),
    ...(groupHeader && { groupHeader: change(groupHeader, { w: frame.w, h: groupHeaderHeight }) }),
    ...(popout?.card && { popout: changeCard(popout, change) }),
  });
}

function changeCard(
  popout: NonNullable<RepeaterElement['popout']>,
  change: ChangeSiblings,
): RepeaterElement['popout'] {
  const { card } = popout;
  if (!card) return popout;
  const row = change(card.row, card);
  return patched(popout, { card: row.length > 0 ? patched(card, { row }) : undefined });
}

/** The very same list when no element changes. Without an answer the element goes. */
export function eachOf(
  siblings: Siblings,
  change: (element: GraphicElement) => GraphicElement | null,
): Siblings {
  const next = siblings.flatMap((element) => change(element) ?? []);
  const isSame = next.length === siblings.length && next.every((element, at) => element === siblings[at]);
  return isSame ? siblings : next;
}
