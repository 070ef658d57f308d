import { use, useLayoutEffect, useState } from 'react';
import { createPausableTimers, type PausableTimers } from './pausableTimers.ts';
import { TimersPausedContext } from './TimersPausedContext.ts';

/** Timers that stand still while the overlay is held, or `paused`. The caller clears what it no longer wants. */
export function usePausableTimers(paused = false): PausableTimers {
  const isHeld = use(TimersPausedContext) || paused;
  const [timers] = useState(createPausableTimers);
  // Before the caller's own effects, so that timers which they set in a held overlay wait from the start.
  useLayoutEffect(() => timers.setPaused(isHeld), [timers, isHeld]);
  return timers;
}
