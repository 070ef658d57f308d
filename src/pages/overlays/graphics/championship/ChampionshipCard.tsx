import './championship.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import type { CoverKey } from '../../../core/frame/coverTable.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { CARD_W } from './cardLayout.ts';

interface Props {
  overlay: CoverKey;
  /** Null = the card leaves. */
  children: ReactNode;
  columns?: number;
  style?: CSSProperties;
}

/** A championship graphic in the tower's place. */
export function ChampionshipCard({ overlay, children, columns = 1, style }: Props) {
  const entrance = useEntrance('fromLeft');
  const raceFlag = useRaceFlag();
  return (
    <AnimatePresence>
      {children && (
        <motion.section
          className="air-card cho-card"
          style={{ ...style, width: CARD_W * columns }}
          data-race-flag={raceFlag}
          data-slot="board"
          {...entrance}
        >
          <FrameCover overlay={overlay} />
          {children}
        </motion.section>
      )}
    </AnimatePresence>
  );
}
