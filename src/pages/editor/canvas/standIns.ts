import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sharedArea } from '#common/lib/rects.ts';
import { walkElements } from '../doc/walk.ts';

/** Of the larger one: what shares so much of its place with another one takes turns with it. */
const SHARED = 0.5;

/** For each element those that stand in its place at other moments, as the names of the flags do. The first one first. */
const standIns = oncePer((doc: GraphicDoc): ReadonlyMap<string, readonly string[]> => {
  const waiting = walkElements(doc).filter(
    ({ element, stackId }) => !stackId && !element.off && (element.visible?.all.length ?? 0) > 0,
  );
  const turns = waiting.map(({ element, listId, part }) => {
    const others = waiting.filter(
      (other) => other.listId === listId && other.part === part && takeTurns(element, other.element),
    );
    return [element.id, others.map((other) => other.element.id)] as const;
  });
  return new Map(turns.filter(([, others]) => others.length > 0));
});

function takeTurns(a: GraphicElement, b: GraphicElement): boolean {
  if (a === b || a.type !== b.type) return false;
  const area = Math.max(a.frame.w * a.frame.h, b.frame.w * b.frame.h);
  return sharedArea(a.frame, b.frame) > SHARED * area && !equal(a.visible, b.visible);
}

const nothing: ReadonlySet<string> = new Set();

/**
 * What isn't drawn though it only waits for its moment: another one is seen in its place. `waiting`: what of the graphic
 * itself isn't on air now. Of those in a row one always is.
 */
export function keptBack(
  doc: GraphicDoc,
  waiting: readonly string[],
  selected: readonly string[],
): ReadonlySet<string> {
  const turns = standIns(doc);
  if (turns.size === 0) return nothing;
  const order = [...turns.keys()];
  const own = new Set(doc.elements.map(({ id }) => id));
  const isOnAir = (id: string) => !waiting.includes(id);
  const back = order.filter((id, at) => {
    if (selected.includes(id)) return false;
    if (!own.has(id)) return true;
    return !isOnAir(id) && turns.get(id)?.some((other) => isOnAir(other) || order.indexOf(other) < at);
  });
  return new Set(back);
}
