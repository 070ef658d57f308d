// Brings a replay back to the live race, and notices when it doesn't get there.
import type { ReplayRecord } from '#common/domain/live/simState.ts';
import { LIVE_EDGE_FRAMES } from '../sim/derive/constants.ts';
import type { SimDirector } from '../sim/types.ts';
import { GO_LIVE_TRIES, GO_LIVE_TRY_MS, STALL_SHOWN_MS } from './constants.ts';

export interface GoLiveOptions {
  director: Pick<SimDirector, 'replaySetState' | 'replayGoLive'>;
  replay(): ReplayRecord | null;
  now: () => number;
  onGaveUp(framesToLive: number | null): void;
}

export interface GoLive {
  /** Does nothing while it is at it. */
  run(): void;
  isStalled(): boolean;
  stop(): void;
}

export function createGoLive({ director, replay, now, onGaveUp }: GoLiveOptions): GoLive {
  let next: NodeJS.Timeout | undefined;
  let stalledAt: number | null = null;

  function attempt(triesLeft: number) {
    const { frame = null, framesToLive = 0, speed = 1 } = replay() ?? {};
    const isLive = frame !== null && framesToLive <= LIVE_EDGE_FRAMES;
    // The last reading can be older than a jump that is on its way.
    const isSure = triesLeft < GO_LIVE_TRIES;
    if (isLive && speed !== 0 && isSure) {
      stalledAt = null;
      next = undefined;
    } else if (triesLeft === 0) {
      // Without a tape nobody can tell.
      stalledAt = frame === null || isLive ? null : now();
      next = undefined;
      onGaveUp(frame === null ? null : framesToLive);
    } else {
      if (isLive && speed === 0) director.replaySetState('play');
      else director.replayGoLive();
      next = setTimeout(attempt, GO_LIVE_TRY_MS, triesLeft - 1);
    }
  }

  return {
    run() {
      if (!next) attempt(GO_LIVE_TRIES);
    },
    isStalled: () => stalledAt !== null && now() - stalledAt < STALL_SHOWN_MS,
    stop() {
      clearTimeout(next);
      next = undefined;
    },
  };
}
