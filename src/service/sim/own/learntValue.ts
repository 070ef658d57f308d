/** Sightings after which it is known. */
const ENOUGH = 5;

/** A figure of the track that the simulator doesn't tell: the middle one of its first sightings, fixed from then on. */
export class LearntValue {
  readonly #seen: number[] = [];
  #value: number | null;

  constructor(value: number | null = null) {
    this.#value = value;
  }

  get value(): number | null {
    return this.#value;
  }

  note(figure: number): void {
    if (this.#value !== null) return;
    this.#seen.push(figure);
    if (this.#seen.length === ENOUGH) this.#value = this.#seen.sort((a, b) => a - b)[ENOUGH >> 1] ?? null;
  }
}
