/*
 * Gives a component a clock that leaves out the time spent held. Only differences between two
 * readings tell something.
 */
import { use, useLayoutEffect, useState } from 'react';
import { TimersPausedContext } from './TimersPausedContext.ts';

/** Milliseconds that don't pass while the overlay is held, or `paused`. */
export function usePausableClock(paused = false): () => number {
  const isHeld = use(TimersPausedContext) || paused;
  const [clock] = useState(createPausableClock);
  useLayoutEffect(() => clock.setPaused(isHeld), [clock, isHeld]);
  return clock.now;
}

function createPausableClock() {
  let stoodStill = 0;
  let pausedAt: number | null = null;
  return {
    now: () => (pausedAt ?? Date.now()) - stoodStill,
    setPaused(paused: boolean) {
      if (paused === (pausedAt !== null)) return;
      // Held from 1000 to 4000 adds 3000, so `now` goes on from 1000 without a jump.
      if (pausedAt !== null) stoodStill += Date.now() - pausedAt;
      pausedAt = paused ? Date.now() : null;
    },
  };
}
