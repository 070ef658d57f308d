import type { Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { createStore, type Store } from '../state/store.ts';

/** Where new elements belong, in pixels of the graphic: the canvas notes it, panels ask. */
export interface CanvasPlace {
  /** Where the pointer was last. */
  readonly at: Point | null;
  /** What is seen of the graphic. */
  readonly view: Rect | null;
}

export const canvasPlace: Store<CanvasPlace> = createStore<CanvasPlace>({ at: null, view: null });
