// The service lists events; where classes race apart, several of them are one round.
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { recordOf, recordsOf } from '../hosted/fields.ts';
import { formatEventDate } from '../season/dates.ts';
import { filled, finite } from './replyFields.ts';

/** Never empty. */
export type RoundEvents = readonly [Fields, ...Fields[]];

export interface ScoringProvenance {
  roundsTotal: number;
  roundsRun: number;
  roundsScored: number;
  /** Run, but not scored yet. */
  roundsBehind: number;
  /**
   * Counted from 1, in the order of the rounds.
   */
  lastScoredRound: number | null;
  lastScoredLabel: string | null;
  /** Wall clock, milliseconds. */
  lastScoredAtMs: number | null;
  maxRoundPoints: number;
}

export interface NextRound {
  round: number;
  name: string;
  track: string;
  date: string;
  raceLength: string;
  sponsor: string;
  playoffRound: number | null;
  broadcastText: string;
  broadcastDate: string;
  hasArt: boolean;
}

/** A race that has begun is still the next one on the card, and nobody expects its points yet. */
const GRACE_MS = 3 * 3_600_000;

/** Events that begin at the same time are one round. */
export function groupRounds(reply: Fields): RoundEvents[] {
  // An event without a readable date is its own key and so a round by itself: two at the same time
  // and two undated ones make three rounds. Groups keep the order of the reply, and that order
  // gives the round numbers.
  const rounds = Map.groupBy(recordsOf(reply.events), (event) => timeOf(event) ?? event);
  return [...rounds.values()] as unknown as RoundEvents[];
}

/** What the names begin with, and the classes that they end with. */
export function roundClassLabel(events: readonly Fields[]): { prefix: string; label?: string } {
  const names = events.flatMap(({ name }) => filled(name) ?? []);
  const [first] = names;
  // A common beginning needs at least two names, and each event must have one. For a single event
  // the whole name would be the prefix.
  if (!first || names.length < Math.max(2, events.length)) return { prefix: '' };
  let length = first.length;
  // Ends at length 0 at the latest, since every name starts with the empty string.
  while (!names.every((name) => name.startsWith(first.slice(0, length)))) length--;
  // "GT3" and "GT4" are no classes "3" and "4".
  const endsInWord = names.some((name) => /[^\s-]/.test(name.charAt(length)));
  // "Round 3 - GT3" and "Round 3 - GT4" share "Round 3 - GT" and differ within a word. The begun
  // word is cut off, which leaves "Round 3 - " and the label "GT3/GT4".
  const prefix = first.slice(0, length).replace(endsInWord ? /[^\s-]+$/ : '', '');
  if (!prefix) return { prefix };
  // Equal rests count once and empty ones not at all. "Race" and "Race Am" leave only "Am", and a
  // single rest makes no label.
  const rests = [...new Set(names.flatMap((name) => name.slice(prefix.length).trim() || []))];
  return { prefix, ...(rests.length > 1 && { label: rests.join('/') }) };
}

/** A round that was raced is over, also while the service still has to score it. */
export function mapYazrekSchedule(
  rounds: readonly RoundEvents[],
  now: number,
): {
  rounds: ScheduleRound[];
  hasClasses: boolean;
} {
  // The number is the place in the list, from 1. A scored round counts as completed even when its
  // date can't be read.
  const schedule = rounds.map((events, index): ScheduleRound => {
    const { label } = roundClassLabel(events);
    const name = roundName(events);
    return {
      round: index + 1,
      date: formatEventDate(filled(events[0].eventDate) ?? null),
      completed: isScored(events) || hasRun(events, now),
      ...(name && { name }),
      ...(label && { extra: label }),
    };
  });
  return { rounds: schedule, hasClasses: schedule.some(({ extra }) => extra) };
}

export function scoringProvenance(
  rounds: readonly RoundEvents[],
  now: number,
  winnersPoints: number | undefined,
): ScoringProvenance {
  // Goes by the clock alone, so it can be lower than the scored count: 6 run and 5 scored leave 1
  // behind, while 5 run and 6 scored would give -1, which is held at 0.
  const roundsRun = rounds.filter((events) => hasRun(events, now)).length;
  const scored = rounds.filter(isScored);
  const last = scored.at(-1);
  return {
    roundsTotal: rounds.length,
    roundsRun,
    roundsScored: scored.length,
    roundsBehind: Math.max(0, roundsRun - scored.length),
    lastScoredRound: last ? rounds.indexOf(last) + 1 : null,
    lastScoredLabel: (last && roundName(last)) ?? null,
    lastScoredAtMs: (last && timeOf(last[0])) ?? null,
    maxRoundPoints: finite(winnersPoints) ?? 0,
  };
}

export function nextScoringRound(rounds: readonly RoundEvents[], now: number): NextRound | null {
  // The first round that began at most three hours ago or is still to come. At 21:00 a race of
  // 19:00 is still next, one of 17:30 isn't. Undated rounds count as time 0 and are passed over.
  const index = rounds.findIndex(([event]) => (timeOf(event) ?? 0) >= now - GRACE_MS);
  const events = rounds[index];
  // With no such round the index is -1, which finds nothing: there is no next race.
  if (!events) return null;
  const [event] = events;
  const text = (value: unknown) => filled(value) ?? '';
  const date = (value: unknown) => (filled(value) ? formatEventDate(text(value)) : '');
  const art = eventArtOf(events);
  return {
    round: index + 1,
    name: roundName(events) ?? '',
    track: text(recordOf(event.track).name) || text(event.trackName),
    date: date(event.eventDate),
    raceLength: text(event.raceLengthStr),
    sponsor: text(event.sponsor),
    playoffRound: finite(event.playoffRound) ?? null,
    broadcastText: text(event.broadcastText),
    broadcastDate: date(event.broadcastDate),
    hasArt: art !== null,
  };
}

export interface EventArt {
  light?: string;
  dark?: string;
}

/** Null without any. */
export function eventArtOf([event]: RoundEvents): EventArt | null {
  // An address that doesn't begin with https counts as missing, so `hasArt` is false for it too.
  const address = (value: unknown) => (filled(value)?.startsWith('https://') ? filled(value) : undefined);
  const light = address(event.eventLogoPath);
  const dark = address(event.eventLogoPathDark);
  return light || dark ? { ...(light && { light }), ...(dark && { dark }) } : null;
}

/**
 * All classes of the round must have their results; one of two isn't enough.
 */
const isScored = (events: RoundEvents) => events.every(({ raceResultsLoaded }) => raceResultsLoaded === true);

/**
 * The exact opposite of the test for the next round, so a dated round is never both run and next.
 * Without a date it hasn't run.
 */
const hasRun = ([event]: RoundEvents, now: number) =>
  (timeOf(event) ?? Number.POSITIVE_INFINITY) < now - GRACE_MS;

/** "Round 3" of "Round 3 - PRO" and "Round 3 - AM". */
function roundName(events: RoundEvents): string | undefined {
  const { prefix, label } = roundClassLabel(events);
  // The separators at the end go, so "Round 3 - " becomes "Round 3". Without class labels the
  // first event's own name is used.
  return (label && filled(prefix.replace(/[\s\-–:|(]+$/, ''))) || filled(events[0].name);
}

function timeOf({ eventDate }: Fields): number | undefined {
  // A date that is missing or doesn't parse gives NaN, which must not get out: callers put their
  // own default in with `??`, and that only replaces undefined.
  return finite(Date.parse(filled(eventDate) ?? ''));
}
