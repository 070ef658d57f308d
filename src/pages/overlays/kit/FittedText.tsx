import type { CSSProperties } from 'react';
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
}

/** Words are broken where they end, so two lines hold less than twice as much. */
const SECOND_LINE = 0.7;

/** Names of series and tracks: a long one gets narrower, then smaller, and is never cut. */
export function FittedText({ text, room, lines = 1, size = 16, className = 'air-note', slot }: Props) {
  const style = {
    '--len': Math.max(1, lettersWide(text) * capitalsWide(text)),
    '--room': room * (1 + (lines - 1) * SECOND_LINE),
    '--size': size,
    maxWidth: room,
  } as CSSProperties;
  return (
    <span className={`air-fit ${className}`} style={style} data-lines={lines} data-slot={slot}>
      {text}
    </span>
  );
}
