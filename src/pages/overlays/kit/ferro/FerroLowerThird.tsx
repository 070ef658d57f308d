import './ferro.css';
import { motion, type TargetAndTransition } from 'motion/react';
import type { ReactNode } from 'react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { FerroLamps } from './FerroLamps.tsx';

export type FerroTone = 'purple' | 'yellow' | 'green' | 'red' | 'white' | 'chequer' | 'penalty';

interface Props {
  tone: FerroTone;
  /** The field at the left. */
  block: ReactNode;
  children: ReactNode;
  /** A cell at the right. */
  side?: ReactNode;
  sideKind?: 'stat' | 'end';
  /** In px; absent = as wide as its content. */
  sideWidth?: number;
  topLine?: boolean;
  className?: string;
}

/** A panel that says one thing about the race. Inside `AnimatePresence` it also leaves with a move. */
export function FerroLowerThird({
  tone,
  block,
  children,
  side,
  sideKind = 'stat',
  sideWidth,
  topLine = false,
  className,
}: Props) {
  return (
    <motion.section
      {...(motionReduced() ? fade : move)}
      className={['air-card ferro-lt', className].filter(Boolean).join(' ')}
      data-tone={tone}
      data-slot="card"
    >
      {topLine && <i className="ferro-lt-line" />}
      <div className="air-head ferro-lt-block">
        <FerroLamps tone={tone} />
        {block}
      </div>
      <div className="air-solid ferro-lt-main">{children}</div>
      {side && (
        <div className="air-solid ferro-lt-side" data-side={sideKind} style={{ width: sideWidth }}>
          {side}
        </div>
      )}
    </motion.section>
  );
}

/** This look keeps its own pace in every theme. */
const move: Record<'initial' | 'animate' | 'exit', TargetAndTransition> = {
  initial: { opacity: 0, y: 20 },
  animate: {
    opacity: 1,
    y: 0,
    transition: {
      opacity: { duration: 0.38, ease: 'easeOut' },
      y: { duration: 0.64, ease: [0.16, 1, 0.3, 1] },
    },
  },
  exit: {
    opacity: 0,
    y: 20,
    transition: {
      opacity: { duration: 0.26, ease: 'easeOut' },
      y: { duration: 0.34, ease: [0.7, 0, 0.84, 0] },
    },
  },
};
const fade = { initial: { opacity: 0 }, animate: { opacity: 1 }, exit: { opacity: 0 } };
