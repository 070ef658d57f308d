/*
 * Keeps one state for the life of the component, which `stepTimedFinalLap` updates on each render.
 */
import { useState } from 'react';
import { stepTimedFinalLap, type TimedFinalLapSession } from './timedFinalLap.ts';

export function useTimedFinalLap(session: TimedFinalLapSession | null): boolean {
  const [state] = useState({ hasRun: false });
  return stepTimedFinalLap(state, session);
}
