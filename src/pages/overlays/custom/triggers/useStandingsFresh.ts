/*
 * Listens to the standings, notes when their session time last changed, and hands out a function
 * that compares that moment with now.
 */
import { use, useCallback, useEffect, useRef } from 'react';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { STANDINGS_FRESH_MS } from '../triggerStates.ts';

/** Tells whether the clock of the session moves; samples always do. */
export function useStandingsFresh(enabled: boolean): () => boolean {
  const isSample = use(LiveDataOverrideContext) !== null;
  // NaN differs from every number, so the first standings count as a move; until they come, minus
  // infinity makes live data not fresh.
  const last = useRef({ sessionTime: Number.NaN, movedAt: Number.NEGATIVE_INFINITY });
  useEffect(() => {
    if (!enabled || isSample) return;
    return getOverlayHubClient().on('standings', (_, { sessionTime }) => {
      if (sessionTime !== last.current.sessionTime) last.current = { sessionTime, movedAt: Date.now() };
    });
  }, [enabled, isSample]);
  return useCallback(() => isSample || Date.now() - last.current.movedAt < STANDINGS_FRESH_MS, [isSample]);
}
