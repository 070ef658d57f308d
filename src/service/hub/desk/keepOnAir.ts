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

/** Keeps what is on air by hand. The returned function puts on air what an earlier run has left there. */
export function keepOnAir(
  state: HubState,
  { announcement, bumpers, pitLane }: Parts,
  memory: OnAirMemory,
): () => void {
  function resume({
    announcement: words,
    announcementEndsAt,
    activeBumper,
    bumperEndsAt,
    ...left
  }: OnAirByHand) {
    state.publish({ activeSequences: left.activeSequences, cautionCause: left.cautionCause });
    if (left.pitLane) pitLane.setPitLane(left.pitLane.state, left.pitLane.source);
    const wordsMs = announcementEndsAt === null ? null : announcementEndsAt - Date.now();
    if (words && (wordsMs === null || wordsMs > 0)) announcement.applyAnnouncement(words, wordsMs ?? 0);
    // No start covers the whole picture with what doesn't go by itself.
    if (activeBumper && bumperEndsAt !== null && bumperEndsAt > Date.now())
      bumpers.resume(activeBumper, bumperEndsAt);
  }

  return () => {
    state.onChange(({ activeBumper, pitLane: lane, activeSequences, cautionCause, announcement: words }) =>
      memory.keep({
        // A test ends with the run.
        announcement: words === SAMPLE_ANNOUNCEMENT ? null : words,
        announcementEndsAt: announcement.endsAt(),
        activeBumper,
        bumperEndsAt: activeBumper && bumpers.endsAt(),
        pitLane: lane,
        activeSequences,
        cautionCause,
      }),
    );
    const left = memory.recall();
    if (left) resume(left);
  };
}
