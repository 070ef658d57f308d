// Rations the questions to the simulator's web data, so that one busy graphic doesn't use up what all need.

/** What concerns leagues has a budget of its own. */
export type Budget = 'general' | 'league';

export interface CallBudgets {
  /** 0 when a call may be made. */
  retryAfterMs(budget?: Budget): number;
  backgroundRetryAfterMs(): number;
  /** Counts a call and answers 0, or answers how long it has to wait. */
  take(budget: Budget, background: boolean): number;
  /** The service had too many calls. Answers how long it gets none of this budget. */
  coolDown(budget: Budget, forMs?: number): number;
  /** Ends the pauses; what was asked in this window still counts. */
  endPauses(): void;
}

const WINDOW_MS = 60_000;
const MOST_CALLS: Readonly<Record<Budget, number>> = { general: 60, league: 20 };
/** Of the general ones: what looks up sixty drivers leaves room for what somebody waits for. */
const MOST_IN_BACKGROUND = 30;
const PAUSE_MS = 60_000;

export function createCallBudgets(now: () => number): CallBudgets {
  const pausedUntil: Record<Budget, number> = { general: 0, league: 0 };
  let windowStart = 0;
  let calls: Record<Budget, number> = { general: 0, league: 0 };
  let inBackground = 0;

  function rollWindow() {
    const start = Math.floor(now() / WINDOW_MS) * WINDOW_MS;
    if (start === windowStart) return;
    windowStart = start;
    calls = { general: 0, league: 0 };
    inBackground = 0;
  }

  const toNextWindow = () => windowStart + WINDOW_MS - now();
  const retryAfterMs = (budget: Budget = 'general') => Math.max(0, pausedUntil[budget] - now());

  function backgroundRetryAfterMs(): number {
    const wait = retryAfterMs();
    if (wait > 0) return wait;
    rollWindow();
    return inBackground >= MOST_IN_BACKGROUND ? toNextWindow() : 0;
  }

  return {
    retryAfterMs,
    backgroundRetryAfterMs,
    take(budget, background) {
      const wait = retryAfterMs(budget);
      if (wait > 0) return wait;
      rollWindow();
      if (calls[budget] >= MOST_CALLS[budget]) {
        pausedUntil[budget] = windowStart + WINDOW_MS;
        return toNextWindow();
      }
      if (background && inBackground >= MOST_IN_BACKGROUND) return backgroundRetryAfterMs();
      calls[budget] += 1;
      if (background) inBackground += 1;
      return 0;
    },
    coolDown(budget, forMs = PAUSE_MS) {
      pausedUntil[budget] = now() + forMs;
      return forMs;
    },
    endPauses() {
      pausedUntil.general = 0;
      pausedUntil.league = 0;
    },
  };
}
