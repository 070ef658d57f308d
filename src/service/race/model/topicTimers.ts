import { type Topic, topics } from '#common/domain/live/payloads.ts';
import { BIG_FIELD_CARS, BIG_FIELD_HYSTERESIS, topicRatesHz, type UpdateMode } from './constants.ts';

/** Says when the topics that go out at a fixed pace are due. */
export class TopicTimers {
  readonly #onDue: (topic: Topic) => void;
  readonly #timers = new Map<Topic, NodeJS.Timeout>();
  #isStarted = false;
  #mode: UpdateMode = 'normal';
  /** What the running timers were started with. */
  #appliedMode: UpdateMode = 'normal';
  #isBigField = false;

  constructor(onDue: (topic: Topic) => void) {
    this.#onDue = onDue;
  }

  start(): void {
    if (this.#isStarted) return;
    this.#isStarted = true;
    this.#appliedMode = this.effectiveMode();
    for (const topic of topics) this.resume(topic);
  }

  stop(): void {
    this.#isStarted = false;
    for (const topic of topics) this.pause(topic);
  }

  /** For a topic that nobody reads: waking up for nothing is most of what an idle service costs. */
  pause(topic: Topic): void {
    clearInterval(this.#timers.get(topic));
    this.#timers.delete(topic);
  }

  resume(topic: Topic): void {
    const rateHz = topicRatesHz[this.#appliedMode][topic];
    if (!this.#isStarted || !rateHz || this.#timers.has(topic)) return;
    const periodMs = Math.max(1, Math.floor(1000 / rateHz));
    this.#timers.set(
      topic,
      setInterval(() => this.#onDue(topic), periodMs),
    );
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
}
