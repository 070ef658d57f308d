/*
 * Mounts a card while it is wanted and keeps it up for its leaving animation. When active ends,
 * the phase goes from on to exit, and to off once that animation has run. With motion switched
 * off, or an exit of kind none, it goes straight to off.
 */
import { type CSSProperties, type ReactNode, use, useState } from 'react';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import { enterAnimation, exitStyle } from '../look/useElementMotion.ts';

interface Props {
  active: boolean;
  box: CSSProperties;
  enter: MotionSpec;
  exit: MotionSpec;
  /** Called only while the card is up. */
  children(): ReactNode;
}

/** Comes while it is active, and stays until it has moved out. */
export function PopoutCard({ active, box, enter, exit, children }: Props) {
  const moves = use(MotionSwitchContext);
  const feel = useMotionFeel();
  const [phase, setPhase] = useState<'on' | 'exit' | 'off'>(active ? 'on' : 'off');
  if (active && phase !== 'on') setPhase('on');
  if (!active && phase === 'on') setPhase(moves && exit.kind !== 'none' ? 'exit' : 'off');
  if (phase === 'off') return null;
  const motion = phase === 'on' ? { animation: enterAnimation(enter, 0, feel) } : exitStyle(exit, feel);
  return (
    <div
      data-popout-card={phase}
      style={{ ...box, pointerEvents: 'none', ...(moves && motion) }}
      onAnimationEnd={({ target, currentTarget }) => {
        // Animations that end inside the card bubble up to here too; only the box's own may take
        // it down.
        if (phase === 'exit' && target === currentTarget) setPhase('off');
      }}
    >
      {children()}
    </div>
  );
}
