// Passes on the track: two cars of a class that swap places on the same lap under green.
import type { OvertakeBlock, OvertakeEvent } from '../../../common/domain/live/raceRecords.ts';
import type { SimState } from '../../../common/domain/live/simState.ts';

export interface OvertakeTracker {
  sessionKey: string;
  block: OvertakeBlock | null;
}

export interface OvertakeInput extends Pick<SimState, 'sessionKind' | 'racePhase' | 'sessionTime' | 'cars'> {
  /** `epochSessionKey`. */
  sessionKey: string;
  underCaution: boolean;
}

export function createOvertakeTracker(): OvertakeTracker {
  return { sessionKey: '', block: null };
}

/** Changes the tracker; gives the new passes. */
export function stepOvertakes(_tracker: OvertakeTracker, _input: OvertakeInput): OvertakeEvent[] {
  return [];
}
