// The thread that owns the NDI sender: its native code may block.
import { parentPort, workerData } from 'node:worker_threads';
import type { NdiSettings } from '#common/domain/settings.ts';
import { STATS_MS, TICK_MS } from './constants.ts';
import { FrameAssembler } from './frameAssembler.ts';
import { FramePacer } from './framePacer.ts';
import type { FromNdiWorker, NdiWorkerData, ToNdiWorker } from './messages.ts';
import { failure, loadNdiBinding, type NdiFailure, type NdiSender } from './ndiBinding.ts';

if (!parentPort) throw new Error('the NDI sender runs only in a thread of its own');
const port = parentPort;
const { kernel } = workerData as NdiWorkerData;
const post = (message: FromNdiWorker, moved: ArrayBuffer[] = []) => port.postMessage(message, moved);

let settings: NdiSettings;
let sender: NdiSender | null = null;
let pacer: FramePacer | null = null;

port.on('message', (message: ToNdiWorker) => {
  if (message.type === 'init') {
    settings = message.settings;
    void start();
  } else if (message.type === 'settings') {
    // Stored as well as passed on: while the sender is still being created there is no pacer, and
    // start reads this variable afterwards.
    settings = message.settings;
    pacer?.updateSettings(settings);
  } else if (message.type === 'frame') {
    const { buf, slot } = message;
    // The buffer is moved back, not copied, so its bytes can't be read here once this has run. The
    // pacer may call it only when it is done with the picture.
    const release = () => post({ type: 'slot-returned', slot, buf }, [buf]);
    // Without a pacer the picture is dropped, but its slot still goes back, or the sink would have
    // one less to send with.
    if (pacer) pacer.frame({ ...message, bytes: new Uint8Array(buf) }, release);
    else release();
  } else void stop();
});

async function start() {
  const binding = loadNdiBinding();
  if ('status' in binding) return fail(binding);
  try {
    sender = await binding.send({ name: settings.sourceName, clockVideo: true, clockAudio: false });
  } catch (error) {
    return fail(failure('sender-init-failed', error));
  }
  const running = new FramePacer({
    sender,
    settings,
    assembler: new FrameAssembler(kernel === 'js' ? 'js' : undefined),
    now: () => performance.now(),
    warn: (message, detail) => post({ type: 'log', message, ...(detail && { detail }) }),
  });
  pacer = running;
  // The sink's start waits for this message, so it is posted only when frames can be taken.
  post({ type: 'status', status: 'idle-throttled' });
  setInterval(() => post({ type: 'stats', ...running.stats() }), STATS_MS).unref();
  setInterval(() => running.tick(), TICK_MS).unref();
}

function fail(reason: NdiFailure): never {
  // Posted before the exit, so that the sink learns the reason and does not see a bare crash.
  post({ type: 'status', ...reason });
  // In a worker this ends the thread, not the whole process.
  process.exit(0);
}

async function stop() {
  // The pacer sends through the sender, so it has to finish before the sender is destroyed.
  await pacer?.stop();
  pacer = null;
  try {
    await sender?.destroy();
  } catch {
    // It ends with the thread.
  }
  post({ type: 'stopped' });
  process.exit(0);
}
