// The season's events as the race being run is matched with them.
import type { LiveEvent } from './contracts.ts';
import { inOrder, isConfirmed } from './liveRoundEvents.ts';
import type { PulledEvent } from './readSeasonPull.ts';
import { isMainLabel, isRaceKind } from './sessionLabels.ts';

/**
 * Condenses each event to what matching and the rules on points need: which results are confirmed
 * or refused, whether the pole has been given, and which races score.
 */
export function liveEventsOfSeason(
  events: readonly PulledEvent[],
  poleFirstRace: boolean,
  timeZone: string | undefined,
): LiveEvent[] {
  return events.map((event) => {
    // The order has to be set first, because the number of a heat is later read as its place in
    // this list.
    const sessions = inOrder(event.sessions);
    const races = sessions.filter(({ kind }) => isRaceKind(kind));
    const confirmed = sessions.filter(({ resultSets }) => resultSets.some(isConfirmed));
    // A session counts as refused only when nothing is left to decide: one rejected result beside
    // a pending one keeps it open.
    const rejected = sessions.filter(
      ({ resultSets }) => resultSets.some(({ state }) => state === 'rejected') && !resultSets.some(isOpen),
    );
    // A missing, zero or negative id becomes null below, so it can't match a race.
    const subsessionId = event.iracingSubsessionId ?? 0;
    return {
      id: event.id,
      startsAt: event.startsAt,
      round: event.round,
      status: event.status,
      ...{ subsessionId: subsessionId > 0 ? subsessionId : null, pointsOff: event.pointsOff },
      name: event.trackName || event.label || null,
      ...(timeZone && { timeZone }),
      hasConfirmed: confirmed.length > 0,
      poleFirstRace,
      poleGiven: poleFirstRace && confirmed.some(({ scored }) => scored),
      heats: races.filter(({ kind }) => kind === 'heat').map(({ name, scored }) => ({ name, scored })),
      ...(races.some(({ name }) => isMainLabel(name)) && {
        mains: races.map(({ name, kind, scored }) => ({ name, kind, scored })),
      }),
      ...(rejected.length > 0 && { rejectedSessions: rejected.map(({ id }) => id) }),
    };
  });
}

/** Results of the same session that came after those refused may still count. */
function isOpen({ state, deleted }: PulledEvent['sessions'][number]['resultSets'][number]): boolean {
  return state !== 'rejected' && !deleted;
}
