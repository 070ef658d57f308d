// Where an instant replay begins, the jump there, and word of its arrival.
import type { ReplayState } from '#common/domain/enums.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { onReplayCommand } from '../../core/server/sendDirectorCommand.ts';

export const REPLAY_FRAMES_PER_SEC = 60;
/** The simulator lands this near to the time that it was asked for, in seconds. */
const ARRIVAL_SEC = 2.5;
const ARRIVAL_TIMEOUT_MS = 2500;
/** A further press within this time rewinds from where the last one went. */
const CHAIN_MS = 5000;
/** The simulator drops a command that comes together with a jump. */
const PLAY_DELAY_MS = 150;

export interface ReplayPosition {
  state?: ReplayState | undefined;
  framesToLive?: number | undefined;
  /** Session seconds of the live moment. */
  liveSessionTime?: number | undefined;
}

export interface ReplayTarget {
  /** Whole session seconds. */
  time: number;
  anchor: 'chained' | 'cursor' | 'live';
}

type SendCommand = (command: 'jump' | 'play', params?: { time: number }) => void;

let last: { time: number; at: number } | null = null;
let pendingPlay: ReturnType<typeof setTimeout> | undefined;

// Whoever has gone back to the race since then means the race.
onReplayCommand((command) => {
  if (command === 'live') last = null;
});

/** The session time that the picture shows; null while it isn't known. */
export function replayCursorTime(position: ReplayPosition): number | null {
  const { framesToLive, liveSessionTime } = position;
  if (liveSessionTime === undefined) return null;
  if (!isInReplay(position) || framesToLive === undefined) return liveSessionTime;
  return liveSessionTime - framesToLive / REPLAY_FRAMES_PER_SEC;
}

/** Null while nobody knows what the picture shows. Remembers the target: quick presses add up. */
export function instantReplayTarget(
  position: ReplayPosition,
  rewindSec: number,
  now = Date.now(),
): ReplayTarget | null {
  const cursor = replayCursorTime(position);
  const isChained =
    last !== null && now - last.at < CHAIN_MS && (cursor === null || cursor >= last.time - ARRIVAL_SEC);
  const from = isChained && last ? last.time : cursor;
  if (from === null) return null;
  const anchor = isChained ? 'chained' : isInReplay(position) ? 'cursor' : 'live';
  const time = Math.max(0, Math.round(from - rewindSec));
  last = { time, at: now };
  const { liveSessionTime = '-', framesToLive = '-', state = '-' } = position;
  console.info(
    `[replay] instant: anchor=${anchor} live=${liveSessionTime} ftl=${framesToLive} state=${state} rewind=${rewindSec} target=${time}`,
  );
  return { time, anchor };
}

/** `playAfter`: the replay was paused, and should run from there. */
export function jumpReplay(send: SendCommand, time: number, playAfter: boolean): void {
  clearTimeout(pendingPlay);
  send('jump', { time });
  if (playAfter) pendingPlay = setTimeout(() => send('play'), PLAY_DELAY_MS);
}

/** True once the picture shows that session time, false when it took too long. Never rejects. */
export function waitForReplayAt(
  targetTime: number,
  timeoutMs = ARRIVAL_TIMEOUT_MS,
  client: Pick<OverlayHubClient, 'on'> = getOverlayHubClient(),
): Promise<boolean> {
  const isThere = (time: number) => Math.abs(time - targetTime) <= ARRIVAL_SEC;
  return new Promise((resolve) => {
    let stop: (() => void) | undefined;
    let isSettled = false;
    const settle = (hasArrived: boolean) => {
      isSettled = true;
      clearTimeout(timer);
      stop?.();
      resolve(hasArrived);
    };
    const timer = setTimeout(() => settle(false), Math.max(0, timeoutMs));
    stop = client.on('director', ({ replay }, { sessionTime }) => {
      if (isSettled || typeof sessionTime !== 'number') return;
      const { state, framesToLive } = replay;
      const isBehind = state !== 'live' && framesToLive > 0;
      if (isThere(sessionTime) || (isBehind && isThere(sessionTime - framesToLive / REPLAY_FRAMES_PER_SEC)))
        settle(true);
    });
    // The listener hears the last payload before it can be taken off.
    if (isSettled) stop();
  });
}

function isInReplay({ state, framesToLive }: ReplayPosition): boolean {
  return state !== undefined && state !== 'live' && framesToLive !== undefined;
}
