import type { SimState } from '#common/domain/live/simState.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import type { PitLaneMemory } from '../../race/store/onAirMemory.ts';
import type { HubOptions, OverlayHub } from '../contracts.ts';
import type { HubState } from './hubState.ts';
import { emptyPitLane, nextPitLaneState } from './latches.ts';

export interface PitLaneControl extends Pick<OverlayHub, 'setPitLane'> {
  /** Null while nothing is said of the lane. */
  onAir(): PitLaneMemory | null;
  /** Goes on with what an earlier run had on air. */
  resume(memory: PitLaneMemory): void;
  /** Takes every state of the race. */
  follow(state: SimState): void;
}

/** Open, closed or not said: what the operator or race control tells about the pit lane. */
export function createPitLane(
  state: HubState,
  { forwardClientMessage, onPitLaneChange }: HubOptions,
): PitLaneControl {
  let memory = emptyPitLane;

  function store(next: PitLaneMemory) {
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
    onAir: () => memory.pitLane && memory,
    resume: (before) => store({ ...before, isUnseen: true }),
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
