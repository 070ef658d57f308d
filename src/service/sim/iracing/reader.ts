// Finds the simulator, reads it ten times a second and builds the states that are published.
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { simCapabilities } from '#common/domain/simulators.ts';
import type { Log } from '../../lib/log.ts';
import {
  FRAME_TIMEOUT_MS,
  LOADING_MS,
  READ_MS,
  SAVE_STATE_MS,
  SEARCH_MS,
  TEXT_FAILING_MS,
} from '../constants.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { CarLimit, SimPerf } from '../types.ts';
import { broadcasts } from './broadcasts.ts';
import { newWorldMemory, stepCarLimit, type WorldMemory } from './carLimit.ts';
import type { PaintedCar } from './carRenderUrl.ts';
import { readSample, type Sample } from './catalogue.ts';
import type { Diagnostics, FromWorker, ReaderConfig, ToWorker } from './messages.ts';
import { createPacker } from './packedState.ts';
import { type EventInfo, readEvent } from './readEvent.ts';
import { completeState, type FrameMemory, newFrameMemory, readFrame } from './readFrame.ts';
import type { IracingSdk } from './sdk.ts';
import { parseSessionText, sourceOf } from './sessionText.ts';

export interface ReaderOptions {
  sdk: IracingSdk;
  isSimulatorUp(): Promise<boolean>;
  post(message: FromWorker): void;
  paintUrl(car: PaintedCar): string | null;
  config: ReaderConfig;
  restore: WorkerStateSnapshot | null;
  log: Pick<Log, 'debug'>;
  /** Milliseconds, rising. */
  now?: () => number;
}

/** What belongs to one connection with the simulator. */
interface Connection {
  id: number;
  builder: SnapshotBuilder;
  textVersion: number | null;
  /** What the drivers were read from. */
  driverText: string;
  event: EventInfo | null;
  frames: FrameMemory;
  world: WorldMemory;
}

export class IracingReader {
  readonly #options: ReaderOptions;
  readonly #now: () => number;
  #config: ReaderConfig;
  #saved: WorkerStateSnapshot | null;
  #savedAt = 0;
  #connection: Connection | null = null;
  readonly #pack = createPacker();
  #isSearching = false;
  #perf: SimPerf | null = null;
  #maxCars: CarLimit | null = null;
  /** Since when the session text can't be used. */
  #unreadableSince: number | null = null;

  constructor(options: ReaderOptions) {
    this.#options = options;
    this.#now = options.now ?? (() => performance.now());
    this.#config = options.config;
    this.#saved = options.restore;
  }

  /** Does what is due, and answers after how many milliseconds it wants to be called again. */
  async step(): Promise<number> {
    const { sdk, isSimulatorUp } = this.#options;
    const isRunning = sdk.isRunning();
    if (!isRunning) {
      if (!(await isSimulatorUp())) return this.#search();
      sdk.startSDK();
    }
    const startedAt = this.#now();
    // It may count as running only once a first frame was taken.
    if (sdk.waitForData(FRAME_TIMEOUT_MS)) this.#read();
    else if (!isRunning) return LOADING_MS;
    return Math.max(0, READ_MS - (this.#now() - startedAt));
  }

  take(message: Exclude<ToWorker, { type: 'stop' }>): void {
    const { sdk } = this.#options;
    if (message.type === 'config') {
      this.#config = message;
      if (this.#connection) configure(this.#connection.builder, message);
    } else if (!sdk.isRunning()) return;
    else if (message.type === 'broadcast') sdk.broadcast(message.message, ...message.args);
    else {
      const number = this.#connection?.event?.commandNumbers.get(message.carNumber);
      if (number !== undefined) sdk.broadcast(broadcasts.camSwitchNum, number, message.group, message.camera);
    }
  }

  diagnostics(): Diagnostics {
    const unreadableMs = this.#unreadableSince === null ? 0 : this.#now() - this.#unreadableSince;
    return {
      perf: this.#perf,
      maxCars: this.#maxCars,
      sessionParseFailing: unreadableMs >= TEXT_FAILING_MS,
    };
  }

  close(): void {
    this.#options.sdk.stopSDK();
  }

  #search(): number {
    this.#connection = null;
    this.#perf = null;
    this.#maxCars = null;
    this.#unreadableSince = null;
    if (!this.#isSearching) this.#options.post({ type: 'searching' });
    this.#isSearching = true;
    return SEARCH_MS;
  }

  #read(): void {
    const { sdk, post } = this.#options;
    const connection = this.#follow(sdk.getSessionConnectionID());
    this.#readText(connection);
    const { event, frames, builder, world } = connection;
    if (!event) {
      // It runs, but nothing can be shown of it: the operator learns that only from a source that is connected.
      if (this.diagnostics().sessionParseFailing) post({ type: 'state', state: this.#pack(noSession()) });
      return;
    }

    const sample = readSample(sdk);
    // The first frames after a start are empty: they would look like the begin of another event.
    if (sample.SessionTime === 0) return;
    const frame = readFrame(event, sample, frames);
    const state = completeState(builder.build(frame), frame, sample, frames);
    this.#isSearching = false;
    post({ type: 'state', state: this.#pack(state) });

    this.#perf = readPerf(sample);
    if (state.replay.state === 'live') this.#maxCars = stepCarLimit(world, frame);
    const isSaveDue = builder.isSaveDue || this.#now() - this.#savedAt >= SAVE_STATE_MS;
    if (state.subSessionId > 0 && isSaveDue) this.#save(builder);
  }

  #follow(id: number): Connection {
    if (this.#connection?.id === id) return this.#connection;
    const builder = new SnapshotBuilder({ log: this.#options.log, restore: this.#saved });
    configure(builder, this.#config);
    this.#connection = {
      id,
      builder,
      textVersion: null,
      driverText: '',
      event: null,
      frames: newFrameMemory(),
      world: newWorldMemory(),
    };
    return this.#connection;
  }

  /** What was read last stays when a new text can't be used. */
  #readText(connection: Connection): void {
    const { sdk, paintUrl } = this.#options;
    const version = sdk.getSessionVersionNum();
    if (version === connection.textVersion) return;
    connection.textVersion = version;
    const source = sdk.getSessionData();
    const driverText = sourceOf(source, 'DriverInfo');
    const known = driverText === connection.driverText ? connection.event?.drivers : undefined;
    const event = readEvent(parseSessionText(source), paintUrl, known);
    if (event) Object.assign(connection, { event, driverText });
    if (event || source.trim() === '') this.#unreadableSince = null;
    else this.#unreadableSince ??= this.#now();
  }

  #save(builder: SnapshotBuilder): void {
    const snapshot = builder.save();
    this.#savedAt = this.#now();
    if (!snapshot) return;
    this.#saved = snapshot;
    this.#options.post({ type: 'state-snapshot', snapshot });
  }
}

function noSession(): SimState {
  return { ...emptySimState(), sim: 'iracing', capabilities: { ...simCapabilities.iracing } };
}

function configure(builder: SnapshotBuilder, config: ReaderConfig): void {
  builder.setLiveOrder(config.liveOrder);
  builder.setGridInvert(config.gridInvert);
  builder.setGridInvertApi(config.gridInvertApi);
}

function readPerf({ CpuUsageFG: cpu, GpuUsage: gpu, FrameRate: fps }: Sample): SimPerf {
  const percent = (fraction: number | undefined) => (fraction === undefined ? null : fraction * 100);
  return { cpuFg: percent(cpu), gpu: percent(gpu), fps: fps ?? null };
}
