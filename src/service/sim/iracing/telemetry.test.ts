/*
 * Drives IracingTelemetry with fake threads and a fake clock to see how it answers messages,
 * silence and exits. A test speaks for the thread through say(), moves the clock and then looks at
 * the status, the threads started and the store. The last test lets a real thread run instead, on
 * a system that can't run the simulator.
 */
import { EventEmitter } from 'node:events';
import type { Worker } from 'node:worker_threads';
import { expect, test, vi } from 'vitest';
import { emptySimState } from '#common/domain/live/simState.ts';
import type { FromWorker, ToWorker, WorkerData } from './messages.ts';
import { IracingTelemetry } from './telemetry.ts';

class Thread extends EventEmitter {
  readonly data: WorkerData;
  readonly got: ToWorker[] = [];
  constructor(data: WorkerData) {
    super();
    this.data = data;
  }
  postMessage(message: ToWorker): void {
    this.got.push(message);
    // The exit comes within postMessage itself, so stop() has to listen for it before it asks.
    if (message.type === 'stop') this.emit('exit', 0);
  }
  async terminate(): Promise<void> {
    // Comes while restart() is still at work, and must not count as one more failure.
    this.emit('exit', 1);
  }
  say(message: FromWorker): void {
    this.emit('message', message);
  }
}

const snapshot = { subSessionId: 7 } as NonNullable<WorkerData['restore']>;
const diagnostics = {
  type: 'diagnostics',
  perf: { cpuFg: 50, gpu: 60, fps: 70 },
  maxCars: { field: 40, inWorld: 20 },
  sessionParseFailing: true,
} as const;

/**
 * Each start adds a Thread to the list. thread() gives the latest, so it has to be called again
 * after a restart.
 */
function source(startWorker?: (data: WorkerData) => Worker) {
  const threads: Thread[] = [];
  const store = { load: () => snapshot, save: vi.fn(), flush: vi.fn(async () => {}) };
  const lines: unknown[][] = [];
  const note = (...line: unknown[]) => void lines.push(line);
  const telemetry = new IracingTelemetry({
    log: { debug: note, info: note, warn: note, error: note },
    sessionStore: store,
    paintsDir: null,
    startWorker:
      startWorker ??
      ((data) => {
        const thread = new Thread(data);
        threads.push(thread);
        return thread as unknown as Worker;
      }),
  });
  const statuses: string[] = [];
  telemetry.on('status', (status) => statuses.push(status));
  return { telemetry, threads, store, statuses, lines, thread: () => threads.at(-1) as Thread };
}

test('a thread that hangs or dies is started anew, with the last saved state', async () => {
  vi.useFakeTimers();
  const { telemetry, threads, thread, statuses, store } = source();
  telemetry.setLiveOrder(true);
  telemetry.start();
  telemetry.start();
  expect(threads).toHaveLength(1);
  expect(thread().data).toMatchObject({ restore: snapshot, config: { liveOrder: true } });

  const state = emptySimState();
  thread().say({ type: 'state', state });
  thread().say(diagnostics);
  expect(telemetry.getSnapshot()).toBe(state);
  expect(telemetry.getSimPerf()).toBe(diagnostics.perf);
  // Three seconds without a state: the figures from the diagnostics are withheld as soon as the
  // status is no longer "connected".
  vi.advanceTimersByTime(3000);
  expect(telemetry.status).toBe('stale');
  expect([telemetry.getSimPerf(), telemetry.getMaxCarsLimit(), telemetry.getSessionParseFailing()]).toEqual([
    null,
    null,
    false,
  ]);

  const newer = { ...snapshot, sessionTimeSec: 9 };
  thread().say({ type: 'state-snapshot', snapshot: newer });
  expect(store.save).toHaveBeenCalledWith(newer);
  // The snapshot was the last message. After ten silent seconds the watch has replaced the thread
  // at once, without the growing wait that follows an exit.
  vi.advanceTimersByTime(10_000);
  expect(threads).toHaveLength(2);
  expect(thread().data.restore).toBe(newer);

  // It fails again and again: each time the wait is twice as long.
  for (const waitMs of [1000, 2000, 4000]) {
    const count = threads.length;
    thread().emit('exit', 1);
    // One millisecond before the wait is over, nothing may have started yet.
    vi.advanceTimersByTime(waitMs - 1);
    expect(threads).toHaveLength(count);
    vi.advanceTimersByTime(1);
    expect(threads).toHaveLength(count + 1);
  }
  // One for the hang and three for the exits; with the first thread that makes five in all.
  expect(telemetry.restarts).toBe(4);
  thread().say({ type: 'state', state });
  expect(statuses).toEqual(['connected', 'stale', 'reconnecting', 'connected']);

  await telemetry.stop();
  vi.advanceTimersByTime(60_000);
  expect(threads).toHaveLength(5);
  expect(store.flush).toHaveBeenCalled();
});

test('a listener that fails keeps the state from nobody', () => {
  const { telemetry, thread, lines } = source();
  const heard = vi.fn();
  telemetry.on('tick', () => {
    throw new Error('broken');
  });
  telemetry.on('tick', heard);
  telemetry.start();
  thread().say({ type: 'state', state: emptySimState() });
  expect(heard).toHaveBeenCalledOnce();
  // The error of the first listener ends up as the one line in the log.
  expect(lines).toHaveLength(1);
  return telemetry.stop();
});

test.skipIf(process.platform === 'win32')(
  'a machine that can not run the simulator keeps searching, and says so once',
  async () => {
    const log = vi.fn();
    // Without a startWorker the actual worker.ts runs, fails to set up its reader and stays alive.
    const telemetry = new IracingTelemetry({
      log: { debug: log, info: log, warn: log, error: log },
      sessionStore: { load: () => null, save() {}, async flush() {} },
      paintsDir: null,
    });
    telemetry.start();
    await vi.waitFor(() => expect(log).toHaveBeenCalled(), 10_000);
    expect(log.mock.calls).toEqual([['[sim] iRacing can not be read on this machine', expect.anything()]]);
    expect(telemetry.status).toBe('searching');
    await telemetry.stop();
  },
);
