// Counts the full-course cautions of a race.
import type { SimState } from '#common/domain/live/simState.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';
import { CAUTION_SPACING_SEC } from './constants.ts';

export interface CautionState {
  sessionKey: string;
  count: number;
  prevCaution: boolean;
  lastCountAtSec: number | null;
}

export interface CautionInput extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'flag'> {
  sessionTimeSec: number;
}

/**
 * Counts on the change to caution, not on each frame of it. Another session key starts from zero,
 * and the same object comes back while nothing changes.
 */
export function stepCautions(previous: CautionState | undefined, input: CautionInput): CautionState {
  const sessionKey = historySessionKey(input);
  const state =
    previous?.sessionKey === sessionKey
      ? previous
      : { sessionKey, count: 0, prevCaution: false, lastCountAtSec: null };
  // These hide a caution, and don't end it.
  if (input.flag === 'red' || input.flag === 'checkered') return state;
  const caution = input.flag === 'caution';
  if (caution === state.prevCaution) return state;
  const { lastCountAtSec } = state;
  const now = input.sessionTimeSec;
  // Measured from the last counted caution: after one at 100 s, another at 112 s is the same, one
  // at 120 s is new.
  const isNew = lastCountAtSec === null || now - lastCountAtSec >= CAUTION_SPACING_SEC;
  // The flag is noted even when nothing is counted; otherwise a caution thrown again at 112 s
  // would count once it had lasted until 120 s.
  if (!caution || input.sessionKind !== 'race' || !isNew) return { ...state, prevCaution: caution };
  return { sessionKey, count: state.count + 1, prevCaution: true, lastCountAtSec: now };
}
