import type { Spot } from '../doc/place/spot.ts';
import { createStore, type Store } from '../state/store.ts';

/** Where new elements belong, in pixels of the graphic: the canvas notes it, and whoever brings something in asks. */
export type CanvasPlace = Required<Pick<Spot, 'pointer' | 'view'>>;

export const canvasPlace: Store<CanvasPlace> = createStore<CanvasPlace>({ pointer: null, view: null });
