import { use } from 'react';
import type { RepeaterElement, TickerElement } from '#common/document/format/elements.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { BuilderContext, type GraphicState } from '../graphic/builder.ts';
import { listOfRow } from '../graphic/useSelected.ts';
import { createStore, useStore } from '../state/store.ts';

const noGraphic = createStore<GraphicState | null>(null);

/** What the list shows in whose row the selected elements stand; none outside of lists, and where no graphic is open. */
export const useRowList = (): ListSource | undefined => useRowHolder()?.list;

/** That list itself. */
export const useRowHolder = (): RepeaterElement | TickerElement | undefined =>
  useStore(
    use(BuilderContext) ?? noGraphic,
    (state) => state?.history && listOfRow(state.history.now, state.selection),
  );
