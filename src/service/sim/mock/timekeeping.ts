// Line and sector crossings of one session, and what follows from them: laps, lap times, places, gaps.
import { classCounter } from '#common/race/classCounter.ts';
import type { MockEvent } from './events.ts';
import type { Racer } from './racer.ts';

/** Lap times are known this long after the line, as from a real timing system. */
const POSTED_AFTER_SEC = 0.5;

export interface Times {
  /** Sector lines crossed since the start, −1 before the first. */
  passed: number;
  passedAt: number;
  lapStartedAt: number | null;
  lastSec: number | null;
  isLastDeleted: boolean;
  bestSec: number | null;
  bestLap: number | null;
  waiting: { sec: number; lap: number; at: number } | null;
  /** Laps at its finish; later ones don't count. */
  finishedLaps: number | null;
  place: number;
  classPlace: number;
}

export class Timekeeping {
  readonly #sectorStarts: readonly number[];
  readonly #isRace: boolean;
  readonly #deletesLap: MockEvent['deletesLap'];
  readonly #times: Times[];
  /** When the first car crossed each sector line. */
  readonly #firstAt: number[] = [];
  /** All cars by place. */
  #order: Racer[];
  #isOrderOld = true;
  /** Rises with every change of the result table. */
  revision = 0;

  constructor(
    grid: readonly Racer[],
    { sectorStarts, deletesLap }: Pick<MockEvent, 'sectorStarts' | 'deletesLap'>,
    isRace: boolean,
  ) {
    this.#order = [...grid];
    this.#sectorStarts = sectorStarts;
    this.#isRace = isRace;
    this.#deletesLap = deletesLap;
    this.#times = [];
    grid.forEach((racer, slot) => {
      this.#times[racer.carIdx] = {
        passed: -1,
        passedAt: slot,
        lapStartedAt: null,
        lastSec: null,
        isLastDeleted: false,
        bestSec: null,
        bestLap: null,
        waiting: null,
        finishedLaps: null,
        place: isRace ? slot + 1 : 0,
        classPlace: 0,
      };
    });
  }

  of(racer: Racer): Times {
    const times = this.#times[racer.carIdx];
    if (!times) throw new Error(`car ${racer.carIdx} is not timed`);
    return times;
  }

  laps(racer: Racer): number {
    return this.of(racer).finishedLaps ?? Math.max(0, Math.floor(racer.dist));
  }

  /** Changes only when a car crosses a sector line, or in timed sessions when a lap time is posted. */
  get order(): readonly Racer[] {
    if (this.#isOrderOld) this.#sort();
    return this.#order;
  }

  /** Behind the first car, at the last sector line that this one crossed. */
  gapSec(racer: Racer): number | null {
    const { passed, passedAt } = this.of(racer);
    const first = this.#firstAt[passed];
    return this.#isRace && first !== undefined ? passedAt - first : null;
  }

  /** Notes the way driven until `time`; true when the start line was crossed. */
  note(racer: Racer, from: number, time: number, sec: number): boolean {
    const times = this.of(racer);
    const { dist } = racer;
    const passed = this.#sectorLines(dist);
    if (passed <= times.passed || times.finishedLaps !== null) return false;
    const count = this.#sectorStarts.length;
    const line = Math.floor(passed / count) + (this.#sectorStarts[passed % count] ?? 0);
    const crossedAt = dist > from ? time - ((dist - line) / (dist - from)) * sec : time;
    times.passed = passed;
    times.passedAt = crossedAt;
    this.#firstAt[passed] = Math.min(this.#firstAt[passed] ?? Infinity, crossedAt);
    if (this.#isRace) this.#isOrderOld = true;
    if (passed % count !== 0) return false;

    const lap = Math.floor(dist);
    if (times.lapStartedAt !== null) {
      times.waiting = { sec: crossedAt - times.lapStartedAt, lap, at: crossedAt + POSTED_AFTER_SEC };
    }
    // In a timed session a lap that begins in the pits is not timed.
    times.lapStartedAt = this.#isRace || racer.where === 'track' ? crossedAt : null;
    this.revision++;
    return true;
  }

  /** Publishes the lap times that are due. */
  post(racer: Racer, time: number): void {
    const times = this.of(racer);
    const { waiting } = times;
    if (!waiting || time < waiting.at) return;
    times.waiting = null;
    times.lastSec = waiting.sec;
    times.isLastDeleted = this.#deletesLap?.(racer.carIdx, waiting.lap) ?? false;
    this.revision++;
    if (times.isLastDeleted || waiting.sec >= (times.bestSec ?? Infinity)) return;
    times.bestSec = waiting.sec;
    times.bestLap = waiting.lap;
    if (!this.#isRace) this.#isOrderOld = true;
  }

  finish(racer: Racer): void {
    this.of(racer).finishedLaps = this.laps(racer);
    this.#isOrderOld = true;
    this.revision++;
  }

  /** Something else than a crossing changed the result table. */
  touch(): void {
    this.revision++;
  }

  #sectorLines(dist: number): number {
    if (dist < 0) return -1;
    const lap = Math.floor(dist);
    let sector = 0;
    while (dist - lap >= (this.#sectorStarts[sector + 1] ?? Infinity)) sector += 1;
    return lap * this.#sectorStarts.length + sector;
  }

  #sort(): void {
    this.#isOrderOld = false;
    // Who took the flag is before all that completed as many laps and no more.
    const way = ({ passed, finishedLaps }: Times) =>
      finishedLaps === null ? passed : (finishedLaps + 1) * this.#sectorStarts.length - 0.5;
    const byRoad = (a: Racer, b: Racer) => {
      const timesA = this.of(a);
      const timesB = this.of(b);
      return way(timesB) - way(timesA) || timesA.passedAt - timesB.passedAt;
    };
    const byBest = (a: Racer, b: Racer) =>
      (this.of(a).bestSec ?? 1e9) - (this.of(b).bestSec ?? 1e9) || a.carIdx - b.carIdx;
    const compare = this.#isRace ? byRoad : byBest;
    this.#order.sort(compare);

    const placeInClass = classCounter();
    this.#order.forEach((racer, i) => {
      const times = this.of(racer);
      const isPlaced = this.#isRace || times.bestSec !== null;
      const classPlace = placeInClass(racer.classIdx);
      times.place = isPlaced ? i + 1 : 0;
      times.classPlace = isPlaced ? classPlace : 0;
    });
  }
}
