import { useState } from 'react';

interface Options {
  /** What would be stored of the text; null: it can't be. */
  readonly read: (text: string) => string | null;
  readonly store: (text: string) => void;
  /** What can't be stored waits in the field until somebody mends it; else it goes when the field is left. */
  readonly keepsWrong?: boolean;
}

/**
 * The text of a field that is stored with every letter. When something else is stored meanwhile, as by an undo or in
 * another window, the field shows that.
 */
export function useLiveText(stored: string, { read, store, keepsWrong = false }: Options) {
  const [typed, setTyped] = useState<{ readonly text: string; readonly stored: string } | null>(null);
  const isWrongText = typed !== null && read(typed.text) === null;
  const waits = isWrongText && keepsWrong;
  const isShown = typed !== null && (waits || typed.stored === stored);
  return {
    text: isShown ? typed.text : stored,
    isWrong: isShown && isWrongText,
    onChange(text: string) {
      const next = read(text);
      setTyped({ text, stored: next ?? stored });
      if (next !== null && next !== stored) store(next);
    },
    onBlur() {
      if (!waits) setTyped(null);
    },
  };
}
