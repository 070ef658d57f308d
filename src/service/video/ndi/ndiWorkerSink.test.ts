/*
 * Tests the sink's side of the exchange with its thread, using an event emitter in place of the
 * worker. The tests paint small regions, look at the frame messages that were posted and decide
 * themselves when a buffer comes back, which shows how changes are merged while no slot is free.
 * The clock is moved by hand for the whole pictures and the stall. The remaining tests cover how
 * the status follows the way a thread ends.
 */
import { EventEmitter } from 'node:events';
import type { Worker } from 'node:worker_threads';
import { expect, test, vi } from 'vitest';
import { normalizeNdiSettings } from '#common/domain/ndiSettings.ts';
import { KEYFRAME_MS, SEND_STALL_MS } from './constants.ts';
import type { FrameRect } from './frameRect.ts';
import type { FromNdiWorker, ToNdiWorker } from './messages.ts';
import { NdiWorkerSink } from './ndiWorkerSink.ts';

type Frame = Extract<ToNdiWorker, { type: 'frame' }>;

const quiet = { debug() {}, info() {}, warn() {}, error() {} };
const settings = normalizeNdiSettings({ enabled: true });

/** The sink with a thread that does only what the test says, and a page of 8 × 4 pixels. */
async function start() {
  let now = 100_000;
  const sent: ToNdiWorker[] = [];
  const worker = Object.assign(new EventEmitter(), {
    postMessage: (message: ToNdiWorker) => sent.push(message),
    terminate: vi.fn(),
  });
  const sink = new NdiWorkerSink({
    log: quiet,
    createWorker: () => worker as unknown as Worker,
    now: () => now,
  });
  const say = (message: FromNdiWorker) => worker.emit('message', message);
  const started = sink.start(settings);
  // Said before start is awaited, so the sink must already be listening when the call to start
  // returns.
  say({ type: 'status', status: 'idle-throttled' });
  await started;
  const paint = (dirty: FrameRect | null, value: number, width = 8) =>
    sink.submitPaint({
      width,
      height: 4,
      dirty,
      // Each region is filled with a single value, so every pixel sent shows which paint it came
      // from.
      read: ({ w, h }) => new Uint8Array(w * h * 4).fill(value),
    });
  const frames = () => sent.filter((message): message is Frame => message.type === 'frame');
  const giveBack = ({ slot, buf }: Frame) => say({ type: 'slot-returned', slot, buf });
  const pass = (ms: number) => {
    now += ms;
  };
  return { sink, worker, say, paint, frames, giveBack, pass };
}

const at = (x: number, y: number): FrameRect => ({ x, y, w: 1, h: 1 });
const whole = { x: 0, y: 0, w: 8, h: 4 };

test('what waits for a free slot goes out as one region, and nothing of it is lost', async () => {
  const { sink, paint, frames, giveBack } = await start();
  paint(at(0, 0), 1);
  // The first frame covers the whole page although one pixel was reported, as nothing was sent
  // before it.
  expect(frames()[0]?.rect).toEqual(whole);
  paint(at(0, 0), 1);
  // The same pixel with the same value is no change and sends nothing.
  expect(frames().length).toBe(1);
  paint(at(1, 1), 2);
  // Paints (2,0), (3,1) and (4,2) with 3, 4 and 5. Both slots are out by now, so all three have to
  // wait.
  for (const [x, value] of [3, 4, 5].entries()) paint(at(x + 2, x), value);
  expect(frames().length).toBe(2);
  // Five paints changed something and two were sent. Of the three that wait, two were overtaken by
  // a later one and count as dropped.
  expect(sink.getStatus()).toMatchObject({ sendFps: 2, changeFps: 5, dropFps: 2, framesDropped: 2 });
  giveBack(frames()[0] as Frame);
  const { rect, buf } = frames()[2] as Frame;
  // The box around the three points: x from 2 to 4 and y from 0 to 2. The pixels between them
  // still have the 1 of the first picture.
  expect(rect).toEqual({ x: 2, y: 0, w: 3, h: 3 });
  const pixels = new Uint32Array(buf, 0, 9);
  expect([...pixels].map((pixel) => pixel & 255)).toEqual([3, 1, 1, 1, 4, 1, 1, 1, 5]);
});

test('the whole picture goes out now and then, after another size and when its opacity changes', async () => {
  const { sink, paint, frames, giveBack, pass } = await start();
  const lastRect = () => {
    const frame = frames().at(-1) as Frame;
    giveBack(frame);
    return frame.rect;
  };
  paint(null, 1);
  lastRect();
  paint(at(1, 1), 2);
  expect(lastRect()).toEqual(at(1, 1));
  // No paint follows; the change of opacity alone sends the whole picture.
  sink.updateSettings({ ...settings, alpha: false });
  expect(lastRect()).toEqual(whole);
  pass(KEYFRAME_MS);
  // The value is the one already there, so only the elapsed time can cause this frame.
  paint(at(1, 1), 2);
  expect(lastRect()).toEqual(whole);
  paint(at(1, 1), 3, 16);
  expect(lastRect()).toEqual({ ...whole, w: 16 });
});

test('a send that never comes back is reported', async () => {
  const { sink, paint, pass } = await start();
  paint(null, 1);
  paint(null, 2);
  // Two frames hold the slots and this one waits. Time alone does not change the status; the next
  // paint finds that the sends are overdue.
  paint(null, 3);
  pass(SEND_STALL_MS);
  expect(sink.getStatus().status).toBe('idle-throttled');
  paint(null, 4);
  expect(sink.getStatus().status).toBe('crashed-restarting');
});

test('the status tells how the thread ended', async () => {
  const crashed = await start();
  crashed.worker.emit('exit', 1);
  expect(crashed.sink.getStatus().status).toBe('crashed-restarting');

  const failed = await start();
  failed.say({ type: 'status', status: 'ndi-runtime-missing' });
  // The reason given before the exit stays and is not replaced by a crash.
  failed.worker.emit('exit', 0);
  expect(failed.sink.getStatus().status).toBe('ndi-runtime-missing');

  const stopped = await start();
  const stopping = stopped.sink.stop();
  stopped.worker.emit('exit', 0);
  await stopping;
  expect(stopped.sink.getStatus().status).toBe('stopped');
  // The thread left by itself after the stop, so it need not be ended by force.
  expect(stopped.worker.terminate).not.toHaveBeenCalled();
});

test('a thread that says nothing is ended, so that no second sender has its name', async () => {
  const worker = Object.assign(new EventEmitter(), { postMessage() {}, terminate: vi.fn() });
  const sink = new NdiWorkerSink({
    log: quiet,
    readyTimeoutMs: 1,
    createWorker: () => worker as unknown as Worker,
  });
  // Real time runs here, so start gives up after the one millisecond set above.
  await sink.start(settings);
  expect(sink.getStatus().status).toBe('crashed-restarting');
  expect(worker.terminate).toHaveBeenCalled();
});
