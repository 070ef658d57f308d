import type { CloudSeasonLink } from '#common/league/points/types.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { AppliedSeason } from './applySeasonPull.ts';
import type { SeasonState } from './contracts.ts';

interface Entry {
  seasonId: string;
  /** The season was read whole in this run: "unchanged" says enough from then on. */
  isFull: boolean;
  state: SeasonState;
}

export type SeasonPullCache = ReturnType<typeof createSeasonPullCache>;

/** What each championship's season said last. The same record comes back until something changes. */
export function createSeasonPullCache(engineHash: string) {
  const entries = new Map<string, Entry>();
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

  const entryOf = (id: string, link: CloudSeasonLink): Entry => {
    const entry = entries.get(id);
    return entry?.seasonId === link.seasonId
      ? entry
      : { seasonId: link.seasonId, isFull: false, state: restored(link) };
  };

  return {
    get: (id: string, link: CloudSeasonLink): SeasonState => entryOf(id, link).state,
    ifSeq: (id: string, link: CloudSeasonLink): number | undefined =>
      // What was withdrawn is read whole once it is back.
      entryOf(id, link).isFull && link.withdrawnIn === undefined ? link.lastPull?.scoringSeq : undefined,
    forget: (id: string) => void entries.delete(id),
    failed(id: string, link: CloudSeasonLink, error: string) {
      const entry = entryOf(id, link);
      entries.set(id, { ...entry, state: { ...entry.state, error } });
    },
    unchanged(id: string, link: CloudSeasonLink) {
      const entry = entryOf(id, link);
      const { error, ...state } = entry.state;
      if (error !== undefined) entries.set(id, { ...entry, state });
    },
    applied(id: string, link: CloudSeasonLink, { store: _, ...season }: AppliedSeason) {
      const before = entryOf(id, link).state;
      entries.set(id, {
        seasonId: link.seasonId,
        isFull: true,
        state: {
          ...season,
          schedule: season.schedule ?? before.schedule,
          branding: season.branding ?? before.branding,
          liveEvents: season.liveEvents ?? before.liveEvents,
          liveRounds: season.liveRounds ?? before.liveRounds,
          entryStatus: season.entryStatus ?? before.entryStatus,
        },
      });
    },
  };
}
