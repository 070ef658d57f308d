// How graphics come and go: from their nearest edge, a short way, and back the same way. Inside a card everything moves
// as one.
import type { TargetAndTransition, Transition } from 'motion/react';
import { useMemo } from 'react';
import { motionReduced } from '../../core/page/pageKind.ts';
import { useSceneMotion } from '../../core/theme/useSceneMotion.ts';

interface Entrance {
  /** Px from where it comes: negative = from the left, from above. */
  readonly x?: number;
  readonly y?: number;
  readonly scale?: number;
  readonly move: Transition;
}

const spring = (stiffness: number, damping: number): Transition => ({ type: 'spring', stiffness, damping });

// biome-ignore format: one kind a line
export const entrances = {
  /** Rows of lists that aren't the tower. */
  row: { x: -16, move: spring(560, 40) },
  /** Driver card, battle. */
  card: { y: 28, move: spring(420, 34) },
  pit: { y: 24, move: spring(440, 32) },
  /** What has just happened, at the right. */
  moment: { x: 36, move: spring(440, 32) },
  /** Flags and other calls, at the top. */
  call: { y: -28, scale: 0.96, move: spring(460, 32) },
  penalty: { y: -16, scale: 0.94, move: spring(420, 30) },
  /** Boards and takeovers. */
  board: { y: 40, move: { duration: 0.5, ease: [0.16, 1, 0.3, 1] } },
  /** What stands at the edge and has no entrance of its own. */
  fromLeft: { x: -24, move: spring(440, 32) },
  fromRight: { x: 24, move: spring(440, 32) },
  fromAbove: { y: -24, move: spring(440, 32) },
  fromBelow: { y: 24, move: spring(440, 32) },
} satisfies Readonly<Record<string, Entrance>>;

/** Spread over a `motion` element inside `AnimatePresence`. */
export interface EntranceProps {
  readonly initial: TargetAndTransition;
  readonly animate: TargetAndTransition;
  readonly exit: TargetAndTransition;
  readonly transition: Transition;
}

export function useEntrance(kind: keyof typeof entrances): EntranceProps {
  const scene = useSceneMotion();
  const reduced = motionReduced();
  return useMemo(() => {
    const { move, ...from }: Entrance = entrances[kind];
    if (reduced) {
      return { initial: hidden, animate: shown, exit: hidden, transition: { duration: 0.15 } };
    }
    const away = { ...hidden, ...from };
    const here = {
      ...shown,
      ...(from.x && { x: 0 }),
      ...(from.y && { y: 0 }),
      ...(from.scale && { scale: 1 }),
    };
    const transition = scene.transition({ ...move, opacity: { duration: 0.2 } });
    // The next one waits until the way out has ended, which a spring does long after it is unseen.
    const exit = { ...away, transition: scene.transition(leave) };
    return { initial: away, animate: here, exit, transition };
  }, [kind, reduced, scene]);
}

const leave = { duration: 0.18, ease: 'easeIn' } as const;
const hidden = { opacity: 0 };
const shown = { opacity: 1 };
