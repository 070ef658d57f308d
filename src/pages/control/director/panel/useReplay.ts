import equal from 'fast-deep-equal';
import type { ReplayState } from '#common/domain/enums.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { REPLAY_FRAMES_PER_SEC } from '../../../logic/director/instantReplay.ts';
import { effectiveSpeed } from '../replaySpeed.ts';

export interface ReplayView {
  readonly state: ReplayState;
  /** Minus while rewinding. */
  readonly speed: number;
  /** Whole seconds that the picture is behind the race. */
  readonly behindSec: number;
}

/** How the simulator plays now. */
export function useReplay(): ReplayView {
  return (
    useTopic(
      'director',
      ({ replay }) => ({
        state: replay.state,
        speed: effectiveSpeed(replay),
        behindSec: replay.state === 'live' ? 0 : Math.round(replay.framesToLive / REPLAY_FRAMES_PER_SEC),
      }),
      equal,
    ) ?? unknown
  );
}

const unknown = { state: 'live', speed: 1, behindSec: 0 } as const;
