// The first seconds after the green of a race, when places change faster than the simulator reports them.
import type { RacePhase } from '#common/domain/enums.ts';
import { START_WINDOW_SEC } from './constants.ts';

export interface StartWindow {
  sessionKey: string | null;
  lastPhase: RacePhase | null;
  greenAt: number | null;
  /** What the caller has already counted in this window. */
  scored: Set<number>;
}

export function newStartWindow(): StartWindow {
  return { sessionKey: null, lastPhase: null, greenAt: null, scored: new Set() };
}

/** Changes the window in place. */
export function inStartWindow(
  window: StartWindow,
  input: {
    liveEdge: boolean;
    sessionKey: string;
    isRace: boolean;
    racePhase: RacePhase;
    sessionTime: number;
  },
): boolean {
  const { racePhase, sessionTime } = input;
  if (!input.liveEdge) return false;
  if (window.sessionKey !== input.sessionKey) {
    Object.assign(window, newStartWindow(), { sessionKey: input.sessionKey });
  }
  const lastPhase = window.lastPhase;
  window.lastPhase = racePhase;
  if (!input.isRace || racePhase !== 'racing') {
    window.greenAt = null;
    return false;
  }
  if (lastPhase === 'pre') {
    window.greenAt = sessionTime;
    window.scored.clear();
  }
  const { greenAt } = window;
  return greenAt !== null && sessionTime >= greenAt && sessionTime < greenAt + START_WINDOW_SEC;
}
