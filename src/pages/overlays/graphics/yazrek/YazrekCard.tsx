/*
 * Wraps the content of an overlay card in one animated section, which fades and slides by 8 px as
 * it comes and goes. Falsy children take the section out, but AnimatePresence holds it in the page
 * until its exit has run. A new identity is a new key, and mode "wait" then keeps the next card
 * back until the old one has left.
 */
import './yazrek.css';
import { AnimatePresence, motion, type Transition } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';

interface Props {
  /** What the card is about: with another, the old card leaves before the new one comes. */
  identity: string | number;
  className: string;
  /** Px; absent where the sheet says it. */
  width?: number;
  textScale: number;
  /** Null = the card leaves. */
  children: ReactNode;
}

const move: Transition = { duration: 0.25, ease: 'easeOut' };

/**
 * Must stay mounted while its card leaves: callers pass null children instead of dropping it,
 * since an unmounted AnimatePresence plays no exit.
 */
export function YazrekCard({ identity, className, width, textScale, children }: Props) {
  const scene = useSceneMotion();
  const raceFlag = useRaceFlag();
  // With reduced motion there is no start state, an empty exit and a duration of 0, so the card
  // stands or is gone at once.
  const isStill = motionReduced();
  const away = isStill ? {} : { opacity: 0, y: 8 };
  return (
    <AnimatePresence mode="wait">
      {children && (
        <motion.section
          key={identity}
          className={`air-card yz ${className}`}
          style={{ '--yz-text': textScale, width } as CSSProperties}
          data-race-flag={raceFlag}
          data-slot="card"
          initial={isStill ? false : away}
          animate={{ opacity: 1, y: 0 }}
          exit={away}
          transition={isStill ? { duration: 0 } : scene.transition(move)}
        >
          {children}
        </motion.section>
      )}
    </AnimatePresence>
  );
}
