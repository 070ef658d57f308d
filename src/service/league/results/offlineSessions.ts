// Races without a league's session, for trying out how results are handed in. They need a number of their own.

export interface OfflineSession {
  trackId: number;
  sessionNum: number;
  now: number;
}

/** The simulator sends states all the time: after a pause like this another event has begun. */
const PAUSE_MS = 10 * 60_000;

/** Answers the number of the event that is being driven offline; 0 for none. */
export function createOfflineSessions() {
  let last: OfflineSession | null = null;
  let id = 0;
  return {
    note({ trackId, sessionNum, now }: OfflineSession) {
      const goesOn = last?.trackId === trackId && sessionNum >= last.sessionNum && now - last.now <= PAUSE_MS;
      // Seconds since 1970 are far above the numbers that the simulator gives.
      if (!goesOn) id = Math.floor(now / 1000);
      last = { trackId, sessionNum, now };
    },
    current: () => id,
  };
}
