// How the graphic lies on the canvas, and what is dragged there.
import { createContext, type PointerEvent, useContext } from 'react';
import type { Frame, Point } from '#common/document/format/style.ts';
import type { Grip } from '../../core/edit/editGeometry.ts';
import { createStore, type Store } from '../state/store.ts';

export type DragKind = 'move' | 'rotate' | 'skewX' | 'skewY' | Grip;

export interface CanvasView {
  /** Screen pixels of one pixel of the graphic. */
  readonly scale: number;
  /** From a pointer's place in the window. */
  readonly toStage: (client: Point) => Point;
  /**
   * Drags what is selected, also in the row of a list: one change when it is let go. `onPress` hears that it was a mere
   * press. `takes`: selected in place of it as soon as the pointer moves.
   */
  readonly startDrag: (
    event: PointerEvent<Element>,
    kind: DragKind,
    onPress?: () => void,
    takes?: readonly string[],
  ) => void;
}

export const CanvasViewContext = createContext<CanvasView | null>(null);

export function useCanvasView(): CanvasView {
  const view = useContext(CanvasViewContext);
  if (!view) throw new Error('Only layers of the canvas have one');
  return view;
}

/** Where the elements are that are dragged at this moment, by id. */
export const dragged: Store<ReadonlyMap<string, Frame> | null> = createStore<ReadonlyMap<
  string,
  Frame
> | null>(null);
