// What the race model derives from the snapshots and publishes with them.
import type {
  PenaltyType,
  PitCycleState,
  QualLapPhase,
  QualResultKind,
  RaceCueKind,
  SessionKind,
} from '../enums.ts';

export interface StageFinisher {
  position: number;
  custId: number;
  name: string;
  carNumber: string;
  /** See `LeaderEntry`. */
  simCarNumber?: string;
  country: string | null;
}

export interface StageResult {
  /** Counted from 1. */
  stage: number;
  endLap: number;
  top: StageFinisher[];
}

export interface LeaderEntry {
  /** Absent in races that an older version has kept. */
  carIdx?: number;
  custId: number;
  carNumber: string;
  /** The number as the simulator shows it, when a league number replaced it. */
  simCarNumber?: string;
  name: string;
  lapsLed: number;
}

export interface LapRun {
  kind: 'green' | 'caution';
  laps: number;
}

export interface RaceStats {
  lapsUnderCaution: number;
  leadChanges: number;
  leaders: LeaderEntry[];
  /** Laps led within the car's class, in a field of several; without classes that were not counted from the start. */
  classLeaders?: LeaderEntry[];
  /** First leader lap that the figures cover; above 1 they are a partial tally. */
  countedFromLap: number;
  /** The operator has put the number of cautions right, so it holds also in a partial tally. */
  cautionsKnown?: true;
  lapRuns?: LapRun[];
}

/** The simulator's own figures of the current session. */
export interface SimRaceStats {
  sessionKey: string;
  leadChanges: number | null;
  cautionFlags: number | null;
  cautionLaps: number | null;
  official: boolean;
}

export interface PitCycleView {
  seq: number;
  state: PitCycleState;
  openedAtLap: number | null;
  closedAtLap: number | null;
  eligible: number[];
  stopped: number[];
  stayedOut: number[];
  thresholdPct: number;
  manual: boolean;
  openedUnderCaution?: boolean;
  greenLaps?: number | null;
  /** The operator has called off the list of those that stayed out. */
  cancelled?: boolean;
}

export interface PitLogEntry {
  carIdx: number;
  custId: number;
  carNumber: string;
  entryLap: number;
  exitLap: number;
  laneSec: number | null;
  boxSec: number | null;
  green: boolean;
  cycleSeq: number | null;
}

export interface PositionTrack {
  start: number | null;
  /** Place after each lap; index 0 is the start. */
  pos: (number | null)[];
  cls: (number | null)[];
  /** Laps behind the leader after each lap; absent for a car that has never been lapped. */
  down?: number[];
  /** Lap times in hundredths of a second, from `lapTimeFromLap` on. */
  t?: (number | null)[];
}

export interface PositionHistory {
  anchorLap: number;
  lapTimeFromLap?: number;
  /** By car index. */
  cars: Record<number, PositionTrack>;
}

export interface OvertakeEvent {
  seq: number;
  attackerCarIdx: number;
  attackerCarNumber: string;
  defenderCarIdx: number;
  defenderCarNumber: string;
  classId: number;
  classPosition: number;
  lap: number;
  sessionTime: number;
}

export interface OvertakeBlock {
  seq: number;
  latest: OvertakeEvent;
}

interface RaceCueBase {
  seq: number;
  kind: RaceCueKind;
  sessionTime: number;
  /** Wall clock, milliseconds. */
  at: number;
  /** The leader's lap. */
  lap: number | null;
}

export type RaceCue =
  | (RaceCueBase & {
      kind: 'green';
      restart: boolean;
      /** The simulator was away at that moment: the green is old. */
      late?: true;
    })
  | (RaceCueBase & { kind: 'safetyCar' | 'safetyCarIn' | 'red' | 'chequered' })
  | (RaceCueBase & { kind: 'finalLap'; lapsTotal: number | null })
  | (RaceCueBase & {
      kind: 'localYellow' | 'sectorClear';
      /** Counted from 1. */
      sector: number;
      sectorCount: number;
      turn: string | null;
    });

export interface PenaltyRecord {
  seq: number;
  carIdx: number;
  custId: number;
  carNumber: string;
  driverName: string;
  type: PenaltyType;
  /** What it was before race control renamed it: the simulator still shows that. */
  givenAs?: PenaltyType;
  seconds: number | null;
  laps: number | null;
  reason: string | null;
  source: 'sim' | 'operator' | 'auto';
  sessionTime: number;
  /** The leader's lap when it was given. */
  lap: number | null;
  /** Wall clock, milliseconds. */
  at: number;
  cleared: boolean;
  revision: number;
}

export interface YellowCar {
  carIdx: number;
  carNumber: string;
  driverName: string;
  kind: 'offTrack' | 'stopped' | 'slow';
  lapDistPct: number;
}

export interface LocalYellow {
  /** Counted from 1. */
  sector: number;
  sectorCount: number;
  turn: string | null;
  since: number;
  cars: YellowCar[];
}

export interface RaceTime {
  greenSessionTime: number;
  elapsedSec: number;
  finished: boolean;
  winnerCarIdx: number | null;
  winnerTimeSec: number | null;
}

export interface RaceControlBlock {
  /** Identity of this log: readers start afresh when it changes. */
  epoch: number;
  sessionKey: string;
  lastSeq: number;
  penalties: PenaltyRecord[];
  cues: RaceCue[];
  localYellows: LocalYellow[];
  raceTime: RaceTime | null;
  /** Announcements prepared for its rulings that somebody has put on air or turned down. */
  settledOffers?: readonly string[];
}

export type LapSectorState = 'unset' | 'live' | 'overall' | 'pb' | 'slower' | 'void';

export interface LapResult {
  seq: number;
  kind: QualResultKind;
  /** The lap doesn't count. */
  struck?: true;
  lapTime: number;
  pos: number | null;
  delta: number | null;
  splits: (number | null)[];
  states: LapSectorState[];
}

export interface OnPace {
  pos: number;
  poleDelta: number | null;
  improving: boolean;
  pbDelta: number | null;
}

export interface HaltRecord {
  seq: number;
  kind: 'stopped' | 'towed';
  sector: number;
  elapsed: number | null;
  splits: (number | null)[];
  states: LapSectorState[];
}

export interface ShowcallerCar {
  carIdx: number;
  custId: number;
  classId: number;
  phase: QualLapPhase;
  lapStart: number | null;
  sector: number;
  splits: (number | null)[];
  states: LapSectorState[];
  deltas: (number | null)[];
  onPace: OnPace | null;
  best: number | null;
  result: LapResult | null;
  halt?: HaltRecord;
}

export interface ShowcallerClass {
  classId: number;
  splits: (number | null)[];
  poleCarIdx: number | null;
  pole: number | null;
}

export interface QualifyingBlock {
  active: boolean;
  mode: string;
  sectors: number;
  cars: ShowcallerCar[];
  nextToLine: number[];
  classes: ShowcallerClass[];
}

export interface ShowcallerSnapshot {
  v: 1;
  sessionKey: string;
  qualifying: QualifyingBlock | null;
  faults?: { resets: number; lastAt: number };
}

export interface ResultRow {
  /** 0 before placing. */
  position: number;
  classPosition: number;
  carIdx: number;
  custId?: number;
  country?: string;
  carNumber: string;
  driverName: string;
  teamName?: string;
  classId: number;
  className: string;
  classColor: string;
  /** The simulator's class, when a league class replaced it. */
  iracingClassId?: number;
  lapsComplete: number;
  bestLapTimeSec: number | null;
  lastLapTimeSec?: number | null;
  /** It counts for nothing. */
  lastLapDeleted?: true;
  gapToWinnerSec?: number | null;
  /** On the session clock, as far as it was seen: results tell no gaps between lapped cars. */
  homeAtSec?: number;
  lapsDown?: number;
  dsq: boolean;
  disconnected: boolean;
  /** Seen to be out at the end of a race that is over. */
  retired?: boolean;
}

export interface SessionResult {
  sessionNum: number;
  label: string;
  kind: SessionKind;
  warmup?: boolean;
  current: boolean;
  rows: ResultRow[];
}

export interface RoundResult {
  sessionNum: number;
  roundLabel: string;
  current: boolean;
  rows: ResultRow[];
}
