/*
 * Frames a championship graphic and animates its coming and going. Passing null as `children`
 * starts the exit, so callers must keep this component mounted for the exit to be seen.
 */
import './championship.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import type { CoverKey } from '../../../core/frame/coverTable.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';

interface Props {
  overlay: CoverKey;
  /** Null = the card leaves. */
  children: ReactNode;
  /** Px. */
  width?: number;
  style?: CSSProperties;
}

/** A championship graphic in the tower's place. */
export function ChampionshipCard({ overlay, children, width, style }: Props) {
  const entrance = useEntrance('fromLeft');
  const raceFlag = useRaceFlag();
  // `AnimatePresence` holds the section until its exit is over. The cover is inside it and so
  // stays for as long as the section does. `width` comes after the spread and replaces any width
  // in `style`, even when it is undefined.
  return (
    <AnimatePresence>
      {children && (
        <motion.section
          className="air-card cho-card"
          style={{ ...style, width }}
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
