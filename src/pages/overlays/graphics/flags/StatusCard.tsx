import './statusStrip.css';
import { type CSSProperties, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { useOverlayThemeId } from '../../../core/lib/useOverlayThemeId.ts';
import { useSceneValue } from '../../../core/scene/useSceneConfig.ts';
import { useRaceFlag } from '../kit/useRaceFlag.ts';
import { type DialMemory, type DialSession, stepDial } from './dialShare.ts';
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
  useTightness(card, `${themeId} ${style} ${words.replace(/\d/g, '0')}`);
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

/** From the tower to the logo. */
const ROOM_PX = 760;

/**
 * `data-tight` where one line is too long: the rest then stands on two. What is still too wide gets smaller. Measured when
 * words or fonts change.
 */
function useTightness(card: RefObject<HTMLElement | null>, words: string): void {
  useLayoutEffect(() => {
    const measure = () => {
      const element = card.current;
      if (!element) return;
      element.removeAttribute('data-tight');
      element.toggleAttribute('data-tight', element.offsetWidth > ROOM_PX);
      element.style.setProperty('--fit', String(Math.min(1, ROOM_PX / element.offsetWidth)));
    };
    measure();
    document.fonts.addEventListener('loadingdone', measure);
    return () => document.fonts.removeEventListener('loadingdone', measure);
  }, [card, words]);
}
