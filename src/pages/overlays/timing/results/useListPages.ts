/*
 * Turns the pages of a long list by timer or by a manual step, one counter serving both, and stops
 * at the last page.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { Results } from '#common/domain/scene/results.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useManualGridStep } from '../../../logic/grid/useManualGridStep.ts';

type PageSettings = Pick<Results, 'manual' | 'step' | 'pageSec'>;

/** The page to show, from 0: the next one comes by itself or by hand, and the last one stays. */
export function useListPages(count: number, { manual, step, pageSec }: PageSettings): number {
  const timers = usePausableTimers();
  const [turned, setTurned] = useState(0);
  const last = Math.max(0, count - 1);
  // A shrinking list pulls the counter back during render: turned 4 with a count of 3 becomes 2,
  // so later growth goes on from there.
  if (turned > last) setTurned(last);
  const page = Math.min(turned, last);
  const turn = () => setTurned((before) => Math.min(before + 1, last));
  useManualGridStep(true, manual, step, turn);
  const onTime = useEffectEvent(turn);
  const isTurning = !manual && page < last;
  useEffect(() => {
    if (!isTurning) return;
    // At least a second, even for a pageSec of 0.
    const timer = timers.setTimeout(() => onTime(), Math.max(1, pageSec) * 1000);
    return () => timers.clearTimeout(timer);
  }, [isTurning, page, count, pageSec, timers]);
  return page;
}
