import type { RaceControlState } from '../control/raceControl.ts';
import type { LapHistory } from './lapHistory.ts';
import type { RaceSteps } from './raceSteps.ts';

/** All that the race model counts along one race, as it stood at a moment. */
export interface RememberedRace {
  /** `epochSessionKey` */
  sessionKey: string;
  sessionTime: number;
  steps: RaceSteps;
  lapHistory: LapHistory;
  /** Null on a machine that shows another one's race control. */
  raceControl: RaceControlState | null;
}

/** Outlives the service. */
export interface RaceMemory {
  /** This race as it was kept before the service started; null for any other. Answers once. */
  recall(sessionKey: string): RememberedRace | null;
  /** Takes a copy at once. */
  keep(race: RememberedRace): void;
}
