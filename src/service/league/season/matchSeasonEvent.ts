// Which of the season's events is being raced.

import { EVENT_GRACE_MS, RECENT_EVENT_MS } from './constants.ts';
import type { LiveEvent } from './contracts.ts';
import { dayIn } from './dates.ts';

export interface DayMatch {
  eventId: string;
  by: 'subsession' | 'today' | 'recent';
}

/** By the simulator's session, else by the day, else the next one that is open. */
export function matchSeasonEvent(
  events: readonly LiveEvent[],
  subSessionId: number,
  now: number,
): LiveEvent | null {
  const held = events.filter(({ status }) => status !== 'cancelled');
  const timeZone = held.find((event) => event.timeZone)?.timeZone;
  const byDay = matchEventByDay(held, { at: now, subsessionId: subSessionId, timeZone });
  if (byDay) return held.find(({ id }) => id === byDay.eventId) ?? null;
  if (isRacedElsewhere(held, subSessionId, now)) return null;

  const startOf = (event: LiveEvent) => startMs(event) ?? Number.POSITIVE_INFINITY;
  const roundOf = (event: LiveEvent) => event.round ?? Number.POSITIVE_INFINITY;
  const [next = null] = held
    .filter((event) => !event.hasConfirmed && isStillOn(event, now))
    .filter((event) => !(subSessionId > 0) || event.subsessionId === null)
    .sort((a, b) => compare(startOf(a), startOf(b)) || compare(roundOf(a), roundOf(b)));
  return next;
}

/** The event of the day has another session of the simulator: this one is for fun. */
export function isRacedElsewhere(events: readonly LiveEvent[], subSessionId: number, now: number): boolean {
  const timeZone = events.find((event) => event.timeZone)?.timeZone;
  const held = events.filter(({ status }) => status !== 'cancelled');
  if (!(subSessionId > 0) || matchEventByDay(held, { at: now, subsessionId: subSessionId, timeZone })) {
    return false;
  }
  return held.some((event) => {
    const start = startMs(event);
    return event.subsessionId !== null && start !== null && dayIn(timeZone, start) === dayIn(timeZone, now);
  });
}

export function matchEventByDay(
  events: readonly LiveEvent[],
  {
    at,
    subsessionId,
    timeZone,
    recentWithinMs = RECENT_EVENT_MS,
  }: { at: number; subsessionId: number; timeZone: string | undefined; recentWithinMs?: number },
): DayMatch | null {
  if (!Number.isFinite(at)) return null;
  const held = events.filter(({ id, status }) => id && status !== 'cancelled');
  const bound = subsessionId > 0 && held.find((event) => event.subsessionId === subsessionId);
  if (bound) return { eventId: bound.id, by: 'subsession' };
  const begun = held.find((event) => event.subsessionId === null && event.racedIn?.includes(subsessionId));
  if (begun) return { eventId: begun.id, by: 'today' };

  // An event that is tied to another session of the simulator is not this one.
  const dated = held
    .filter((event) => event.subsessionId === null)
    .flatMap((event) => {
      const start = startMs(event);
      return start === null ? [] : [{ event, start }];
    })
    .sort((a, b) => a.start - b.start);
  const today = dayIn(timeZone, at);
  const ofToday = dated.filter(({ start }) => dayIn(timeZone, start) === today);
  const current = ofToday.findLast(({ start }) => start <= at) ?? ofToday[0];
  const toCome = current && current.start > at ? current.start - at : 0;
  // After midnight last night's race still runs, whatever the new day will bring.
  const running = dated.findLast(
    ({ event, start }) => !event.hasConfirmed && start <= at && at - start < toCome,
  );
  if (running) return { eventId: running.event.id, by: 'recent' };
  if (current) return { eventId: current.event.id, by: 'today' };

  const recent = dated.findLast(
    ({ event, start }) => !event.hasConfirmed && start <= at && at - start <= recentWithinMs,
  );
  return recent ? { eventId: recent.event.id, by: 'recent' } : null;
}

/** The event of last week says nothing about tonight. */
export function isStillOn(event: LiveEvent, now: number): boolean {
  return (startMs(event) ?? now) >= now - EVENT_GRACE_MS;
}

/** Null without a start that can be read. */
export function startMs({ startsAt }: Pick<LiveEvent, 'startsAt'>): number | null {
  const start = Date.parse(startsAt ?? '');
  return Number.isNaN(start) ? null : start;
}

/** Infinity is level with itself. */
function compare(a: number, b: number): number {
  return a === b ? 0 : a - b;
}
