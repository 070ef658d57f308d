// What the sources of simulators with events numbered here have in common: status, settings of the show, saved state.

import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import type { GridInvert } from '#common/domain/scene/grid.ts';
import { type SimCapabilities, type SimId, simCapabilities } from '#common/domain/simulators.ts';
import type { Log } from '../../lib/log.ts';
import { GONE_MS, SAVE_STATE_MS, STALE_MS, WATCH_MS } from '../constants.ts';
import { LiveSource } from '../liveSource.ts';
import type { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import type { SessionStore, TelemetrySource } from '../types.ts';
import type { OwnEvent } from './ownEvent.ts';

export interface OwnSourceOptions {
  log: Log;
  sessionStore: SessionStore;
  /** Wall clock, in ms. */
  now?: (() => number) | undefined;
}

/**
 * Data comes in through `heard` and `show`, while the timer calls `step`, which turns the time
 * since the last `heard` into a status and passes it to `look`.
 */
export abstract class OwnSource extends LiveSource implements TelemetrySource {
  readonly log: Log;
  readonly now: () => number;
  /** Of the connection: it may offer less than the simulator can. */
  capabilities: SimCapabilities;
  readonly #store: SessionStore;
  readonly #sim: SimId;
  #watch: NodeJS.Timeout | null = null;
  #liveOrder = false;
  #gridInvert: { heat: GridInvert; feature: GridInvert } = { heat: 'auto', feature: 'auto' };
  /**
   * Until something is heard the silence is infinite, and `look` is given Infinity.
   */
  #heardAt = Number.NEGATIVE_INFINITY;
  /**
   * Makes the first `show` save at once.
   */
  #savedAt = Number.NEGATIVE_INFINITY;

  constructor(sim: SimId, { log, sessionStore, now = Date.now }: OwnSourceOptions) {
    super(log, now);
    this.log = log;
    this.now = now;
    this.#store = sessionStore;
    this.#sim = sim;
    // A copy, so that replacing a capability for one connection leaves the shared table as it is.
    this.capabilities = { ...simCapabilities[sim] };
  }

  protected abstract readonly event: OwnEvent | null;
  protected abstract open(): void;
  protected abstract close(): void | Promise<void>;
  /** Called twice a second, with the time since anything was heard. */
  protected abstract look(silentMs: number): void;

  /**
   * Before anything is published, readers still learn which simulator this is and what it offers.
   */
  override getSnapshot(): SimState | null {
    const { capabilities } = this;
    return super.getSnapshot() ?? { ...emptySimState(), sim: this.#sim, capabilities };
  }

  start(): void {
    // A second timer would overwrite the handle of the first, which `stop` could then no longer
    // clear.
    if (this.#watch) return;
    this.#watch = setInterval(() => this.step(), WATCH_MS);
    this.open();
  }

  async stop(): Promise<void> {
    if (this.#watch) clearInterval(this.#watch);
    this.#watch = null;
    // Closing comes before saving, so what it still changes in the event is saved too; the flush
    // comes last to take that save along.
    await this.close();
    this.#save();
    this.forgetListeners();
    await this.#store.flush();
  }

  setLiveOrder(on: boolean): void {
    this.#liveOrder = on;
    if (this.event) this.configure(this.event.builder);
  }

  setGridInvert(invert: { heat: GridInvert; feature: GridInvert }): void {
    this.#gridInvert = invert;
    if (this.event) this.configure(this.event.builder);
  }

  /**
   * Each event makes its own builder, which is not given these two settings. The setters reach
   * only the builder of the present event, so this has to be called for every new one.
   */
  protected configure(builder: SnapshotBuilder): void {
    builder.setLiveOrder(this.#liveOrder);
    builder.setGridInvert(this.#gridInvert);
  }

  /** The simulator lives, though it may have nothing new to show. */
  protected heard(): void {
    this.#heardAt = this.now();
  }

  protected show(state: SimState): void {
    this.setStatus('connected');
    this.publish({ ...state, sim: this.#sim, capabilities: this.capabilities });
    // Without an event only the time since the last save counts.
    const isDue = this.event?.builder.isSaveDue || this.now() - this.#savedAt >= SAVE_STATE_MS;
    if (isDue) this.#save();
  }

  protected step(): void {
    const silentMs = this.now() - this.#heardAt;
    // Silence doesn't alter a source that is searching, and `heard` alone doesn't end the search:
    // here only `show` does. A stale one is connected again at the next step after `heard`.
    const isKnown = this.status !== 'searching';
    if (isKnown && silentMs >= GONE_MS) this.setStatus('searching');
    else if (isKnown && silentMs >= STALE_MS) this.setStatus('stale');
    else if (isKnown) this.setStatus('connected');
    this.look(silentMs);
  }

  #save(): void {
    const now = this.now();
    // Set even when there is nothing to save, so the next try waits its full time unless the
    // builder asks for one sooner.
    this.#savedAt = now;
    this.#store.save(this.event?.save(now) ?? null);
  }
}
