// What the service and the thread that reads iRacing say to each other.
import type { GridInvert } from '#common/domain/scene/grid.ts';
import type { LogFields, LogLevel } from '../../lib/log.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import type { CarLimit, SimPerf } from '../types.ts';
import type { PackedState } from './packedState.ts';

export interface ReaderConfig {
  liveOrder: boolean;
  gridInvert: { heat: GridInvert; feature: GridInvert };
  gridInvertApi: { subSessionId: number; heat: GridInvert; feature: GridInvert } | null;
}

export interface WorkerData {
  restore: WorkerStateSnapshot | null;
  config: ReaderConfig;
  paintsDir: string | null;
}

export interface Diagnostics {
  perf: SimPerf | null;
  maxCars: CarLimit | null;
  sessionParseFailing: boolean;
}

export type ToWorker =
  | ({ type: 'config' } & ReaderConfig)
  | { type: 'broadcast'; message: number; args: readonly number[] }
  /** The number as text: only the driver list tells how the simulator counts its leading zeros. */
  | { type: 'camToCarNumber'; carNumber: string; group: number; camera: number }
  | { type: 'stop' };

export type FromWorker =
  /** The simulator doesn't run. */
  | { type: 'searching' }
  | { type: 'state'; state: PackedState }
  /** Once a second, also while it searches: a silent thread hangs. */
  | ({ type: 'diagnostics' } & Diagnostics)
  | { type: 'state-snapshot'; snapshot: WorkerStateSnapshot }
  | { type: 'log'; level: LogLevel; msg: string; fields?: LogFields };
