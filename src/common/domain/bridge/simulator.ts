// The simulator that the broadcast follows.
import type { SimulatorLink } from '../settings.ts';
import type { LinkedSim, SimId } from '../simulators.ts';

/** Passwords stay in the service. */
export interface ShownSimulatorLink {
  host: string;
  port: number;
  hasPassword: boolean;
  hasCommandPassword: boolean;
}

export interface SimulatorBridge {
  /** Null while the simulated race runs because none was chosen yet. */
  getSimulator(): Promise<SimId | null>;
  /** Simulators that can't be read on this machine. */
  getUnreadableSimulators(): Promise<readonly SimId[]>;
  /** Counts from the next start. Null goes back to the simulated race. */
  setSimulator(id: SimId | null): Promise<void>;
  restartForSimulator(): Promise<void>;
  getSimulatorLink(sim: LinkedSim): Promise<ShownSimulatorLink>;
  /** Counts at once. */
  setSimulatorLink(sim: LinkedSim, patch: Partial<SimulatorLink>): Promise<ShownSimulatorLink>;
  getCleanNames(): Promise<boolean>;
  setCleanNames(on: boolean): Promise<void>;
  /** The simulator's league; 0 for none. */
  getLeagueId(): Promise<number>;
  setLeagueId(id: number): Promise<void>;
  refreshIracingData(): Promise<void>;
}
