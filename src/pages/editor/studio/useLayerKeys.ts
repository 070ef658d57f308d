import { useEffect } from 'react';
import { isTyped } from '../../core/ui/isTyped.ts';
import { arrowsMeanWork, isAroundWork, provideWork } from '../../core/ui/workPlace.ts';
import { pressedKeys } from '../canvas/pressedKeys.ts';
import { operations } from '../doc/operations.ts';
import { canvasElement, returnToCanvas } from '../graphic/canvasRegion.ts';
import { clipboardOperations } from '../graphic/clipboardOperations.ts';

const arrow = /^(?:Shift\+)?Arrow/;
/** In a field the browser would keep the page as a bookmark. */
const alsoInFields = 'Mod+D';
/** They have the arrow keys for themselves. */
const usesArrows = 'input, select, [role=slider], [role=grid] *';
const movesWork = (target: Element) => arrowsMeanWork(target) && !target.matches(usesArrows);

/**
 * Words that somebody has marked beside the picture, such as the id of a layer, are what he wants to copy. They stay marked
 * when he goes on to something else.
 */
function copiesWords(keys: string, target: Element): boolean {
  const marked = getSelection();
  return keys === 'Mod+C' && !!marked?.toString() && target.contains(marked.anchorNode);
}

/** The keys for what is selected do the same on all that stands around the canvas, unless somebody types there. */
export function useLayerKeys(): void {
  useEffect(() => provideWork(returnToCanvas), []);
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      const { target, defaultPrevented } = event;
      const keys = pressedKeys(event);
      const isArrow = arrow.test(keys);
      // It lets go of what is selected, unless something is open above it.
      const isEscape = keys === 'Escape';
      const isKnown = [...operations, ...clipboardOperations].some((one) => one.keys === keys);
      if (defaultPrevented || !(isArrow || isEscape || isKnown || keys === 'Mod+A')) return;
      if (!(target instanceof HTMLElement) || !isAroundWork(target) || copiesWords(keys, target)) return;
      if (isTyped(target) ? keys !== alsoInFields : (isArrow || isEscape) && !movesWork(target)) return;
      if (isEscape && target.closest('[popover]')) return;
      event.preventDefault();
      // What is typed belongs to the element that is selected now. A panel beside its key stays open, and keeps its Escape.
      if (isTyped(target)) target.blur();
      if (!target.closest('[popover]')) returnToCanvas();
      canvasElement()?.dispatchEvent(new KeyboardEvent('keydown', event));
    };
    document.addEventListener('keydown', onKey);
    return () => document.removeEventListener('keydown', onKey);
  }, []);
}
