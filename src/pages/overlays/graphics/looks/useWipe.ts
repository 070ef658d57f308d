import type { TargetAndTransition, Transition } from 'motion/react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';

/** Room for what stands out of the card, and seconds. */
const wipes = {
  zeb: { top: -120, right: -90, bottom: -90, sec: 0.2 },
  ferro: { top: -400, right: -520, bottom: -20, sec: 0.3 },
} as const;

type Wipe = Readonly<Record<'initial' | 'animate' | 'exit', TargetAndTransition>>;

/** The card is uncovered from its left edge, and wiped away in the same direction. */
export function useWipe(kind: keyof typeof wipes): Wipe {
  const scene = useSceneMotion();
  if (motionReduced()) return { initial: { opacity: 0 }, animate: { opacity: 1 }, exit: { opacity: 0 } };
  const { top, right, bottom, sec } = wipes[kind];
  const inset = (rightEdge: string, left: string) => `inset(${top}px ${rightEdge} ${bottom}px ${left})`;
  const transition = scene.transition<Transition>({ duration: sec, ease: [0.7, 0, 0.84, 0] });
  return {
    initial: { clipPath: inset('100%', '0%') },
    animate: {
      clipPath: inset('0%', '0%'),
      transition,
      transitionEnd: { clipPath: inset(`${right}px`, '0%') },
    },
    exit: { clipPath: inset(`${right}px`, '100%'), transition },
  };
}
