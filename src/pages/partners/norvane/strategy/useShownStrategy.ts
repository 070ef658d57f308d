import { use, useEffect, useState } from 'react';
import type { PitStrategySheet } from '#common/domain/scene/norvane/pitStrategy.ts';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';

/** How long each strategy stands out while they take turns. */
export const NV_STRAT_CYCLE_MS = 4500;

/** Which strategy stands out now, by its place in the list. */
export function useShownStrategy({ show, strategies }: PitStrategySheet): number {
  const [turn, setTurn] = useState(0);
  const timers = usePausableTimers(use(UnseenContext));
  const count = strategies.length;
  const now = turn < count ? turn : 0;
  const takesTurns = show === 'auto' && count > 1;
  useEffect(() => {
    if (!takesTurns) return;
    const timer = timers.setTimeout(() => setTurn((now + 1) % count), NV_STRAT_CYCLE_MS);
    return () => timers.clearTimeout(timer);
  }, [timers, takesTurns, count, now]);
  return show === 'auto' ? now : Math.min(show, count - 1);
}
