// How the graphic lies on the canvas.
import { createContext, useContext } from 'react';
import type { Point } from '#common/document/format/style.ts';

export interface CanvasView {
  /** Screen pixels of one pixel of the graphic. */
  readonly scale: number;
  /** From a pointer's place in the window. */
  readonly toStage: (client: Point) => Point;
}

export const CanvasViewContext = createContext<CanvasView | null>(null);

export function useCanvasView(): CanvasView {
  const view = useContext(CanvasViewContext);
  if (!view) throw new Error('Only layers of the canvas have one');
  return view;
}
