import { use } from 'react';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { BuilderContext, type GraphicState } from '../graphic/builder.ts';
import { createStore, useStore } from '../state/store.ts';

const none: readonly GraphicTrigger[] = [];
const noGraphic = createStore<GraphicState | null>(null);

/** Those of the open graphic; none where no graphic is open. */
export function useTriggers(): readonly GraphicTrigger[] {
  return useStore(use(BuilderContext) ?? noGraphic, (state) => state?.history.now.triggers ?? none);
}
