// Foresees under caution which car gets the free pass, until the simulator says so itself.
import type { SimState } from '../../../common/domain/live/simState.ts';

export interface FreePassTracker {
  sessionKey: string;
  /** The car to show; null for none. */
  published: number | null;
}

export interface FreePassInput extends Pick<SimState, 'sessionKind' | 'sessionTime' | 'cars'> {
  /** `epochSessionKey`. */
  sessionKey: string;
  caution: boolean;
}

export type FreePassEvent =
  | { event: 'latched'; carIdx: number }
  | { event: 'dropped'; carIdx: number; reason: string }
  | { event: 'awarded'; carIdx: number; reason: 'official free pass' }
  | { event: 'cleared'; carIdx: number | null; reason: 'green' };

export function createFreePassTracker(): FreePassTracker {
  return { sessionKey: '', published: null };
}

/** Changes the tracker. */
export function stepFreePass(_tracker: FreePassTracker, _input: FreePassInput): FreePassEvent | null {
  return null;
}
