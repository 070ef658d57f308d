import type { TargetAndTransition, Transition } from 'motion/react';

export interface RowMotion {
  readonly initial: TargetAndTransition;
  readonly animate: TargetAndTransition;
  readonly exit: TargetAndTransition;
  readonly transition: Transition;
}

/** How rows come, move and go: springing, or gliding for so long when the whole tower changes. */
export function lbRowMotion(glideMs: number): RowMotion {
  if (glideMs > 0) {
    const duration = glideMs / 1000;
    return {
      initial: { opacity: 0 },
      animate: { opacity: 1 },
      exit: { opacity: 0 },
      transition: { layout: { type: 'tween', ease: 'easeOut', duration }, opacity: { duration } },
    };
  }
  return {
    initial: { opacity: 0, x: -16 },
    animate: { opacity: 1, x: 0 },
    exit: { opacity: 0, x: 16 },
    transition: { duration: 0.2, layout: { type: 'spring', stiffness: 560, damping: 40 } },
  };
}
