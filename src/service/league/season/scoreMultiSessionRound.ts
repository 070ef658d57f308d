// An event of several scored sessions as the one round that the standings count.
import type { ChampionshipRound, EnduranceCupRules, RoundRow } from '#common/league/points/types.ts';
import { aggregateSessions } from './aggregateSessions.ts';
import { aggregateSplitSessions } from './aggregateSplitSessions.ts';
import type { LiveRoundEvent, LiveRoundSession, SeasonRules } from './contracts.ts';
import { findMainSession, heatNumber, isRaceKind, sessionLabel } from './sessionLabels.ts';

/** `round` holds the session being raced; `liveSplit` is the field that the operator shows. */
export function scoreMultiSessionRound(
  event: LiveRoundEvent,
  round: ChampionshipRound,
  rules: SeasonRules,
  liveSplit: unknown,
  roundLabel: string | null,
): ChampionshipRound {
  // Undefined too for an endurance event in a season without cup rules; it is then neither flagged
  // as endurance nor grouped by cars.
  const cup = event.endurance ? rules.enduranceCup : undefined;
  const flagged: ChampionshipRound = {
    ...round,
    playoffStage: event.playoffStage ?? round.playoffStage,
    ...(event.pointsOff && { pointsOff: true }),
    ...(event.final && { finalRound: true }),
    ...(cup && { endurance: true }),
  };
  // Without a combined event or a session that fits, the round keeps its own rows and label and
  // gains just the flags.
  const current = isCombined(event) ? currentSession(event, liveSplit, roundLabel) : null;
  if (!current) return flagged;

  const sessions = event.sessions.flatMap((session) => {
    // The running session takes the live rows even when the league has confirmed it; another one
    // counts by its confirmed rows or not at all.
    const rows = session === current ? round.rows : session.confirmed ? (session.rows ?? []) : [];
    const counts = session.scored && (session === current || rows.length > 0);
    return counts ? [{ ...session, sessionId: session.id, rows }] : [];
  });
  const aggregate = isSplit(event) ? aggregateSplitSessions : aggregateSessions;
  // Those who share a car drive only part of its laps, so a cup is scored without the minimum of
  // laps.
  const { minLapsPct: _, ...points } = rules.points;
  const { rows } = aggregate(
    sessions,
    event.format === 'sum_rank' ? 'sum_rank' : 'sum',
    cup ? { ...rules, points } : rules,
    event.rankFrom,
    cup ? { cars: carsOf(sessions, cup) } : {},
  );
  // Label, multiplier and bonuses are the event's, since the rows now stand for all its sessions
  // together.
  return {
    ...flagged,
    label: event.label,
    multiplier: event.multiplier,
    bonusesApply: event.bonusesApply,
    rows,
  };
}

/** Its scored sessions make one round. */
export function isCombined(event: LiveRoundEvent): boolean {
  if (event.format !== 'sessions') return true;
  // Sessions that are otherwise rounds of their own still make one when an endurance event has two
  // or more scored ones, or when the race is split.
  const isShared = event.endurance && event.sessions.filter(({ scored }) => scored).length > 1;
  return isShared || isSplit(event);
}

export function isSplit({ sessions }: LiveRoundEvent): boolean {
  return sessions.some(({ split }) => split === 1) && sessions.some(({ split }) => split === 2);
}

/** The session that is being raced; null when the label fits none. */
export function currentSession(
  event: LiveRoundEvent,
  liveSplit: unknown,
  roundLabel: string | null,
): LiveRoundSession | null {
  // Whatever is not the number 2, null included, means the first field.
  const field = liveSplit === 2 ? 2 : 1;
  const races = event.sessions.filter(
    ({ kind, split }) => isRaceKind(kind) && (!isSplit(event) || split === null || split === field),
  );
  const label = sessionLabel(roundLabel ?? '');
  // An empty label is kept from matching a session whose own name also comes out empty.
  const named = label && races.find(({ name }) => sessionLabel(name) === label);
  if (named) return named;
  const heat = heatNumber(label);
  const heats = races.filter(({ kind }) => kind === 'heat');
  // Numbers count from one in the order of the event's heats: 2 is `heats[1]`. A number that is
  // not above zero is clear only with a single heat. A heat that isn't there ends in null and
  // never falls through to the main race.
  if (heat !== null) return (heat > 0 ? heats[heat - 1] : heats.length === 1 ? heats[0] : null) ?? null;
  const main = findMainSession(races, label);
  // Sessions without a telling name are raced in their order.
  return main ?? races.find(({ scored, confirmed }) => scored && !confirmed) ?? null;
}

/** Which drivers share a car: as the cup's crews say, else by its number. */
function carsOf(
  sessions: readonly { sessionId: string; rows: readonly RoundRow[] }[],
  { drivers = {} }: EnduranceCupRules,
): Map<string, string> {
  const crews = new Map(
    Object.entries(drivers).flatMap(([car, crew]) => crew.map((custId) => [custId, car.trim()] as const)),
  );
  // `||` lets a crew listed under a blank car fall back to the number in the row.
  const carOf = (row: RoundRow) => crews.get(row.custId) || row.carNumber?.trim();
  return new Map(
    sessions.flatMap(({ sessionId, rows }) =>
      rows.flatMap((row) => {
        const car = carOf(row);
        // A key looks like `one:1` and its value like `car 7`. The session is part of the key, so
        // a driver may change cars between sessions; who has no car is left out.
        return car ? [[`${sessionId}:${row.custId}`, `car ${car}`] as const] : [];
      }),
    ),
  );
}
