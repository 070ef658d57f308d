import type { GraphicElement } from '#common/document/format/elements.ts';
import { changeHeld } from './elements.ts';
import { newId } from './newId.ts';

/** A copy with ids of its own, at every depth. It can be moved, also when the original is locked. */
export function copyElement(element: GraphicElement): GraphicElement {
  const { locked: _, ...copy } = changeHeld(element, copyElement);
  return { ...copy, id: newId(element.type) } as GraphicElement;
}
