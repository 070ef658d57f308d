// How fast each class is, and where on the lap it spends its time: gaps are measured with it.
import { type LapTrace, lapSecOf, timeAt } from './lapTrace.ts';

/** Every gap changes with the reference lap, so small gains don't count. */
const GAIN = 0.995;
/** Until somebody has driven a lap. */
const USUAL_MPS = 44;

export class ClassPace {
  readonly #lapSec = new Map<number, number>();
  readonly #traces = new Map<number, LapTrace>();

  noteLap(classId: number, lapSec: number): void {
    if (lapSec < (this.#lapSec.get(classId) ?? Infinity) * GAIN) this.#lapSec.set(classId, lapSec);
  }

  noteTrace(classId: number, lap: LapTrace): void {
    const best = this.#traces.get(classId);
    if (!best || lapSecOf(lap) < lapSecOf(best)) this.#traces.set(classId, lap);
  }

  lapSec(classId: number, trackLengthM: number | null): number | null {
    return this.#lapSec.get(classId) ?? (trackLengthM ? trackLengthM / USUAL_MPS : null);
  }

  /** Null until somebody was seen to drive a whole lap: nobody knows before where its slow corners are. */
  intoLapSec(classId: number, pct: number, lapSec: number | null): number | null {
    // Until the class has driven one, another's tells.
    const trace = this.#traces.get(classId) ?? this.#traces.values().next().value;
    return trace && lapSec !== null ? (timeAt(trace, pct) / lapSecOf(trace)) * lapSec : null;
  }
}
