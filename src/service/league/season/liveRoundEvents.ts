/*
 * Prepares the season's events for scoring: cancelled ones are dropped, sessions are sorted, and
 * rows still pending are attached to their session by its id. The sorting and the test for
 * confirmed results are shared with the rest of the season's code.
 */
import type { LiveRoundEvent } from './contracts.ts';
import type { PulledEvent, PulledSeason, PulledSession } from './readSeasonPull.ts';

/** The season's events as their races are scored. */
export function liveRoundEvents(
  events: readonly PulledEvent[],
  pending: PulledSeason['pendingSessions'],
): LiveRoundEvent[] {
  const rowsOf = new Map(pending.map(({ sessionId, rows }) => [sessionId, rows]));
  const held = events.filter(({ status }) => status !== 'cancelled');
  // The last regular event that gives points, even if playoffs follow: of two regular events and a
  // playoff, the second is final. Without such an event none is.
  const last = held.findLast(({ playoffStage, pointsOff }) => playoffStage === null && !pointsOff);
  return held.map((event) => ({
    id: event.id,
    label: event.label,
    round: event.round,
    playoffStage: event.playoffStage,
    multiplier: event.multiplier,
    bonusesApply: event.bonusesApply,
    pointsOff: event.pointsOff,
    format: event.format,
    rankFrom: event.rankFrom,
    endurance: event.endurance,
    final: event === last,
    sessions: inOrder(event.sessions).map(({ resultSets, ...session }) => {
      const rows = rowsOf.get(session.id);
      return { ...session, confirmed: resultSets.some(isConfirmed), ...(rows && { rows }) };
    }),
  }));
}

export function inOrder(sessions: readonly PulledSession[]): PulledSession[] {
  // Sorts a copy, so the pulled season keeps its own order.
  return sessions.toSorted((a, b) => a.order - b.order);
}

/** Results that were confirmed and then deleted count for nothing. */
export function isConfirmed({ state, deleted }: PulledSession['resultSets'][number]): boolean {
  return state === 'confirmed' && !deleted;
}
