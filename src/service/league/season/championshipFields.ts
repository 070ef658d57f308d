/*
 * Finds the season's event that the running race belongs to and derives from it what the operator
 * reads, which of its races is being scored, and how the round counts. The race record and the
 * reconciled round both go through eventBeingRaced, which needs the event in liveEvents and in
 * liveRounds alike. The operator's fields need only liveEvents and the entry status. Nothing is
 * stored here and the time is handed in, so equal input gives equal answers. Without a season the
 * answers are an empty record, null, or the round as it came.
 */
import type { LiveRace } from '#common/domain/live/championshipSources.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { entryStatusReport } from '#common/league/points/entryReport.ts';
import type { ChampionshipRound, ChampionshipStore } from '#common/league/points/types.ts';
import type { LiveEvent, LiveRoundEvent, SeasonOnAir } from './contracts.ts';
import { matchSeasonEvent } from './matchSeasonEvent.ts';
import { currentSession, isCombined, isSplit } from './scoreMultiSessionRound.ts';
import { currentRoundInfo } from './tonightRound.ts';

interface Moment {
  subSessionId: number;
  now: number;
}

/** What the operator reads about tonight's event beside the standings. */
export function championshipFields(
  cloud: SeasonOnAir | null,
  { subSessionId, cars }: Pick<SimState, 'subSessionId' | 'cars'>,
  store: ChampionshipStore | null,
  now: number,
): Record<string, unknown> {
  // Fields with nothing to say are left out, not set to null.
  if (!cloud) return {};
  const tonightRound = currentRoundInfo(cloud.liveEvents ?? null, { subSessionId, now });
  const entryCheck = entryStatusReport(store, cars, cloud.entryStatus ?? null);
  return { ...(tonightRound && { tonightRound }), ...(entryCheck && { entryCheck }) };
}

/** Which race of an event with several is being scored; null where there is only one. */
export function liveRaceRecord(
  cloud: SeasonOnAir | null,
  at: Moment & { roundLabel: string | null },
): LiveRace | null {
  const { event } = eventBeingRaced(cloud, at) ?? {};
  if (!event || !isCombined(event)) return null;
  const session = currentSession(event, cloud?.liveSplit, at.roundLabel);
  if (!session) return null;
  // The value has an unknown type, so just the numbers 1 and 2 count as a choice. With anything
  // else, an event in splits asks the operator to pick.
  const isPicked = cloud?.liveSplit === 1 || cloud?.liveSplit === 2;
  return { round: event.label, session: session.name, needsPick: isSplit(event) && !isPicked };
}

/** The running race as its event counts it: doubled, without points, or without a pole that is given already. */
export function reconcileWithLiveEvents(
  round: ChampionshipRound | null,
  cloud: SeasonOnAir | null,
  { subSessionId, now }: Moment,
): ChampionshipRound | null {
  const raced = round && eventBeingRaced(cloud, { subSessionId, now });
  if (!raced) return round;
  const { event, scoring } = raced;
  // Answers a copy, and the event's multiplier and bonuses replace those of the round. pointsOff
  // is only ever switched on: a round that has it already keeps it. Emptying both pole fields
  // keeps a second race from giving the pole again.
  return {
    ...round,
    playoffStage: event.playoffStage ?? round.playoffStage,
    multiplier: event.multiplier,
    bonusesApply: event.bonusesApply,
    ...(event.pointsOff && { pointsOff: true }),
    ...(scoring.poleFirstRace && scoring.poleGiven && { qualifyingPos: [], poleCustIds: [] }),
  };
}

function eventBeingRaced(
  cloud: SeasonOnAir | null,
  { subSessionId, now }: Moment,
): { event: LiveRoundEvent; scoring: LiveEvent } | null {
  // The match is made on liveEvents, and its id then leads to the same event in liveRounds. If
  // either list lacks it the answer is null, and the callers treat the race as one outside the
  // season.
  const scoring = matchSeasonEvent(cloud?.liveEvents ?? [], subSessionId, now);
  const event = scoring && cloud?.liveRounds?.events.find(({ id }) => id === scoring.id);
  return event ? { event, scoring } : null;
}
