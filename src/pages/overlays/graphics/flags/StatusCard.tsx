import './statusStrip.css';
import { type CSSProperties, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { type DialMemory, type DialSession, stepDial } from './dialShare.ts';
import { leftLimit } from './leftLimit.ts';
import { metaOf, type StatusCells, weatherLine } from './statusCells.ts';
import { statusStyles } from './statusStyles.tsx';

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
  const words = [cells.label, cells.timeMain, cells.timeSub, weatherLine(cells), ...metaOf(cells)].join('  ');
  useFit(card, leftLimit(themeId));
  const vars = { '--flag': cells.color, '--len': words.length, '--dial': useDial(session) };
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

function useDial(session: DialSession | null): number {
  const [memory, setMemory] = useState<DialMemory | null>(null);
  const step = stepDial(memory, session);
  if (step.memory !== memory) setMemory(step.memory);
  return step.share;
}

/** Between the tower and the caution counter. */
const MOST_PX = 760;
const RIGHT_PX = 1340;
const CENTRE_PX = 960;
/** What hardly fits on one line keeps its two: the clock changes the width all the time. */
const SPARE_PX = 24;

/**
 * `data-tight` where one line is too long: the rest then stands on two. What is still too wide gets smaller, and what would
 * stand on a wide tower moves aside.
 */
export function useFit(card: RefObject<HTMLElement | null>, limitPx: number): void {
  useLayoutEffect(() => {
    const element = card.current;
    if (!element) return;
    const roomPx = Math.min(MOST_PX, RIGHT_PX - limitPx);
    const fit = () => {
      const onOneLinePx = element.hasAttribute('data-tight') ? roomPx - SPARE_PX : roomPx;
      element.removeAttribute('data-tight');
      element.toggleAttribute('data-tight', element.offsetWidth > onOneLinePx);
      const width = Math.min(roomPx, element.offsetWidth);
      element.style.setProperty('--fit', String(width / element.offsetWidth));
      element.style.setProperty('--aside', `${Math.max(0, limitPx - (CENTRE_PX - width / 2))}px`);
    };
    // Words, the theme's sheet and its fonts change the size.
    const sizes = new ResizeObserver(fit);
    sizes.observe(element);
    return () => sizes.disconnect();
  }, [card, limitPx]);
}
