import './takeover.css';
import { motion, type Transition } from 'motion/react';
import type { ReactNode } from 'react';
import { useSceneMotion } from '../../core/theme/useSceneMotion.ts';
import { BrandMark } from './BrandMark.tsx';
import { FittedText } from './FittedText.tsx';
import { useRaceFlag } from './useRaceFlag.ts';

interface Props {
  className?: string;
  /** Absent where the mark brings all that the head says. */
  title?: string;
  /** One line below the title. */
  detail?: string;
  /** In place of the broadcast's own mark. */
  mark?: ReactNode;
  children: ReactNode;
}

const fade: Transition = { duration: 0.3, ease: 'easeOut' };

/** Takes the whole picture: whose race it is, what is shown, and the board. Stands inside `AnimatePresence`. */
export function TakeoverBoard({ className = '', title, detail, mark, children }: Props) {
  const raceFlag = useRaceFlag();
  return (
    <motion.section
      className={`tk-board ${className}`}
      data-slot="board"
      data-race-flag={raceFlag}
      initial={{ opacity: 0 }}
      animate={{ opacity: 1 }}
      exit={{ opacity: 0 }}
      transition={useSceneMotion().transition(fade)}
    >
      <header className="tk-head" data-slot="header">
        {mark ?? <BrandMark className="tk-logo" nameClassName="air-say tk-league" slot="logo" />}
        {title !== undefined && (
          <div>
            <h1>
              <FittedText text={title} room={1200} size={58} className="air-say" slot="headerTitle" />
            </h1>
            {detail && <p data-slot="track">{detail}</p>}
          </div>
        )}
      </header>
      {children}
    </motion.section>
  );
}
