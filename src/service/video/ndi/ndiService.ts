/*
 * Keeps a capture window and a sink in line with the settings last applied, and repairs either
 * half when it fails. New settings, elapsed retry pauses and final failures request a pass, and a
 * single loop runs the passes one at a time, comparing what is wanted with what is live. Paints
 * bypass the loop and go straight from the window to the sink. An interval watches for a page that
 * no longer paints, while Recovery spaces the retries. A failure that only other settings can cure
 * is remembered with its key, so the same settings don't run into it again.
 */
import type { NdiOutputState, NdiStatus } from '#common/domain/bridge/video.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import type { Log } from '../../lib/log.ts';
import {
  EMPTY_FRAMES_LOG_MS,
  IDLE_STALL_FACTOR,
  LOAD_MS,
  REPAINT_AFTER_MS,
  STALL_MS,
  WATCH_MS,
} from './constants.ts';
import { LastSecond } from './lastSecond.ts';
import type { NdiCaptureWindow } from './ndiCaptureWindow.ts';
import { isUp, type NdiSink, type PaintFrame } from './ndiSink.ts';
import { Recovery } from './recovery.ts';

export type CaptureWindow = Pick<
  NdiCaptureWindow,
  | 'sizeMismatch'
  | 'onPaint'
  | 'onGone'
  | 'onEmptyFrame'
  | 'setFrameRate'
  | 'invalidate'
  | 'movingFps'
  | 'load'
  | 'destroy'
>;

export interface NdiServiceOptions {
  output: NdiSink;
  createCaptureWindow(settings: NdiSettings): CaptureWindow;
  /** Settles when the local server listens, or can't. */
  serverReady: Promise<unknown>;
  onStatus?(status: NdiStatus): void;
  /** Milliseconds that never jump. */
  now?(): number;
  log: Log;
}

/** Failures that another try can't mend. */
const TERMINAL: ReadonlySet<NdiOutputState> = new Set(['native-addon-missing', 'ndi-runtime-missing']);

/** What a running output can't change in place. */
function outputKey({ sourceName, width, height }: NdiSettings): string {
  // Rate and opacity are left out because #adjust passes them to the running output. Going from 50
  // to 25 fps keeps the key; going from a width of 1920 to 1280 changes it and rebuilds both
  // halves.
  return JSON.stringify([sourceName, width, height]);
}

/** Sends the program page as the operator set it, and brings back whatever fails on the way. */
export class NdiService {
  readonly #options: NdiServiceOptions;
  readonly #now: () => number;
  #desired: NdiSettings | null = null;
  /** What the running output works with; null while nothing runs. */
  #live: NdiSettings | null = null;
  #disposed = false;
  #everStarted = false;
  #win: CaptureWindow | null = null;
  /**
   * True between a successful start and a stop or loss. While it is false, what the sink reports
   * can't change the service's status, so a stop made on purpose is not taken for a crash.
   */
  #sinkUp = false;
  /**
   * Set before the start is awaited, so that a start that fails halfway is still followed by a
   * stop.
   */
  #sinkStarted = false;
  /**
   * This flag and the next mark the half that was lost under a live output; #adjust then replaces
   * that half and leaves the other running.
   */
  #needCapture = false;
  #needSink = false;
  /**
   * Holds as long as the wanted key equals this one. Another key or switching off clears it.
   */
  #terminal: { key: string; status: NdiOutputState } | null = null;
  /**
   * Key of the last bring-up, which tells whether a running retry pause concerns the settings now
   * wanted.
   */
  #attemptKey = '';
  #serviceStatus: NdiOutputState = 'disabled';
  /**
   * Decides the paint rate and the patience of the watchdog: with 0 the page paints once a second,
   * with 1 or more at the chosen rate.
   */
  #lastReceivers = 0;

  #dirty = false;
  #loop: Promise<void> | null = null;
  /**
   * Set only while #bringUp waits for the server; calling it ends that wait.
   */
  #wake: (() => void) | null = null;

  readonly #recovery = new Recovery(() => this.#request());

  #watchdog: NodeJS.Timeout | null = null;
  #lastPaintMs = 0;
  readonly #paints = new LastSecond();
  #invalidatedThisGap = false;
  /**
   * When the stalled page was reloaded; 0 while no reload is waiting for its first paint.
   */
  #stallReloadAt = 0;
  #captureLoading = false;
  #movingFps = 0;
  #isLooking = false;
  #emptyFramesSkipped = 0;
  #emptyFramesUnlogged = 0;
  #emptyFramesSince = 0;

  constructor(options: NdiServiceOptions) {
    this.#options = options;
    this.#now = options.now ?? (() => performance.now());
    options.output.on('status', (status) => this.#onSinkStatus(status));
  }

  apply(settings: NdiSettings): void {
    if (this.#disposed) return;
    this.#desired = settings;
    this.#request();
  }

  getStatus(): NdiStatus {
    return {
      ...this.#options.output.getStatus(),
      status: this.#serviceStatus,
      paintFps: this.#paints.count(this.#now()),
      movingFps: this.#movingFps,
    };
  }

  getDiagnostics(): NdiStatus & { emptyFramesSkipped: number } {
    return { ...this.getStatus(), emptyFramesSkipped: this.#emptyFramesSkipped };
  }

  async dispose(): Promise<void> {
    this.#disposed = true;
    this.#recovery.clear();
    this.#request();
    // A new request may start another loop before this continues, so it waits until none is left.
    while (this.#loop) await this.#loop;
  }

  /** The same, but the hidden page goes at once. */
  retire(): Promise<void> {
    this.#disposed = true;
    // The loop may be held up by a load or by the sink, and dispose alone would reach the window
    // only after that. A step that is loading this window notices that #win changed and gives up.
    this.#destroyWindow();
    return this.dispose();
  }

  #request() {
    this.#dirty = true;
    // #dirty is already set here, so the woken step returns and the loop goes round once more with
    // the new wish.
    this.#wake?.();
    this.#loop ??= this.#run();
  }

  /** One step after the other; however many were asked for meanwhile, one more does for all. */
  async #run() {
    // Gives way first, so that apply returns before any step runs and requests made in the same
    // tick share one step.
    await null;
    while (this.#dirty) {
      // Cleared before the step and not after it; otherwise a request that arrives during the step
      // would be lost.
      this.#dirty = false;
      try {
        await this.#step();
      } catch (error) {
        this.#options.log.error('[ndi] reconcile step failed:', { error: messageOf(error) });
        await this.#teardown();
        this.#fail('crashed-restarting');
      }
    }
    this.#loop = null;
  }

  async #step() {
    const wanted = this.#disposed ? null : this.#desired;
    if (!wanted?.enabled) {
      await this.#teardown();
      // Forgetting the failure here lets the operator retry the same settings by switching off and
      // on.
      this.#terminal = null;
      this.#recovery.clear();
      this.#setStatus(this.#everStarted ? 'stopped' : 'disabled');
      return;
    }
    const key = outputKey(wanted);
    if (this.#terminal && this.#terminal.key !== key) this.#terminal = null;
    if (this.#terminal) {
      const { status } = this.#terminal;
      // Takes down the half that still works as well, for instance the sender when the page can't
      // have the chosen size.
      await this.#teardown();
      this.#recovery.clear();
      this.#setStatus(status);
      return;
    }
    if (this.#live && outputKey(this.#live) !== key) await this.#teardown();
    if (this.#live) return this.#adjust(wanted);
    if (this.#recovery.isWaiting) {
      // The failed settings wait for their pause to end, even if their rate was changed meanwhile.
      // Settings with another key cancel the pause and start at once.
      if (this.#attemptKey === key) return;
      this.#recovery.clear();
    }
    await this.#bringUp(wanted);
  }

  async #adjust(wanted: NdiSettings) {
    this.#live = wanted;
    this.#options.output.updateSettings(wanted);
    this.#setCaptureRate(wanted);
    // Rate and opacity were passed on above even during a pause; only the restarts have to wait
    // for its end.
    if (this.#recovery.isWaiting) return;
    if (this.#needSink) await this.#restartSink(wanted);
    // Restarting the sink takes time. If something new was asked for, #needCapture stays set and
    // the next pass decides with fresh settings.
    if (this.#isOvertaken()) return;
    if (this.#needCapture && this.#live) await this.#restartCapture(wanted);
  }

  async #bringUp(wanted: NdiSettings) {
    this.#attemptKey = outputKey(wanted);
    this.#setStatus('waiting-for-server');
    if (!(await this.#waitUnlessWoken())) return;
    this.#everStarted = true;
    this.#setStatus('starting');
    if (!(await this.#startSink(wanted))) return;
    // The page is not opened for settings that are already out of date. The request that overtook
    // this step makes the loop run again.
    if (this.#isOvertaken()) return this.#safeStopSink();
    if (!(await this.#startCapture(wanted))) return this.#teardown();
    this.#live = wanted;
    this.#lastPaintMs = this.#now();
    this.#watchdog = setInterval(() => this.#tick(), WATCH_MS).unref();
    this.#recovery.isWell(this.#now());
    // The sink may have failed while the page loaded. #live was still null then, so #onSinkStatus
    // did not act on it, and the state has to be read here.
    const { status } = this.#options.output.getStatus();
    if (isUp(status)) this.#setStatus(status);
    else if (TERMINAL.has(status)) this.#giveUp(wanted, status);
    else this.#loseSink();
  }

  /** True when the server listens; false when it can't, or when something else is wanted meanwhile. */
  async #waitUnlessWoken(): Promise<boolean> {
    if (this.#dirty) return false;
    const woken = new Promise<boolean>((resolve) => {
      this.#wake = () => resolve(false);
    });
    // Both outcomes become a boolean, so a server that fails after the wait was given up leaves no
    // unhandled rejection.
    const ready = this.#options.serverReady.then(
      () => true,
      () => false,
    );
    const isReady = await Promise.race([ready, woken]);
    this.#wake = null;
    return isReady;
  }

  async #startSink(settings: NdiSettings): Promise<boolean> {
    const { output, log } = this.#options;
    this.#needSink = false;
    this.#sinkStarted = true;
    try {
      await output.start(settings);
    } catch (error) {
      // Only logged: whether the start worked is read from the status below, for a throw as for a
      // quiet failure.
      log.error('[ndi] sink start threw:', { error: messageOf(error) });
    }
    const { status, receivers } = output.getStatus();
    if (isUp(status)) {
      this.#sinkUp = true;
      this.#lastReceivers = receivers;
      return true;
    }
    await this.#safeStopSink();
    if (TERMINAL.has(status)) {
      this.#terminal = { key: outputKey(settings), status };
      this.#setStatus(status);
    } else this.#fail(status === 'sender-init-failed' ? status : 'crashed-restarting');
    return false;
  }

  async #startCapture(settings: NdiSettings): Promise<boolean> {
    if (this.#disposed) return false;
    const { createCaptureWindow, log } = this.#options;
    this.#needCapture = false;
    const win = createCaptureWindow(settings);
    this.#win = win;
    // The comparison drops paints of a window that was replaced meanwhile, so an old page can't
    // reset the gap of the new one.
    win.onPaint((paint) => this.#win === win && this.#onPaint(paint));
    win.onGone((reason) => this.#onCaptureGone(win, reason));
    win.onEmptyFrame(() => this.#win === win && this.#onEmptyFrame());
    this.#beginGap();
    this.#captureLoading = true;
    const failure = await load(win).then(
      () => null,
      (error) => messageOf(error),
    );
    this.#captureLoading = false;
    // Somebody destroyed the window during the load, for example retire or #onCaptureGone. Its
    // load result no longer matters, so no failure is recorded for it.
    if (this.#win !== win) return false;
    // Checked before the load failure, because a wrong size would come back with each retry: it is
    // remembered as final instead of starting a pause.
    if (win.sizeMismatch) {
      log.error('[ndi] the capture cannot paint at the chosen output size; stopping');
      this.#destroyWindow();
      this.#terminal = { key: outputKey(settings), status: 'osr-load-failed' };
      this.#setStatus('osr-load-failed');
      return false;
    }
    if (failure !== null) {
      log.error('[ndi] /program load failed:', { error: failure });
      this.#destroyWindow();
      this.#fail('osr-load-failed');
      return false;
    }
    this.#setCaptureRate(settings);
    // Starts the gap again, so that the time spent loading does not count as a stall.
    this.#beginGap();
    return true;
  }

  async #restartSink(settings: NdiSettings) {
    await this.#safeStopSink();
    this.#setStatus('starting');
    if (await this.#startSink(settings)) {
      this.#setCaptureRate(settings);
      // The pause is reset only when both halves work. With the capture still missing,
      // #restartCapture does it later.
      if (!this.#needCapture) this.#recovery.isWell(this.#now());
      this.#showSinkStatus();
    } else if (this.#terminal) await this.#teardown();
    else this.#needSink = true;
  }

  async #restartCapture(settings: NdiSettings) {
    this.#destroyWindow();
    if (await this.#startCapture(settings)) {
      if (!this.#needSink) this.#recovery.isWell(this.#now());
      this.#showSinkStatus();
    } else if (this.#terminal) await this.#teardown();
    else this.#needCapture = true;
  }

  async #teardown() {
    if (this.#watchdog) clearInterval(this.#watchdog);
    this.#watchdog = null;
    this.#live = null;
    this.#needCapture = false;
    this.#needSink = false;
    this.#destroyWindow();
    await this.#safeStopSink();
  }

  #destroyWindow() {
    const win = this.#win;
    // Cleared before destroy, so that events the window sends while it closes no longer match and
    // can't cause a retry.
    this.#win = null;
    try {
      win?.destroy();
    } catch (error) {
      this.#options.log.error('[ndi] destroying the capture window failed:', { error: messageOf(error) });
    }
  }

  async #safeStopSink() {
    this.#sinkUp = false;
    if (!this.#sinkStarted) return;
    this.#sinkStarted = false;
    try {
      await this.#options.output.stop();
    } catch (error) {
      this.#options.log.error('[ndi] stopping the sink failed:', { error: messageOf(error) });
    }
  }

  #onPaint(paint: PaintFrame) {
    // Also sets #lastPaintMs, which the next line uses as the time of this paint, so the order
    // matters.
    this.#beginGap();
    this.#paints.add(this.#lastPaintMs);
    if (this.#serviceStatus === 'capture-stalled') this.#showSinkStatus();
    try {
      this.#options.output.submitPaint(paint);
    } catch (error) {
      this.#options.log.error('[ndi] submitting a paint failed:', { error: messageOf(error) });
    }
  }

  #onCaptureGone(win: CaptureWindow, reason: string) {
    // Before the output is live, #startCapture itself deals with a load that fails; a window that
    // was already replaced is ignored.
    if (this.#win !== win || !this.#live) return;
    const { log } = this.#options;
    if (reason === 'size-mismatch') {
      log.error('[ndi] the capture cannot paint at the chosen output size; stopping');
      this.#giveUp(this.#live, 'osr-load-failed');
      return;
    }
    log.warn(`[ndi] capture window gone (${reason}); recreating with backoff`);
    this.#stallReloadAt = 0;
    this.#destroyWindow();
    this.#needCapture = true;
    this.#fail('crashed-restarting');
  }

  #onEmptyFrame() {
    // The first frame not yet logged opens the period, and #tick sums up the period in one line
    // instead of warning for each frame.
    if (this.#emptyFramesUnlogged === 0) this.#emptyFramesSince = this.#now();
    this.#emptyFramesSkipped += 1;
    this.#emptyFramesUnlogged += 1;
  }

  #onSinkStatus({ status, receivers }: NdiStatus) {
    if (this.#sinkUp && this.#live) {
      if (status === 'crashed-restarting' || status === 'stopped') {
        this.#options.log.warn('[ndi] NDI worker stopped unexpectedly; restarting it with backoff');
        this.#loseSink();
      } else {
        if (TERMINAL.has(status)) this.#giveUp(this.#live, status);
        else if (this.#mayShowSink()) this.#serviceStatus = status;
        // The rate follows the audience: the first receiver raises it from 1 to the chosen rate,
        // and the last one to leave lowers it again.
        if (receivers !== this.#lastReceivers) {
          this.#lastReceivers = receivers;
          this.#setCaptureRate(this.#live);
        }
      }
    }
    this.#push();
  }

  #mayShowSink(): boolean {
    const isWhole = this.#win && !this.#needCapture && !this.#needSink && !this.#captureLoading;
    // Only a paint ends it.
    return Boolean(isWhole) && this.#serviceStatus !== 'capture-stalled';
  }

  #loseSink() {
    this.#sinkUp = false;
    this.#needSink = true;
    this.#fail('crashed-restarting');
  }

  #giveUp(settings: NdiSettings, status: NdiOutputState) {
    // No pause is started. The requested step finds the remembered failure, takes everything down
    // and shows its status.
    this.#sinkUp = false;
    this.#terminal = { key: outputKey(settings), status };
    this.#request();
  }

  #tick() {
    const now = this.#now();
    if (this.#emptyFramesUnlogged > 0 && now - this.#emptyFramesSince >= EMPTY_FRAMES_LOG_MS) {
      this.#options.log.warn(
        `[ndi] skipped ${this.#emptyFramesUnlogged} empty capture frames in the last 60 s`,
      );
      this.#emptyFramesUnlogged = 0;
    }
    if (this.#live && this.#win && !this.#captureLoading) this.#watch(this.#win, now);
    this.#push();
  }

  #watch(win: CaptureWindow, now: number) {
    // With no receivers the page paints only once a second, so the limit is stretched by the idle
    // factor.
    const limit = STALL_MS * (this.#lastReceivers === 0 ? IDLE_STALL_FACTOR : 1);
    const gap = now - this.#lastPaintMs;
    // A page where nothing moves does not paint by itself. It is asked once per gap, and only a
    // page that leaves even this unanswered reaches the limit.
    if (gap > REPAINT_AFTER_MS && !this.#invalidatedThisGap) {
      this.#invalidatedThisGap = true;
      win.invalidate();
    }
    if (gap > limit) {
      // Two stages: the first limit without a paint reloads the page, and a second one counted
      // from that reload replaces the window. A paint in between sets #stallReloadAt back to 0.
      if (this.#stallReloadAt === 0) this.#reload(win, gap, now);
      else if (now - this.#stallReloadAt > limit) return this.#onCaptureGone(win, 'stalled-after-reload');
    }
    this.#recovery.look(now);
    if (this.#lastReceivers > 0 && !this.#isLooking) void this.#look(win);
  }

  async #look(win: CaptureWindow) {
    // Keeps a slow answer from overlapping with the question of the next tick.
    this.#isLooking = true;
    this.#movingFps = await win.movingFps();
    this.#isLooking = false;
  }

  #reload(win: CaptureWindow, gap: number, now: number) {
    this.#options.log.warn(`[ndi] capture stalled: no paint for ${Math.round(gap)} ms; reloading /program`);
    this.#stallReloadAt = now;
    this.#setStatus('capture-stalled');
    load(win).then(
      () => {
        // Lets the watchdog ask the reloaded page for a paint again. The stall itself goes on
        // until one arrives.
        this.#invalidatedThisGap = false;
      },
      () => this.#onCaptureGone(win, 'stall-reload-failed'),
    );
  }

  #beginGap() {
    this.#lastPaintMs = this.#now();
    this.#invalidatedThisGap = false;
    this.#stallReloadAt = 0;
  }

  #setCaptureRate({ fps }: NdiSettings) {
    this.#win?.setFrameRate(this.#lastReceivers > 0 ? fps : 1);
  }

  /** Shows what is wrong, and tries again later. */
  #fail(status: NdiOutputState) {
    this.#setStatus(status);
    if (!this.#disposed) this.#recovery.failed();
  }

  #isOvertaken(): boolean {
    return this.#disposed || this.#dirty;
  }

  #showSinkStatus() {
    this.#setStatus(this.#options.output.getStatus().status);
  }

  #setStatus(status: NdiOutputState) {
    this.#serviceStatus = status;
    this.#push();
  }

  #push() {
    try {
      // An error thrown by the listener ends here; otherwise it would break off the step or the
      // sink event that changed the status.
      this.#options.onStatus?.(this.getStatus());
    } catch (error) {
      this.#options.log.error('[ndi] status push failed:', { error: messageOf(error) });
    }
  }
}

async function load(win: CaptureWindow) {
  let timeout: NodeJS.Timeout | undefined;
  const late = new Promise<never>((_, reject) => {
    timeout = setTimeout(() => reject(new Error(`no answer within ${LOAD_MS} ms`)), LOAD_MS).unref();
  });
  try {
    // Running out of time does not cancel the load. The caller gets the rejection and destroys the
    // window.
    await Promise.race([win.load(), late]);
  } finally {
    clearTimeout(timeout);
  }
}
