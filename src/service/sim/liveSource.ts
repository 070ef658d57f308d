// What the telemetry sources have in common: the last state, the status, and who listens.
import type { SimState } from '#common/domain/live/simState.ts';
import type { Log } from '../lib/log.ts';
import type { CarLimit, SimPerf, SourceStatus } from './types.ts';

/**
 * With a parameter of type `never`, handlers of either event fit into one kind of set; the
 * overloads of `on` and `off` give callers the real types.
 */
type Listener = (value: never) => void;

export class LiveSource {
  readonly #log: Pick<Log, 'error'>;
  readonly #now: () => number;
  readonly #listeners = { tick: new Set<Listener>(), status: new Set<Listener>() };
  #status: SourceStatus = 'searching';
  #state: SimState | null = null;
  /**
   * Stays 0 until the first state is published, just as the state stays null.
   */
  #lastTickMs = 0;

  constructor(log: Pick<Log, 'error'>, now: () => number = Date.now) {
    this.#log = log;
    this.#now = now;
  }

  get status(): SourceStatus {
    return this.#status;
  }

  getSnapshot(): SimState | null {
    return this.#state;
  }

  getLastTickMs(): number {
    return this.#lastTickMs;
  }

  on(event: 'tick', listener: (state: SimState) => void): void;
  on(event: 'status', listener: (status: SourceStatus) => void): void;
  on(event: 'tick' | 'status', listener: Listener): void {
    this.#listeners[event].add(listener);
  }

  off(event: 'tick', listener: (state: SimState) => void): void;
  off(event: 'status', listener: (status: SourceStatus) => void): void;
  off(event: 'tick' | 'status', listener: Listener): void {
    this.#listeners[event].delete(listener);
  }

  /** Few simulators tell of their load, or leave cars out of their world. */
  getSimPerf(): SimPerf | null {
    return null;
  }

  getMaxCarsLimit(): CarLimit | null {
    return null;
  }

  getSessionParseFailing(): boolean {
    return false;
  }

  /**
   * State and time are stored before the listeners run, so one that calls `getSnapshot` or
   * `getLastTickMs` gets the values of this very tick.
   */
  protected publish(state: SimState): void {
    this.#state = state;
    this.#lastTickMs = this.#now();
    this.#emit('tick', state);
  }

  protected setStatus(status: SourceStatus): void {
    // Only a real change is announced, so a subclass may report the same status over and over.
    if (status === this.#status) return;
    this.#status = status;
    this.#emit('status', status);
  }

  /**
   * Empties the sets but keeps state and status; listeners added afterwards work as before.
   */
  protected forgetListeners(): void {
    for (const listeners of Object.values(this.#listeners)) listeners.clear();
  }

  /** One that fails must not keep the state from the others. */
  #emit(event: 'tick' | 'status', value: unknown): void {
    // The copy fixes who is told in this round: a listener removed by an earlier one is still
    // called, and one added meanwhile waits for the next event.
    for (const listener of [...this.#listeners[event]]) {
      try {
        listener(value as never);
      } catch (error) {
        this.#log.error('[sim] a listener failed', { event, error });
      }
    }
  }
}
