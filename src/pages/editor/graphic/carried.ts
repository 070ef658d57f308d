import type { DragEvent } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { createStore, type Store } from '../state/store.ts';

interface Carried {
  /** Hears where in the graphic it is let go. */
  readonly drop: (at: Point) => void;
  /** It changes the graphic at once, and nothing else: the canvas shows what it would do. */
  readonly isTried: boolean;
}

/** What is on its way from a panel to the canvas. */
export const carried: Store<Carried | null> = createStore<Carried | null>(null);

/** For whatever can be dragged onto the canvas. `id` names it to other programs. */
export function carries(id: string, drop: Carried['drop'], { isTried = false } = {}) {
  return {
    draggable: true,
    onDragStart({ dataTransfer }: DragEvent) {
      dataTransfer.effectAllowed = 'copy';
      dataTransfer.setData('application/x-qor-block', id);
      carried.set({ drop, isTried });
    },
    onDragEnd: () => carried.set(null),
  };
}
