// What the race model is built with.
import type { CalculatedSnapshot, LiveCustomData } from '#common/document/data/types.ts';
import type { DriverProfile, HistoryLap, Topic, TopicEnvelope } from '#common/domain/live/payloads.ts';
import type { PenaltyRecord, ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { ShowcallerSettings } from '#common/domain/scene/showcaller.ts';
import type { TrackCorner } from '#common/domain/tracks.ts';
import type { StandingsTable } from '#common/league/points/types.ts';
import type { LeagueServices } from '../league/contracts.ts';
import type { RaceListMemory } from './incidents/raceListMemory.ts';
import type { RecorderCapture } from './incidents/tickRecorder.ts';
import type { RaceMemory } from './model/raceMemory.ts';
import type { PracticeBests, SessionBests } from './showcaller/bests.ts';

export interface IssuedPenalty {
  line: string;
  reason: string | null;
  type?: PenaltyRecord['type'];
  carNumber?: string;
  /** Which one it is, where several have the number. */
  carIdx?: number;
  source: 'auto' | 'operator';
}

export type Log = (level: 'debug' | 'info' | 'warn' | 'error', message: string, fields?: object) => void;

export interface CalculationEngine {
  setDefinitions(data: LiveCustomData, state: SimState | null): void;
  update(state: SimState | null, forced?: boolean): void;
  setChampionship(standings: StandingsTable | null): void;
  setProfiles(profiles: Readonly<Record<number, DriverProfile>> | null): void;
  snapshot(): CalculatedSnapshot;
}

export interface ShowcallerStepInput {
  state: SimState;
  live: boolean;
  settings: ShowcallerSettings;
  powerSaver: boolean;
  rostered: ReadonlySet<number> | null;
  /** All laps of the session, by car index. */
  driven?: ReadonlyMap<number, readonly HistoryLap[]>;
}

/** Lists begin with the newest. */
export interface ShowcallerBests {
  load(key: string): SessionBests | null;
  save(bests: SessionBests): void;
  loadPractice(): readonly PracticeBests[];
  savePractice(record: PracticeBests): void;
}

export interface Showcaller {
  snapshot(): ShowcallerSnapshot;
  isRunning(): boolean;
  setStore(store: ShowcallerBests | null): void;
  setMirror(on: boolean): void;
  mirror(payload: ShowcallerSnapshot | null): void;
  reconcile(settings: ShowcallerSettings): void;
  mayStep(settings: ShowcallerSettings): boolean;
  step(input: ShowcallerStepInput): void;
}

export interface RaceModelOptions {
  sink: (topic: Topic, envelope: TopicEnvelope) => void;
  /** Sends all that is published meanwhile at once. */
  together?: (publish: () => void) => void;
  /** A timer topic without a reader is not built. */
  hasReaders: (topic: Topic) => boolean;
  calculations?: (emit: (snapshot: CalculatedSnapshot) => void) => CalculationEngine;
  /** The corners that come with the program; the operator's own take their place. */
  builtInCorners?: (trackId: number) => readonly TrackCorner[] | null;
  /** What official seasons add to the championship's standings. */
  league?: LeagueServices;
  showcaller?: (emit: (snapshot: ShowcallerSnapshot) => void) => Showcaller;
  /** Without it a restart begins to count anew. */
  memory?: RaceMemory;
  /** Without it a restart forgets what happened. */
  listMemory?: RaceListMemory;
  saveIncidentCapture?: (capture: RecorderCapture) => void;
  log: Log;
  /** Wall clock, milliseconds. */
  now?: () => number;
}
