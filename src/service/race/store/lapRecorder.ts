// Notes every completed lap of the running session, on disk and in memory, and numbers them for followers.
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { type CarLaps, type CompletedLap, recordLaps } from '../steppers/recordLaps.ts';
import { CHANGE_RING_ROWS, LAP_SAMPLE_MS } from './constants.ts';
import type { LapLog, StoredLaps } from './lapLog.ts';

export interface LapSession {
  subSessionId: number;
  sessionNum: number;
}

export interface LapRecorderMeta {
  identity: LapSession;
  changeSeq: number;
  totalRows: number;
}

export interface LapIncrement {
  identity: LapSession;
  changeSeq: number;
  /** The rows are everything there is; older ones no longer hold. */
  reset: boolean;
  rows: CompletedLap[];
}

export class LapRecorder {
  readonly #lapLog: Pick<LapLog, 'open' | 'append' | 'dispose'>;
  readonly #now: () => number;
  /** How many of the newest rows can be sent one by one. */
  readonly #flatMax: number;
  #identity: LapSession | null = null;
  #eventEpoch = 0;
  #history = new Map<number, CarLaps>();
  /** Rises with every lap and every new race, as long as the service runs. */
  #changeSeq = 0;
  #ring: { seq: number; row: CompletedLap }[] = [];
  /** Number of the oldest row in the ring. */
  #oldestSeq = 1;
  /** What came in while the session's log is being read; null otherwise. */
  #waiting: (readonly SimCar[])[] | null = null;
  #sampledAt = Number.NEGATIVE_INFINITY;
  /** As last seen, whether looked at or not. */
  #cars: readonly SimCar[] = [];

  constructor(
    lapLog: Pick<LapLog, 'open' | 'append' | 'dispose'>,
    now: () => number = Date.now,
    { flatMax = CHANGE_RING_ROWS }: { flatMax?: number } = {},
  ) {
    this.#lapLog = lapLog;
    this.#now = now;
    this.#flatMax = flatMax;
  }

  /** Replays and offline sessions leave no laps. */
  onTick({ subSessionId, sessionNum, eventEpoch, replay, cars }: SimState): void {
    if (replay.state !== 'live' || !(subSessionId > 0)) return;
    const isSameSession =
      this.#identity?.subSessionId === subSessionId && this.#identity.sessionNum === sessionNum;
    if (!isSameSession) this.#takeLast();
    if (!isSameSession || eventEpoch !== this.#eventEpoch) this.#startRace(eventEpoch);
    if (!isSameSession) void this.#openSession({ subSessionId, sessionNum });

    this.#cars = cars;
    const now = this.#now();
    if (Math.abs(now - this.#sampledAt) < LAP_SAMPLE_MS) return;
    this.#sampledAt = now;
    if (this.#waiting) this.#waiting.push(cars);
    else this.#take(cars);
  }

  /** Null before the first session. */
  getMeta(): LapRecorderMeta | null {
    if (!this.#identity) return null;
    let totalRows = 0;
    for (const { rows } of this.#history.values()) totalRows += rows.length;
    return { identity: this.#identity, changeSeq: this.#changeSeq, totalRows };
  }

  /** The laps after the given change; null while there is no session or its log is being read. */
  getSnapshotSince(seq: number | null): LapIncrement | null {
    if (!this.#identity || this.#waiting) return null;
    const reset = seq === null || seq < this.#oldestSeq - 1;
    const rows = reset
      ? Array.from(this.#history, ([carIdx, car]) => car.rows.map((row) => ({ carIdx, ...row }))).flat()
      : this.#ring.filter((entry) => entry.seq > seq).map((entry) => entry.row);
    return { identity: this.#identity, changeSeq: this.#changeSeq, reset, rows };
  }

  dispose(): Promise<void> {
    this.#takeLast();
    this.#waiting = [];
    return this.#lapLog.dispose();
  }

  #startRace(eventEpoch: number): void {
    this.#eventEpoch = eventEpoch;
    this.#history = new Map();
    this.#ring = [];
    // Followers that were up to date are now behind, and get everything.
    this.#changeSeq += 1;
    this.#oldestSeq = this.#changeSeq + 1;
    this.#sampledAt = Number.NEGATIVE_INFINITY;
  }

  async #openSession(identity: LapSession): Promise<void> {
    this.#identity = identity;
    const waiting: (readonly SimCar[])[] = [];
    this.#waiting = waiting;
    const stored = await this.#lapLog.open(identity.subSessionId, identity.sessionNum);
    // By now another session may have begun.
    if (this.#waiting !== waiting) return;
    this.#history = new Map(stored.map(({ carIdx, laps }) => [carIdx, restoreCar(laps)]));
    this.#waiting = null;
    for (const cars of waiting) this.#take(cars);
  }

  /** A session may end with the lap that its last car completes. */
  #takeLast(): void {
    if (!this.#waiting) this.#take(this.#cars);
  }

  #take(cars: readonly SimCar[]): void {
    const completed: CompletedLap[] = [];
    recordLaps(this.#history, cars, completed);
    for (const row of completed) {
      this.#changeSeq += 1;
      this.#ring.push({ seq: this.#changeSeq, row });
    }
    this.#ring.splice(0, this.#ring.length - this.#flatMax);
    this.#oldestSeq = this.#ring[0]?.seq ?? this.#oldestSeq;
    this.#lapLog.append(completed);
  }
}

/** As the car stood after its last stored lap, so that one completed during a restart still counts. */
function restoreCar(laps: StoredLaps['laps']): CarLaps {
  const last = laps.at(-1);
  return { rows: laps, lastSeenLap: (last?.lap ?? 0) + 1, lastSeenLastLapSec: last?.timeSec ?? null };
}
