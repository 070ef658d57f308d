// The clock of a session whose simulator starts its own anew at the green, or has gaps in it.

/** Steps of the simulator's clock beyond this are jumps. */
const MAX_STEP_SEC = 2;

/** From 0 on, never backwards; it stands while the simulator's clock does. */
export class SessionClock {
  #sec: number;
  #simSec: number | null = null;
  #at = 0;

  constructor(fromSec = 0) {
    this.#sec = fromSec;
  }

  get sec(): number {
    return this.#sec;
  }

  /** What to take away from this clock's time for the simulator's. */
  get aheadSec(): number {
    return this.#sec - (this.#simSec ?? this.#sec);
  }

  /** `now` in milliseconds. */
  step(simSec: number, now: number): number {
    if (this.#simSec !== null) {
      const step = simSec - this.#simSec;
      this.#sec += step >= 0 && step <= MAX_STEP_SEC ? step : Math.max(0, now - this.#at) / 1000;
    }
    this.#simSec = simSec;
    this.#at = now;
    return this.#sec;
  }
}
