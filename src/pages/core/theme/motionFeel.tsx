import { createContext, type ReactNode, useContext } from 'react';
import { type MotionFeel, motionFeels } from '#common/domain/themes/scales.ts';
import { useTopic } from '../live/topicHooks.ts';

/** Factors on the length of animations and on the steps between their parts. */
export interface MotionFeelTiming {
  readonly duration: number;
  readonly stagger: number;
}

/** Null where no provider stands above. */
export const MotionFeelContext = createContext<MotionFeelTiming | null>(null);
const OverrideContext = createContext<MotionFeelTiming | null>(null);

export function motionFeelTiming(feel: unknown): MotionFeelTiming {
  return typeof feel === 'string' && Object.hasOwn(motionFeels, feel)
    ? motionFeels[feel as MotionFeel]
    : motionFeels.broadcast;
}

/** Gives what is drawn below it the pace of the theme on air. */
export function MotionFeelProvider({ children }: { children: ReactNode }) {
  const override = useContext(OverrideContext);
  const feel = useTopic('session', (session) => session.theme?.motionFeel);
  return <MotionFeelContext value={override ?? motionFeelTiming(feel)}>{children}</MotionFeelContext>;
}

interface MotionFeelOverrideProps {
  feel: MotionFeel | undefined;
  /** Off: the level above decides. */
  active?: boolean;
  children: ReactNode;
}

/** Gives the providers below it another pace: that of a theme that is being edited. */
export function MotionFeelOverride({ feel, active = true, children }: MotionFeelOverrideProps) {
  const above = useContext(OverrideContext);
  return <OverrideContext value={active ? motionFeelTiming(feel) : above}>{children}</OverrideContext>;
}

export function useMotionFeel(): MotionFeelTiming {
  return useContext(MotionFeelContext) ?? motionFeels.broadcast;
}
