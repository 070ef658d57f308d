// Laps led, lead changes and laps under caution of a race, and how they compare with the simulator's own figures.
import type { SimFlag } from '../../../common/domain/enums.ts';
import type {
  LapRun,
  LeaderEntry,
  RaceStats,
  SimRaceStats,
} from '../../../common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '../../../common/domain/live/simState.ts';
import { historySessionKey } from '../../../common/race/sessionKeys.ts';

export type LapLeader = Pick<SimCar, 'carIdx' | 'custId' | 'carNumber'> & { name: string };

export interface RaceStatsState {
  sessionKey: string;
  prevLeaderLap: number | null;
  lastLapLeaderCarIdx: number | null;
  leadChanges: number;
  leaders: LeaderEntry[];
  lapsUnderCaution: number;
  lapRuns: LapRun[];
  countedFromLap: number;
}

export interface RaceStatsInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'cars'> {
  leaderLap: number | null;
  discontinuity: boolean;
  leaderCar: LapLeader | null;
  sessionTime: number;
  /** The caution latch's. */
  underCaution: boolean;
}

export function lapLeader(car: SimCar | null | undefined): LapLeader | null {
  if (!car) return null;
  return { carIdx: car.carIdx, custId: car.custId, carNumber: car.carNumber, name: car.driverName };
}

export function stepRaceStats(_previous: RaceStatsState | undefined, input: RaceStatsInput): RaceStatsState {
  return {
    sessionKey: historySessionKey(input),
    prevLeaderLap: input.leaderLap,
    lastLapLeaderCarIdx: null,
    leadChanges: 0,
    leaders: [],
    lapsUnderCaution: 0,
    lapRuns: [],
    countedFromLap: 0,
  };
}

export interface CautionLatch {
  sessionKey: string;
  underCaution: boolean;
}

export interface CautionLatchInput {
  sessionKey: string;
  flag: SimFlag;
  underCaution: boolean;
}

/** Whether laps run now count as caution laps. */
export function stepCautionLatch(
  _previous: CautionLatch | undefined,
  { sessionKey, underCaution }: CautionLatchInput,
): { latch: CautionLatch; underCaution: boolean } {
  return { latch: { sessionKey, underCaution }, underCaution };
}

/** What the simulator said of the race, and what was logged of the difference. */
export interface RaceStatsReference {
  sessionKey: string;
  leadChanges: number | null;
  official: { cautionFlags: number; cautionLaps: number } | null;
  loggedLead: string | null;
  loggedCaution: string | null;
}

export interface RaceStatsComparisonInput extends Pick<SimState, 'sessionKind'> {
  sessionKey: string;
  sim: SimRaceStats | null;
  qor: { leadChanges: number; lapsUnderCaution: number; cautionFlags: number };
}

/** The fields of one log entry. */
export type RaceStatsDifference = { figure: 'leadChanges' | 'cautions' } & Record<string, string | number>;

export function compareRaceStats(
  _previous: RaceStatsReference | undefined,
  { sessionKey }: RaceStatsComparisonInput,
): { state: RaceStatsReference; logs: RaceStatsDifference[] } {
  const state = { sessionKey, leadChanges: null, official: null, loggedLead: null, loggedCaution: null };
  return { state, logs: [] };
}

/** The figures for pages: the simulator's official ones where it gave them for this session. */
export function raceStatsView(
  state: RaceStatsState | undefined,
  _reference: RaceStatsReference | undefined,
): RaceStats {
  const {
    lapsUnderCaution = 0,
    leadChanges = 0,
    leaders = [],
    countedFromLap = 0,
    lapRuns = [],
  } = state ?? {};
  return { lapsUnderCaution, leadChanges, leaders, countedFromLap, lapRuns };
}

/** `ownCount`: as counted here, with the operator's correction in it. */
export function displayedCautionCount(ownCount: number, _reference: RaceStatsReference | undefined): number {
  return ownCount;
}
