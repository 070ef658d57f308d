/*
 * Tells whether the session named by a round label is known to earn nothing, by matching the
 * running race with an event of the season. Whatever can't be told counts as scored.
 */
import type { LiveEvent } from './contracts.ts';
import { isRacedElsewhere, matchSeasonEvent } from './matchSeasonEvent.ts';
import { findMainSession, heatNumber, isMainLabel } from './sessionLabels.ts';

/** The heat or main being raced earns no points in its season. */
export function isRoundUnscored(
  events: readonly LiveEvent[] | null | undefined,
  { roundLabel, subSessionId, now }: { roundLabel: string | null; subSessionId: number; now: number },
): boolean {
  if (events && isRacedElsewhere(events, subSessionId, now)) return true;
  const label = roundLabel ?? '';
  const heat = heatNumber(label);
  if (!events?.length || (heat === null && !isMainLabel(label))) return false;
  const event = matchSeasonEvent(events, subSessionId, now);
  if (!event) return false;
  if (event.pointsOff) return true;

  const main = findMainSession(event.mains ?? [], label);
  if (main) return !main.scored;
  const { heats } = event;
  if (heat === null || heats.length === 0) return false;
  if (heat === 0) return heats.every(({ scored }) => !scored);
  // Heats are numbered from 1, and a number too high means the last: heat 4 of 2 reads index 1.
  return heats[Math.min(heat, heats.length) - 1]?.scored === false;
}
