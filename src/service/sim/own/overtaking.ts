/** No datagram is overtaken by more. */
const LATEST_MS = 150;

/** Datagrams can overtake each other: one that seems to go back counts only when nothing newer came for a while. */
export class Overtaking {
  #since: number | null = null;

  /** `now` in milliseconds. */
  accepts(goesBack: boolean, now: number): boolean {
    if (goesBack) {
      this.#since ??= now;
      if (now - this.#since < LATEST_MS) return false;
    }
    this.#since = null;
    return true;
  }
}
