import { type Topic, topics } from '#common/domain/live/payloads.ts';
import { BIG_FIELD_CARS, BIG_FIELD_HYSTERESIS, topicRatesHz, type UpdateMode } from './constants.ts';

/** Snapshots of a simulator that sends less often aren't waited for. */
const SNAPSHOT_MS = 100;

/**
 * Says when the topics that go out at a fixed pace are due. All follow the clock of the quickest, and that follows the
 * snapshots: what is due together costs one waking, one sending and one picture on each page.
 */
export class TopicTimers {
  readonly #onDue: (due: readonly Topic[]) => void;
  /** Of the topics that are read, ms. */
  readonly #periods = new Map<Topic, number>();
  #timer: NodeJS.Timeout | undefined;
  #sending: NodeJS.Immediate | undefined;
  #startedAt = 0;
  /** On the same clock: all that was due by then has gone out. */
  #doneMs = 0;
  #dueMs = 0;
  #snapshotAt = 0;
  #isStarted = false;
  #mode: UpdateMode = 'normal';
  /** What the running timers were started with. */
  #appliedMode: UpdateMode = 'normal';
  #isBigField = false;

  constructor(onDue: (due: readonly Topic[]) => void) {
    this.#onDue = onDue;
  }

  start(): void {
    if (this.#isStarted) return;
    this.#isStarted = true;
    this.#startedAt = performance.now();
    this.#doneMs = 0;
    this.#appliedMode = this.effectiveMode();
    for (const topic of topics) this.resume(topic);
  }

  stop(): void {
    this.#isStarted = false;
    this.#periods.clear();
    this.#rest();
  }

  /** For a topic that nobody reads: waking up for nothing is most of what an idle service costs. */
  pause(topic: Topic): void {
    this.#periods.delete(topic);
  }

  resume(topic: Topic): void {
    const rateHz = topicRatesHz[this.#appliedMode][topic];
    if (!this.#isStarted || !rateHz || this.#periods.has(topic)) return;
    this.#periods.set(topic, Math.max(1, Math.floor(1000 / rateHz)));
    this.#wait();
  }

  /** The operator's choice. */
  get mode(): UpdateMode {
    return this.#mode;
  }

  setMode(mode: UpdateMode): void {
    this.#mode = mode;
    this.#applyMode();
  }

  setFieldSize(cars: number): void {
    this.#isBigField = cars >= (this.#isBigField ? BIG_FIELD_CARS - BIG_FIELD_HYSTERESIS : BIG_FIELD_CARS);
    this.#applyMode();
  }

  /** A big field saves power whatever the operator chose. */
  effectiveMode(): UpdateMode {
    return this.#isBigField ? 'power-saver' : this.#mode;
  }

  #applyMode(): void {
    if (!this.#isStarted || this.effectiveMode() === this.#appliedMode) return;
    this.stop();
    this.start();
  }

  /** What is due before the next snapshot goes out with this one: pages would be sent the same, only later. */
  noteSnapshot(): void {
    const now = performance.now();
    const apartMs = Math.min(now - this.#snapshotAt, SNAPSHOT_MS);
    this.#snapshotAt = now;
    if (this.#periods.size === 0 || this.#dueMs - this.#elapsedMs() > apartMs) return;
    // Half a step behind the snapshots the clock waits for one that comes a little late.
    this.#startedAt = now + apartMs / 2 - this.#dueMs;
    this.#rest();
    // After all that the snapshot sets off.
    this.#sending = setImmediate(() => this.#send());
  }

  #rest(): void {
    clearTimeout(this.#timer);
    clearImmediate(this.#sending);
  }

  #elapsedMs(): number {
    return performance.now() - this.#startedAt;
  }

  /** For the next moment at which a topic may be due. */
  #wait(): void {
    this.#rest();
    if (this.#periods.size === 0) return;
    const stepMs = Math.min(...this.#periods.values());
    const steps = Math.floor(Math.max(this.#doneMs, this.#elapsedMs()) / stepMs);
    this.#dueMs = (steps + 1) * stepMs;
    this.#timer = setTimeout(() => this.#send(), this.#dueMs - this.#elapsedMs());
  }

  #send(): void {
    const doneMs = this.#doneMs;
    // Timers wake a little early, or late on a busy machine: then more has become due.
    this.#doneMs = Math.max(this.#dueMs, this.#elapsedMs());
    const due = [...this.#periods].filter(
      ([, period]) => Math.floor(this.#doneMs / period) > Math.floor(doneMs / period),
    );
    this.#wait();
    this.#onDue(due.map(([topic]) => topic));
  }
}
