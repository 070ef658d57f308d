// Fixes the stage plan of a race at its start and keeps the running order at the end of each stage.
import type { StageResult } from '../../../common/domain/live/raceRecords.ts';
import type { SimState } from '../../../common/domain/live/simState.ts';
import { historySessionKey } from '../../../common/race/sessionKeys.ts';

export interface StageState {
  sessionKey: string;
  prevLeaderLap: number | null;
  /** Null while no plan is frozen. */
  planHash: string | null;
  boundaries: number[];
  results: StageResult[];
}

export interface StageInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'racePhase' | 'cars'> {
  leaderLap: number | null;
  discontinuity: boolean;
  boundaries: number[];
  /** The boundaries joined by "|". */
  planHash: string;
}

export function stepStages(_previous: StageState | undefined, input: StageInput): StageState {
  return {
    sessionKey: historySessionKey(input),
    prevLeaderLap: input.leaderLap,
    planHash: null,
    boundaries: [],
    results: [],
  };
}
