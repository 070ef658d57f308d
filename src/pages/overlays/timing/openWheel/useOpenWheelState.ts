/*
 * Feeds openWheelState with what it can't know itself: the time, the moment the flag turned green
 * and the latest fastest lap worth telling. useClock draws the component again when a hold runs
 * out, so a card or band leaves on time even if no data arrives.
 */
import { useEffect, useReducer, useState } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { serviceNow } from '../../../core/live/serviceClock.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useFastestLapEvents } from '../../../logic/race/fastestLapTracker.ts';
import type { TowerField } from '../tower/useTowerField.ts';
import {
  FASTEST_LAP_HOLD_MS,
  GREEN_FLAG_HOLD_MS,
  heroFastestLap,
  type OpenWheelState,
  openWheelState,
} from './openWheelState.ts';

export function useOpenWheelState(view: TowerField, leader: StandingsCar | null): OpenWheelState {
  const { session, kind, phase, field } = view;
  const fastestLap = heroFastestLap(useFastestLapEvents(), field);
  const greenSinceMs = useGreenSince();
  // With no lap or no green seen, the sum is just the hold itself, a moment long past on the wall
  // clock, and sets no timer.
  const nowMs = useClock([
    (fastestLap?.wallTime ?? 0) + FASTEST_LAP_HOLD_MS,
    greenSinceMs + GREEN_FLAG_HOLD_MS,
  ]);
  return openWheelState({
    flag: view.flag,
    racePhase: phase,
    sessionKind: kind,
    oneToGreen: session?.oneToGreen ?? false,
    greenSinceMs,
    fastestLap,
    leader,
    nowMs,
    cars: field,
  });
}

/** Wall clock of the change to green; 0 under another flag, and for a green that the page has found. */
function useGreenSince(): number {
  const flag = useTopic('liveData', (live) => live.flag);
  const [seen, setSeen] = useState<{ flag: SimFlag | undefined; since: number }>({ flag, since: 0 });
  // State is set during render, so the new flag and its time count at once. This comparison ends
  // the repeat that follows.
  if (flag === seen.flag) return seen.since;
  const since = flag === 'green' && seen.flag !== undefined ? serviceNow() : 0;
  setSeen({ flag, since });
  return since;
}

/** Wall clock, ms. The component draws again when one of the moments has come, even without new data. */
function useClock(moments: readonly number[]): number {
  const [, draw] = useReducer((count: number) => count + 1, 0);
  const now = serviceNow();
  // Only moments still ahead count. With none left, Math.min of nothing is Infinity and no timer
  // is set.
  const next = Math.min(...moments.filter((at) => at > now));
  useEffect(() => {
    if (next === Number.POSITIVE_INFINITY) return;
    const end = setTimeout(draw, Math.max(0, next - serviceNow()));
    return () => clearTimeout(end);
  }, [next]);
  return now;
}
