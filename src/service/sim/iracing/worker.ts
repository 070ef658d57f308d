// The thread that reads iRacing: waiting for the simulator's frames blocks it.
import { existsSync } from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';
import { parentPort, workerData } from 'node:worker_threads';
import type { Log, LogFields, LogLevel } from '../../lib/log.ts';
import { loadSharedObjects } from '../../lib/sharedMemory.ts';
import { DIAGNOSTICS_MS } from '../constants.ts';
import { carRenderUrl } from './carRenderUrl.ts';
import { IracingMemory } from './memory.ts';
import type { FromWorker, ToWorker, WorkerData } from './messages.ts';
import { IracingReader } from './reader.ts';
import { isSimulatorUp } from './simulatorAddress.ts';
import { loadSimulatorWindow } from './window.ts';

const { restore, config, paintsDir } = workerData as WorkerData;
const post = (message: FromWorker) => parentPort?.postMessage(message);
const logAt = (level: LogLevel) => (msg: string, fields?: LogFields) =>
  post({ type: 'log', level, msg, ...(fields && { fields }) });
const log: Log = { debug: logAt('debug'), info: logAt('info'), warn: logAt('warn'), error: logAt('error') };

/**
 * Stays null where the setup fails; the thread then lives on without reading.
 */
let reader: IracingReader | null = null;
let isStopped = false;

// A failure in here must not end the thread, because the other side would start it anew again and
// again.
try {
  const memory = new IracingMemory(await loadSharedObjects());
  const { broadcast } = await loadSimulatorWindow();
  const paintUrl = (car: Parameters<typeof carRenderUrl>[0]) => carRenderUrl(car, paintsDir, existsSync);
  reader = new IracingReader({ memory, broadcast, isSimulatorUp, post, paintUrl, config, restore, log });
} catch (error) {
  log.warn('[sim] iRacing can not be read on this machine', { reason: String(error) });
  post({ type: 'searching' });
}

parentPort?.on('message', (message: ToWorker) => {
  if (message.type !== 'stop') reader?.take(message);
  else {
    // The reader is closed before process.exit(), which in a worker ends the thread alone.
    isStopped = true;
    reader?.close();
    process.exit();
  }
});

// The service takes a thread that says nothing for dead.
const idle = { perf: null, maxCars: null, sessionParseFailing: false };
// Goes out without a reader too, so that a machine that can't read the simulator doesn't get its
// thread replaced over and over.
setInterval(() => post({ type: 'diagnostics', ...(reader?.diagnostics() ?? idle) }), DIAGNOSTICS_MS);

// Each step answers how many milliseconds to sleep. The sleep gives the messages and the timer
// above their turn, which they can't have while a step blocks the thread.
while (reader && !isStopped) await sleep(await reader.step());
