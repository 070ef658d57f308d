import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { changeElements, changeHeld, type Selection } from './elements.ts';

/** Changes all elements, and then what each of them holds. The very same list when none of them changes. */
export function mapElementsDeep(
  elements: readonly GraphicElement[],
  change: (element: GraphicElement) => GraphicElement,
): readonly GraphicElement[] {
  const changeOne = (element: GraphicElement): GraphicElement => changeHeld(change(element), changeOne);
  return mapSame(elements, changeOne);
}

/** What a text style, a colour or a font is given to: the selected elements, without locked ones among several. */
export function textStyleTargets(doc: GraphicDoc, selection: Selection): readonly GraphicElement[] {
  const targets: GraphicElement[] = [];
  changeElements(doc, selection, (element) => {
    targets.push(element);
    return element;
  });
  return targets.length > 1 ? targets.filter(({ locked }) => !locked) : targets;
}
