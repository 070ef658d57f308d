import type { GraphicElement } from '../../document/format/elements.ts';
import { forEachElement } from '../../document/format/forEachElement.ts';

/** At any depth. Fails without such an element: the design has a slip. */
export function findElement(elements: readonly GraphicElement[], id: string): GraphicElement {
  let found: GraphicElement | undefined;
  forEachElement(elements, (element) => {
    if (element.id === id) found ??= element;
  });
  if (!found) throw new Error(`There is no element "${id}"`);
  return found;
}
