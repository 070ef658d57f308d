import type { TargetAndTransition, Transition } from 'motion/react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';

const wipeSec = { zeb: 0.2, ferro: 0.3 } as const;
/** Pixels beside the card for its shadow, and above it for a camera. */
const SIDE_PX = 90;
const TOP_PX = 120;

type Wipe = Readonly<Record<'initial' | 'animate' | 'exit', TargetAndTransition>>;

/** The card is uncovered from its left edge, and wiped away in the same direction, each time with its shadow. */
export function useWipe(kind: keyof typeof wipeSec): Wipe {
  const scene = useSceneMotion();
  if (motionReduced()) return { initial: { opacity: 0 }, animate: { opacity: 1 }, exit: { opacity: 0 } };
  const transition = scene.transition<Transition>({ duration: wipeSec[kind], ease: [0.7, 0, 0.84, 0] });
  return {
    initial: { clipPath: inset(covered, open) },
    animate: { clipPath: inset(open, open), transition },
    exit: { clipPath: inset(open, covered), transition },
  };
}

// Of one form, so that the edge can travel from one to the other.
const open = `calc(0% + ${-SIDE_PX}px)`;
const covered = `calc(100% + ${SIDE_PX}px)`;

function inset(right: string, left: string): string {
  return `inset(${-TOP_PX}px ${right} ${-SIDE_PX}px ${left})`;
}
