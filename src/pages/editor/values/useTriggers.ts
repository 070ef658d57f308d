import { use } from 'react';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { BuilderContext, type GraphicState } from '../graphic/builder.ts';
import { createStore, useStore } from '../state/store.ts';

/** Whose values it has: what set a popup off is a value of what the popup watches. */
export function watchedBy(binding: DataBinding, triggers: readonly GraphicTrigger[]): DataBinding {
  if (binding.scope !== 'trigger' || binding.field !== 'value') return binding;
  return triggers.find(({ id }) => id === binding.trigger)?.source ?? binding;
}

const none: readonly GraphicTrigger[] = [];
const noGraphic = createStore<GraphicState | null>(null);

/** Those of the open graphic; none where no graphic is open. */
export function useTriggers(): readonly GraphicTrigger[] {
  return useStore(use(BuilderContext) ?? noGraphic, (state) => state?.history.now.triggers ?? none);
}
