import type { SimState } from '#common/domain/live/simState.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import type { HubOptions, OverlayHub } from '../contracts.ts';
import type { HubState } from './hubState.ts';
import { emptyPitLane, nextPitLaneState } from './latches.ts';

export interface PitLaneControl extends Pick<OverlayHub, 'setPitLane'> {
  /** Takes every state of the race. */
  follow(state: SimState): void;
}

/** Open, closed or not said: what the operator or race control tells about the pit lane. */
export function createPitLane(
  state: HubState,
  { forwardClientMessage, onPitLaneChange }: HubOptions,
): PitLaneControl {
  let memory = emptyPitLane;

  function store(next: typeof memory) {
    const changed = next.pitLane !== memory.pitLane;
    memory = next;
    if (!changed) return;
    state.publish({ pitLane: memory.pitLane });
    onPitLaneChange?.(memory.pitLane);
  }

  return {
    setPitLane(lane, source) {
      if (forwardClientMessage) forwardClientMessage({ kind: 'setPitLane', state: lane });
      else store({ ...memory, pitLane: lane && { state: lane, source } });
    },
    follow: (race) =>
      store(
        nextPitLaneState(memory, {
          sessionKey: epochSessionKey(race),
          flag: race.flag,
          live: race.replay.state === 'live',
        }),
      ),
  };
}
