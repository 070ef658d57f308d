import equal from 'fast-deep-equal';
import type { ReplayState } from '#common/domain/enums.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { effectiveSpeed } from '../replaySpeed.ts';

/** How the simulator plays now; the speed is minus while rewinding. */
export function useReplay(): { readonly state: ReplayState; readonly speed: number } {
  return (
    useTopic('director', ({ replay }) => ({ state: replay.state, speed: effectiveSpeed(replay) }), equal) ??
    unknown
  );
}

const unknown = { state: 'live', speed: 1 } as const;
