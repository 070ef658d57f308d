/*
 * Leads through pages that hold, leave and make way for the next. One state object carries the
 * phase, and a pausable timer moves it on; in manual mode the operator's step starts the leaving
 * instead. Once the race has begun, the timer fires without delay and ends the show.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useManualGridStep } from '../../../logic/grid/useManualGridStep.ts';
import { useRaceHasBegun } from './useRaceHasBegun.ts';

/** So long the cards of a page take to leave. */
const LEAVE_MS = 420;

interface Pages {
  shown: boolean;
  count: number;
  /** Called after the last page; without it the first one follows. */
  onFinished: (() => void) | undefined;
}

interface IntroPage {
  page: number;
  /** How many pages have been shown before. */
  turn: number;
  isLeaving: boolean;
}

const first: IntroPage = { page: 0, turn: 0, isLeaving: false };

export function useIntroPages({ shown, count, onFinished }: Pages): IntroPage {
  const holdSec = useSceneValue((config) => config.gridIntro.holdSec);
  const manual = useSceneValue((config) => config.gridIntro.manual);
  const manualStep = useSceneValue((config) => config.gridIntro.step);
  const timers = usePausableTimers();
  const [known, setKnown] = useState({ shown: false, ...first });
  // A change of shown starts over at page 0 in this very render, so the old page doesn't flash up.
  const current = known.shown === shown ? known : { shown, ...first };
  if (current !== known) setKnown(current);
  const { isLeaving, turn } = current;
  // The count may shrink while a later page is up; with no pages this stays 0.
  const page = Math.min(current.page, Math.max(0, count - 1));

  useManualGridStep(shown, manual, manualStep, () => {
    if (page < count - 1) setKnown({ shown, page, turn, isLeaving: true });
  });
  const { change } = useSceneStore();
  const hasBegun = useRaceHasBegun(shown);
  const goOn = useEffectEvent(() => {
    if (hasBegun) (onFinished ?? (() => change({ gridIntro: { active: false } })))();
    else if (isLeaving) setKnown({ shown, page: (page + 1) % count, turn: turn + 1, isLeaving: false });
    else if (onFinished && page === count - 1) onFinished();
    else setKnown({ shown, page, turn, isLeaving: true });
  });
  // By hand the hold has no timer, but a page that is leaving must still finish.
  const runs = shown && count > 0 && (isLeaving || !manual || hasBegun);
  // The hold is at least 1000 ms and so never equals LEAVE_MS. The effect relies on that: the page
  // is the same in both phases, and the changed stayMs sets the next timer.
  const stayMs = hasBegun ? 0 : isLeaving ? LEAVE_MS : Math.max(1, holdSec) * 1000;
  useEffect(() => {
    if (!runs) return;
    const timer = timers.setTimeout(() => goOn(), stayMs);
    return () => timers.clearTimeout(timer);
  }, [runs, page, stayMs, timers]);
  return { page, turn, isLeaving };
}
