import type { OnAirByHand, OnAirMemory } from '../../race/store/onAirMemory.ts';
import type { Announcement } from './announcement.ts';
import type { Bumpers } from './bumpers.ts';
import type { HubState } from './hubState.ts';
import type { PitLaneControl } from './pitLane.ts';
import { SAMPLE_ANNOUNCEMENT } from './testSignals.ts';

interface Parts {
  announcement: Announcement;
  bumpers: Bumpers;
  pitLane: PitLaneControl;
}

export interface OnAirKeeper {
  /** Puts on air what an earlier run has left there. */
  start(): void;
  /** The race has gone on: some of it ends with a session, or with the next green. */
  keep(): void;
}

/** Keeps what is on air by hand. */
export function keepOnAir(
  state: HubState,
  { announcement, bumpers, pitLane }: Parts,
  memory: OnAirMemory,
): OnAirKeeper {
  let isStarted = false;

  function keep() {
    if (!isStarted) return;
    const { activeBumper, activeSequences, cautionCause } = state.meta;
    const words = announcement.onAir();
    memory.keep({
      // A test ends with the run.
      announcement: words?.text === SAMPLE_ANNOUNCEMENT ? null : words,
      activeBumper,
      bumperEndsAt: activeBumper && bumpers.endsAt(),
      pitLane: pitLane.onAir(),
      activeSequences,
      cautionCause,
    });
  }

  function resume({ announcement: words, activeBumper, bumperEndsAt, ...left }: OnAirByHand) {
    state.publish({ activeSequences: left.activeSequences, cautionCause: left.cautionCause });
    if (left.pitLane) pitLane.resume(left.pitLane);
    if (words && (words.endsAt === null || words.endsAt > Date.now())) announcement.resume(words);
    // No start covers the whole picture with what doesn't go by itself.
    if (activeBumper && bumperEndsAt !== null && bumperEndsAt > Date.now())
      bumpers.resume(activeBumper, bumperEndsAt);
  }

  return {
    start() {
      isStarted = true;
      state.onChange(keep);
      const left = memory.recall();
      if (left) resume(left);
    },
    keep,
  };
}
