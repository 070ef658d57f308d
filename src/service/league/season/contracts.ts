// What the service asks of a season that a league keeps on its hosted backend.

import type { CloudSource } from '#common/domain/live/championshipSources.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type {
  ChampionshipStore,
  CloudSeasonLink,
  EnduranceCupRules,
  PointsRules,
  RoundRow,
  StandingsTable,
} from '#common/league/points/types.ts';
import type { RacedField } from '../contracts.ts';
import type { SubmissionRecord } from '../results/submissionRecord.ts';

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
  /** The simulator's sessions whose race began when it was this event's turn: it stays theirs to the end. */
  racedIn?: readonly number[];
  mains?: readonly { name: string; kind: string; scored: boolean }[];
  rejectedSessions?: readonly string[];
}

export type SeasonSessionKind = 'practice' | 'qualifying' | 'race' | 'heat' | 'feature';

/** The same event as its sessions are scored. */
export interface LiveRoundEvent {
  id: string;
  label: string;
  round: number | null;
  playoffStage: number | null;
  multiplier: number;
  bonusesApply: boolean;
  pointsOff: boolean;
  /** "sessions": each is a round of its own. "sum": one round by the points of all. "sum_rank": by the places in that sum. */
  format: 'sum' | 'sum_rank' | 'sessions';
  /** Where the places of the round come from. */
  rankFrom: 'race' | 'sum';
  /** Counts for the endurance cup. */
  endurance: boolean;
  /** The season ends with it. */
  final: boolean;
  /** In their order. */
  sessions: readonly LiveRoundSession[];
}

export interface LiveRoundSession {
  id: string;
  name: string;
  kind: SeasonSessionKind;
  order: number;
  scored: boolean;
  /** Null: the season's own. */
  pointsTable: string | null;
  /** 2: for those who were too slow for the first. */
  split: 1 | 2 | null;
  confirmed: boolean;
  /** Only while the league has yet to count them. */
  rows?: readonly RoundRow[];
}

export interface SeasonRules {
  points: PointsRules;
  /** Tables that single sessions are scored by. */
  pointsTables?: readonly PointsTable[];
  enduranceCup?: EnduranceCupRules;
}

export interface PointsTable extends Pick<PointsRules, 'positionPoints' | 'tailPoints'> {
  key: string;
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
  | { ok: false; error: string; isWithdrawn?: true };

export type SeasonSubmission =
  | { ok: true; resultSetId?: string; duplicate: boolean; rows: number; confirmed: boolean }
  | { ok: false; error: string };

export interface OfficialSeasons {
  state(championshipId: string, link: CloudSeasonLink): SeasonState;
  /** `isEdited`: the season is read whole, since somebody has changed here what the league decides. */
  pull(
    championshipId: string,
    store: ChampionshipStore,
    options?: { isEdited?: boolean },
  ): Promise<SeasonPull>;
  /** Nothing of what the season has said stays. */
  forget(championshipId: string): void;
  submit(
    championshipId: string,
    link: CloudSeasonLink,
    field: RacedField,
    trigger: 'auto' | 'manual',
  ): Promise<SeasonSubmission>;
  /** How the last attempt went, in this run. */
  lastSubmit(championshipId: string): SubmissionRecord | null;
}
