import type { DragEvent } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { createStore, type Store } from '../state/store.ts';

/** What is on its way from a panel to the canvas: hears where in the graphic it is let go. */
export const carried: Store<((at: Point) => void) | null> = createStore<((at: Point) => void) | null>(null);

/** For whatever can be dragged onto the canvas. `id` names it to other programs. */
export function carries(id: string, drop: (at: Point) => void) {
  return {
    draggable: true,
    onDragStart({ dataTransfer }: DragEvent) {
      dataTransfer.effectAllowed = 'copy';
      dataTransfer.setData('application/x-qor-block', id);
      carried.set(drop);
    },
    onDragEnd: () => carried.set(null),
  };
}
