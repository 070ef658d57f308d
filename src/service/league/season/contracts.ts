// What the service asks of a season that a league keeps on its hosted backend.

import type { CloudSource } from '#common/domain/live/championshipSources.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type {
  ChampionshipStore,
  CloudSeasonLink,
  PointsRules,
  StandingsTable,
} from '#common/league/points/types.ts';
import type { LiveRoundEvent, RacedField } from '../contracts.ts';

/** An event of the season, with what the league has already decided about it. */
export interface LiveEvent {
  id: string;
  subsessionId: number | null;
  startsAt: string | null;
  round: number | null;
  name: string | null;
  timeZone?: string;
  status: 'scheduled' | 'confirmed' | 'cancelled';
  pointsOff: boolean;
  hasConfirmed: boolean;
  poleGiven: boolean;
  /** The pole counts in the event's first race alone. */
  poleFirstRace: boolean;
  heats: readonly { name: string; scored: boolean }[];
  mains?: readonly { name: string; kind: string; scored: boolean }[];
  rejectedSessions?: readonly string[];
}

export interface SeasonRules {
  points: PointsRules;
  [rule: string]: unknown;
}

/** What the season said last. A type, because an interface is no record. */
export type SeasonState = {
  /** The league's own table: shown while its rounds can't be counted here. */
  fallbackStandings: StandingsTable | null;
  confirmedSubsessions: readonly number[];
  standingsVersion: number | null;
  schedule: readonly ScheduleRound[] | null;
  branding: { leagueName?: string; logoUrl?: string; timezone?: string } | null;
  liveEvents: readonly LiveEvent[] | null;
  /** The season follows rules that this version doesn't know. */
  appUpdateNeeded: boolean;
  error?: string;
  liveRounds: { events: readonly LiveRoundEvent[]; rules: SeasonRules } | null;
  entryStatus: readonly { custId: number; status: string }[] | null;
};

/** As the running race is scored by it; only what the season has said so far. */
export type SeasonOnAir = Partial<SeasonState> & { source?: CloudSource; liveSplit?: unknown };

export type SeasonPull =
  | { ok: true; unchanged: true }
  | {
      ok: true;
      unchanged: false;
      store: ChampionshipStore;
      scoringSeq: number;
      /** The caller has stored the championship, which nobody had changed meanwhile. */
      applied(): void;
    }
  | { ok: false; error: string };

export type SeasonSubmission =
  | { ok: true; resultSetId?: string; duplicate: boolean; rows: number; confirmed: boolean }
  | { ok: false; error: string };

export interface OfficialSeasons {
  state(championshipId: string, link: CloudSeasonLink): SeasonState;
  pull(championshipId: string, store: ChampionshipStore): Promise<SeasonPull>;
  submit(
    championshipId: string,
    link: CloudSeasonLink,
    field: RacedField,
    trigger: 'auto' | 'manual',
  ): Promise<SeasonSubmission>;
}
