// The simulator that the broadcast follows.
import type { SimId } from '../simulators.ts';

export interface SimulatorBridge {
  /** Null while the simulated race runs because none was chosen yet. */
  getSimulator(): Promise<SimId | null>;
  /** Counts from the next start. Null goes back to the simulated race. */
  setSimulator(id: SimId | null): Promise<void>;
  restartForSimulator(): Promise<void>;
  getCleanNames(): Promise<boolean>;
  setCleanNames(on: boolean): Promise<void>;
  /** The simulator's league; 0 for none. */
  getLeagueId(): Promise<number>;
  setLeagueId(id: number): Promise<void>;
  refreshIracingData(): Promise<void>;
}
