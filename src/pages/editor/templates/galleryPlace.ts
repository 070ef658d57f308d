// Whether the templates stand in place of the canvas: at first while nothing has been begun, later when they are asked for.
import { useGraphic } from '../graphic/builder.ts';
import { type Place, place } from '../state/intent.ts';
import { createStore, useStore } from '../state/store.ts';

/** What somebody has asked for, and on which visit: the next graphic begins anew. */
const asked = createStore<{ readonly visit: number; readonly isOpen: boolean } | null>(null);

export function showGallery(isOpen: boolean): void {
  asked.set({ visit: place.get().visit, isOpen });
}

/** The studio was opened without saying for what. */
export function isUndecided(now: Place): boolean {
  if (!('editor' in now) || now.editor.kind !== 'graphic') return false;
  const { docId, start, mission } = now.editor;
  return docId === undefined && start === undefined && mission === undefined;
}

/** "first": there is no graphic to go back to. */
export function useGalleryPlace(): 'first' | 'asked' | null {
  const isOpen = useStore(asked, (now) => (now?.visit === place.get().visit ? now.isOpen : null));
  const isFirst = useGraphic(({ elements }) => elements.length === 0) && isUndecided(place.get());
  if (isOpen === null) return isFirst ? 'first' : null;
  return isOpen ? 'asked' : null;
}
