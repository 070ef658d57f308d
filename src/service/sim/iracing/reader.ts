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
  STALE_MS,
  TEXT_FAILING_MS,
} from '../constants.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { CarLimit, SimPerf } from '../types.ts';
import { broadcasts } from './broadcasts.ts';
import { newWorldMemory, stepCarLimit, type WorldMemory } from './carLimit.ts';
import type { PaintedCar } from './carRenderUrl.ts';
import { readSample, type Sample } from './catalogue.ts';
import type { IracingMemory } from './memory.ts';
import type { Diagnostics, FromWorker, ReaderConfig, ToWorker } from './messages.ts';
import { createPacker } from './packedState.ts';
import { type EventInfo, readEvent } from './readEvent.ts';
import { completeState, type FrameMemory, newFrameMemory, readFrame } from './readFrame.ts';
import { parseSessionText, sourceOf } from './sessionText.ts';
import type { SimulatorWindow } from './window.ts';

export interface ReaderOptions {
  /**
   * Owned by the reader from here on: it closes this memory on every search and in `close`.
   */
  memory: IracingMemory;
  broadcast: SimulatorWindow['broadcast'];
  /** A simulator that loads has no frames yet. */
  isSimulatorUp(): Promise<boolean>;
  post(message: FromWorker): void;
  paintUrl(car: PaintedCar): string | null;
  config: ReaderConfig;
  restore: WorkerStateSnapshot | null;
  log: Pick<Log, 'debug'>;
  /** Milliseconds, rising. */
  now?: () => number;
}

/** What belongs to one run of the simulator. */
interface Connection {
  /**
   * Identifies the run. Another value in the memory makes `#follow` start over with a new
   * connection.
   */
  run: number;
  builder: SnapshotBuilder;
  /**
   * Null until the first text, so that any version counts as new.
   */
  textVersion: number | null;
  /** What the drivers were read from. */
  driverText: string;
  /**
   * The last event that could be read; null until there is one.
   */
  event: EventInfo | null;
  frames: FrameMemory;
  world: WorldMemory;
}

/**
 * The caller drives it by calling `step` again after the time it returns. Each step either reads a
 * frame, waits, or searches. A reading passes from memory through `#follow` and `#readText` to
 * `readFrame`, the builder and `completeState`, and is then packed and posted.
 */
export class IracingReader {
  readonly #options: ReaderOptions;
  readonly #now: () => number;
  #config: ReaderConfig;
  /**
   * The newest snapshot, at first the restored one. A new connection's builder starts from it, so
   * a race can go on after the simulator was lost.
   */
  #saved: WorkerStateSnapshot | null;
  #savedAt = 0;
  #connection: Connection | null = null;
  /**
   * Belongs to the reader and not to the connection: the receiver unpacks each state against the
   * one before, also across a reconnect.
   */
  readonly #pack = createPacker();
  #isSearching = false;
  /**
   * When a step last found a new frame, which decides whether the memory has gone stale.
   */
  #frameAt = 0;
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
    // The start is noted first, as both the age of the last frame and the time until the next step
    // count from it.
    const { memory, isSimulatorUp } = this.#options;
    const startedAt = this.#now();
    const isThere = memory.findSimulator();
    if (isThere && memory.nextFrame(FRAME_TIMEOUT_MS)) {
      this.#frameAt = startedAt;
      this.#read();
    } else if (!isThere || startedAt - this.#frameAt >= STALE_MS) {
      // Reached when there is no memory, or one without new frames for too long. A shorter gap
      // falls through to the next reading and keeps the connection.
      return (await isSimulatorUp()) ? LOADING_MS : this.#search();
    }
    // The time this step took is subtracted to keep the pace even. A step that took longer than
    // `READ_MS` asks for the next one at once.
    return Math.max(0, READ_MS - (this.#now() - startedAt));
  }

  take(message: Exclude<ToWorker, { type: 'stop' }>): void {
    const { broadcast } = this.#options;
    if (message.type === 'config') {
      // Kept even without a connection, since `#follow` sets up the next builder with it.
      this.#config = message;
      if (this.#connection) configure(this.#connection.builder, message);
    } else if (message.type === 'broadcast') broadcast(message.message, ...message.args);
    else {
      // A number that no car shows, or a command before the first event, is dropped without a
      // word.
      const number = this.#connection?.event?.commandNumbers.get(message.carNumber);
      if (number !== undefined) broadcast(broadcasts.camSwitchNum, number, message.group, message.camera);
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
    this.#options.memory.close();
  }

  #search(): number {
    // Held open, the memory of a simulator that was ended by force would stay as it is.
    this.#options.memory.close();
    // With the connection go its builder and memories; `#saved` stays for the next one.
    this.#connection = null;
    this.#perf = null;
    this.#maxCars = null;
    this.#unreadableSince = null;
    // Posted only on the first search in a row. The mark is cleared when a real state is posted,
    // not when the memory is merely found.
    if (!this.#isSearching) this.#options.post({ type: 'searching' });
    this.#isSearching = true;
    return SEARCH_MS;
  }

  /**
   * The text is read before the telemetry, so that a frame is joined to the newest drivers and
   * sessions.
   */
  #read(): void {
    const { memory, post } = this.#options;
    const connection = this.#follow(memory.run);
    this.#readText(connection);
    const { event, frames, builder, world } = connection;
    if (!event) {
      // It runs, but nothing can be shown of it: the operator learns that only from a source that is connected.
      if (this.diagnostics().sessionParseFailing) post({ type: 'state', state: this.#pack(noSession()) });
      return;
    }

    const sample = readSample(memory);
    // The first frames after a start are empty: they would look like the begin of another event.
    if (sample.SessionTime === 0) return;
    // The order matters: the builder needs the raw frame, and `completeState` needs the built
    // cars. It must get the same sample and memory.
    const frame = readFrame(event, sample, frames);
    const state = completeState(builder.build(frame), frame, sample, frames);
    this.#isSearching = false;
    post({ type: 'state', state: this.#pack(state) });

    this.#perf = readPerf(sample);
    // Counted only live, because a replay shows cars as they were at another moment.
    if (state.replay.state === 'live') this.#maxCars = stepCarLimit(world, frame);
    // Due when the builder asks for it, or when the last save is old enough. Without a session id
    // above 0 nothing is saved.
    const isSaveDue = builder.isSaveDue || this.#now() - this.#savedAt >= SAVE_STATE_MS;
    if (state.subSessionId > 0 && isSaveDue) this.#save(builder);
  }

  #follow(run: number): Connection {
    // While the run stays the same, builder and memories live on from step to step.
    if (this.#connection?.run === run) return this.#connection;
    const builder = new SnapshotBuilder({ log: this.#options.log, restore: this.#saved });
    configure(builder, this.#config);
    this.#connection = {
      run,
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
    const { memory, paintUrl } = this.#options;
    const version = memory.textVersion;
    if (version === connection.textVersion) return;
    // Noted before the text is parsed, so a text that can't be used is tried once and not on every
    // step.
    connection.textVersion = version;
    const source = memory.sessionText();
    const driverText = sourceOf(source, 'DriverInfo');
    // The drivers hold as long as their section is the same, letter for letter. New results alone
    // thus start no search for paints.
    const known = driverText === connection.driverText ? connection.event?.drivers : undefined;
    const event = readEvent(parseSessionText(source), paintUrl, known, connection.event);
    // Event and driver text change together. If only one did, the next comparison could reuse
    // drivers that don't belong to the text.
    if (event) Object.assign(connection, { event, driverText });
    // A blank text is no failure and stops the clock. Otherwise the moment of the first unusable
    // text is kept, however many follow.
    if (event || source.trim() === '') this.#unreadableSince = null;
    else this.#unreadableSince ??= this.#now();
  }

  #save(builder: SnapshotBuilder): void {
    const snapshot = builder.save();
    // Set even if the builder gives no snapshot, so the wait begins again either way.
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

/**
 * The simulator gives the loads as fractions: 0.5 becomes 50. A value it doesn't report stays
 * null.
 */
function readPerf({ CpuUsageFG: cpu, GpuUsage: gpu, FrameRate: fps }: Sample): SimPerf {
  const percent = (fraction: number | undefined) => (fraction === undefined ? null : fraction * 100);
  return { cpuFg: percent(cpu), gpu: percent(gpu), fps: fps ?? null };
}
