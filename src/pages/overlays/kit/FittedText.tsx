import type { CSSProperties, ReactNode } from 'react';
import { capitalsWide, lettersWide } from './lettersWide.ts';

interface Props {
  text: string;
  /** Width of its place in px. */
  room: number;
  /** Lines that it may take. */
  lines?: 1 | 2;
  /** Type size in px, where it has room. */
  size?: number;
  className?: string;
  slot?: string;
  /** The same text with its parts set apart. */
  children?: ReactNode;
}

/** Words are broken where they end, so two lines hold less than twice as much. */
const SECOND_LINE = 0.7;

/** Names of series and tracks: a long one gets narrower, then smaller, and is never cut. */
export function FittedText(props: Props) {
  const { text, room, lines = 1, size = 16, className = 'air-note', slot, children = text } = props;
  const gain = 1 + (lines - 1) * SECOND_LINE;
  // A second line doesn't help a word that is too long for one.
  const longestWord = Math.max(...text.split(/\s+/).map(lettersWide));
  const style = {
    '--len': Math.max(1, lettersWide(text), longestWord * gain) * capitalsWide(text),
    '--room': room * gain,
    '--size': size,
    maxWidth: room,
  } as CSSProperties;
  return (
    <span className={`air-fit ${className}`} style={style} data-lines={lines} data-slot={slot}>
      {children}
    </span>
  );
}
