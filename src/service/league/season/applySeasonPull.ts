// Brings a championship kept here in line with the season that its league keeps.
import type { ChampionshipConfig, ChampionshipStore, CloudSeasonLink } from '#common/league/points/types.ts';
import type { SeasonState } from './contracts.ts';
import { liveEventsOfSeason } from './liveEvents.ts';
import { liveRoundEvents } from './liveRoundEvents.ts';
import type { PulledSeason } from './readSeasonPull.ts';
import { isCombined } from './scoreMultiSessionRound.ts';
import { roundWinnerLabels, seasonSchedule } from './seasonSchedule.ts';

/**
 * Carries no error, since it is built only from a pull that was read. The store is for the caller
 * to keep, the other fields say what the season has decided.
 */
export interface AppliedSeason extends Omit<SeasonState, 'error'> {
  store: ChampionshipStore;
}

/**
 * Changes neither the store nor the link it is given: both are copied into a new config, so a
 * caller that drops the answer has lost nothing.
 */
export function applySeasonPull(
  pull: PulledSeason,
  store: ChampionshipStore,
  link: CloudSeasonLink,
  engineHash: string,
  now: number,
): AppliedSeason {
  const { rules, events, standings, branding } = pull;
  const seasonName = seasonTitle(pull) || link.seasonName;
  // A link that has just been read is no longer withdrawn, so that mark must not be copied into
  // the new one.
  const { withdrawnIn: _then, ...linked } = link;
  const cloudSeason: CloudSeasonLink = {
    ...linked,
    ...(seasonName && { seasonName }),
    lastPull: {
      at: now,
      scoringSeq: pull.scoringSeq,
      standingsVersion: standings?.version ?? null,
      engineHash: standings?.engineHash ?? null,
      rulesVersion: rules?.version ?? link.lastPull?.rulesVersion ?? null,
    },
  };
  // What the league has dropped from its rules is gone here too.
  const { qualifiesFrom: _, enduranceCup, qualifyTop, ...kept } = store.config;
  // Used only if the pull brings no rules. With rules these two come from rulesOf alone, so one
  // that the league has dropped disappears. The test against undefined lets a qualifyTop of 0
  // through.
  const own = { ...(enduranceCup && { enduranceCup }), ...(qualifyTop !== undefined && { qualifyTop }) };
  // Until the first pull the entries are the operator's own. If that pull has no rules either,
  // they don't pass for the league's, and the list starts empty unless the pull brings one.
  const entriesBefore = rules || link.lastPull ? store.config.entries : [];
  const config: ChampionshipConfig = {
    ...kept,
    ...(rules ? rulesOf(rules) : own),
    name: link.titleOverride || seasonName || kept.name,
    entries: pull.entries ?? entriesBefore,
    cloudSeason,
  };
  // An empty list from the league replaces the rounds here; only a missing one leaves them as they
  // are.
  const rounds = pull.rounds ?? store.rounds;

  const leagueEngine = standings?.engineHash ?? null;
  // Without a hash from the league there is nothing to compare, so no update is asked for.
  const appUpdateNeeded = leagueEngine !== null && leagueEngine !== engineHash;
  const liveRounds = events && liveRoundEvents(events, pull.pendingSessions);
  // Combined events with a scored race still to be confirmed. With two scored races of which one
  // is confirmed, the event is in this set, and its subsession stays out of confirmedSubsessions
  // even if hasConfirmed is true.
  const open = new Set(
    liveRounds
      ?.filter((event) => isCombined(event) && event.sessions.some((race) => race.scored && !race.confirmed))
      .map(({ id }) => id),
  );
  const liveEvents = events && liveEventsOfSeason(events, rules?.poleFirstRace === true, branding?.timezone);
  return {
    store: { config, rounds },
    fallbackStandings: appUpdateNeeded || rules?.qualifies ? (standings?.table ?? null) : null,
    appUpdateNeeded,
    standingsVersion: standings?.version ?? null,
    confirmedSubsessions: (liveEvents ?? []).flatMap(({ id, subsessionId, hasConfirmed }) =>
      subsessionId && hasConfirmed && !open.has(id) ? [subsessionId] : [],
    ),
    schedule: events && seasonSchedule(events, branding?.timezone, roundWinnerLabels(rounds, config.entries)),
    branding,
    liveEvents,
    liveRounds: liveRounds && rules && { events: liveRounds, rules },
    entryStatus: pull.entryStatus,
  };
}

function rulesOf(rules: NonNullable<PulledSeason['rules']>): Partial<ChampionshipConfig> {
  const { points, playoff, teams, teamAliases, qualifyTop, enduranceCup } = rules;
  return {
    points,
    playoff,
    teams,
    teamAliases,
    teamsDeclaredOnly: true,
    ...(qualifyTop !== undefined && { qualifyTop }),
    ...(enduranceCup && { enduranceCup }),
  };
}

/** "Winter Cup 2026": each part that the next doesn't say again. Empty without a season's name. */
function seasonTitle({ names }: PulledSeason): string {
  const { season, series, league, singleSeason } = names;
  if (!season) return '';
  // Goes from the right: the series is put before the season, then the league before both. From
  // "2026" and "Winter Cup" comes "Winter Cup 2026"; a league called "Winter" adds nothing to
  // that. Empty parts drop out too, as every text includes the empty one.
  return [singleSeason ? league : '', series].reduceRight(
    (title, part) => (title.toLowerCase().includes(part.toLowerCase()) ? title : `${part} ${title}`),
    season,
  );
}
