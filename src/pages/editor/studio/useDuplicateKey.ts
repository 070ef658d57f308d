import { useEffect } from 'react';
import { pressedKeys } from '../canvas/pressedKeys.ts';
import { duplicateSelected } from '../doc/arrange.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { focusCanvas } from './canvasRegion.ts';

/** Duplicates what is selected while a panel has the focus, too: the browser would keep the page as a bookmark. */
export function useDuplicateKey(builder: BuilderController): void {
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      const { target, defaultPrevented } = event;
      if (defaultPrevented || pressedKeys(event) !== 'Mod+D') return;
      if (!(target instanceof HTMLElement) || target.closest('[role=dialog]')) return;
      event.preventDefault();
      // What is typed belongs to the first of the two.
      target.blur();
      builder.change(duplicateSelected);
      focusCanvas();
    };
    document.addEventListener('keydown', onKey);
    return () => document.removeEventListener('keydown', onKey);
  }, [builder]);
}
