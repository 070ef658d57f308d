/*
 * Draws the frame that the grid scenes share: the brand, the title with its details, the content
 * and, if asked for, a line that shows the progress. The section fades as a whole while the
 * content inside it can also slide, both on the same transition. Exit only plays when the caller
 * renders the board inside AnimatePresence.
 */
import './grid.css';
import { motion, type Transition } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';

interface Props {
  className: string;
  /**
   * Null leaves out the heading; the details below it stay.
   */
  title: string | null;
  /** Said below the title, where there is any of it. */
  details: readonly (string | null | undefined)[];
  /** Stands below them. */
  note?: ReactNode;
  /** How far through the grid the show is, 0 to 1. */
  share?: number;
  /** Where the content comes from, px. */
  from?: { x?: number; y?: number };
  /**
   * Length of both the fade and the slide. CardsGrid passes 0 for a hard cut.
   */
  seconds?: number;
  children: ReactNode;
}

/**
 * A bezier curve that starts fast and settles slowly.
 */
const ease: Transition['ease'] = [0.16, 1, 0.3, 1];

/** The whole picture: asphalt, whose race it is, and the grid. */
export function GridBoard({ className, title, details, note, share, from, seconds = 0.45, children }: Props) {
  const raceFlag = useRaceFlag();
  const transition = useSceneMotion().transition<Transition>({ duration: seconds, ease });
  // Used for entry and exit alike, so content that came from 48 px below leaves that way too. With
  // reduced motion the offset is empty and only the fade remains.
  const away = from && !motionReduced() ? from : {};
  return (
    <motion.section
      className={`gs-board ${className}`}
      data-slot="board"
      data-race-flag={raceFlag}
      initial={{ opacity: 0 }}
      animate={{ opacity: 1 }}
      exit={{ opacity: 0 }}
      transition={transition}
    >
      <motion.div
        className="gs-content"
        initial={away}
        animate={{ x: 0, y: 0 }}
        exit={away}
        transition={transition}
      >
        <header className="gs-head" data-slot="header">
          <BrandMark className="gs-logo" nameClassName="air-say gs-league" slot="logo" />
          <div>
            {title && (
              <h1 className="air-say" data-slot="headerTitle">
                {title}
              </h1>
            )}
            <p data-slot="track">{details.filter(Boolean).join(' · ')}</p>
            {note}
          </div>
        </header>
        {children}
        {share !== undefined && (
          <div className="air-line gs-line" style={{ '--v': share } as CSSProperties}>
            <i />
          </div>
        )}
      </motion.div>
    </motion.section>
  );
}
