import { useEffect } from 'react';
import { isTyped } from '../../core/ui/isTyped.ts';

/** Undo and redo by keyboard, wherever the focus is. Text fields take back letters that aren't stored yet. */
export function useHistoryKeys({
  undo,
  redo,
}: {
  readonly undo: () => void;
  readonly redo: () => void;
}): void {
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      const { key, ctrlKey, metaKey, altKey, shiftKey, target, defaultPrevented } = event;
      if (defaultPrevented || altKey || !(ctrlKey || metaKey) || hasOwnLetters(target)) return;
      const letter = key.toLowerCase();
      const wanted = letter === 'z' ? (shiftKey ? redo : undo) : letter === 'y' && !shiftKey ? redo : null;
      if (!wanted) return;
      event.preventDefault();
      wanted();
    };
    document.addEventListener('keydown', onKey);
    return () => document.removeEventListener('keydown', onKey);
  }, [undo, redo]);
}

const hasOwnLetters = (target: EventTarget | null) =>
  isTyped(target) &&
  !(target as HTMLElement).matches('[data-stored], [type=color]') &&
  // A search that has just been opened, a name that has just been given.
  (target as HTMLInputElement).value !== '';
