/** Counts what happened within the last second. */
export class LastSecond {
  #times: number[] = [];

  add(nowMs: number): void {
    this.#times.push(nowMs);
    this.#forget(nowMs);
  }

  count(nowMs: number): number {
    this.#forget(nowMs);
    return this.#times.length;
  }

  #forget(nowMs: number) {
    // Needs times in rising order. At 1500 a time of 500 is dropped and 501 stays; if none is
    // recent, all go.
    const first = this.#times.findIndex((time) => nowMs - time < 1000);
    this.#times.splice(0, first === -1 ? this.#times.length : first);
  }
}
