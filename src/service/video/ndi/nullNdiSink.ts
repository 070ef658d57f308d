/*
 * Takes settings and paints like a real sink but has no thread: it counts paints and reports
 * statuses. start, stop and setReceivers all go through setStatus, which tells the listeners at
 * once, and callers can also force a status or read back the last settings and dirty rectangle.
 */
import type { NdiStatus } from '#common/domain/bridge/video.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import type { FrameRect } from './frameRect.ts';
import { isUp, type NdiSink, type NdiStatusListener, type PaintFrame } from './ndiSink.ts';

/** Behaves like a sender, but sends nothing. */
export class NullNdiSink implements NdiSink {
  /** With it the next start fails. */
  startFailure: NdiStatus['status'] | null = null;
  lastDirty: FrameRect | null = null;
  readonly #listeners = new Set<NdiStatusListener>();
  #settings: NdiSettings | null = null;
  #status: NdiStatus['status'] = 'disabled';
  #receivers = 0;
  #frames = 0;
  #lastFrameMs = 0;

  async start(settings: NdiSettings): Promise<void> {
    this.#settings = settings;
    // The failure is not used up: each start fails until the field is null again.
    if (this.startFailure) return this.setStatus(this.startFailure);
    // Listeners hear both statuses before start() returns its promise.
    this.setStatus('starting');
    this.setStatus(this.#upStatus());
  }

  async stop(): Promise<void> {
    this.setStatus('stopped');
  }

  updateSettings(settings: NdiSettings): void {
    this.#settings = settings;
  }

  submitPaint({ dirty }: PaintFrame): void {
    // Noted even while the sink is down, when the frame itself isn't counted. The pixels are not
    // read.
    this.lastDirty = dirty;
    if (!isUp(this.#status)) return;
    this.#frames += 1;
    this.#lastFrameMs = Date.now();
  }

  getSettings(): NdiSettings | null {
    return this.#settings;
  }

  setReceivers(receivers: number): void {
    this.#receivers = receivers;
    if (isUp(this.#status)) this.setStatus(this.#upStatus());
  }

  setStatus(status: NdiStatus['status']): void {
    this.#status = status;
    // A repeated status is announced too.
    for (const listener of this.#listeners) listener(this.getStatus());
  }

  getStatus(): NdiStatus {
    return {
      status: this.#status,
      receivers: this.#receivers,
      framesSent: this.#frames,
      sendFps: 0,
      paintFps: 0,
      framesDropped: 0,
      dropFps: 0,
      changeFps: 0,
      lastFrameMs: this.#lastFrameMs,
    };
  }

  on(_event: 'status', listener: NdiStatusListener): void {
    this.#listeners.add(listener);
  }

  off(_event: 'status', listener: NdiStatusListener): void {
    this.#listeners.delete(listener);
  }

  #upStatus() {
    return this.#receivers > 0 ? 'running' : 'idle-throttled';
  }
}
