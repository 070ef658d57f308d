// When a car passed each part of its lap.
import { isLineCrossing, lapStep } from '#common/race/lapStep.ts';
import { LAP_SLICES } from '../constants.ts';

/** Seconds since the line at the begin of each slice, and at the end of the last. */
export type LapTrace = readonly number[];

interface Sample {
  pct: number;
  time: number;
}

export class LapTracer {
  #last: Sample | null = null;
  #startedAt: number | null = null;
  #times: number[] = [];
  /** The lap before was a whole one, too: one that began on the grid is slow at first. */
  #isFlying = false;

  /** Answers a flying lap when the car has driven it from line to line. */
  step(pct: number, time: number): LapTrace | null {
    const last = this.#last;
    this.#last = { pct, time };
    const step = last && lapStep(last.pct, pct, time - last.time);
    if (!last || step === null) {
      if (!last || time !== last.time) {
        this.#startedAt = null;
        this.#isFlying = false;
      }
      return null;
    }
    if (step === 0) return null;
    const pace = (time - last.time) / step;
    if (!isLineCrossing(last.pct, pct)) {
      this.#note(last, pct, pace);
      return null;
    }
    const crossedAt = last.time + (1 - last.pct) * pace;
    this.#note(last, 1, pace);
    const isWhole = this.#times.length === LAP_SLICES + 1;
    const lap = isWhole && this.#isFlying ? this.#times : null;
    this.#isFlying = isWhole;
    this.#startedAt = crossedAt;
    this.#times = [0];
    this.#note({ pct: 0, time: crossedAt }, pct, pace);
    return lap;
  }

  #note(from: Sample, to: number, pace: number): void {
    if (this.#startedAt === null) return;
    while (this.#times.length <= Math.floor(to * LAP_SLICES)) {
      const pct = this.#times.length / LAP_SLICES;
      this.#times.push(from.time + (pct - from.pct) * pace - this.#startedAt);
    }
  }
}

export function lapSecOf(lap: LapTrace): number {
  return lap.at(-1) ?? 0;
}

/** Seconds into that lap at this fraction. */
export function timeAt(lap: LapTrace, pct: number): number {
  const place = pct * LAP_SLICES;
  const slice = Math.min(LAP_SLICES - 1, Math.floor(place));
  const from = lap[slice] ?? 0;
  return from + (place - slice) * ((lap[slice + 1] ?? from) - from);
}

/** The fraction at which that lap was this old. */
export function fractionAt(lap: LapTrace, sec: number): number {
  const slice =
    Math.max(
      1,
      lap.findIndex((time) => time > sec),
    ) - 1;
  const from = lap[slice] ?? 0;
  return (slice + (sec - from) / ((lap[slice + 1] ?? from) - from)) / LAP_SLICES;
}
