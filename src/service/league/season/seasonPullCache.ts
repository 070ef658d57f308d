/*
 * Holds in memory, per championship, the latest state of its linked season, starting from what the
 * link remembers of its last pull. Each pull ends in applied, unchanged or failed, which replace
 * the record instead of altering it, so readers can compare by identity. Races that have begun are
 * kept apart by season and session, and are written into the events again whenever a new calendar
 * arrives.
 */
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { AppliedSeason } from './applySeasonPull.ts';
import { EARLY_START_MS } from './constants.ts';
import type { LiveEvent, SeasonState } from './contracts.ts';
import { matchEventByDay } from './matchSeasonEvent.ts';

interface Entry {
  /**
   * Starts false even if the link remembers a scoringSeq, because the memory of an earlier run is
   * gone.
   */
  seasonId: string;
  /** The season was read whole in this run: "unchanged" says enough from then on. */
  isFull: boolean;
  state: SeasonState;
}

export type SeasonPullCache = ReturnType<typeof createSeasonPullCache>;

/** What each championship's season said last. The same record comes back until something changes. */
export function createSeasonPullCache(engineHash: string) {
  // Keyed by championship id; the season id inside tells whether an entry still fits the link.
  const entries = new Map<string, Entry>();
  // The state before the first pull of this run. An unknown engine hash asks for no app update;
  // only a known one that differs does.
  const restored = oncePer((link: CloudSeasonLink): SeasonState => {
    const { engineHash: theirs = null, standingsVersion = null } = link.lastPull ?? {};
    return {
      fallbackStandings: null,
      confirmedSubsessions: [],
      standingsVersion,
      schedule: null,
      branding: null,
      liveEvents: null,
      liveRounds: null,
      entryStatus: null,
      appUpdateNeeded: theirs !== null && theirs !== engineHash,
    };
  });

  /** By season and session of the simulator: the event whose race has begun there. */
  const begun = new Map<string, { eventId: string; subsessionId: number }>();
  // The old racedIn is dropped and rebuilt from begun, so repeated runs add no duplicates. With
  // sessions 101 and 102 begun for an event, it gets [101, 102].
  const withRaces = (events: readonly LiveEvent[]): LiveEvent[] =>
    events.map(({ racedIn: _, ...event }) => {
      const own = [...begun.values()].filter(({ eventId }) => eventId === event.id);
      return { ...event, ...(own.length > 0 && { racedIn: own.map(({ subsessionId }) => subsessionId) }) };
    });

  // A championship linked to another season gets a fresh entry, so nothing of the former season
  // shows through. It is not stored until one of the writers below does so.
  const entryOf = (id: string, link: CloudSeasonLink): Entry => {
    const entry = entries.get(id);
    return entry?.seasonId === link.seasonId
      ? entry
      : { seasonId: link.seasonId, isFull: false, state: restored(link) };
  };

  return {
    get: (id: string, link: CloudSeasonLink): SeasonState => entryOf(id, link).state,
    // Undefined asks for the whole season, a number only for what is newer.
    ifSeq: (id: string, link: CloudSeasonLink): number | undefined =>
      // What was withdrawn is read whole once it is back.
      entryOf(id, link).isFull && link.withdrawnIn === undefined ? link.lastPull?.scoringSeq : undefined,
    /** A race is running: the calendar may come to its next event before the end. */
    followRace(id: string, link: CloudSeasonLink, race: { subsessionId: number; startedAt: number }) {
      const { subsessionId, startedAt } = race;
      const key = `${link.seasonId} ${subsessionId}`;
      const entry = entryOf(id, link);
      const { liveEvents } = entry.state;
      // Written as a negation so that NaN is refused along with 0. Once a session is matched, its
      // event stays, even if the calendar moves on.
      if (!(subsessionId > 0) || !liveEvents || begun.has(key)) return;
      const timeZone = liveEvents.find((event) => event.timeZone)?.timeZone;
      const match = matchEventByDay(liveEvents, { at: startedAt + EARLY_START_MS, subsessionId, timeZone });
      if (!match) return;
      // Must come before withRaces, which reads this map.
      begun.set(key, { eventId: match.eventId, subsessionId });
      entries.set(id, { ...entry, state: { ...entry.state, liveEvents: withRaces(liveEvents) } });
    },
    // The begun races stay, so the next applied calendar carries them again.
    forget: (id: string) => void entries.delete(id),
    // The season read last stays in view, with the error beside it.
    failed(id: string, link: CloudSeasonLink, error: string) {
      const entry = entryOf(id, link);
      entries.set(id, { ...entry, state: { ...entry.state, error } });
    },
    unchanged(id: string, link: CloudSeasonLink) {
      const entry = entryOf(id, link);
      const { error, ...state } = entry.state;
      // Without an earlier error nothing is stored, and the same record comes back.
      if (error !== undefined) entries.set(id, { ...entry, state });
    },
    applied(id: string, link: CloudSeasonLink, { store: _, ...season }: AppliedSeason) {
      // Null parts of the new season keep their earlier value, while an empty list replaces it. An
      // earlier error isn't carried over.
      const before = entryOf(id, link).state;
      entries.set(id, {
        seasonId: link.seasonId,
        isFull: true,
        state: {
          ...season,
          schedule: season.schedule ?? before.schedule,
          branding: season.branding ?? before.branding,
          liveEvents: season.liveEvents ? withRaces(season.liveEvents) : before.liveEvents,
          liveRounds: season.liveRounds ?? before.liveRounds,
          entryStatus: season.entryStatus ?? before.entryStatus,
        },
      });
    },
  };
}
