import type { GraphicDoc } from '#common/document/format/document.ts';
import { elementsIn } from '../elements.ts';
import { visitsOf } from '../walk.ts';

/**
 * Who is meant by the id of an element now: the stack into which it went, or what came out of the stack that it was. None
 * when it is gone.
 */
export function heirsOf(
  doc: GraphicDoc,
  before: GraphicDoc,
  listId?: string,
): (id: string) => readonly string[] {
  const siblings = elementsIn(doc, listId);
  const there = new Map(siblings.map((element) => [element.id, element]));
  const holders = new Map<string, string>();
  for (const element of siblings) {
    if (element.type !== 'stack') continue;
    for (const visit of visitsOf(element))
      if (visit.element !== element) holders.set(visit.element.id, element.id);
  }
  const old = elementsIn(before, listId);
  return (id) => {
    const now = there.get(id);
    const was = old.find((element) => element.id === id);
    const freed =
      was?.type === 'stack' && now?.type !== 'stack'
        ? was.children.filter((child) => there.has(child.id)).map((child) => child.id)
        : [];
    const holder = holders.get(id);
    return [...(now ? [id] : holder ? [holder] : []), ...freed];
  };
}
