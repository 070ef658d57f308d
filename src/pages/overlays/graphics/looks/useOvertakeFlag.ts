import { useEffect, useState } from 'react';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';

const HOLD_MS = 6000;

/** True for a while after another car has taken the lead of the pair. */
export function useOvertakeFlag(leaderIdx: number): boolean {
  const timers = usePausableTimers();
  const [seen, setSeen] = useState({ leaderIdx, isNew: false });
  if (seen.leaderIdx !== leaderIdx) setSeen({ leaderIdx, isNew: true });
  useEffect(() => {
    if (!seen.isNew) return;
    const timer = timers.setTimeout(() => setSeen((now) => ({ ...now, isNew: false })), HOLD_MS);
    return () => timers.clearTimeout(timer);
  }, [seen, timers]);
  return seen.isNew;
}
