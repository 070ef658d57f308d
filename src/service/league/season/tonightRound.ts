/*
 * Places the running session in the season calendar, as a round out of the events still held. The
 * event that `matchEventByDay` picks comes first. Failing that, one of the same calendar day that
 * has a subsession of its own stands in, with a warning if the session's id is above zero. Failing
 * both, the answer is `unscheduled`; without events or a finite clock it is null.
 */
import type { TonightRound } from '#common/domain/league/tonightRound.ts';
import type { LiveEvent } from './contracts.ts';
import { dayIn, formatEventDate } from './dates.ts';
import { matchEventByDay, startMs } from './matchSeasonEvent.ts';

export function currentRoundInfo(
  events: readonly LiveEvent[] | null,
  { subSessionId, now }: { subSessionId: number; now: number },
): TonightRound | null {
  if (!events?.length || !Number.isFinite(now)) return null;
  const timeZone = events.find((event) => event.timeZone)?.timeZone;
  // Cancelled events go before anything is counted: of five with the second cancelled, the last is
  // 4 of 4 unless it carries its own round number.
  const held = events.filter(({ status }) => status !== 'cancelled');
  const of = held.length;
  const lineOf = (event: LiveEvent) => {
    const index = held.indexOf(event);
    const date = event.startsAt ? formatEventDate(event.startsAt, timeZone) : '';
    return { round: event.round ?? index + 1, of, index, name: event.name ?? '', date };
  };

  const match = matchEventByDay(held, { at: now, subsessionId: subSessionId, timeZone });
  const event = match && held.find(({ id }) => id === match.eventId);
  if (event) return { ...lineOf(event), by: match.by };

  const today = dayIn(timeZone, now);
  const other = held.find((candidate) => {
    const start = startMs(candidate);
    return candidate.subsessionId !== null && start !== null && dayIn(timeZone, start) === today;
  });
  if (other)
    return { ...lineOf(other), by: null, ...(subSessionId > 0 && { warn: 'other-subsession' as const }) };
  return { round: null, of, index: null, name: '', date: '', by: null, warn: 'unscheduled' };
}
