// The memory of a made-up Assetto Corsa EVO, in which a simulated weekend is driven.
import type { SharedObjects } from '../../src/service/lib/sharedMemory.ts';
import type { Racer } from '../../src/service/sim/mock/racer.ts';
import { MockWeekend } from '../../src/service/sim/mock/weekend.ts';
import { cup } from './assettoCorsaStandIn.ts';

export interface EvoOptions {
  cars?: number;
  /** Some builds don't number the cars. */
  hasNumbers?: boolean;
  /** Where a page lies. */
  page?: (name: string, bytes: number) => Buffer;
}

const phaseNames = { practice: 'Practice', qualifying: 'Qualify', race: 'Race', unknown: '' } as const;

/**
 * Writes the weekend into three pages at fixed offsets and hands them out through shared(). A
 * reader sees a new state after each step(); before the first one the pages hold whatever `page`
 * returned.
 */
export class EvoStandIn {
  readonly weekend: MockWeekend;
  /**
   * step() takes the pages by position, so they must stay in the order physics, graphics, static.
   */
  readonly pages: ReadonlyMap<string, Buffer>;
  /**
   * When false, no page can be opened any more. Those already open can still be read.
   */
  isRunning = true;
  #counter = 0;

  constructor({ cars = 12, hasNumbers = true, page = (_, bytes) => Buffer.alloc(bytes) }: EvoOptions = {}) {
    this.weekend = new MockWeekend({
      ...{ event: cup, carCount: cars, seed: 1, subSessionId: 7 },
      paintUrl: () => null,
    });
    // The car ids start at 3940, just where the shorter graphics page ends. The longer one has
    // room for 960 / 16 = 60 of them.
    const sizes = { physics: 800, graphics: hasNumbers ? 4900 : 3940, static: 208 };
    const names = Object.entries(sizes).map(([name, bytes]) => [`Local\\acevo_pmf_${name}`, bytes] as const);
    this.pages = new Map(names.map(([name, bytes]) => [name, page(name, bytes)]));
  }

  shared(): SharedObjects {
    return {
      openMemory: (name) => {
        const page = this.isRunning ? this.pages.get(name) : undefined;
        if (!page) return null;
        // Reads give a copy, so a later step() doesn't change what was read before. A read past
        // the end gives null.
        return {
          read: (offset, length) =>
            offset + length > page.length ? null : Buffer.from(page.subarray(offset, offset + length)),
          close: () => {},
        };
      },
      openEvent: () => null,
    };
  }

  /** A tenth of a second later. */
  step(): void {
    const { weekend } = this;
    weekend.step();
    void weekend.run.times.order;
    this.#counter += 1;
    const [physics, graphics, fixed] = [...this.pages.values()];
    if (!physics || !graphics || !fixed) return;
    // Sorted by car index, so each car keeps its slot when places change, and the player is the
    // car with the lowest index. The copy leaves the weekend's own order alone.
    const racers = weekend.racers.toSorted((a, b) => a.carIdx - b.carIdx);
    const [player] = racers;
    if (!player) return;
    this.#writeSession(graphics, fixed);
    this.#writePlayer(player, physics, graphics);
    // Three arrays belong together by slot: 12 bytes of position for each car, with x first and z
    // eight bytes on, and 16 bytes for its id. The third car has x at 3148, z at 3156 and its id
    // at 3972.
    graphics.writeUInt8(racers.length, 3852);
    racers.forEach((racer, i) => {
      const [x, z] = this.#placeOf(racer);
      graphics.writeFloatLE(x, 3124 + 12 * i);
      graphics.writeFloatLE(z, 3132 + 12 * i);
      if (graphics.length > 3940) graphics.writeBigUInt64LE(idOf(racer), 3940 + 16 * i);
    });
  }

  #writeSession(graphics: Buffer, fixed: Buffer): void {
    const { session, sessionNum, run, event } = this.weekend;
    const { racePhase, secRemaining } = run.status();
    graphics.writeInt32LE(this.#counter, 0);
    graphics.writeInt32LE(2, 4);
    write(graphics, 2476, phaseNames[session.kind]);
    graphics.writeInt32LE(Math.round((secRemaining ?? 0) * 1000), 2524);
    graphics.writeInt32LE(session.laps ?? 0, 2544);
    // This and the next two fields mark the phase. The zeros have to be written too, or a mark
    // would outlive its phase.
    graphics.writeInt32LE(racePhase === 'pre' ? 3 : 0, 2552);
    graphics.writeInt32LE(racePhase === 'cooldown' ? 1 : 0, 2564);
    graphics.writeInt32LE(racePhase === 'checkered' ? 8 : 0, 2408);
    write(fixed, 0, '0.6.1');
    // Alone offline it stays 0, also in a race.
    fixed.writeInt32LE(0, 32);
    fixed.writeUInt8(sessionNum, 70);
    fixed.writeUInt8(session.laps === null ? 1 : 0, 85);
    write(fixed, 136, 'Veldmoor');
    fixed.writeFloatLE(event.circuit.lengthM, 204);
  }

  #writePlayer(racer: Racer, physics: Buffer, graphics: Buffer): void {
    const { run, session } = this.weekend;
    const times = run.times.of(racer);
    physics.writeInt32LE(this.#counter, 0);
    physics.writeInt32LE(5, 16);
    physics.writeFloatLE(racer.speedMps * 3.6, 28);
    // The same id as in the car's slot, which is how a reader finds the player among the cars.
    graphics.writeBigUInt64LE(idOf(racer), 8);
    graphics.writeBigUInt64LE(idOf(racer), 24);
    graphics.writeFloatLE(racer.dist - Math.floor(racer.dist), 1244);
    graphics.writeInt32LE(run.times.laps(racer), 2384);
    graphics.writeUInt32LE(times.place, 2388);
    graphics.writeInt32LE(Math.round((times.lastSec ?? 0) * 1000), 2396);
    graphics.writeInt32LE(Math.round((times.bestSec ?? 0) * 1000), 2400);
    // Set on the last lap: in a race of 4 laps, once 3 are done. Without a lap limit it stays 0.
    graphics.writeUInt8(run.times.laps(racer) + 1 === session.laps ? 1 : 0, 2421);
    write(graphics, 3020, 'Jörg');
    write(graphics, 3053, 'Größer');
    write(graphics, 3086, 'cup');
    graphics.writeUInt8(racer.where === 'pitRoad' || racer.where === 'stall' ? 1 : 0, 3120);
    graphics.writeUInt8(1, 3121);
  }

  /**
   * Finds the point on the outline by share of the lap. With 101 points there are 100 slices, so a
   * `dist` of 3.255 gives 25.5, halfway between points 25 and 26.
   */
  #placeOf({ dist }: Racer): [x: number, z: number] {
    const { outline } = this.weekend.event.circuit;
    const slices = outline.length - 1;
    const place = (dist - Math.floor(dist)) * slices;
    const [from, to] = [outline[Math.floor(place)], outline[(Math.floor(place) + 1) % outline.length]];
    const share = place - Math.floor(place);
    const between = (axis: 0 | 1) => (from?.[axis] ?? 0) + share * ((to?.[axis] ?? 0) - (from?.[axis] ?? 0));
    return [between(0), between(1)];
  }
}

/**
 * Puts the index plus one into both 32-bit halves: car 2 has 3 in each. No car gets 0, which an
 * empty slot would hold.
 */
const idOf = ({ carIdx }: Racer) => BigInt(carIdx + 1) * 0x1_0000_0001n;

/**
 * Clears 15 bytes first, since 'Race' written over 'Qualify' would otherwise read 'Raceify'.
 * Latin-1 keeps 'ö' and 'ß' at one byte each.
 */
function write(page: Buffer, at: number, text: string): void {
  page.fill(0, at, at + 15);
  page.write(text, at, 'latin1');
}
