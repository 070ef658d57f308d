/*
 * Keeps a copy of the last painted picture on this side and passes only changed rectangles to a
 * worker thread. A paint is cut to its dirty part, compared with the copy, written into it and
 * merged into one pending rectangle, which leaves once the worker is ready and one of two slots is
 * free. The buffer travels with the message and comes back as 'slot-returned', which triggers the
 * next send. State that belongs to one thread sits in a run object, replaced at start, at stop and
 * when the current worker exits. Failures surface as a status for the listeners; nothing here
 * starts a replacement worker.
 */
import { Worker } from 'node:worker_threads';
import type { NdiStatus } from '#common/domain/bridge/video.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { union } from '#common/lib/rects.ts';
import type { Log } from '../../lib/log.ts';
import { KEYFRAME_MS, READY_MS, SEND_STALL_MS, STOP_MS } from './constants.ts';
import { BYTES_PER_PIXEL, clip, copyRows, type FrameRect, packed, rowsOf, sameRows } from './frameRect.ts';
import { LastSecond } from './lastSecond.ts';
import type { FromNdiWorker, NdiStats, NdiWorkerData, Slot, ToNdiWorker } from './messages.ts';
import { isUp, type NdiSink, type NdiStatusListener, type PaintFrame } from './ndiSink.ts';
import { SlotSelector } from './slotSelector.ts';

export interface NdiWorkerSinkOptions {
  log: Log;
  /** "js" does without the fast kernel. */
  kernel?: string;
  createWorker?(data: NdiWorkerData): Worker;
  /** Milliseconds that never jump. */
  now?(): number;
  readyTimeoutMs?: number;
}

/** The picture as the page last painted it. */
interface Retained {
  readonly bytes: Uint8Array;
  readonly width: number;
  readonly height: number;
}

/** Hands what changed in each picture to a thread of its own, which sends it. */
export class NdiWorkerSink implements NdiSink {
  readonly #options: Required<NdiWorkerSinkOptions>;
  readonly #listeners = new Set<NdiStatusListener>();
  #status: NdiStatus['status'] = 'disabled';
  #settings: NdiSettings | null = null;
  #worker: Worker | null = null;
  /**
   * The worker that stop() waits for. Its messages no longer count, but #onExit still accepts its
   * exit.
   */
  #stoppingWorker: Worker | null = null;
  /**
   * Set by the first up status of a worker. Until then paints only gather in the retained picture.
   */
  #ready = false;
  #run = newRun();

  constructor(options: NdiWorkerSinkOptions) {
    this.#options = {
      kernel: '',
      createWorker: (workerData) => new Worker(new URL('./ndiWorker.ts', import.meta.url), { workerData }),
      now: () => performance.now(),
      readyTimeoutMs: READY_MS,
      ...options,
    };
  }

  start(settings: NdiSettings): Promise<void> {
    // With a worker already there, the new settings are ignored as well; updateSettings is the way
    // to change them.
    if (this.#worker) return Promise.resolve();
    const { log, kernel, createWorker, readyTimeoutMs } = this.#options;
    this.#run = newRun();
    this.#settings = settings;
    this.#ready = false;
    this.#setStatus('starting');
    let worker: Worker;
    try {
      worker = createWorker({ kernel });
    } catch (error) {
      log.error('[ndi] could not start the worker:', { error: messageOf(error) });
      this.#setStatus('sender-init-failed');
      return Promise.resolve();
    }
    this.#worker = worker;
    // Resolves on whichever comes first: a status other than 'starting', an error, the exit or the
    // timeout. Success or failure is read from the status, not from the promise.
    return new Promise((resolve) => {
      const timeout = setTimeout(() => {
        log.error(`[ndi] worker did not report ready within ${readyTimeoutMs} ms; abandoning it`);
        // Given up before the worker is ended, so that its late messages and its exit are no
        // longer taken for those of the current one.
        if (this.#worker === worker) this.#worker = null;
        abandon(worker);
        this.#setStatus('crashed-restarting');
        resolve();
      }, readyTimeoutMs).unref();
      const settle = () => {
        clearTimeout(timeout);
        resolve();
      };
      worker.on('message', (message: FromNdiWorker) => {
        if (worker !== this.#worker) return;
        this.#onMessage(message);
        if (message.type === 'status' && message.status !== 'starting') settle();
      });
      worker.on('error', (error) => {
        if (worker !== this.#worker) return;
        log.error('[ndi] worker error:', { error: messageOf(error) });
        // The worker stays current here; the exit that follows an uncaught error clears it in
        // #onExit.
        this.#setStatus('crashed-restarting');
        settle();
      });
      worker.on('exit', () => {
        // Resolving only queues the code that awaits start(), so #onExit has updated the status
        // before that code goes on.
        settle();
        this.#onExit(worker);
      });
      this.#post({ type: 'init', settings });
    });
  }

  async stop(): Promise<void> {
    const worker = this.#worker;
    this.#ready = false;
    if (worker) {
      // Cleared before the wait: paints that arrive meanwhile are dropped, and messages from the
      // old thread are ignored.
      this.#worker = null;
      this.#stoppingWorker = worker;
      const hasEnded = new Promise<boolean>((resolve) => {
        const timeout = setTimeout(() => resolve(false), STOP_MS).unref();
        worker.once('exit', () => {
          clearTimeout(timeout);
          resolve(true);
        });
      });
      worker.postMessage({ type: 'stop' } satisfies ToNdiWorker);
      if (!(await hasEnded)) {
        this.#options.log.warn(`[ndi] worker did not stop within ${STOP_MS} ms; abandoning it`);
        abandon(worker);
      }
      this.#stoppingWorker = null;
    }
    // The pictures take much memory.
    this.#run = newRun();
    this.#setStatus('stopped');
  }

  updateSettings(settings: NdiSettings): void {
    const hadAlpha = this.#settings?.alpha;
    this.#settings = settings;
    // Posted before the whole picture, because messages arrive in order and the frame must meet
    // the new settings.
    this.#post({ type: 'settings', settings });
    // Else parts of the picture stay as they were until they change.
    if (hadAlpha !== settings.alpha) this.#sendWhole();
  }

  submitPaint(paint: PaintFrame): void {
    const { width, height } = paint;
    if (!this.#worker || !(width > 0) || !(height > 0)) return;
    const run = this.#run;
    const now = this.#options.now();
    const whole = { x: 0, y: 0, w: width, h: height };
    let { retained } = run;
    // The time starts at minus infinity, so the first paint of a run is a keyframe.
    let isKeyframe = now - run.lastKeyframeMs >= KEYFRAME_MS;
    if (retained?.width !== width || retained.height !== height) {
      retained = { bytes: new Uint8Array(width * height * BYTES_PER_PIXEL), width, height };
      run.retained = retained;
      // Buffers of the old size can't hold the new picture. Those still with the worker are sorted
      // out by length in #takeBack, and their slots stay busy until then.
      run.slots = [null, null];
      run.pending = null;
      isKeyframe = true;
    }
    // A keyframe reads everything, whatever the page calls dirty. A missing dirty rectangle also
    // means the whole picture.
    const rect = isKeyframe ? whole : clip(paint.dirty ?? whole, width, height);
    const bytes = rect && this.#read(paint, rect);
    if (!rect || !bytes) return;
    const place = rowsOf(retained.bytes, width, rect);
    // A repaint with the same pixels ends here, uncounted. A keyframe goes out even when nothing
    // differs.
    if (!isKeyframe && sameRows(packed(bytes, rect), place, rect)) return;
    copyRows(packed(bytes, rect), place, rect);
    run.changed.add(now);
    // Noted only after the read worked, so a keyframe that fell due by time and could not be read
    // stays due.
    if (isKeyframe) run.lastKeyframeMs = now;
    run.pending = union(run.pending, rect);
    // True when the update before is still waiting. Its pixels are not lost: they are in the
    // retained picture, and its rectangle is part of the pending one.
    if (run.sel.noteUpdate()) run.dropped.add(now);
    run.lastFrameMs = Date.now();
    // Pumping comes first, so what is still pending at the stall check really found no way out.
    this.#pump();
    this.#checkSendStall(now);
  }

  getStatus(): NdiStatus {
    const { stats, sel, sent, dropped, changed, retained, lastFrameMs } = this.#run;
    const now = this.#options.now();
    // Before the first paint the size comes from the settings.
    const size = retained ?? this.#settings;
    return {
      status: this.#status,
      receivers: stats?.receivers ?? 0,
      sendFps: sent.count(now),
      paintFps: 0,
      framesSent: stats?.framesSent ?? 0,
      framesDropped: sel.overwrites,
      lastFrameMs,
      ...(size && { width: size.width, height: size.height }),
      ...(this.#settings && { targetFps: stats?.receivers ? this.#settings.fps : 1 }),
      ...(stats && { kernel: stats.kernel }),
      ...(stats?.processMs != null && { processMs: stats.processMs }),
      ...(stats?.sendMs != null && { sendMs: stats.sendMs }),
      ...(stats?.changedPct != null && { changedPct: stats.changedPct }),
      dropFps: dropped.count(now),
      changeFps: changed.count(now),
    };
  }

  on(_event: 'status', listener: NdiStatusListener): void {
    this.#listeners.add(listener);
  }

  off(_event: 'status', listener: NdiStatusListener): void {
    this.#listeners.delete(listener);
  }

  /** Null when the page gave less than was asked for. */
  #read(paint: PaintFrame, rect: FrameRect): Uint8Array | null {
    const { log } = this.#options;
    const { w, h } = rect;
    try {
      const bytes = paint.read(rect);
      if (bytes.length >= w * h * BYTES_PER_PIXEL) return bytes;
      if (!this.#run.warnedShortRead) {
        this.#run.warnedShortRead = true;
        log.warn(`[ndi] paint read returned ${bytes.length} bytes for ${w}x${h}; skipped`);
      }
    } catch (error) {
      log.warn('[ndi] reading the paint failed:', { error: messageOf(error) });
    }
    return null;
  }

  /** What waits goes out as soon as one of the two slots is free. */
  #pump() {
    const { retained, pending, sel, slots, slotSentAt } = this.#run;
    if (!this.#worker || !this.#ready || !retained || !pending) return;
    const slot = sel.take();
    if (slot === null) return;
    this.#run.pending = null;
    const { bytes, width, height } = retained;
    // As large as the whole picture even for a small rectangle, so that the same buffer fits any
    // later one and passes the length check when it returns.
    const buf = slots[slot] ?? new ArrayBuffer(bytes.length);
    // Posting transfers the buffer and detaches it here, so it must not be kept for reuse.
    slots[slot] = null;
    copyRows(rowsOf(bytes, width, pending), packed(new Uint8Array(buf), pending), pending);
    const now = this.#options.now();
    try {
      this.#worker.postMessage(
        { type: 'frame', buf, width, height, rect: pending, slot } satisfies ToNdiWorker,
        [buf],
      );
      slotSentAt[slot] = now;
      this.#run.sent.add(now);
    } catch (error) {
      this.#options.log.warn('[ndi] posting a frame failed:', { error: messageOf(error) });
      // Undoes what take() and the lines above did: the rectangle waits again, the slot is free,
      // and the next update counts this one as overtaken.
      this.#run.pending = pending;
      sel.release(slot);
      sel.retainedFresh = true;
    }
  }

  #sendWhole() {
    const { retained, sel } = this.#run;
    if (!retained) return;
    this.#run.pending = { x: 0, y: 0, w: retained.width, h: retained.height };
    // Set directly instead of through noteUpdate(), so that a resend is not counted as a dropped
    // frame.
    sel.retainedFresh = true;
    this.#pump();
  }

  #checkSendStall(now: number) {
    const { sel, pending, slotSentAt, reportedStall } = this.#run;
    if (!this.#ready || reportedStall || !pending || sel.slotBusy.includes(false)) return;
    // Both slots are busy here, so both times are real and the smaller is the older. Sent at 1000
    // and 3000, at 5000 the age is 4000. Only a paint leads here; without paints a stall goes
    // unnoticed.
    const age = now - Math.min(...slotSentAt);
    if (age < SEND_STALL_MS) return;
    this.#run.reportedStall = true;
    this.#options.log.error(
      `[ndi] a frame sent ${Math.round(age)} ms ago never came back from the NDI send; the send is stuck`,
    );
    this.#setStatus('crashed-restarting');
  }

  #onMessage(message: FromNdiWorker) {
    const { log } = this.#options;
    if (message.type === 'status') {
      const { status, detail } = message;
      if (detail) log.warn(`[ndi] worker status ${status}: ${detail}`);
      const isFirst = isUp(status) && !this.#ready;
      // Set before the listeners hear of it, and before #sendWhole, whose #pump would otherwise
      // return at once. All that was painted during the start goes out as one picture.
      if (isFirst) this.#ready = true;
      this.#setStatus(status);
      if (isFirst) this.#sendWhole();
    } else if (message.type === 'stats') this.#takeStats(message);
    else if (message.type === 'slot-returned') this.#takeBack(message.slot, message.buf);
    else if (message.type === 'log') log.warn(message.message, { detail: message.detail });
  }

  #takeStats(stats: NdiStats) {
    const last = this.#run.stats;
    // A measurement that is null this time keeps its last known value.
    this.#run.stats = {
      ...stats,
      processMs: stats.processMs ?? last?.processMs ?? null,
      sendMs: stats.sendMs ?? last?.sendMs ?? null,
      changedPct: stats.changedPct ?? last?.changedPct ?? null,
    };
    const status = stats.receivers > 0 ? 'running' : 'idle-throttled';
    // Receivers only switch between the two up statuses; a crash or failure status is not lifted
    // by stats. Listeners are told in either case, since the numbers changed.
    if (isUp(this.#status) && this.#status !== status) this.#setStatus(status);
    else this.#notify();
  }

  #takeBack(slot: Slot, buf: ArrayBuffer) {
    const { retained, slots, slotSentAt, sel } = this.#run;
    slotSentAt[slot] = 0;
    // A buffer from before a change of size is let go, but its slot becomes free all the same.
    if (retained?.bytes.length === buf.byteLength) slots[slot] = buf;
    sel.release(slot);
    this.#pump();
  }

  #onExit(worker: Worker) {
    const isCurrent = worker === this.#worker;
    if (!isCurrent && worker !== this.#stoppingWorker) return;
    this.#ready = false;
    if (!isCurrent) return;
    this.#worker = null;
    // Nobody receives anything now.
    this.#run = newRun();
    // A failure that the worker reported before its exit keeps its more exact status.
    if (isUp(this.#status) || this.#status === 'starting') this.#setStatus('crashed-restarting');
  }

  #post(message: ToNdiWorker) {
    this.#worker?.postMessage(message);
  }

  #setStatus(status: NdiStatus['status']) {
    if (status === this.#status) return;
    this.#status = status;
    this.#notify();
  }

  #notify() {
    const status = this.getStatus();
    // Goes through a copy, so a listener may remove itself or add others during the call. One that
    // throws doesn't keep the rest from hearing.
    for (const listener of [...this.#listeners]) {
      try {
        listener(status);
      } catch (error) {
        this.#options.log.error('[ndi] status listener threw:', { error: messageOf(error) });
      }
    }
  }
}

/** What begins anew with each thread. */
function newRun() {
  return {
    sel: new SlotSelector(),
    slots: [null, null] as [ArrayBuffer | null, ArrayBuffer | null],
    slotSentAt: [0, 0] as [number, number],
    retained: null as Retained | null,
    /** Painted, but not yet handed over. */
    pending: null as FrameRect | null,
    lastKeyframeMs: Number.NEGATIVE_INFINITY,
    lastFrameMs: 0,
    sent: new LastSecond(),
    dropped: new LastSecond(),
    changed: new LastSecond(),
    stats: null as NdiStats | null,
    reportedStall: false,
    warnedShortRead: false,
  };
}

/** Two senders can't share one name, so it has to end. */
function abandon(worker: Worker) {
  worker.postMessage({ type: 'stop' } satisfies ToNdiWorker);
  void worker.terminate();
}
