// Counts how often a simulator is used with the broadcast: one coming and one going, however often it reconnects.
import type { SessionKind } from '#common/domain/enums.ts';
import { ATTACH_WINDOW_MS } from './constants.ts';

export interface AttachEvent {
  name: 'sim_connected' | 'sim_disconnected';
  props: { session_type: SessionKind; sim: string; during_broadcast?: boolean };
}

/**
 * The functions are asked anew for each event, so an answer may change between a coming and its
 * going.
 */
export interface SimAttachOptions {
  sessionKind(): SessionKind | null;
  broadcastLive(): boolean;
  sim?: () => string;
  now?: () => number;
  windowMs?: number;
}

/** Counting never fails its caller: what can't be read just then is unknown. */
export class SimAttachTracker {
  readonly #options: SimAttachOptions;
  #isAttached = false;
  /**
   * True from a counted coming to its going. A coming inside the window leaves it false, so its
   * going isn't counted either.
   */
  #isPairOpen = false;
  /** The coming is told once the kind of session is known. */
  #isConnectPending = false;
  /**
   * Time of the last counted coming, not of a going. The start value lets the first one through.
   */
  #lastPairAt = Number.NEGATIVE_INFINITY;

  constructor(options: SimAttachOptions) {
    this.#options = options;
  }

  isAttached(): boolean {
    return this.#isAttached;
  }

  /**
   * Every status but searching counts as attached, stale included, so a pause in the telemetry is
   * no going.
   */
  onStatus(status: string): AttachEvent[] {
    const isAttached = status !== 'searching';
    if (isAttached === this.#isAttached) return [];
    this.#isAttached = isAttached;
    return isAttached ? this.#attach() : this.#detach();
  }

  onTick(): AttachEvent[] {
    const kind = this.#isConnectPending ? this.#kind() : null;
    if (kind === null) return [];
    this.#isConnectPending = false;
    return [this.#connected(kind)];
  }

  /**
   * With a windowMs of 1000 and a coming counted at 0, one at 900 is ignored and one at 1000
   * counts.
   */
  #attach(): AttachEvent[] {
    const { now = Date.now, windowMs = ATTACH_WINDOW_MS } = this.#options;
    const at = now();
    if (at - this.#lastPairAt < windowMs) return [];
    this.#lastPairAt = at;
    this.#isPairOpen = true;
    this.#isConnectPending = true;
    return this.onTick();
  }

  #detach(): AttachEvent[] {
    if (!this.#isPairOpen) return [];
    const kind = this.#kind() ?? 'unknown';
    // A coming whose session kind was never known is told now, as unknown, so that it stands
    // before its going.
    const pending = this.#isConnectPending ? [this.#connected(kind)] : [];
    this.#isPairOpen = false;
    this.#isConnectPending = false;
    const during_broadcast = this.#options.broadcastLive() === true;
    const props = { session_type: kind, during_broadcast, sim: this.#sim() };
    return [...pending, { name: 'sim_disconnected', props }];
  }

  #connected(kind: SessionKind): AttachEvent {
    return { name: 'sim_connected', props: { session_type: kind, sim: this.#sim() } };
  }

  /**
   * An unknown kind and a failed read both give null, which keeps the coming pending until a later
   * tick.
   */
  #kind(): SessionKind | null {
    try {
      const kind = this.#options.sessionKind();
      return kind === 'unknown' ? null : kind;
    } catch {
      return null;
    }
  }

  #sim(): string {
    try {
      return this.#options.sim?.() ?? 'other';
    } catch {
      return 'other';
    }
  }
}
