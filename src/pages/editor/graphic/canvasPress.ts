import type { Point } from '#common/document/format/style.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { ElementRef } from '../doc/elements.ts';

/** What the canvas leaves to others. */
export interface CanvasPress {
  /** "open": a double press, for whatever can be edited in its place; "menu": the second button. */
  readonly kind: 'open' | 'menu';
  /** Null beside all elements. */
  readonly element: ElementRef | null;
  /** In the window. */
  readonly client: Point;
}

const presses = listeners<CanvasPress>();

export const onCanvasPress: (hear: (press: CanvasPress) => void) => () => void = presses.subscribe;
export const tellCanvasPress: (press: CanvasPress) => void = presses.emit;
