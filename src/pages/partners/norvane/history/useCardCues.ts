import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import {
  type DwellState,
  type OnceState,
  type Subject,
  stepDwellCooldown,
  stepOncePerSubject,
} from './cueSteps.ts';

const TICK_MS = 500;
/** Between two showings of a card, beside the time that it stays. */
const PAUSE_MS = 20_000;

interface OnceSettings {
  /** The operator wants the card to come by itself. */
  readonly auto: boolean;
  readonly holdMs: number;
  /** The card would have something to tell. */
  readonly hasContent: boolean;
}

/** The subject that has brought the card up by itself; null when its time is over. */
export function useOncePerSubject(
  subject: Subject,
  { auto, holdMs, hasContent }: OnceSettings,
): string | null {
  const { held, hold } = useHeld(holdMs);
  const state = useRef<OnceState>(null);
  const step = useEffectEvent(() => {
    const next = stepOncePerSubject(state.current, subject, hasContent);
    state.current = next.state;
    if (next.fires && auto && subject) hold(subject);
  });
  useEffect(() => step(), [subject, hasContent]);
  return held;
}

interface DwellSettings {
  readonly auto: boolean;
  /** Another card is up in its place. */
  readonly isTaken: boolean;
  readonly dwellMs: number;
  readonly cooldownMs: number;
  readonly holdMs: number;
}

/** The key that has lasted long enough to bring the card up by itself; null when its time is over. */
export function useDwellCooldownCue(key: Subject, settings: DwellSettings): string | null {
  const { auto, isTaken, dwellMs, cooldownMs, holdMs } = settings;
  const { held, hold } = useHeld(holdMs);
  const state = useRef<DwellState>(null);
  const step = useEffectEvent(() => {
    const times = { dwellMs, cooldownMs, spacingMs: holdMs + PAUSE_MS, isTaken };
    const next = stepDwellCooldown(state.current, key, performance.now(), times);
    state.current = next.state;
    if (next.fires && auto && key) hold(key);
  });
  useEffect(() => {
    step();
    const ticks = setInterval(step, TICK_MS);
    return () => clearInterval(ticks);
  }, [key]);
  return held;
}

function useHeld(holdMs: number) {
  const timers = usePausableTimers();
  const timer = useRef<number>(null);
  const [held, setHeld] = useState<string | null>(null);
  const hold = useCallback(
    (subject: string) => {
      timers.clearTimeout(timer.current);
      setHeld(subject);
      timer.current = timers.setTimeout(() => setHeld(null), holdMs);
    },
    [timers, holdMs],
  );
  useEffect(() => () => timers.clearTimeout(timer.current), [timers]);
  return { held, hold };
}
