/*
 * Gathers the scoring functions of official seasons into one object that seasonPart spreads into
 * its services, adapting arguments where the shapes differ.
 */
import type { LeagueServices } from '../contracts.ts';
import { liveRaceRecord, reconcileWithLiveEvents } from './championshipFields.ts';
import { isRoundUnscored } from './isRoundUnscored.ts';
import { capturedRounds, confirmEarlierSessions, liveRoundPlan } from './liveRounds.ts';
import { matchSeasonEvent } from './matchSeasonEvent.ts';
import { scoreMultiSessionRound } from './scoreMultiSessionRound.ts';

/** How the running race counts in an official season. */
export const seasonScoring = {
  // Without a cloud season, undefined is passed on as the events.
  isRoundUnscored: (cloud, at) => isRoundUnscored(cloud?.liveEvents, at),
  liveRaceRecord,
  // Packs the last two arguments into the object that the imported function takes.
  reconcileWithLiveEvents: (round, cloud, subSessionId, now) =>
    reconcileWithLiveEvents(round, cloud, { subSessionId, now }),
  matchSeasonEvent,
  confirmEarlierSessions,
  scoreMultiSessionRound,
  liveRoundPlan,
  capturedRounds,
} satisfies LeagueServices;
