/*
 * Applies patches, looked up by element id, throughout a tree of elements. patchElements treats
 * each element and then calls itself for the lists inside stacks, tickers and repeaters.
 * References are kept at each level, so callers can tell by identity whether anything changed.
 */
import type { GraphicElement } from '#common/document/format/elements.ts';

export type ElementPatches = ReadonlyMap<string, readonly ((element: GraphicElement) => GraphicElement)[]>;

/** The elements with each patch applied wherever its element stands; what isn't changed stays the same object. */
export function patchElements(
  elements: readonly GraphicElement[],
  patches: ElementPatches,
): readonly GraphicElement[] {
  // The element's own patches run before its lists are walked, so a list they have just set is
  // patched too.
  const patched = elements.map((element) => patchContent(patchOne(element, patches), patches));
  return patched.every((element, index) => element === elements[index]) ? elements : patched;
}

function patchOne(element: GraphicElement, patches: ElementPatches): GraphicElement {
  return (patches.get(element.id) ?? []).reduce((patched, patch) => patch(patched), element);
}

function patchContent(element: GraphicElement, patches: ElementPatches): GraphicElement {
  switch (element.type) {
    case 'stack':
      return withLists(element, { children: patchElements(element.children, patches) });
    case 'ticker':
      return withLists(element, { row: patchElements(element.row, patches) });
    case 'repeater':
      // groupHeader may be absent, and patchElements needs a list.
      return withLists(element, {
        row: patchElements(element.row, patches),
        ...(element.groupHeader && { groupHeader: patchElements(element.groupHeader, patches) }),
      });
    default:
      return element;
  }
}

function withLists<E extends GraphicElement>(element: E, lists: Partial<E>): E {
  const names = Object.keys(lists) as (keyof E)[];
  // One changed list is enough for a new element.
  return names.every((name) => lists[name] === element[name]) ? element : { ...element, ...lists };
}
