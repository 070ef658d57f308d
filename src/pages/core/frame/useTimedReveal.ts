// Showing something for a while after a moment of the race. The times stand still while the overlay is held.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { serviceNow } from '../live/serviceClock.ts';
import type { TimerId } from '../timers/pausableTimers.ts';
import { usePausableTimers } from '../timers/usePausableTimers.ts';

/** True for so many seconds after each time that the condition becomes true. Absent: not known yet. */
export function useRevealOnRise(condition: boolean | undefined, seconds: number): boolean {
  const { showing, reveal } = useReveal();
  useOnRise(condition, () => reveal(seconds));
  return showing;
}

/** True while the condition is, and for so many seconds longer. */
export function useHoldAfterEnd(condition: boolean, seconds: number): boolean {
  const { showing, reveal, keep } = useReveal(condition);
  useOnRise(condition, keep);
  useOnRise(!condition, () => reveal(seconds));
  return condition || showing;
}

/** True for `holdSec` when a caution begins, and every so many minutes (0 = never). */
export function useCautionOrIntervalReveal({
  onCaution,
  everyMin,
  holdSec,
  cautionActive,
}: {
  onCaution: boolean;
  everyMin: number;
  holdSec: number;
  /** Absent: not known yet. */
  cautionActive: boolean | undefined;
}): boolean {
  const { showing, reveal } = useReveal();
  const show = useEffectEvent(() => reveal(Math.max(1, holdSec)));
  useOnRise(cautionActive, () => {
    if (onCaution) reveal(Math.max(1, holdSec));
  });
  useEffect(() => {
    if (!(everyMin > 0)) return;
    const interval = setInterval(() => show(), everyMin * 60_000);
    return () => clearInterval(interval);
  }, [everyMin]);
  return showing;
}

/** True for so many seconds from a moment of the wall clock; 0 seconds never end. */
export function useWithinWindow(startMs: number | null, seconds: number): boolean {
  const endMs = startMs === null ? null : startMs + seconds * 1000;
  const [, setEnded] = useState<number | null>(null);
  useEffect(() => {
    const left = endMs === null || seconds <= 0 ? 0 : endMs - serviceNow();
    if (left <= 0) return;
    const timer = setTimeout(() => setEnded(endMs), left);
    return () => clearTimeout(timer);
  }, [endMs, seconds]);
  return endMs !== null && (seconds <= 0 || serviceNow() < endMs);
}

/** Not for a condition that holds from the start, as on a page that is loaded during a caution. */
function useOnRise(condition: boolean | undefined, onRise: () => void): void {
  const was = useRef(condition);
  const rise = useEffectEvent(onRise);
  useEffect(() => {
    if (condition && was.current === false) rise();
    was.current = condition;
  }, [condition]);
}

function useReveal(initially = false) {
  const timers = usePausableTimers();
  const [showing, setShowing] = useState(initially);
  const timer = useRef<TimerId>(undefined);
  useEffect(() => () => timers.clearTimeout(timer.current), [timers]);
  function keep() {
    timers.clearTimeout(timer.current);
    setShowing(true);
  }
  function reveal(seconds: number) {
    keep();
    timer.current = timers.setTimeout(() => setShowing(false), seconds * 1000);
  }
  return { showing, reveal, keep };
}
