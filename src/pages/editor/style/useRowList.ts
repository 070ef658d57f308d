import { use } from 'react';
import type { RepeaterElement, TickerElement } from '#common/document/format/elements.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { walkElements } from '../doc/walk.ts';
import { BuilderContext, type GraphicState } from '../graphic/builder.ts';
import { createStore, useStore } from '../state/store.ts';

const noGraphic = createStore<GraphicState | null>(null);

/** What the list shows in whose row the selected elements stand; none outside of lists. */
export const useRowList = (): ListSource | undefined => useRowHolder()?.list;

/** That list itself. */
export function useRowHolder(): RepeaterElement | TickerElement | undefined {
  return useStore(use(BuilderContext) ?? noGraphic, (state) => {
    const listId = state?.selection.listId;
    if (!state || listId === undefined) return undefined;
    const holder = walkElements(state.history.now).find(({ element }) => element.id === listId)?.element;
    return holder?.type === 'repeater' || holder?.type === 'ticker' ? holder : undefined;
  });
}
