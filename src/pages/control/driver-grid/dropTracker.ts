import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

const SAMPLE_EVERY_MS = 2000;
const WINDOW_MS = 60_000;

interface Sample {
  readonly at: number;
  readonly position: number;
}

/** Finds the cars that fall back through the field: whoever directs may want to know why. */
export class DropTracker {
  #samples = new Map<number, Sample[]>();
  #sampledAt = Number.NEGATIVE_INFINITY;
  #session: string | null | undefined;

  /** The indexes of cars that have lost so many places within the last minute. */
  update(
    cars: readonly StandingsCar[],
    session: string | null,
    places: number,
    now: number,
  ): ReadonlySet<number> {
    const before = this.#session;
    this.#session = session;
    if (before !== undefined && before !== session) {
      // The cars still stand as in that one: their new places come a moment after the news of the session.
      this.clear();
      return new Set();
    }
    const takesSample = now - this.#sampledAt >= SAMPLE_EVERY_MS;
    if (takesSample) this.#sampledAt = now;
    const dropping = new Set<number>();
    for (const { carIdx, position, onPitRoad } of cars) {
      if (onPitRoad || !isPlaced(position)) {
        this.#samples.delete(carIdx);
        continue;
      }
      const samples = (this.#samples.get(carIdx) ?? []).filter(({ at }) => now - at <= WINDOW_MS);
      if (takesSample) samples.push({ at: now, position });
      this.#samples.set(carIdx, samples);
      const best = Math.min(...samples.map((sample) => sample.position));
      if (position - best >= places) dropping.add(carIdx);
    }
    return dropping;
  }

  clear(): void {
    this.#samples.clear();
    this.#sampledAt = Number.NEGATIVE_INFINITY;
  }
}
