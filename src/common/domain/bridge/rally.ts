// The rally workspace: live telemetry of one car, a results file and a save file.
import type { Subscribe } from './bridgeTypes.ts';

export interface QorRally {
  get(): Promise<RallyWorkspaceState>;
  demo(): Promise<RallyWorkspaceState>;
  importResults(): Promise<RallyWorkspaceState>;
  inspectSave(): Promise<RallyWorkspaceState>;
  start(): Promise<RallyWorkspaceState>;
  stop(): Promise<RallyWorkspaceState>;
  onChanged: Subscribe<RallyWorkspaceState>;
}

export interface RallyWorkspaceState {
  /** Counts the changes. */
  revision: number;
  enabled: boolean;
  /** A file is being chosen and loaded. */
  busy: boolean;
  telemetry: {
    source: 'native' | 'demo' | null;
    status: RallyReaderStatus;
    snapshot: RallyTelemetrySnapshot | null;
  };
  /** Who shows them works out the places: all tables of a large event together are twenty times their size. */
  results: { source: 'demo' | 'import'; file: RallyResultsFile } | null;
  save: { fileName: string; metadata: RallySaveMetadata } | null;
  error: { code: RallyErrorCode; detail?: string } | null;
}
export type RallyErrorCode =
  'disabled' | 'busy' | 'native-unavailable' | 'file-read' | 'invalid-results' | 'invalid-save';

/** Times are milliseconds of the reader's clock. */
export interface RallyReaderStatus {
  state: 'stopped' | 'searching' | 'connected' | 'stale' | 'conflict' | 'unavailable';
  reason?: string;
  processId: number | null;
  processStartedAt: string | null;
  lastReceivedAtMs: number | null;
  lastProgressAtMs: number | null;
  physicsProgressAtMs: number | null;
  graphicsProgressAtMs: number | null;
}

export type RallyBlock = 'physics' | 'graphics' | 'static';
/** A value that could not be read is null; `issues` says why. */
export interface RallyTelemetrySnapshot {
  blocks: Record<RallyBlock, 'missing' | 'truncated' | 'empty' | 'present'>;
  physicsPacketId: number | null;
  graphicsPacketId: number | null;
  stageClockMs: number | null;
  speedKmh: number | null;
  rpm: number | null;
  throttle: number | null;
  brake: number | null;
  steeringRaw: number | null;
  rawGear: number | null;
  /** -1 is reverse, 0 neutral. */
  gear: number | null;
  position: { x: number; y: number; z: number } | null;
  carLabel: string | null;
  stageLabel: string | null;
  airTemperatureRaw: number | null;
  roadTemperatureRaw: number | null;
  airTemperatureCelsius: number | null;
  roadTemperatureCelsius: number | null;
  issues: RallyFrameIssue[];
}
export interface RallyFrameIssue {
  block: RallyBlock;
  /** Null: the whole block. */
  field: string | null;
  reason:
    | 'truncated'
    | 'empty'
    | 'invalid_value'
    | 'unterminated_string'
    | 'invalid_utf16'
    | 'unknown_temperature_unit';
}

/** The results of an event, as a league's own tools write them. */
export interface RallyResultsFile {
  schemaVersion: number;
  eventId: string;
  runId: string;
  source: { id: string; gameVersion: string };
  generatedAt: string;
  /** In their order. */
  stages: RallyStage[];
  entrants: RallyEntrant[];
  results: RallyResult[];
}
export interface RallyStage {
  stageId: string;
  /** Several stages may take the same road. */
  routeId: string;
  /** From 1, without gaps. */
  order: number;
  name?: string;
}
export interface RallyEntrant {
  entrantId: string;
  displayName: string;
  classId: string | null;
}
export interface RallyResult {
  entrantId: string;
  stageId: string;
  attemptId: string;
  status: 'finished' | 'provisional' | 'dnf' | 'dns' | 'dsq';
  rawDrivingTimeMs: number | null;
  gamePenaltyMs: number;
  stewardPenaltyMs: number;
}

export interface RallyClassification {
  eventId: string;
  runId: string;
  generatedAt: string;
  stages: ({ stageId: string; routeId: string; order: number } & RallyTable)[];
  /** From the first stage up to this one. */
  cumulative: ({ throughStageId: string; throughOrder: number } & RallyTable)[];
  overall: RallyTable;
}
export interface RallyTable {
  rows: RallyClassificationRow[];
  classes: { classId: string; rows: RallyClassificationRow[] }[];
}
export interface RallyClassificationRow {
  entrantId: string;
  displayName: string;
  classId: string | null;
  status: RallyResult['status'] | 'unresolved';
  rank: number | null;
  gapToLeaderMs: number | null;
  completedStages: number;
  missingStageIds: string[];
  rawDrivingTimeMs: number | null;
  gamePenaltyMs: number | null;
  stewardPenaltyMs: number | null;
  totalTimeMs: number | null;
}

export interface RallySaveMetadata {
  format: 'gvas-acr-slot-v3';
  fileBytes: number;
  saveGameFileVersion: number;
  packageFileVersion: { ue4: number; ue5: number };
  engineVersion: { major: number; minor: number; patch: number; changelist: number; branch: string };
  saveGameClass: string;
  customVersionFormat: number;
  headerCustomVersionCount: number;
  slotCustomVersionCount: number;
  component: { name: string; payloadOffset: number; payloadLength: number; layoutTag: number | null };
  gameVersion: null;
  resultAccess: 'unsupported-layout';
}
