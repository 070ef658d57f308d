/*
 * Sends pictures in order through two promise chains, one for preparing regions and one for
 * sending. A region goes into the assembler while the picture before it is still being sent, and
 * the next region waits until that send has ended, because the assembler has just two pictures to
 * alternate between. Calls to tick add a repeat to the sending chain once nothing has been sent
 * for REPEAT_MS. Errors from a region or a send become warnings, so that the chains go on.
 */
import type { NdiSettings } from '#common/domain/settings.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { REPEAT_MS } from './constants.ts';
import type { FrameAssembler } from './frameAssembler.ts';
import { BYTES_PER_PIXEL, type FrameRect } from './frameRect.ts';
import type { NdiStats } from './messages.ts';
import type { NdiSender } from './ndiBinding.ts';

export interface FramePacerOptions {
  sender: NdiSender;
  settings: NdiSettings;
  assembler: FrameAssembler;
  /** Milliseconds that never jump. */
  now(): number;
  warn(message: string, detail?: string): void;
}

export interface ChangedRegion {
  readonly bytes: Uint8Array;
  /** Of the whole picture. */
  readonly width: number;
  readonly height: number;
  readonly rect: FrameRect;
}

/** The four bytes "BGRA". */
const BGRA = 1_095_911_234;
const PROGRESSIVE = 1;
const noWork = { processMs: 0, processed: 0, sendMs: 0, sends: 0, changed: 0 };

/** Prepares each changed region while the picture before it is being sent, and repeats a picture that stands still. */
export class FramePacer {
  readonly #options: FramePacerOptions;
  #settings: NdiSettings;
  #prepChain: Promise<void> = Promise.resolve();
  #sendTail: Promise<void> = Promise.resolve();
  #stopping = false;
  #hasFrame = false;
  #lastSendMs = Number.NEGATIVE_INFINITY;
  #framesSent = 0;
  /** Since the last statistics. */
  #work = { ...noWork };

  constructor(options: FramePacerOptions) {
    this.#options = options;
    this.#settings = options.settings;
  }

  updateSettings(settings: NdiSettings): void {
    this.#settings = settings;
  }

  /** `release` is called once, as soon as the bytes are no longer needed. */
  frame(region: ChangedRegion, release: () => void): void {
    this.#prepChain = this.#prepChain.then(() => this.#prepare(region, release));
  }

  /** To be called a few times a second. */
  tick(): void {
    const { assembler } = this.#options;
    if (this.#mayRepeat()) {
      // Asked again when its turn comes: ticks during a slow send can queue several repeats, and
      // after the first of them the others find too little time gone by. The picture is also
      // fetched only then, as an earlier one might have been overwritten.
      this.#queueSend(async () => (this.#mayRepeat() ? this.#send(assembler.latest) : undefined));
    }
  }

  async stop(): Promise<void> {
    this.#stopping = true;
    // In this order, because preparing can still add a send. Regions that haven't begun are
    // released without being prepared.
    await this.#prepChain;
    await this.#sendTail;
  }

  stats(): NdiStats {
    const { sender, assembler } = this.#options;
    const { processMs, processed, sendMs, sends, changed } = this.#work;
    // The averages start anew with each call, so a second reader would take figures from the
    // first. framesSent goes on counting.
    this.#work = { ...noWork };
    return {
      receivers: sender.connections(),
      framesSent: this.#framesSent,
      kernel: assembler.kernel,
      width: assembler.width,
      height: assembler.height,
      processMs: processed > 0 ? processMs / processed : null,
      sendMs: sends > 0 ? sendMs / sends : null,
      changedPct: processed > 0 ? (changed / processed) * 100 : null,
    };
  }

  #mayRepeat(): boolean {
    return this.#hasFrame && !this.#stopping && this.#options.now() - this.#lastSendMs >= REPEAT_MS;
  }

  async #prepare({ bytes, width, height, rect }: ChangedRegion, release: () => void) {
    const { assembler, now, warn } = this.#options;
    if (this.#stopping) return release();
    // A new size replaces the pictures, and one of them may still be on its way.
    if (width !== assembler.width || height !== assembler.height) await this.#sendTail;
    // Taken after the wait for a new size, so that processMs measures only the work.
    const startMs = now();
    try {
      assembler.resize(width, height);
      assembler.apply(bytes, rect, this.#settings.alpha);
    } catch (error) {
      warn('[ndi.worker] bad frame region:', messageOf(error));
      return;
    } finally {
      // The assembler has copied the pixels by now, so the buffer can go back without waiting for
      // the send. This also runs after a refused region.
      release();
    }
    this.#work.processMs += now() - startMs;
    this.#work.processed += 1;
    // A share of the picture: a 4 × 4 region in 8 × 8 adds 0.25, which stats() alone would show as
    // 25 percent.
    this.#work.changed += (rect.w * rect.h) / (width * height);
    this.#hasFrame = true;
    // Held here, as the next region may change assembler.latest before this send gets its turn.
    const { latest } = assembler;
    const earlier = this.#sendTail;
    this.#queueSend(() => this.#send(latest));
    // Waits for the send before this one, not for its own. When it ends, its picture is free for
    // the next region.
    await earlier;
  }

  #queueSend(send: () => Promise<void>) {
    // A rejection here would skip every later send, so what is passed in has to handle its own
    // errors.
    this.#sendTail = this.#sendTail.then(send);
  }

  async #send(data: Uint8Array) {
    const { sender, assembler, now, warn } = this.#options;
    const { width, height } = assembler;
    // The size is read when sending, not when queueing. It still fits the data because a change of
    // size waits for the sends queued before it.
    if (width <= 0 || height <= 0 || data.length !== width * height * BYTES_PER_PIXEL) {
      warn(`[ndi.worker] refusing a ${data.length}-byte frame for ${width}x${height}`);
      return;
    }
    const startMs = now();
    try {
      // The rate is a fraction: 50 pictures a second are 50000 / 1000. Without receivers it
      // declares 1000 / 1000.
      await sender.video({
        xres: width,
        yres: height,
        frameRateN: (sender.connections() > 0 ? this.#settings.fps : 1) * 1000,
        frameRateD: 1000,
        fourCC: BGRA,
        pictureAspectRatio: width / height,
        frameFormatType: PROGRESSIVE,
        lineStrideBytes: width * BYTES_PER_PIXEL,
        data,
      });
      this.#framesSent += 1;
    } catch (error) {
      warn('[ndi.worker] send error:', messageOf(error));
    }
    // Set after failures too, so a repeat comes REPEAT_MS after the last attempt ended rather than
    // on every tick.
    this.#lastSendMs = now();
    this.#work.sendMs += this.#lastSendMs - startMs;
    this.#work.sends += 1;
  }
}
