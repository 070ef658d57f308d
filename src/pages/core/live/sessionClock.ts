// The simulator's clock comes a few times a second; between two frames it runs on by itself.
import { clamp } from '#common/lib/clamp.ts';

export interface SessionClock {
  /** Both clocks: the session's in seconds, the page's in ms. */
  hear(sessionTime: number, nowMs: number): void;
  /** Null before the first frame. */
  read(nowMs: number): number | null;
}

/** Frames that come late make the clock run back a little: up to here it waits instead. */
const SHAKE_SEC = 0.25;
/** Without a new frame it stops: the simulator is paused or gone. */
const RUN_ON_SEC = 1;

export function createSessionClock(): SessionClock {
  let frame: { sessionTime: number; atMs: number } | null = null;
  let shown: number | null = null;
  return {
    hear(sessionTime, atMs) {
      if (frame && isShake(sessionTime, frame.sessionTime)) return;
      frame = { sessionTime, atMs };
    },
    read(nowMs) {
      if (!frame) return null;
      const time = frame.sessionTime + clamp((nowMs - frame.atMs) / 1000, 0, RUN_ON_SEC);
      if (shown === null || !isShake(time, shown)) shown = time;
      return shown;
    },
  };
}

function isShake(time: number, last: number): boolean {
  return time < last && last - time < SHAKE_SEC;
}
