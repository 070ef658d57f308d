import { use } from 'react';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { walkElements } from '../doc/walk.ts';
import { BuilderContext, type GraphicState } from '../graphic/builder.ts';
import { createStore, useStore } from '../state/store.ts';

const noGraphic = createStore<GraphicState | null>(null);

/** The list in whose row the selected elements stand; none outside of lists. */
export function useRowList(): ListSource | undefined {
  return useStore(use(BuilderContext) ?? noGraphic, (state) => {
    const listId = state?.selection.listId;
    if (!state || listId === undefined) return undefined;
    const holder = walkElements(state.history.now).find(({ element }) => element.id === listId)?.element;
    return holder && 'list' in holder ? holder.list : undefined;
  });
}
