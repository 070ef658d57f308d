import './statusStrip.css';
import { type CSSProperties, type RefObject, useLayoutEffect, useRef } from 'react';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { type DialSession, dialShare } from './dialShare.ts';
import type { StatusCells } from './statusCells.ts';
import { statusStyles } from './statusStyles.tsx';
import { useLeftLimit } from './useLeftLimit.ts';

interface Props {
  cells: StatusCells;
  session: DialSession | null;
  size: CSSProperties | undefined;
}

/** The status strip in the style that the operator has chosen. */
export function StatusCard({ cells, session, size }: Props) {
  const style = useSceneValue(({ statusStrip }) => statusStrip.style);
  const themeId = useOverlayThemeId('status');
  const raceFlag = useRaceFlag();
  const card = useRef<HTMLDivElement>(null);
  useFit(card, useLeftLimit(themeId));
  const vars = { '--flag': cells.color, '--dial': dialShare(session) };
  const Drawing = statusStyles[style] ?? statusStyles.classic;
  return (
    <div
      ref={card}
      className="status"
      style={{ ...size, ...vars } as CSSProperties}
      data-style={style}
      data-flag={cells.flag}
      data-race-flag={raceFlag}
    >
      <Drawing cells={cells} />
    </div>
  );
}

/** Between the tower and the caution counter. */
const MOST_PX = 760;
const RIGHT_PX = 1340;
const CENTRE_PX = 960;
/** What hardly fits on one line keeps its two: the clock changes the width all the time. */
const SPARE_PX = 24;
/** Two lines become one only with room for the next long word, too: "Damp" follows "Lightly wet" within minutes. */
const NEXT_WORD_PX = 110;
/** Widths of letters, per cent; what needs narrower ones can't be read from a sofa. */
const LETTERS = [100, 94, 88, 82, 76, 70] as const;
/** So much smaller a line may get that lacks a few letters: nobody sees it, and everybody sees it break in two. */
const LEAST_SIZE = 0.93;

/**
 * Letters are as wide as the line allows. `data-tight` where it is too long for any: the rest then stands on two. What is
 * still too wide gets smaller, and what would stand on a wide tower moves aside.
 */
export function useFit(card: RefObject<HTMLElement | null>, limitPx: number): void {
  const flag = useRaceFlag();
  const t = useTranslate();
  // Begins anew with each flag and language: the words are others, and those that made the line too long are gone with it.
  useLayoutEffect(() => {
    const element = card.current;
    if (!element) return;
    const roomPx = Math.min(MOST_PX, RIGHT_PX - limitPx);
    let chosen: number = LETTERS[0];
    const fit = () => {
      element.removeAttribute('data-tight');
      const spare = chosen === 0 ? NEXT_WORD_PX : SPARE_PX;
      const fitting = LETTERS.find((letters) => {
        element.style.setProperty('--narrow', `${letters}%`);
        const width = element.offsetWidth * (letters === LETTERS.at(-1) ? LEAST_SIZE : 1);
        return width <= (letters > chosen ? roomPx - spare : roomPx);
      });
      element.toggleAttribute('data-tight', fitting === undefined);
      chosen = fitting ?? 0;
      const width = Math.min(roomPx, element.offsetWidth);
      element.style.setProperty('--fit', String(width / element.offsetWidth));
      element.style.setProperty('--aside', `${Math.max(0, limitPx - (CENTRE_PX - width / 2))}px`);
    };
    // Words, the theme's sheet and its fonts change the size.
    const sizes = new ResizeObserver(fit);
    sizes.observe(element);
    // In the font that stood in for the theme's it may have been too long.
    const fitAnew = () => {
      chosen = LETTERS[0];
      fit();
    };
    document.fonts.addEventListener('loadingdone', fitAnew);
    return () => {
      sizes.disconnect();
      document.fonts.removeEventListener('loadingdone', fitAnew);
    };
  }, [card, limitPx, flag, t]);
}
