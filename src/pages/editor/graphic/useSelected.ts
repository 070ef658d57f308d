// What is selected, for the sections and panels that set it.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement, TickerElement } from '#common/document/format/elements.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { activeElement, type Selection } from '../doc/elements.ts';
import { useGraphic } from './builder.ts';

export interface Selected {
  /** In the order in which they were chosen; none: the graphic itself is meant. */
  readonly elements: readonly GraphicElement[];
  readonly inRow: boolean;
}

export function selectedIn(draft: GraphicDoc, selection: Selection): Selected {
  return {
    elements: selection.ids.flatMap((id) => activeElement(draft, { ...selection, ids: [id] }) ?? []),
    inRow: selection.listId !== undefined,
  };
}

export function useSelected(): Selected {
  return useGraphic((draft, { selection }) => selectedIn(draft, selection));
}

/** The only selected element, when it is of that type. */
export function useSelectedElement<T extends GraphicElement['type']>(
  type: T,
): Extract<GraphicElement, { type: T }> | null {
  return useGraphic((draft, { selection }) => {
    const [element, ...others] = selectedIn(draft, selection).elements;
    return element?.type === type && others.length === 0
      ? (element as Extract<GraphicElement, { type: T }>)
      : null;
  });
}

/** The list in whose row the selected elements stand; none outside of lists. */
export function listOfRow(
  { elements }: GraphicDoc,
  { listId }: Selection,
): RepeaterElement | TickerElement | undefined {
  const list = listId === undefined ? undefined : elements.find(({ id }) => id === listId);
  return list?.type === 'repeater' || list?.type === 'ticker' ? list : undefined;
}

/** What that list shows. */
export function useListOfRow(): ListSource | undefined {
  return useGraphic((draft, { selection }) => listOfRow(draft, selection)?.list);
}
