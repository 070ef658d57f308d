// The last minutes of the race as they were driven, for instant replays.
import type { TrackLoc } from '#common/domain/enums.ts';
import type { RawCar, RawFrame } from '../types.ts';

export const FRAMES_PER_SEC = 60;
/** Frames of the tape between two records: five records a second. */
const RECORD_EVERY = 12;
const KEPT_SEC = 15 * 60;
const CAPACITY = (KEPT_SEC * FRAMES_PER_SEC) / RECORD_EVERY;

const whereabouts: readonly TrackLoc[] = [
  'not-in-world',
  'off-track',
  'in-pit-stall',
  'approaching-pits',
  'on-track',
];
const ON_PIT_ROAD = 8;

interface Moment {
  sessionNum: number;
  time: number;
}

export class ReplayTape {
  /** Frame of the newest record, −1 before the first. */
  lastFrame = -1;
  readonly #carCount: number;
  readonly #moments: Moment[] = [];
  readonly #laps: Float32Array;
  readonly #speedKph: Float32Array;
  readonly #rpm: Uint16Array;
  readonly #gear: Int8Array;
  readonly #place: Uint8Array;
  readonly #where: Uint8Array;

  constructor(carCount: number) {
    const size = CAPACITY * carCount;
    this.#carCount = carCount;
    this.#laps = new Float32Array(size);
    this.#speedKph = new Float32Array(size);
    this.#rpm = new Uint16Array(size);
    this.#gear = new Int8Array(size);
    this.#place = new Uint8Array(size);
    this.#where = new Uint8Array(size);
  }

  get firstFrame(): number {
    return Math.max(0, this.lastFrame - (CAPACITY - 1) * RECORD_EVERY);
  }

  /** Call it with every frame in turn; `frameNum` counts 60 a second. */
  record(frameNum: number, { state, cars }: RawFrame): void {
    if (frameNum % RECORD_EVERY !== 0) return;
    this.lastFrame = frameNum;
    const slot = this.#slot(frameNum);
    this.#moments[slot] = { sessionNum: state.sessionNum ?? 0, time: state.sessionTime ?? 0 };
    for (const car of cars) {
      const at = slot * this.#carCount + car.who.carIdx;
      this.#laps[at] = (car.laps ?? 0) + (car.pct ?? 0);
      this.#speedKph[at] = car.speedKph ?? 0;
      this.#rpm[at] = car.rpm ?? 0;
      this.#gear[at] = car.gear ?? 0;
      this.#place[at] = car.place;
      this.#where[at] = whereabouts.indexOf(car.loc) + (car.onPitRoad ? ON_PIT_ROAD : 0);
    }
  }

  /** The car as it was then; the rest of its row is of now. */
  carAt(frameNum: number, car: RawCar): RawCar {
    const { carIdx } = car.who;
    const from = this.#slot(frameNum) * this.#carCount + carIdx;
    const next = Math.min(this.lastFrame, frameNum + RECORD_EVERY);
    const to = this.#slot(next) * this.#carCount + carIdx;
    const part = (frameNum % RECORD_EVERY) / RECORD_EVERY;
    const start = this.#laps[from] ?? 0;
    const way = (this.#laps[to] ?? 0) - start;
    // A car that was towed or sent to the next session jumps.
    const laps = start + (way > 0 && way < 0.05 ? way * part : 0);
    const where = this.#where[from] ?? 0;
    const loc = whereabouts[where % ON_PIT_ROAD] ?? 'not-in-world';
    return {
      ...car,
      pct: laps - Math.floor(laps),
      laps: Math.floor(laps),
      loc,
      onPitRoad: where >= ON_PIT_ROAD,
      place: this.#place[from] ?? 0,
      classPlace: 0,
      gapSec: null,
      speedKph: loc === 'not-in-world' ? null : (this.#speedKph[from] ?? 0),
      gear: this.#gear[from] ?? 0,
      rpm: this.#rpm[from] ?? 0,
    };
  }

  /** The first kept frame of that session time or later; null when the tape doesn't reach it. */
  frameOf(sessionNum: number, time: number): number | null {
    for (let frame = this.#firstRecord(); frame <= this.lastFrame; frame += RECORD_EVERY) {
      const moment = this.#moments[this.#slot(frame)];
      if (moment?.sessionNum === sessionNum && moment.time >= time) return frame;
    }
    return null;
  }

  /** Where the car began the lap before or after that frame. */
  lapStart(from: number, carIdx: number, direction: 1 | -1): number | null {
    const lapAt = (frame: number) => Math.floor(this.#laps[this.#slot(frame) * this.#carCount + carIdx] ?? 0);
    const start = from - (from % RECORD_EVERY);
    const first = this.#firstRecord();
    for (let frame = start + direction * RECORD_EVERY; frame > first && frame <= this.lastFrame; ) {
      if (lapAt(frame) !== lapAt(frame - RECORD_EVERY)) return frame;
      frame += direction * RECORD_EVERY;
    }
    return null;
  }

  #firstRecord(): number {
    return Math.ceil(this.firstFrame / RECORD_EVERY) * RECORD_EVERY;
  }

  #slot(frameNum: number): number {
    return Math.floor(frameNum / RECORD_EVERY) % CAPACITY;
  }
}
