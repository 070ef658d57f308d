// Counts the full-course cautions of a race.
import type { SimState } from '../../../common/domain/live/simState.ts';
import { historySessionKey } from '../../../common/race/sessionKeys.ts';

export interface CautionState {
  sessionKey: string;
  count: number;
  prevCaution: boolean;
  lastCountAtSec: number | null;
}

export interface CautionInput extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'flag'> {
  sessionTimeSec: number;
}

export function stepCautions(_previous: CautionState | undefined, input: CautionInput): CautionState {
  return { sessionKey: historySessionKey(input), count: 0, prevCaution: false, lastCountAtSec: null };
}
