import { type Topic, topics } from '#common/domain/live/payloads.ts';
import { BIG_FIELD_CARS, BIG_FIELD_HYSTERESIS, topicRatesHz, type UpdateMode } from './constants.ts';

/**
 * Says when the topics that go out at a fixed pace are due. All follow one clock: what is due together costs one waking,
 * one sending and one picture on each page.
 */
export class TopicTimers {
  readonly #onDue: (due: readonly Topic[]) => void;
  /** Of the topics that are read, ms. */
  readonly #periods = new Map<Topic, number>();
  #timer: NodeJS.Timeout | undefined;
  #startedAt = 0;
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
    this.#appliedMode = this.effectiveMode();
    for (const topic of topics) this.resume(topic);
  }

  stop(): void {
    this.#isStarted = false;
    this.#periods.clear();
    clearTimeout(this.#timer);
  }

  /** For a topic that nobody reads: waking up for nothing is most of what an idle service costs. */
  pause(topic: Topic): void {
    this.#periods.delete(topic);
  }

  resume(topic: Topic): void {
    const rateHz = topicRatesHz[this.#appliedMode][topic];
    if (!this.#isStarted || !rateHz || this.#periods.has(topic)) return;
    this.#periods.set(topic, Math.max(1, Math.floor(1000 / rateHz)));
    this.#wait(this.#elapsedMs());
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

  #elapsedMs(): number {
    return performance.now() - this.#startedAt;
  }

  /** For the first moment after the given one at which a topic is due. */
  #wait(afterMs: number): void {
    clearTimeout(this.#timer);
    if (this.#periods.size === 0) return;
    const periodsAt = (ms: number, period: number) => Math.floor(ms / period);
    const nextMs = Math.min(
      ...this.#periods.values().map((period) => (periodsAt(afterMs, period) + 1) * period),
    );
    this.#timer = setTimeout(() => {
      // Timers wake a little early, or late on a busy machine: then more has become due.
      const nowMs = Math.max(nextMs, this.#elapsedMs());
      const due = [...this.#periods].filter(
        ([, period]) => periodsAt(nowMs, period) > periodsAt(afterMs, period),
      );
      this.#wait(nowMs);
      this.#onDue(due.map(([topic]) => topic));
    }, nextMs - this.#elapsedMs());
  }
}
