import { useEffect } from 'react';
import { pressedKeys } from '../canvas/pressedKeys.ts';
import { selectAll } from '../canvas/selectAll.ts';
import { duplicateSelected } from '../doc/arrange.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { focusCanvas } from './canvasRegion.ts';

/**
 * Selects all layers or duplicates the selected ones while a panel has the focus, too: the browser would mark every word
 * of the page, or keep the page as a bookmark.
 */
export function useLayerKeys(builder: BuilderController): void {
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      const { target, defaultPrevented } = event;
      const keys = pressedKeys(event);
      if (defaultPrevented || (keys !== 'Mod+D' && keys !== 'Mod+A')) return;
      if (!(target instanceof HTMLElement) || target.closest('[role=dialog]')) return;
      if (keys === 'Mod+A' && target.closest('input, textarea, [contenteditable]')) return;
      event.preventDefault();
      // What is typed belongs to the first of the two.
      target.blur();
      if (keys === 'Mod+A') selectAll(builder);
      else builder.change(duplicateSelected);
      focusCanvas();
    };
    document.addEventListener('keydown', onKey);
    return () => document.removeEventListener('keydown', onKey);
  }, [builder]);
}
