// What the show-caller holds of one session; it ends with the session, or with a fault.
import type { SessionKind } from '#common/domain/enums.ts';
import type { SectorLayout } from './bests.ts';
import type { CarSample } from './carSample.ts';
import type { Halts } from './halts.ts';
import { createLapTracker, type LapTracker } from './lapTracker.ts';
import { createTimingModel, type TimingModel } from './timingModel.ts';

export interface HeldSession extends SectorLayout {
  key: string;
  /** The same for practice and the qualifying that follows. */
  eventKey: string;
  sessionNum: number;
  kind: SessionKind;
  /** Nothing is saved of a session that the simulator's service doesn't know. */
  isOnline: boolean;
}

export interface Run {
  session: HeldSession | null;
  tracker: LapTracker;
  model: TimingModel;
  /** The laps that were driven before the show-caller was switched on are noted. */
  knowsPast: boolean;
  halts: Halts;
  /** By car index; a halted car stays in the picture when it has left the frame. */
  lastSamples: Map<number, CarSample>;
  lastT: number;
  lastBuildAt: number;
  savedRev: number;
  savedAt: number;
}

export function createRun(): Run {
  return {
    session: null,
    tracker: createLapTracker(),
    model: createTimingModel(),
    knowsPast: false,
    halts: new Map(),
    lastSamples: new Map(),
    lastT: -Infinity,
    lastBuildAt: -Infinity,
    savedRev: -1,
    savedAt: -Infinity,
  };
}
