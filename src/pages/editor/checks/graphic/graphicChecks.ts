import { createStore, type Store } from '../../state/store.ts';
import type { GraphicChecks } from './useGraphicChecks.ts';

/** For whoever publishes the open graphic; null while none is open. */
export const graphicChecks: Store<GraphicChecks | null> = createStore<GraphicChecks | null>(null);
