// iRacing as a telemetry source. A thread reads the simulator; this side watches the thread and starts it anew.
import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import { Worker } from 'node:worker_threads';
import type { Log } from '../../lib/log.ts';
import {
  FIRST_RESTART_MS,
  LAST_RESTART_MS,
  PERF_AGE_MS,
  SILENT_MS,
  STALE_MS,
  STOP_MS,
  WATCH_MS,
} from '../constants.ts';
import { LiveSource } from '../liveSource.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import type { CarLimit, SessionStore, SimPerf, TelemetrySource } from '../types.ts';
import type { Diagnostics, FromWorker, ReaderConfig, ToWorker, WorkerData } from './messages.ts';
import { unpackState } from './packedState.ts';

export interface IracingTelemetryOptions {
  log: Log;
  sessionStore: SessionStore;
  paintsDir: string | null;
  startWorker?: (workerData: WorkerData) => Worker;
}

/**
 * Settings and the saved snapshot outlive each thread. Whatever gives up a thread clears #worker
 * first, so that the late messages and the exit of the old one are ignored.
 */
export class IracingTelemetry extends LiveSource implements TelemetrySource {
  readonly #options: IracingTelemetryOptions;
  #config: ReaderConfig = {
    liveOrder: false,
    gridInvert: { heat: 'auto', feature: 'auto' },
    gridInvertApi: null,
  };
  /**
   * Comes from the store at first, then from the threads; the next thread starts with it.
   */
  #saved: WorkerStateSnapshot | null;
  #worker: Worker | null = null;
  /**
   * Doubles as the sign that the source is started: start() and restart() go by it.
   */
  #watch: NodeJS.Timeout | null = null;
  #restartTimer: NodeJS.Timeout | null = null;
  #restartMs = FIRST_RESTART_MS;
  #restarts = 0;
  #lastMessageMs = 0;
  #diagnostics: Diagnostics = { perf: null, maxCars: null, sessionParseFailing: false };
  #diagnosticsMs = 0;

  constructor(options: IracingTelemetryOptions) {
    super(options.log);
    this.#options = options;
    this.#saved = options.sessionStore.load();
  }

  get restarts(): number {
    return this.#restarts;
  }

  override getSimPerf(): SimPerf | null {
    // The status alone isn't enough, as states can keep it "connected" while the last figures grow
    // old.
    const isFresh = Date.now() - this.#diagnosticsMs <= PERF_AGE_MS;
    return this.status === 'connected' && isFresh ? this.#diagnostics.perf : null;
  }

  override getMaxCarsLimit(): CarLimit | null {
    return this.status === 'connected' ? this.#diagnostics.maxCars : null;
  }

  override getSessionParseFailing(): boolean {
    return this.status === 'connected' && this.#diagnostics.sessionParseFailing;
  }

  start(): void {
    if (this.#watch) return;
    this.#watch = setInterval(() => this.#look(), WATCH_MS);
    this.#startWorker();
  }

  /**
   * The timers go first, so that no thread is started meanwhile. #worker is cleared before the
   * thread is asked to end, or its exit would bring up another one. The store is flushed last,
   * after the thread's end.
   */
  async stop(): Promise<void> {
    if (this.#watch) clearInterval(this.#watch);
    this.#watch = null;
    if (this.#restartTimer) clearTimeout(this.#restartTimer);
    this.#restartTimer = null;
    const worker = this.#worker;
    this.#worker = null;
    this.forgetListeners();
    if (worker) await endWorker(worker);
    await this.#options.sessionStore.flush();
  }

  /**
   * Replaces the thread at once and leaves the wait of #startLater() as it is. Does nothing before
   * start() or after stop().
   */
  restart(): void {
    if (!this.#watch) return;
    const worker = this.#worker;
    this.#worker = null;
    // A hung thread couldn't take a "stop" message.
    void worker?.terminate();
    this.#restarts += 1;
    this.setStatus('reconnecting');
    this.#startWorker();
  }

  setLiveOrder(liveOrder: boolean): void {
    this.#configure({ liveOrder });
  }

  setGridInvert(gridInvert: ReaderConfig['gridInvert']): void {
    this.#configure({ gridInvert });
  }

  setGridInvertApi(gridInvertApi: ReaderConfig['gridInvertApi']): void {
    this.#configure({ gridInvertApi });
  }

  /** Nothing happens while no thread runs. */
  send(message: ToWorker): void {
    this.#worker?.postMessage(message);
  }

  /**
   * A running thread gets the whole configuration as a message, a later one gets it when it
   * starts, so settings made before start() count too.
   */
  #configure(change: Partial<ReaderConfig>): void {
    this.#config = { ...this.#config, ...change };
    this.send({ type: 'config', ...this.#config });
  }

  #startWorker(): void {
    // restart() may come while a start is pending, which would otherwise add a second thread.
    if (this.#restartTimer) clearTimeout(this.#restartTimer);
    this.#restartTimer = null;
    const { paintsDir, startWorker = startThread } = this.#options;
    const worker = startWorker({ restore: this.#saved, config: this.#config, paintsDir });
    this.#worker = worker;
    // Without this a new thread would be judged by the silence of the one before.
    this.#lastMessageMs = Date.now();
    worker.on('message', (message: FromWorker) => {
      if (worker === this.#worker) this.#take(message);
    });
    // An "error" event that nobody listens to would be thrown in the service. The restart is left
    // to "exit", which follows.
    worker.on('error', (error) => this.#options.log.error('[sim] the reading thread failed', { error }));
    worker.on('exit', () => {
      if (worker === this.#worker) this.#startLater();
    });
  }

  #startLater(): void {
    this.#worker = null;
    this.#restarts += 1;
    this.setStatus('reconnecting');
    // The wait is used before it doubles: 1000, 2000, 4000 ms and so on, up to LAST_RESTART_MS.
    this.#restartTimer = setTimeout(() => this.#startWorker(), this.#restartMs);
    this.#restartMs = Math.min(this.#restartMs * 2, LAST_RESTART_MS);
  }

  #look(): void {
    const now = Date.now();
    // Any message breaks the silence, but only states keep the source from going stale. A thread
    // that sends just diagnostics is therefore not replaced.
    if (this.#worker && now - this.#lastMessageMs >= SILENT_MS) {
      this.#options.log.warn('[sim] the reading thread hangs and is started anew');
      this.restart();
    } else if (this.status === 'connected' && now - this.getLastTickMs() >= STALE_MS) this.setStatus('stale');
  }

  #take(message: FromWorker): void {
    this.#lastMessageMs = Date.now();
    if (message.type === 'state') {
      this.setStatus('connected');
      this.publish(unpackState(message.state, this.getSnapshot()));
    } else if (message.type === 'searching') {
      this.setStatus('searching');
    } else if (message.type === 'diagnostics') {
      this.#diagnostics = message;
      this.#diagnosticsMs = this.#lastMessageMs;
      // A mere start doesn't reset the wait: it keeps growing for a thread that dies before its
      // first diagnostics.
      this.#restartMs = FIRST_RESTART_MS;
    } else if (message.type === 'state-snapshot') {
      this.#saved = message.snapshot;
      this.#options.sessionStore.save(message.snapshot);
    } else this.#options.log[message.level](message.msg, message.fields);
  }
}

function startThread(workerData: WorkerData): Worker {
  return new Worker(new URL('./worker.ts', import.meta.url), { workerData });
}

async function endWorker(worker: Worker): Promise<void> {
  // Listens before it asks, or the exit could be missed. A thread that hasn't ended after STOP_MS
  // is terminated, and the timer keeps no process open.
  const ended = once(worker, 'exit');
  worker.postMessage({ type: 'stop' } satisfies ToWorker);
  await Promise.race([ended, sleep(STOP_MS, undefined, { ref: false })]);
  await worker.terminate();
}
