// The graphic that the page has open. It stays open, with its undo, while the operator looks at another page.
import type { BuilderController } from '../graphic/builder.ts';
import { createBuilder } from '../graphic/createBuilder.ts';
import { place } from '../state/intent.ts';
import { createStore, type Store } from '../state/store.ts';
import { graphicOf } from './graphicOf.ts';

export const openGraphic: Store<BuilderController | 'opening' | 'gone'> = createStore<
  BuilderController | 'opening' | 'gone'
>('opening');

let openedVisit: number | null = null;

/** False while the graphic of an earlier visit is still there: nothing may begin with it. */
export const isOpenedFor = (visit: number) => visit === openedVisit;

/** Opens what `place` names, unless it is open already. Answers the end of it. */
export function followOpenGraphic(): () => void {
  void openNow();
  return place.subscribe(() => void openNow());
}

async function openNow(): Promise<void> {
  const now = place.get();
  if (!('editor' in now) || now.editor.kind !== 'graphic' || now.visit === openedVisit) return;
  openedVisit = now.visit;
  openGraphic.set('opening');
  const doc = await graphicOf(now.editor).catch(() => null);
  if (openedVisit === now.visit) openGraphic.set(doc ? createBuilder(doc) : 'gone');
}
