// What a simulator source, its director and its key poster offer to the rest of the service.
import type { Director } from '#common/domain/control/directorActions.ts';
import type { CarFlag, SessionKind, TrackLoc } from '#common/domain/enums.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { GridInvert } from '#common/domain/scene/grid.ts';
import type { SimId } from '#common/domain/simulators.ts';
import type { WorkerStateStore } from '../race/store/workerStateStore.ts';

export type SourceStatus = 'searching' | 'connected' | 'stale' | 'reconnecting';
export type SourceLabel = 'irsdk' | 'assetto-corsa' | 'acc' | 'ac-evo' | 'mock' | 'link';

export interface SimPerf {
  cpuFg: number | null;
  gpu: number | null;
  fps: number | null;
}

/** Entries of the event, and how many of them the simulator keeps in its world. */
export interface CarLimit {
  field: number;
  inWorld: number;
}

export interface TelemetrySource {
  readonly status: SourceStatus;
  /** The last state, null before the first. */
  getSnapshot(): SimState | null;
  /** Wall clock of the last tick, 0 before it. */
  getLastTickMs(): number;
  start(): void | Promise<void>;
  stop(): void | Promise<void>;
  on(event: 'tick', listener: (state: SimState) => void): void;
  on(event: 'status', listener: (status: SourceStatus) => void): void;
  off(event: 'tick', listener: (state: SimState) => void): void;
  off(event: 'status', listener: (status: SourceStatus) => void): void;
  /** The simulator runs, but refuses the connection. */
  readonly isRefused?: boolean;
  readonly restarts?: number;
  restart?(): void;
  setLiveOrder?(on: boolean): void;
  setGridInvert?(invert: { heat: GridInvert; feature: GridInvert }): void;
  setGridInvertApi?(value: { subSessionId: number; heat: GridInvert; feature: GridInvert } | null): void;
  getSimPerf(): SimPerf | null;
  getMaxCarsLimit(): CarLimit | null;
  getSessionParseFailing(): boolean;
}

/** The race of another machine as a telemetry source of this one. */
export interface LinkTelemetrySource extends TelemetrySource {
  feed(state: SimState): void;
  setStatus(status: SourceStatus): void;
}

/** The transport of a simulator that needs one beside its telemetry. */
export interface SimAdapter {
  readonly telemetrySource: TelemetrySource;
  start(): void | Promise<void>;
  stop(): void | Promise<void>;
}

/** Sends the operator's wishes to the simulator. Every call returns at once and never throws. */
export interface SimDirector extends Director {
  reloadTextures(): void;
  setSimUiHidden?(hidden: boolean, cameraState: number | null): void;
  dispose?(): void | Promise<void>;
}

export type KeyModifier = 'ctrl' | 'alt' | 'shift';

/** Posts single keys to the simulator's window. */
export interface KeyPoster {
  /** `blocked`: the simulator refused the last key. `handleResolved`: its window was found. */
  status(): { blocked: boolean; handleResolved: boolean };
  /** The key's virtual-key code. */
  post(vk: number, modifier?: KeyModifier): void;
  dispose?(): void;
}

/** The simulated field, where one runs: its overrides are the tests of an overlay designer. */
export interface MockField {
  setOverrides(patch: Record<string, unknown>): void;
  clearOverride(key: string): void;
  clearAllOverrides(): void;
  getOverrides(): Record<string, unknown>;
  setFieldSize(size: number): void;
  getFieldSize(): number;
  /** What the field of a league would drive here. */
  readonly carPath: string;
}

export interface Simulator {
  telemetry: TelemetrySource;
  /** The same, on a machine that shows another one's race. */
  link?: LinkTelemetrySource;
  adapter: SimAdapter | null;
  director: SimDirector;
  keys: KeyPoster;
  label: SourceLabel;
  sim: SimId | 'mock' | 'other';
  mockField: MockField | null;
  /** The folder of the pictures that it takes. */
  shotsFolder?: () => string | null;
  /** `full`: hosted services answer made-up data too; `demo`: only the race is simulated. */
  mockModes: { full: boolean; demo: boolean };
}

export interface RawIdentity {
  carIdx: number;
  carNumber: string;
  driverName: string;
  custId: number;
  teamName: string | null;
  carId: number;
  carPath: string;
  paintUrl: string | null;
  classId: number;
  className: string;
  classColor: string;
  classLapSec: number | null;
  iRating: number | null;
  licString: string | null;
  country: string | null;
  incidentCount: number | null;
  driverKey?: string;
}

export interface RawCar {
  /** The same object until the driver list changes. */
  who: RawIdentity;
  /** Raw lap fraction. */
  pct: number | null;
  /** Completed laps. */
  laps: number | null;
  loc: TrackLoc;
  onPitRoad: boolean;
  /** The simulator tells nobody when a car is there: its stops can't be counted. */
  arePitsUntold?: true;
  /** 0: none. */
  place: number;
  classPlace: number;
  /** The simulator's own stepped gap to the leader. */
  gapSec: number | null;
  /** Its estimate of the time into the lap. */
  intoLapSec: number | null;
  lastSec: number | null;
  /** The simulator tells none of its lap times. */
  areLapTimesUntold?: true;
  /** The last lap was deleted: it is nobody's best. */
  isLastDeleted?: boolean;
  bestSec: number | null;
  bestLapNum: number | null;
  speedKph: number | null;
  flag: CarFlag;
  paceFlags: number | null;
  paceLine: number | null;
  paceRow: number | null;
  surface: number | null;
  steerRad: number | null;
  gear: number | null;
  rpm: number | null;
  tyre: string | null;
  qualTyre: string | null;
  fastRepairs: number | null;
  p2pCount?: number;
  p2pActive?: boolean;
}

export interface RawResultRow extends ResultRow {
  /** Gap to the winner in seconds as the simulator gives it. */
  timeSec: number | null;
  lastSec: number | null;
  bestLapNum: number | null;
}

export interface RawResultBlock {
  sessionNum: number;
  name: string;
  subType: string;
  kind: SessionKind;
  warmup: boolean;
  rows: RawResultRow[];
}

/** One reading of a simulator, before anything is derived from it. */
export interface RawFrame {
  /** Session fields that pass through as they are, replay included. */
  state: Partial<SimState>;
  sessionName: string;
  sessionSubType: string;
  /** Every session of the event. */
  blocks: RawResultBlock[];
  qualifying: { carIdx: number; place: number; classPlace: number; bestSec: number | null }[];
  simStats: {
    leadChanges: number | null;
    cautionFlags: number | null;
    cautionLaps: number | null;
  } | null;
  /** No pace car, no spectators. */
  cars: RawCar[];
}

/** Keeps what a restart in the middle of an event goes on from. */
export type SessionStore = Pick<WorkerStateStore, 'load' | 'save' | 'flush'>;
