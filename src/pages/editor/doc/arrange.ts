// What keys, menus and the list of layers do with the selected elements. Locked ones stay as they are.
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import type { Rect } from '#common/lib/rects.ts';
import { withCopiedGroups } from './copiedGroups.ts';
import { copyElement } from './copyElement.ts';
import type { Edit } from './edit.ts';
import { changeElements, type Selection } from './elements.ts';
import { boundsOf, movedBy } from './place/keptIn.ts';
import { withFittingRows } from './rowRoom.ts';
import { changeSiblings, withColumnsMoved } from './siblings.ts';
import { walkElements } from './walk.ts';

/** Between an element and its copy, px. */
const COPY_OFFSET = 16;

export const deleteSelected: Edit = (doc, selection) => {
  const goes = freeOf(selection);
  const left = changeSiblings(doc, selection, (siblings) => {
    const kept = siblings.filter((element) => !goes(element));
    return kept.length < siblings.length ? kept : siblings;
  });
  if (left === doc) return doc;
  const there = new Set(walkElements(left).map(({ element }) => element.id));
  return { doc: left, selection: { ...selection, ids: selection.ids.filter((id) => there.has(id)) } };
};

/** The copies lie together, right over the uppermost original: nothing of those shows through a copied card. */
export const duplicateSelected: Edit = (doc, selection) => {
  const copies = new Map<string, string>();
  const next = changeSiblings(doc, selection, (siblings, box) => {
    const chosen = siblings.filter(({ id }) => selection.ids.includes(id));
    const last = chosen.at(-1);
    if (!last) return siblings;
    const move = box && copyMove(boundsOf(chosen), box);
    const made = chosen.map((element) => {
      const copy = copyElement(element);
      copies.set(element.id, copy.id);
      return copy;
    });
    return siblings.toSpliced(
      siblings.indexOf(last) + 1,
      0,
      ...(move ? movedBy(made, move.x, move.y) : made),
    );
  });
  if (next === doc) return doc;
  return {
    doc: withCopiedGroups(next, doc.groups, copies, selection.listId),
    selection: { ...selection, ids: selection.ids.flatMap((id) => copies.get(id) ?? []) },
  };
};

/** From something to its copy: down to the right, or the other way where there is no room. */
export function copyMove(bounds: Rect | null, box: Size): { x: number; y: number } {
  if (!bounds) return { x: 0, y: 0 };
  const along = (from: number, size: number, room: number) =>
    within(COPY_OFFSET, from, size, room) || within(-COPY_OFFSET, from, size, room);
  return { x: along(bounds.x, bounds.w, box.w), y: along(bounds.y, bounds.h, box.h) };
}

/** All by the same way, as far as the whole selection can go. */
export const moveSelected =
  (dx: number, dy: number): Edit =>
  (doc, selection) => {
    const moves = freeOf(selection);
    return changeSiblings(doc, selection, (siblings, box) => {
      const bounds = boundsOf(siblings.filter(moves));
      if (!box || !bounds) return siblings;
      const x = within(dx, bounds.x, bounds.w, box.w);
      const y = within(dy, bounds.y, bounds.h, box.h);
      if (x === 0 && y === 0) return siblings;
      return siblings.flatMap((element) => (moves(element) ? movedBy([element], x, y) : element));
    });
  };

/** How far of `by` it can go without leaving the room. What reaches out already can only come back. */
function within(by: number, from: number, size: number, room: number): number {
  return clamp(by, Math.min(0, -from), Math.max(0, room - from - size));
}

/** By element id: where a drag has left them. */
export const setFrames =
  (frames: ReadonlyMap<string, Frame>): Edit =>
  (doc, { listId }) =>
    changeElements(doc, { ids: [...frames.keys()], ...(listId !== undefined && { listId }) }, (element) => {
      const frame = frames.get(element.id);
      return frame && !element.locked ? withFrame(element, frame) : element;
    });

function withFrame(element: GraphicElement, frame: Frame): GraphicElement {
  if (element.type === 'repeater')
    return withFittingRows(element, withColumnsMoved(element, patched(element, { frame })));
  if (element.type !== 'stack') return patched(element, { frame });
  const { minW, minH } = element;
  // The least that a stack shrinks to can't be more than its frame.
  return patched(element, {
    frame,
    ...(minW !== undefined && { minW: Math.min(minW, frame.w) }),
    ...(minH !== undefined && { minH: Math.min(minH, frame.h) }),
  });
}

/** Its place among its neighbours; the first lies lowest. */
export const moveToIndex =
  (id: string, index: number): Edit =>
  (doc, { listId }) =>
    changeSiblings(doc, { ids: [id], ...(listId !== undefined && { listId }) }, (siblings) => {
      const at = siblings.findIndex((one) => one.id === id);
      const element = siblings[at];
      const to = clamp(index, 0, siblings.length - 1);
      if (!element || element.locked || to === at) return siblings;
      return siblings.toSpliced(at, 1).toSpliced(to, 0, element);
    });

/** The selected ones over or under the others; among themselves they stay as they lie. */
export const zorder =
  (to: 'front' | 'forward' | 'backward' | 'back'): Edit =>
  (doc, selection) => {
    const moves = freeOf(selection);
    const isUp = to === 'front' || to === 'forward';
    const isAllTheWay = to === 'front' || to === 'back';
    return changeSiblings(doc, selection, (siblings) => {
      const from = isUp ? siblings : siblings.toReversed();
      const raised = isAllTheWay
        ? [...from.filter((element) => !moves(element)), ...from.filter(moves)]
        : oneUp(from, moves);
      const next = isUp ? raised : raised.toReversed();
      return next.some((element, index) => element !== siblings[index]) ? next : siblings;
    });
  };

function oneUp(
  siblings: readonly GraphicElement[],
  moves: (element: GraphicElement) => boolean,
): GraphicElement[] {
  const next = [...siblings];
  for (let at = next.length - 2; at >= 0; at--) {
    const [lower, upper] = [next[at], next[at + 1]];
    if (lower && upper && moves(lower) && !moves(upper)) next.splice(at, 2, upper, lower);
  }
  return next;
}

export const setLocked =
  (isLocked: boolean): Edit =>
  (doc, selection) =>
    changeElements(doc, selection, (element) => patched(element, { locked: isLocked || undefined }));

function freeOf({ ids }: Selection): (element: GraphicElement) => boolean {
  const chosen = new Set(ids);
  return ({ id, locked }) => chosen.has(id) && !locked;
}
