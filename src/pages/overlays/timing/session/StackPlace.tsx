import { motion } from 'motion/react';
import type { ReactNode } from 'react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';

/** A card's place in a stack. When others come or go it glides to its new one; entering and leaving are its content's. */
export function StackPlace({
  y,
  className,
  children,
}: {
  y: number;
  className?: string;
  children: ReactNode;
}) {
  const scene = useSceneMotion();
  const transition = motionReduced()
    ? { duration: 0 }
    : scene.transition({ type: 'spring' as const, stiffness: 440, damping: 36 });
  return (
    <motion.div className={className} initial={{ y }} animate={{ y }} transition={transition}>
      {children}
    </motion.div>
  );
}
