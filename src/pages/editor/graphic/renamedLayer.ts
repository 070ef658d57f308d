import { openStudioPanel } from '../state/panels.ts';
import { createStore, type Store } from '../state/store.ts';

interface Renamed {
  readonly id: string;
  /** Who asked for it: the keyboard goes back there. */
  readonly from?: HTMLElement;
}

/** The layer whose name is typed, in the list of layers. */
export const renamedLayer: Store<Renamed | null> = createStore<Renamed | null>(null);

/** From anywhere else than that list. */
export function renameLayer(id: string, from: HTMLElement): void {
  if (openStudioPanel('position', 'layers')) renamedLayer.set({ id, from });
}
