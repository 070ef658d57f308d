import type { CSSProperties, ReactNode } from 'react';
import { overText } from './letters.ts';

interface Props {
  /** Undefined where the letters have a plain colour. */
  paint: CSSProperties | undefined;
  /** The text as the box around it draws it. */
  children: ReactNode;
}

/** What shows in the letters of a text, over the text itself. */
export function LetterLayer({ paint, children }: Props) {
  if (!paint) return null;
  return (
    <span data-letters="" style={{ ...overText, ...paint }} aria-hidden>
      {children}
    </span>
  );
}
