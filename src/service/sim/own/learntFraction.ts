/** Sightings after which a place on the lap is known. */
const ENOUGH = 5;

/** A place on the lap that no simulator tells: the middle one of its first sightings, and fixed from then on. */
export class LearntFraction {
  readonly #seen: number[] = [];
  #value: number | null = null;

  get value(): number | null {
    return this.#value;
  }

  note(pct: number): void {
    if (this.#value !== null) return;
    this.#seen.push(pct);
    if (this.#seen.length === ENOUGH) this.#value = this.#seen.sort((a, b) => a - b)[ENOUGH >> 1] ?? null;
  }
}
