// The records of a championship: its rules, its rounds and the table made from them.
import type { ChampionshipPhase } from '../../domain/enums.ts';

export type BonusKind = 'pole' | 'qualifying' | 'fastestLap' | 'mostLapsLed' | 'leadALap';
export type TieBreak = 'wins' | 'countback' | 'bestFinish';

export interface PointsRules {
  /** By scoring position; the first entry is for the winner. */
  positionPoints: readonly number[];
  /** For a position that the list does not cover. */
  tailPoints: number;
  polePoints: number;
  fastestLapPoints: number;
  mostLapsLedPoints: number;
  leadALapPoints: number;
  dnfPoints: number | null;
  dropWorst: number;
  tieBreak: readonly TieBreak[];
  dropExempt?: { bonuses: boolean; finalRound: boolean; dsqRounds: boolean };
  scoreByClass?: boolean;
  qualifyingPoints?: readonly number[];
  minLapsPct?: number;
  minLapsNoBonuses?: boolean;
  fastestLapTopN?: number;
  bonusesNotForTeams?: readonly BonusKind[];
  sharedTies?: boolean;
  dsqMovesUp?: boolean;
}

export interface RoundRow {
  custId: number;
  team: string;
  carNumber?: string;
  carClass?: string;
  /** 0: not classified. */
  finishPos: number;
  classPos: number;
  startPos: number;
  lapsLed: number;
  laps?: number;
  fastestLap: boolean;
  /** Of the car, in the race: who has the fastest lap once another car is disqualified. */
  bestLapSec?: number;
  dnf: boolean;
  dsq: boolean;
  /** Of a disqualified car: where it finished, before the others moved up. */
  heldPlace?: number;
  dns?: boolean;
  excluded?: boolean;
  pointsOverride: number | null;
  pointsDelta?: number;
  basePoints?: number;
  licencePoints?: number;
  licenceCarrier?: boolean;
  dsqInRound?: boolean;
  /** Wins of before, in a round that carries earlier standings. */
  earlierWins?: number;
}

export interface ChampionshipRound {
  roundId: string;
  label: string;
  seasonRound: number | null;
  playoffStage: number | null;
  multiplier?: number;
  bonusesApply?: boolean;
  pointsOff?: boolean;
  finalRound?: boolean;
  endurance?: boolean;
  poleCustIds?: readonly number[];
  qualifyingPos?: readonly { custId: number; pos: number }[];
  recordedAt: string;
  rows: readonly RoundRow[];
}

export interface PlayoffStage {
  label: string;
  roundCount: number;
  advanceCount: number;
  resetToBase: boolean;
}

export interface PlayoffRules {
  enabled: boolean;
  cutoffAfterRound: number;
  /** Number of seeds. */
  playoffSize: number;
  seedBasePoints: number;
  seedBonusPerWin: number;
  winAdvances: boolean;
  stages: readonly PlayoffStage[];
}

export interface OutsideStats {
  wins?: number;
  roundsCounted?: number;
  bestFinish?: number;
  poles?: number;
  podiums?: number;
  top5?: number;
  top10?: number;
  averageFinish?: number;
  incidents?: number;
}

export interface ChampionshipEntry {
  /** Negative for an entry without a simulator id. */
  custId: number;
  /** The one that the entry had until it got this one. */
  firstId?: number;
  displayName: string;
  carNumber: string;
  displayCarNumber?: string;
  team: string;
  displayTeam?: string;
  carClass?: string;
  cup?: string;
  country?: string;
  stats?: OutsideStats;
  standingsChange?: number;
  declaredPosition?: number;
  excluded?: boolean;
  /** The round that brought the driver in: nobody else has entered him. */
  enteredIn?: string;
  /** What the operator has written anew here: on air it counts before all lists of drivers. */
  corrected?: readonly ('displayName' | 'team')[];
}

export interface TeamDeclaration {
  teamKey: string;
  displayName?: string;
  countBestPerRound?: number;
  carNumbers?: readonly string[];
}

export interface EnduranceCupRules {
  name: string;
  carNumbers?: readonly string[];
  dropWorst?: number;
  drivers?: Record<string, readonly number[]>;
  skipRounds?: Record<string, readonly string[]>;
}

/** Ties a championship to a season that a league keeps on its hosted backend. */
export interface CloudSeasonLink {
  /** "official": the league's rules, entries and results stand. */
  mode: string;
  leagueId: string;
  seasonId: string;
  seasonName?: string;
  /** The championship's name on air, in place of the season's. */
  titleOverride?: string;
  /** The split whose sessions the live round follows. */
  liveSplit?: unknown;
  /** The league has withdrawn the season during this session of the simulator (0: during none); after it the season goes. */
  withdrawnIn?: number;
  lastPull?: {
    /** Wall clock, milliseconds. */
    at: number;
    scoringSeq: number;
    standingsVersion: number | null;
    engineHash: string | null;
    rulesVersion: number | null;
  };
}

export interface ChampionshipConfig {
  name: string;
  points: PointsRules;
  playoff: PlayoffRules;
  entries: readonly ChampionshipEntry[];
  teams: readonly TeamDeclaration[];
  teamAliases: Record<string, string>;
  teamsDeclaredOnly?: boolean;
  qualifyTop?: number;
  qualifiesFrom?: readonly { championshipId: string; topN: number }[];
  enduranceCup?: EnduranceCupRules;
  cloudSeason?: CloudSeasonLink;
  /** Link to the championship's spreadsheet. */
  sheet?: Record<string, unknown>;
}

export interface ChampionshipStore {
  config: ChampionshipConfig;
  rounds: readonly ChampionshipRound[];
}

/** `rank` is the projected one while a race counts. */
interface StandingsPlace {
  rank: number;
  confirmedPoints: number;
  projectedPoints: number;
  confirmedRank: number;
  projectedRank: number;
  /** Shares the rank. */
  tied?: true;
}

/** What a season came to beside points. */
export interface SeasonFigures {
  wins: number;
  /** 0: none. */
  bestFinish: number;
  roundsCounted: number;
  droppedPoints: number;
}

export interface DriverStandingsRow extends StandingsPlace, SeasonFigures {
  custId: number;
  displayName: string;
  carNumber: string;
  team: string;
  carClass?: string;
  cup?: string;
  country?: string;
  stats?: OutsideStats;
  standingsChange?: number;
  /** Positive moves up. */
  moverDelta: number;
  aboveCut: boolean;
  advancing: boolean | null;
  eliminated: boolean;
  classRank?: number;
  /** What the race that is being run gives in a playoff, where a new stage puts its drivers back to their first points. */
  racePoints?: number;
  /** Without the race that is being run; only while there is one. */
  beforeRace?: RowBeforeRace;
}

export interface RowBeforeRace extends SeasonFigures {
  /** From the top of the table, also among those who share a rank; from 0. */
  index: number;
  /** In a playoff. */
  advancing?: boolean | null;
  eliminated?: boolean;
}

export interface TeamStandingsRow extends StandingsPlace {
  teamKey: string;
  displayName: string;
  moverDelta: number;
}

/** What entries lack, as the race's other graphics have it; by custId. */
export type LiveCars = ReadonlyMap<number, { displayName: string; carNumber: string; country?: string }>;

export interface CupCarRow extends StandingsPlace {
  carNumber: string;
  team: string;
  primary: { custId: number; name: string };
  coDrivers: { custId: number; name: string }[];
  /** Points in each stored endurance round. */
  rounds: number[];
}

/** How far a championship has come. */
export interface StandingsStage {
  phase: ChampionshipPhase;
  currentStage: number | null;
  currentStageLabel: string | null;
  cutLine: number | null;
}

export interface StandingsTable extends StandingsStage {
  name: string;
  projected: boolean;
  /** Of a playoff, without the race that is being run. */
  beforeRace?: StandingsStage;
  drivers: DriverStandingsRow[];
  teams: TeamStandingsRow[];
  cars?: { name: string; rounds: { roundId: string; label: string }[]; rows: CupCarRow[] };
}
