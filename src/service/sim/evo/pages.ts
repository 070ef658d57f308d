// The memory that Assetto Corsa EVO shares: three pages with fixed places for everything.
import type { SharedMemory, SharedObjects } from '../../lib/sharedMemory.ts';

/**
 * The sizes are tried in turn until one can be read, so the larger has to come first.
 */
const PHYSICS = { name: 'Local\\acevo_pmf_physics', bytes: [800] } as const;
/** Some builds end before the numbers of the cars. */
const GRAPHICS = { name: 'Local\\acevo_pmf_graphics', bytes: [4900, 3940] } as const;
const STATIC = { name: 'Local\\acevo_pmf_static', bytes: [208] } as const;
type Page = typeof PHYSICS | typeof GRAPHICS | typeof STATIC;

/**
 * 60 ids of 16 bytes from 3940 on end at 4900, the larger size of the graphics page. These numbers
 * have to change together.
 */
const MOST_CARS = 60;
const CAR_NUMBERS_AT = 3940;
const MAX_TRIES = 3;
/**
 * What idAt makes of sixteen zero bytes, which is an entry without a car.
 */
const NO_CAR = '0';

export interface Reading {
  /** Rises with each picture of the simulator. */
  picture: number;
  version: string;
  /** 0 off, 1 replay, 2 live, 3 pause. */
  status: number;
  event: number;
  session: number;
  sessionType: number;
  phaseName: string;
  isTimed: boolean;
  isOver: boolean;
  startLights: number;
  flag: number;
  isLastLap: boolean;
  remainingSec: number;
  lapsTotal: number;
  track: string;
  layout: string;
  trackLengthM: number;
  airC: number;
  roadC: number;
  /**
   * Written by idAt like the ids in `cars`, so that they can be compared as strings.
   */
  focused: string;
  player: string;
  /** The one car that is told in full. */
  shown: ShownCar;
  /** The whole field; empty in builds that don't number it. */
  cars: { id: string; at: Point }[];
}

export interface ShownCar {
  firstName: string;
  lastName: string;
  model: string;
  speedKph: number;
  gear: number;
  rpm: number;
  throttle: number;
  brake: number;
  pct: number;
  laps: number;
  place: number;
  /**
   * In seconds; null before the first completed lap or while the page holds no usable time.
   */
  lastSec: number | null;
  bestSec: number | null;
  location: number;
  isInBox: boolean;
  isOnPitRoad: boolean;
  isLapValid: boolean;
  flag: number;
  tyre: string;
  p2pCount: number;
  isP2pOn: boolean;
}

/** In metres, as seen from above. */
export type Point = readonly [x: number, z: number];

/**
 * Keeps the three pages open between reads and turns their bytes into one Reading. The offsets
 * below are places within these pages, so a changed layout would give wrong values rather than an
 * error.
 */
export class EvoPages {
  readonly #objects: SharedObjects;
  readonly #open = new Map<Page, SharedMemory>();

  constructor(objects: SharedObjects) {
    this.#objects = objects;
  }

  /** Null while the simulator doesn't run. */
  read(): Reading | null {
    const [physics, graphics, fixed] = [this.#copy(PHYSICS), this.#copy(GRAPHICS), this.#copy(STATIC)];
    // One page that is missing, or that kept changing during all tries, discards the whole
    // reading. All pages are closed then, and the next read opens them anew.
    if (!physics || !graphics || !fixed) {
      this.close();
      return null;
    }
    return { ...readSession(graphics, fixed), ...readWeather(physics), shown: readShown(physics, graphics) };
  }

  /** Held open, the memory of a simulator that has ended would stay as it is. */
  close(): void {
    for (const memory of this.#open.values()) memory.close();
    this.#open.clear();
  }

  /** The simulator can write while it is copied: its counter then moves on. */
  #copy(page: Page): Buffer | null {
    const memory = this.#open.get(page) ?? this.#objects.openMemory(page.name);
    if (!memory) return null;
    this.#open.set(page, memory);
    let copy: Buffer | null = null;
    for (let tries = 0; tries < MAX_TRIES; tries++) {
      // Once a size has given a copy, `??=` skips the smaller ones.
      for (const bytes of page.bytes) copy ??= memory.read(0, bytes);
      // The static page begins with the version text and has no counter, so its first copy is
      // taken as it is. For the others the first four bytes are read again after the copy: if they
      // differ, the copy may mix two pictures.
      const isWhole = page === STATIC || copy?.readInt32LE(0) === memory.read(0, 4)?.readInt32LE(0);
      if (isWhole) return copy;
      // Without this `??=` would keep the torn copy, and the next try would read nothing new.
      copy = null;
    }
    return null;
  }
}

function readSession(graphics: Buffer, fixed: Buffer): Omit<Reading, 'airC' | 'roadC' | 'shown'> {
  const layout = textAt(fixed, 169);
  return {
    picture: graphics.readInt32LE(0),
    version: textAt(fixed, 0, 15),
    status: graphics.readInt32LE(4),
    event: fixed.readUInt8(69),
    session: fixed.readUInt8(70),
    sessionType: fixed.readInt32LE(32),
    phaseName: textAt(graphics, 2476),
    isTimed: fixed.readUInt8(85) !== 0,
    isOver: graphics.readInt32LE(2564) !== 0,
    startLights: graphics.readInt32LE(2552),
    flag: graphics.readInt32LE(2408),
    isLastLap: graphics.readUInt8(2421) !== 0,
    remainingSec: Math.max(0, graphics.readInt32LE(2524) / 1000),
    lapsTotal: graphics.readInt32LE(2544),
    track: textAt(fixed, 136),
    layout,
    trackLengthM: fixed.readFloatLE(204),
    focused: idAt(graphics, 8),
    player: idAt(graphics, 24),
    cars: readCars(graphics),
  };
}

function readCars(graphics: Buffer): Reading['cars'] {
  // A page of 3940 bytes ends just where the ids would begin.
  if (graphics.length <= CAR_NUMBERS_AT) return [];
  // The count is a byte and could be as high as 255; beyond 60 cars the reads would run past the
  // end of the page and throw.
  const count = Math.min(MOST_CARS, graphics.readUInt8(3852));
  // Points are three floats, 12 bytes apart, of which the middle one is skipped. Empty entries are
  // filtered out last, as id and point belong together by their index.
  return Array.from({ length: count }, (_, i) => ({
    id: idAt(graphics, CAR_NUMBERS_AT + 16 * i),
    at: [graphics.readFloatLE(3124 + 12 * i), graphics.readFloatLE(3132 + 12 * i)] as const,
  })).filter(({ id }) => id !== NO_CAR);
}

function readWeather(physics: Buffer): Pick<Reading, 'airC' | 'roadC'> {
  return { airC: physics.readFloatLE(288), roadC: physics.readFloatLE(292) };
}

function readShown(physics: Buffer, graphics: Buffer): ShownCar {
  const seconds = (at: number) => {
    const ms = graphics.readInt32LE(at);
    // Zero, negative numbers and the largest 32-bit integer count as no time; 92345 becomes
    // 92.345.
    return ms > 0 && ms < 2 ** 31 - 1 ? ms / 1000 : null;
  };
  const laps = graphics.readInt32LE(2384);
  return {
    firstName: textAt(graphics, 3020),
    lastName: textAt(graphics, 3053),
    model: textAt(graphics, 3086),
    speedKph: physics.readFloatLE(28),
    gear: physics.readInt32LE(16) - 1,
    rpm: physics.readInt32LE(20),
    throttle: physics.readFloatLE(4),
    brake: physics.readFloatLE(8),
    pct: graphics.readFloatLE(1244),
    laps,
    place: graphics.readUInt32LE(2388),
    // Before the first lap it is one of the session before.
    lastSec: laps > 0 ? seconds(2396) : null,
    bestSec: seconds(2400),
    location: graphics.readInt32LE(1388),
    isInBox: graphics.readUInt8(3119) !== 0,
    isOnPitRoad: graphics.readUInt8(3120) !== 0,
    isLapValid: graphics.readUInt8(3121) !== 0,
    flag: graphics.readInt32LE(2404),
    tyre: textAt(graphics, 256),
    p2pCount: physics.readInt32LE(580),
    isP2pOn: physics.readInt32LE(584) !== 0,
  };
}

/** One byte a letter, ended by 0. */
function textAt(page: Buffer, at: number, length = 33): string {
  // Cut at the first 0 before trimming, since bytes after it can be left over from a longer text.
  // The usual 33 bytes are also the distance between neighbouring texts, such as track at 136 and
  // layout at 169.
  return (
    page
      .toString('latin1', at, at + length)
      .split('\0')[0]
      ?.trim() ?? ''
  );
}

function idAt(page: Buffer, at: number): string {
  // The 16 bytes are one little-endian number, the later eight being its upper half. It takes a
  // bigint, as a plain number is exact up to 2 ** 53 only. Leading zeros are lost: halves of 1 and
  // 5 give "10000000000000005".
  return ((page.readBigUInt64LE(at + 8) << 64n) | page.readBigUInt64LE(at)).toString(16);
}
