import type { OnAirByHand, OnAirMemory } from '../../race/store/onAirMemory.ts';
import type { Announcement } from './announcement.ts';
import type { Bumpers } from './bumpers.ts';
import type { HubState } from './hubState.ts';
import type { PitLaneControl } from './pitLane.ts';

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
  function resume({ announcement: words, activeBumper, pitLane: lane, ...left }: OnAirByHand) {
    const leftMs = (endsAt: number | null) =>
      endsAt === null ? Number.POSITIVE_INFINITY : endsAt - Date.now();
    const { announcementEndsAt, bumperEndsAt, activeSequences, cautionCause } = left;
    state.publish({ activeSequences, cautionCause });
    if (lane) pitLane.setPitLane(lane.state, lane.source);
    if (words && leftMs(announcementEndsAt) > 0)
      announcement.applyAnnouncement(words, announcementEndsAt === null ? 0 : leftMs(announcementEndsAt));
    if (activeBumper && leftMs(bumperEndsAt) > 0) bumpers.resume(activeBumper, bumperEndsAt);
  }

  return () => {
    const left = memory.recall();
    if (left) resume(left);
    state.onChange(({ activeBumper, pitLane: lane, activeSequences, cautionCause, announcement: words }) =>
      memory.keep({
        announcement: words,
        announcementEndsAt: announcement.endsAt(),
        activeBumper,
        bumperEndsAt: activeBumper && bumpers.endsAt(),
        pitLane: lane,
        activeSequences,
        cautionCause,
      }),
    );
  };
}
