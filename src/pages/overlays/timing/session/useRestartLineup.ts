/*
 * Runs the restart grid's step function on the standings, session and caution flag, and returns
 * the lineup that it puts on air. Its state passes from one step to the next in a ref. A step may
 * ask to be woken, and then a timer raises `wakes`, which runs the effect again.
 */
import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import {
  initialRestartGrid,
  type RestartLineup,
  stepRestartGrid,
} from '../../../logic/grid/stepRestartGrid.ts';

const readSession = (session: SessionPayload) => ({
  paceMode: session.paceMode,
  oneToGreen: session.oneToGreen,
  sessionKey: epochSessionKey(session),
});
/**
 * One constant for all renders: a new object each time would count as a changed session and step
 * again after each render.
 */
const unknown = { paceMode: null, oneToGreen: false, sessionKey: null };

/** How the field lines up behind the pace car, once it stands; null before. */
export function useRestartLineup(): RestartLineup | null {
  const cars = useTopic('standings', (standings) => standings.cars);
  const session = useTopic('session', readSession, equal) ?? unknown;
  const caution = useTopic('liveData', (live) => live.flag === 'caution') ?? false;
  const state = useRef(initialRestartGrid);
  const [lineup, setLineup] = useState<RestartLineup | null>(null);
  const [wakes, setWakes] = useState(0);

  const step = useEffectEvent(() => {
    const { paceMode, ...moment } = session;
    const nowMs = Date.now();
    const next = stepRestartGrid(cars ?? [], paceMode, state.current, { ...moment, caution, nowMs });
    state.current = next.state;
    setLineup(next.onAir);
    // A wake time 500 ms ahead gives 500, one already past gives 0, and null sets no timer.
    return next.wakeAtMs === null ? null : Math.max(0, next.wakeAtMs - nowMs);
  });
  // Each of these is a reason to step.
  useEffect(() => {
    const wakeInMs = step();
    if (wakeInMs === null) return;
    const timer = setTimeout(() => setWakes((times) => times + 1), wakeInMs);
    return () => clearTimeout(timer);
  }, [cars, session, caution, wakes]);
  return lineup;
}
