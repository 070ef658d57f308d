import { FIRST_RETRY_MS, HEALTHY_MS, LAST_RETRY_MS } from './constants.ts';

/** Says when to try again: each time in a row the pause is twice as long, until all was well for a while. */
export class Recovery {
  readonly #retry: () => void;
  #failures = 0;
  #healthySince = 0;
  #timer: NodeJS.Timeout | null = null;

  constructor(retry: () => void) {
    this.#retry = retry;
  }

  /** Nothing should be tried before its time. */
  get isWaiting(): boolean {
    return this.#timer !== null;
  }

  failed(): void {
    this.#healthySince = 0;
    if (this.#timer) return;
    this.#failures += 1;
    const delay = Math.min(LAST_RETRY_MS, FIRST_RETRY_MS * 2 ** (this.#failures - 1));
    this.#timer = setTimeout(() => {
      this.#timer = null;
      this.#retry();
    }, delay).unref();
  }

  isWell(now: number): void {
    this.#healthySince ||= now;
  }

  /** To be called now and then. */
  look(now: number): void {
    if (this.#healthySince > 0 && now - this.#healthySince > HEALTHY_MS) this.#failures = 0;
  }

  /** The next failure is the first again. */
  clear(): void {
    if (this.#timer) clearTimeout(this.#timer);
    this.#timer = null;
    this.#failures = 0;
  }
}
