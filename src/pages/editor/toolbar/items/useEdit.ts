import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Edit } from '../../doc/edit.ts';
import { changeElements } from '../../doc/elements.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useSelected } from '../../graphic/useSelected.ts';

type ElementOf<T extends GraphicElement['type']> = Extract<GraphicElement, { type: T }>;

/** A change of the selected elements of that type. */
export const editOf =
  <T extends GraphicElement['type']>(type: T, change: (element: ElementOf<T>) => ElementOf<T>): Edit =>
  (doc, selection) =>
    changeElements(doc, selection, (element) =>
      element.type === type ? change(element as ElementOf<T>) : element,
    );

/** The selected element of that type, and how it is changed; null when it is something else. */
export function useEdit<T extends GraphicElement['type']>(type: T) {
  const builder = useBuilder();
  const element = useSelected().elements.at(-1);
  if (element?.type !== type) return null;
  return {
    element: element as ElementOf<T>,
    change: (change: (element: ElementOf<T>) => ElementOf<T>, mark?: string) =>
      builder.change(editOf(type, change), mark),
    tryOut: (change: ((element: ElementOf<T>) => ElementOf<T>) | null) =>
      builder.tryOut(change && editOf(type, change)),
  };
}
