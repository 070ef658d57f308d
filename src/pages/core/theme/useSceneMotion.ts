// Motion follows the theme: "calm" takes longer, "punchy" is quicker.
import { useContext, useMemo } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { useTopic } from '../live/topicHooks.ts';
import { MotionFeelContext, type MotionFeelTiming, motionFeelTiming } from './motionFeel.tsx';

export interface SceneMotion {
  readonly scale: MotionFeelTiming;
  /** For the transitions of the motion library. */
  transition<T>(transition: T): T;
  /** Seconds between the parts of a list. */
  stagger(seconds: number): number;
  ms(ms: number): number;
}

export function useSceneMotion(): SceneMotion {
  const provided = useContext(MotionFeelContext);
  const live = useTopic('session', (session) => session.theme?.motionFeel, Object.is, provided === null);
  // A timing from the context wins over the feel on air.
  const scale = provided ?? motionFeelTiming(live);
  // The object stays the same while the timing does, so effects that depend on it don't run again.
  return useMemo(
    () => ({
      scale,
      transition: (transition) => scaleTransition(transition, scale.duration),
      stagger: (seconds) => scaleStagger(seconds, scale.stagger),
      ms: (ms) => scaleMs(ms, scale.duration),
    }),
    [scale],
  );
}

/** A spring has no length of its own: its stiffness and damping make the same curve faster or slower. */
export function scaleTransition<T>(transition: T, factor: number): T {
  // Also ends the recursion: numbers, strings and arrays such as `ease` come back as they are.
  if (!isActive(factor) || !isPlainObject(transition)) return transition;
  const scaled: Record<string, unknown> = {};
  for (const [key, value] of Object.entries(transition)) {
    const isLength = key === 'duration' || key === 'visualDuration';
    scaled[key] =
      isLength && typeof value === 'number' ? rounded(value * factor) : scaleTransition(value, factor);
  }
  // A spring that names only one of the two gets both written out, as its curve keeps its shape
  // only if both change.
  const { duration, visualDuration, stiffness = 100, damping = 10 } = transition;
  if (isSpring(transition) && duration === undefined && visualDuration === undefined) {
    // Speed goes with the root of the stiffness, hence the square. With factor 2, 100 and 10
    // become 25 and 5, and damping / (2 * √stiffness) stays 0.5.
    scaled.stiffness = rounded(Number(stiffness) / factor ** 2);
    scaled.damping = rounded(Number(damping) / factor);
  }
  return scaled as T;
}

/**
 * Without a type, stiffness or damping alone makes it a spring.
 */
function isSpring({ type, stiffness, damping }: Record<string, unknown>): boolean {
  return type === 'spring' || (type === undefined && (stiffness ?? damping) !== undefined);
}

export function scaleStagger(seconds: number, factor: number): number {
  return isActive(factor) ? rounded(seconds * factor) : seconds;
}

export function scaleMs(ms: number, factor: number): number {
  return isActive(factor) ? Math.round(ms * factor) : ms;
}

/**
 * Zero would divide a spring's values by zero; 1 returns the input itself, not a copy.
 */
function isActive(factor: number): boolean {
  return Number.isFinite(factor) && factor > 0 && factor !== 1;
}

function rounded(value: number): number {
  return Math.round(value * 1000) / 1000;
}

/**
 * Copying entry by entry would strip class instances of their prototype, so they are passed
 * through.
 */
function isPlainObject(value: unknown): value is Record<string, unknown> {
  return isRecord(value) && Object.getPrototypeOf(value) === Object.prototype;
}
