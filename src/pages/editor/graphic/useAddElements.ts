import { useCallback } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { addElements } from '../doc/place/addElements.ts';
import { contains } from '../doc/place/freeSpot.ts';
import { boundsOf } from '../doc/place/keptIn.ts';
import type { Spot } from '../doc/place/spot.ts';
import { type BuilderController, useBuilder } from './builder.ts';
import { canvasPlace } from './canvasPlace.ts';
import { showWholeGraphic } from './canvasTools.ts';
import { useTextRuler } from './textRuler.ts';

/**
 * The one way in which panels bring new elements into the graphic: into what is seen of it, unless a spot is named.
 * False when they can't come in; the reason is shown.
 */
export function useAddElements(): (made: readonly GraphicElement[], spot?: Spot) => boolean {
  const builder = useBuilder();
  const texts = useTextRuler();
  return useCallback(
    (made, spot) => {
      const isAdded = builder.change(addElements(made, { ...canvasPlace.get(), texts, ...spot }));
      if (isAdded) {
        revealSelected(builder);
        leaveKeyForCanvas();
      }
      return isAdded;
    },
    [builder, texts],
  );
}

/** After a press of the mouse the Delete key and the arrows mean what it has brought. By keyboard one stays in the panel. */
function leaveKeyForCanvas(): void {
  const key = document.activeElement;
  if (!(key instanceof HTMLButtonElement) || key.matches(':focus-visible')) return;
  document.querySelector<HTMLElement>('.cv-viewport')?.focus({ preventScroll: true });
}

/** Where there was no room in what is seen, the canvas shows more. */
export function revealSelected(builder: BuilderController): void {
  const { ids, listId } = builder.get().selection;
  const { view } = canvasPlace.get();
  const added = boundsOf(builder.draft.elements.filter(({ id }) => ids.includes(id)));
  if (listId === undefined && view && added && !contains(view, added)) showWholeGraphic();
}
