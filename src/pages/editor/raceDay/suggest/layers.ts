import type { GraphicElement } from '#common/document/format/elements.ts';

export interface Layer {
  readonly element: GraphicElement;
  /** All that stand with it in the same list, itself too. */
  readonly siblings: readonly GraphicElement[];
}

/** Each before what it holds. What runs through a ticker is left out: it changes by itself. */
export function suggestionLayers(elements: readonly GraphicElement[]): readonly Layer[] {
  return elements.flatMap((element) => [
    { element, siblings: elements },
    ...suggestionLayers(heldBy(element)),
  ]);
}

function heldBy(element: GraphicElement): readonly GraphicElement[] {
  if (element.type === 'stack') return element.children;
  return element.type === 'repeater' ? [...element.row, ...(element.groupHeader ?? [])] : [];
}

export const isText = ({ type }: GraphicElement) => type === 'text' || type === 'dataText';
