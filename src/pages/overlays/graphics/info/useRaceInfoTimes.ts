import { useEffect, useEffectEvent, useState } from 'react';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';

/** So long the card takes to leave. */
export const RACE_INFO_EXIT_MS = 260;

interface Times {
  /** The card is on by the operator's switch, and has something to show. */
  isUp: boolean;
  /** 0 or less: until it is switched off. */
  totalSec: number;
  /** When the partner's billboard comes; null = there is none. */
  billboardSec: number | null;
}

/** Ends the card after its time: it leaves, then its switch goes off. */
export function useRaceInfoTimes({ isUp, totalSec, billboardSec }: Times) {
  const timers = usePausableTimers();
  const { change } = useSceneStore();
  const [passed, setPassed] = useState(begun);
  const switchOff = useEffectEvent(() => change({ raceInfo: { active: false } }));
  useEffect(() => {
    setPassed(begun);
    if (!isUp || !(totalSec > 0)) return;
    const totalMs = totalSec * 1000;
    const set = [
      timers.setTimeout(
        () => setPassed((before) => ({ ...before, isLeaving: true })),
        Math.max(0, totalMs - RACE_INFO_EXIT_MS),
      ),
      timers.setTimeout(() => switchOff(), totalMs),
    ];
    if (billboardSec !== null) {
      const show = () => setPassed((before) => ({ ...before, hasBillboard: true }));
      set.push(timers.setTimeout(show, billboardSec * 1000));
    }
    return () => {
      for (const timer of set) timers.clearTimeout(timer);
    };
  }, [isUp, totalSec, billboardSec, timers]);
  return passed;
}

const begun = { isLeaving: false, hasBillboard: false };
