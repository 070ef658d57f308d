import type { GraphicElement } from '#common/document/format/elements.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { changeHeld } from '../../doc/elements.ts';

/** Changes all elements, wherever they stand, but locked ones and what those hold. */
export function mapFree(
  elements: readonly GraphicElement[],
  change: (element: GraphicElement) => GraphicElement,
): readonly GraphicElement[] {
  const changeOne = (element: GraphicElement): GraphicElement =>
    element.locked ? element : changeHeld(change(element), changeOne);
  return mapSame(elements, changeOne);
}
