// Knows for how long the telemetry has been silent, and can restart a source that hangs.
import type { RuntimeHealth } from '#common/domain/live/payloads.ts';
import type { TelemetrySource } from '../sim/types.ts';
import { HANG_RESTART_MS, RESTART_COOLDOWN_MS } from './constants.ts';

export type WatchedSource = Pick<TelemetrySource, 'status' | 'isRefused' | 'restarts' | 'restart'> &
  Partial<Pick<TelemetrySource, 'getLastTickMs'>>;

export interface WatchdogOptions {
  hangRestartMs?: number;
  restartCooldownMs?: number;
  /** Wall clock, milliseconds. */
  now?: () => number;
  intervalMs?: number;
  /** Off where sources restart themselves. */
  forceRestart?: boolean;
}

export class TelemetryWatchdog {
  readonly #source: WatchedSource;
  readonly #options: Required<WatchdogOptions>;
  #timer: NodeJS.Timeout | undefined;
  /**
   * When the present silence was first noticed by a check, not when the last data came; null while
   * there is none.
   */
  #staleSince: number | null = null;
  #lastForcedRestart = Number.NEGATIVE_INFINITY;

  constructor(source: WatchedSource, options: WatchdogOptions = {}) {
    this.#source = source;
    this.#options = {
      hangRestartMs: HANG_RESTART_MS,
      restartCooldownMs: RESTART_COOLDOWN_MS,
      now: Date.now,
      intervalMs: 1000,
      forceRestart: false,
      ...options,
    };
  }

  start(): void {
    // A second start keeps the running timer, and a source that can't restart needs none.
    if (this.#timer || !this.#source.restart) return;
    this.#timer = setInterval(() => this.check(), this.#options.intervalMs);
  }

  stop(): void {
    clearInterval(this.#timer);
    this.#timer = undefined;
    this.#staleSince = null;
  }

  /**
   * With a hangRestartMs of 5000, silence first seen at 1000 is a hang from 6000 on. Any other
   * status in between starts the count over.
   */
  check(): void {
    if (this.#source.status !== 'stale') {
      this.#staleSince = null;
      return;
    }
    const { now, hangRestartMs, restartCooldownMs, forceRestart } = this.#options;
    const at = now();
    this.#staleSince ??= at;
    const hangs = at - this.#staleSince >= hangRestartMs;
    // The silence stays on record during the cooldown, so a source that still hangs is restarted
    // at the first check after it.
    if (!forceRestart || !hangs || at - this.#lastForcedRestart < restartCooldownMs) return;
    this.#lastForcedRestart = at;
    // Gives the restarted source the full time again before it counts as hanging.
    this.#staleSince = null;
    this.#source.restart?.();
  }

  health(): RuntimeHealth {
    const { status, isRefused, restarts = 0 } = this.#source;
    const lastTick = this.#source.getLastTickMs?.() ?? 0;
    // No tick yet gives null instead of a huge age, and a clock that was set back gives 0 instead
    // of a negative one.
    const lastTickAgeMs = lastTick > 0 ? Math.max(0, this.#options.now() - lastTick) : null;
    return { status, lastTickAgeMs, restarts, ...(isRefused && { refused: true }) };
  }
}
