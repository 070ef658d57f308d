import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { patched } from '#common/lib/patched.ts';
import { mapElementsDeep } from './mapElements.ts';
import { walkElements } from './walk.ts';

/**
 * An element is cut out either by its mask or by the outline of its style. Whichever is new stays: chosen by hand, pasted
 * with a style, or part of a ready look.
 */
export function oneCutEach(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  const hasBoth = ({ mask, style }: GraphicElement) => mask !== undefined && style?.clipPath !== undefined;
  if (!walkElements(doc).some(({ element }) => hasBoth(element))) return doc;
  const old = new Map(walkElements(before).map(({ element }) => [element.id, element]));
  const elements = mapElementsDeep(doc.elements, (element) => {
    if (!hasBoth(element)) return element;
    const isMaskOld = old.get(element.id)?.mask !== undefined;
    return isMaskOld
      ? patched(element, { mask: undefined })
      : patched(element, { style: patched(element.style ?? {}, { clipPath: undefined }) });
  });
  return { ...doc, elements };
}
