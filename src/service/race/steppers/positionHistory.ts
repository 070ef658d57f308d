// Each car's place at the end of every lap, and its lap times, for the charts.
import type { PositionHistory } from '../../../common/domain/live/raceRecords.ts';
import type { SimState } from '../../../common/domain/live/simState.ts';
import { historySessionKey } from '../../../common/race/sessionKeys.ts';

export interface PositionHistoryState {
  sessionKey: string;
  anchorLap: number | null;
}

export interface PositionHistoryInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'sessionTime' | 'cars'> {
  leaderLap: number | null;
  /** False while a replay plays. */
  live: boolean;
}

/** A new object when something changed that pages see. */
export function stepPositionHistory(
  _previous: PositionHistoryState | undefined,
  input: PositionHistoryInput,
): PositionHistoryState {
  return { sessionKey: historySessionKey(input), anchorLap: null };
}

/** Null while no car has completed a lap. */
export function publishedHistory(_state: PositionHistoryState | undefined): PositionHistory | null {
  return null;
}
