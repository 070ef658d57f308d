// Finds runs of pit stops, who stopped in them and who stayed out, and logs every stop.
import type { PitCycleState as CyclePhase } from '../../../common/domain/enums.ts';
import type { PitCycleView, PitLogEntry } from '../../../common/domain/live/raceRecords.ts';
import type { SimState } from '../../../common/domain/live/simState.ts';
import type { PitCycleSettings } from '../../../common/domain/scene/strategy.ts';
import { historySessionKey } from '../../../common/race/sessionKeys.ts';

export interface PitCycleState {
  sessionKey: string;
  seq: number;
  state: CyclePhase;
  pitLog: PitLogEntry[];
}

export interface PitCycleInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'cars'> {
  leaderLap: number | null;
  discontinuity: boolean;
  underCaution: boolean;
  raceOver: boolean;
  cfg: PitCycleSettings;
}

/** The same object while nothing changed. */
export function stepPitCycle(_previous: PitCycleState | undefined, input: PitCycleInput): PitCycleState {
  return { sessionKey: historySessionKey(input), seq: 0, state: 'idle', pitLog: [] };
}

/** Null while no cycle was seen. */
export function pitCycleView(_state: PitCycleState | undefined): PitCycleView | null {
  return null;
}

export function strategyCommand(
  state: PitCycleState,
  _command: 'fireStayedOut' | 'cancelStayedOut',
): PitCycleState {
  return state;
}
