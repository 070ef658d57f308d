import { type DragEvent, useState } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { carried } from '../graphic/carried.ts';

/** Takes what panels let go over the canvas. */
export function useCanvasDrop(toStage: (client: Point) => Point) {
  const [isOver, setOver] = useState(false);
  return {
    isOver,
    handlers: {
      onDragOver(event: DragEvent) {
        if (!carried.get()) return;
        event.preventDefault();
        event.dataTransfer.dropEffect = 'copy';
        setOver(true);
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        if (!currentTarget.contains(relatedTarget as Node | null)) setOver(false);
      },
      onDrop(event: DragEvent) {
        const drop = carried.get();
        setOver(false);
        if (!drop) return;
        event.preventDefault();
        carried.set(null);
        drop(toStage({ x: event.clientX, y: event.clientY }));
      },
    },
  };
}
