import type { CSSProperties, ReactNode } from 'react';
import { useCommonMost } from '../../core/frame/CommonMost.tsx';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { inOwnDirection } from './inOwnDirection.tsx';
import { cutAfter } from './lettersWide.ts';
import {
  type Lettering,
  SAID,
  useIsCommonTiny,
  useIsTiny,
  useReadableWords,
  useWordRuler,
} from './useNameInRoom.ts';

interface Props {
  text: string;
  /** Width of its place in px. */
  room: number;
  /**
   * Lines that it may take; "spare": the second one only where its letters would be small on one; "alike": also where those
   * of another one in its list would be.
   */
  lines?: 1 | 2 | 'spare' | 'alike';
  /** What the widest of its column needs, as `useWordRuler` says: one that needs less gets no larger than that. */
  least?: number;
  /** Type size in px, where it has room. */
  size?: number;
  className?: string;
  slot?: string;
  /** The same text with its parts set apart. */
  children?: ReactNode;
}

/** Words are broken where they end, so two lines hold less than twice as much. */
const SECOND_LINE = 0.7;
/** For the longer line, whose letters are wider than most now and then: else there would be a third. */
const SPARE = 1.1;

/** So much larger than tiny letters are those that can be read with ease. */
const EASY = 1.25;

/** Names of series, tracks and teams: a long one gets narrower, then smaller; it is cut only where nobody could read it. */
export function FittedText(props: Props) {
  const { text, room, size = 16, className = 'air-note', slot } = props;
  const themeId = useOverlayThemeId();
  const isTinyIn = useIsTiny(themeId);
  const isSaid = className.includes('air-say');
  const wider = isSaid ? SAID : 1;
  const ruler = useWordRuler(themeId);
  const isAlike = props.lines === 'alike';
  const isSmall = typeof props.lines === 'string' && isTinyIn(ruler(text, isSaid) * wider * EASY, room);
  // One that is hardly too long would stand in small letters beside those that take two lines.
  const brokenInList = useCommonMost(
    `lines ${slot ?? className} ${room} ${size}`,
    isAlike && isSmall ? 1 : 0,
  );
  const isBroken = isSmall || (isAlike && brokenInList === 1);
  const lines = typeof props.lines === 'string' ? (isBroken ? 2 : 1) : (props.lines ?? 1);
  const gain = 1 + (lines - 1) * SECOND_LINE;
  const neededIn = (lettering: Lettering) => {
    const wide = (words: string) => ruler(words, isSaid, lettering);
    return lines === 1 ? wide(text) : Math.max(wide(text), longerHalf(text, wide) * SPARE * gain);
  };
  // Only parts of a list have to look alike, whatever size each has; the same word elsewhere may have another room.
  const place = slot ?? `${text} ${room} ${lines} ${size}`;
  const isTiny = useIsCommonTiny(themeId, place, neededIn('') * wider, room * gain);
  const most = useReadableWords(themeId)(room * gain) / wider;
  const needed = neededIn(isTiny ? 'is-tiny' : '');
  const isCut = isTiny && !props.children && needed > most && /\p{L}/u.test(text);
  const style = {
    '--len': Math.max(1, props.least ?? 0, isCut ? most : needed),
    '--room': room * gain,
    '--size': size,
    maxWidth: room,
  } as CSSProperties;
  const shown = isCut ? cutAfter(most, text, (words) => ruler(words, isSaid, 'is-tiny')) : text;
  return (
    <span
      className={isTiny ? `air-fit is-tiny ${className}` : `air-fit ${className}`}
      style={style}
      data-lines={lines}
      data-slot={slot}
    >
      {props.children ?? inOwnDirection(shown)}
    </span>
  );
}

/** Letters of the longer line where the text is broken in two as evenly as its words allow. */
function longerHalf(text: string, wide: (words: string) => number): number {
  const words = text.trim().split(/\s+/);
  const line = (from: number, to?: number) => wide(words.slice(from, to).join(' '));
  return Math.min(...words.map((_, at) => Math.max(line(0, at), line(at))));
}
