// The page's socket to the service. It comes back by itself, whatever happened to the other end or the way there.
import { encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';

export interface HubConnectionOptions {
  readonly url: string;
  /** Wait before the first new attempt; each further one waits twice as long. */
  readonly minBackoffMs?: number;
  readonly maxBackoffMs?: number;
  /**
   * After so long without a frame the service is asked for one; after as long again the socket counts as dead. Only time
   * in which the page could listen counts: on a busy machine the frames wait, not the service.
   */
  readonly silenceMs?: number;
  onOpen(): void;
  /** An open socket is lost, or an attempt has failed. */
  onDown(wasOpen: boolean): void;
  onMessage(bytes: Uint8Array): void;
}

/** A silence is looked at so many times. */
const LOOKS = 4;

export class HubConnection {
  readonly #options: HubConnectionOptions;
  readonly #minBackoffMs: number;
  readonly #maxBackoffMs: number;
  #socket: WebSocket | null = null;
  #backoffMs: number;
  #retry: ReturnType<typeof setTimeout> | undefined;
  #watch: ReturnType<typeof setInterval> | undefined;

  constructor(options: HubConnectionOptions) {
    this.#options = options;
    this.#minBackoffMs = options.minBackoffMs ?? 250;
    this.#maxBackoffMs = options.maxBackoffMs ?? 8000;
    this.#backoffMs = this.#minBackoffMs;
  }

  isOpen(): boolean {
    return this.#socket?.readyState === WebSocket.OPEN;
  }

  /** Whether it was handed to an open socket. */
  send(message: HubMessage): boolean {
    if (!this.#socket || !this.isOpen()) return false;
    this.#socket.send(encodeFrame(message));
    return true;
  }

  open(): void {
    clearTimeout(this.#retry);
    if (this.#socket) return;
    const { url, onOpen, onMessage, silenceMs = 3000 } = this.#options;
    const socket = new WebSocket(url);
    this.#socket = socket;
    socket.binaryType = 'arraybuffer';
    let wasOpen = false;
    const looksMs = silenceMs / LOOKS;
    let silentLooks = 0;
    let lookedAt = performance.now();

    const down = () => {
      this.#release(socket);
      this.#retryLater();
      this.#options.onDown(wasOpen);
    };
    socket.onopen = () => {
      wasOpen = true;
      this.#backoffMs = this.#minBackoffMs;
      onOpen();
    };
    socket.onmessage = ({ data }) => {
      silentLooks = 0;
      if (data instanceof ArrayBuffer) onMessage(new Uint8Array(data));
    };
    socket.onclose = down;
    // A cut cable closes nothing: the socket stays open and silent, and a new one may hang while it connects.
    this.#watch = setInterval(() => {
      const now = performance.now();
      const wasBusy = now - lookedAt > 2 * looksMs;
      lookedAt = now;
      if (wasBusy) return;
      silentLooks += 1;
      if (silentLooks === LOOKS) this.send({ kind: 'getSnapshot', topic: 'session' });
      else if (silentLooks >= 2 * LOOKS) down();
    }, looksMs);
  }

  /** Stays closed until it is opened again. */
  close(): void {
    clearTimeout(this.#retry);
    const socket = this.#socket;
    if (!socket) return;
    const wasOpen = this.isOpen();
    this.#release(socket);
    if (wasOpen) this.#options.onDown(wasOpen);
  }

  #release(socket: WebSocket): void {
    clearInterval(this.#watch);
    this.#socket = null;
    socket.onopen = socket.onmessage = socket.onclose = null;
    socket.close();
  }

  #retryLater(): void {
    this.#retry = setTimeout(
      () => {
        this.#backoffMs = Math.min(this.#maxBackoffMs, this.#backoffMs * 2);
        this.open();
      },
      reconnectDelay(this.#backoffMs, this.#minBackoffMs),
    );
  }
}

/** The wait before the next attempt: the back-off, moved by up to a tenth that depends on it alone. */
export function reconnectDelay(backoffMs: number, minBackoffMs: number): number {
  const spread = Math.sin(backoffMs) * 10_000;
  return Math.max(minBackoffMs, backoffMs + backoffMs * 0.2 * (0.5 - (spread - Math.floor(spread))));
}
