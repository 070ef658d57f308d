import { createStore, type Store } from '../state/store.ts';

/** The layer that a list points at: the canvas shows where it is. Many are called the same. */
export const pointedLayer: Store<string | null> = createStore<string | null>(null);
