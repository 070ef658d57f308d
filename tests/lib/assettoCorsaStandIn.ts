// A made-up server of Assetto Corsa: a simulated weekend told to its plugin.
import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { mockDriver } from '../../src/service/sim/mock/drivers.ts';
import { type MockEvent, road } from '../../src/service/sim/mock/events.ts';
import type { Racer } from '../../src/service/sim/mock/racer.ts';
import { MockWeekend } from '../../src/service/sim/mock/weekend.ts';
import { f32, i32, PacketReader, u8, u16, u32 } from '../../src/service/sim/packets.ts';

/** One class, a race of some laps, and nobody stops. */
export const cup: MockEvent = {
  ...road,
  classes: [{ id: 1, name: '', color: '#ffffff', lapSec: 82, carId: 1, carPath: 'cup' }],
  classOf: () => 0,
  teamRacing: false,
  sessions: [
    { name: 'QUALIFY', kind: 'qualifying', sec: 200, laps: null },
    { name: 'RACE', kind: 'race', sec: null, laps: 4, script: {} },
  ],
};

/**
 * Session kinds as the byte that #session() writes after the session's name.
 */
const types = { practice: 1, qualifying: 2, race: 3, unknown: 0 } as const;
/**
 * Sent in a leaderboard row when a car has no time yet, or when the time works out as zero or
 * less.
 */
const NO_TIME = 999_999_999;

/**
 * Holds the weekend and turns it into packets in two ways: step() for what it tells unasked,
 * answer() for replies. It opens no socket, so a test can call both directly; serveAssettoCorsa()
 * puts it on the network.
 */
export class AssettoCorsaStandIn {
  readonly weekend: MockWeekend;
  /** 0 until it was asked for positions. */
  intervalMs = 0;
  readonly chat: string[] = [];
  /** Names of who sits in a slot now; the others are made up. */
  readonly names = new Map<number, string>();
  /**
   * Where each racer's current lap began, in session seconds, as seen at the last step. The gap
   * between two starts is the lap time.
   */
  readonly #lapBegan = new Map<Racer, number>();
  /**
   * Session second of the green. Race times and the session clock are counted from here.
   */
  #greenAt = 0;

  constructor(cars = 16) {
    this.weekend = new MockWeekend({
      ...{ event: cup, carCount: cars, seed: 1, subSessionId: 7 },
      paintUrl: () => null,
    });
  }

  /** A tenth of a second later: sessions, laps, and the positions when somebody asked for them. */
  step(): Buffer[] {
    const { weekend } = this;
    // Taken before the weekend moves on, since a new session shows only as a changed number.
    const before = weekend.sessionNum;
    weekend.step();
    // Read for its effect alone: places are settled only when somebody asks for the order.
    void weekend.run.times.order;
    // Follows the clock all through the 'pre' phase and so stops at the last moment before the
    // green. Other sessions count from 0.
    if (weekend.run.status().racePhase === 'pre') this.#greenAt = weekend.time;
    else if (!weekend.race) this.#greenAt = 0;
    // The order matters to a listener: a new session is announced before laps that belong to it,
    // and positions come last.
    return [
      ...(weekend.sessionNum === before ? [] : [u8(55), this.#session(50)]),
      ...weekend.racers.flatMap((racer) => this.#lap(racer)),
      ...(this.intervalMs > 0 ? weekend.racers.map((racer) => this.#car(racer)) : []),
    ];
  }

  /** Empty for what it doesn't answer. */
  answer(request: Buffer): Buffer[] {
    // The reader moves on with each read, so fields must be taken in the order they were sent.
    const packet = new PacketReader(request);
    const type = packet.u8();
    if (type === 200) this.intervalMs = packet.u16();
    if (type === 203 || type === 209) {
      // The count is one byte and each letter four, so the inner packet.u8() has to run before the
      // letters are read.
      this.chat.push(packet.list(packet.u8(), () => String.fromCodePoint(packet.u32())).join(''));
    }
    if (type === 204) return [this.#session(59)];
    if (type !== 201) return [];
    const slot = packet.u8();
    // An unknown slot still gets a reply, a 60 with a text, where requests of an unknown type get
    // none.
    if (!this.weekend.racers.some(({ carIdx }) => carIdx === slot))
      return [Buffer.concat([u8(60), wide('No car')])];
    const name = this.#nameOf(slot);
    const words = ['cup', 'skin', name, '', guidOf(name)].map(wide);
    return [Buffer.concat([u8(54), u8(slot), u8(1), ...words])];
  }

  /** Somebody else takes the place of a driver. */
  replace(slot: number, name: string): Buffer[] {
    // Must be read before the map changes, or the message about who leaves would carry the new
    // name.
    const before = this.#nameOf(slot);
    this.names.set(slot, name);
    const tell = (type: number, who: string) =>
      Buffer.concat([u8(type), wide(who), wide(guidOf(who)), u8(slot), short('cup'), short('skin')]);
    // The one who leaves comes first, so the slot is free when the new one is told.
    return [tell(52, before), tell(51, name)];
  }

  #nameOf(slot: number): string {
    return this.names.get(slot) ?? mockDriver(slot).name;
  }

  /**
   * The same body serves as news (50) and as an answer (59). Five seconds into a race's 'pre'
   * phase the clock is 5 - 20 = -15 s, sent as -15000; 30 s after the green it is 30000.
   */
  #session(type: number): Buffer {
    const { session, sessionNum, time, event } = this.weekend;
    const isRace = session.kind === 'race';
    // Before the green its clock counts down.
    const sec = isRace && this.#greenAt === time ? time - 20 : time - this.#greenAt;
    return Buffer.concat([
      ...[u8(type), u8(4), u8(sessionNum), u8(sessionNum), u8(2), wide('Ünser Server')],
      ...[short('ks_veldmoor'), short('short_course'), short(session.name), u8(types[session.kind])],
      ...[u16((session.sec ?? 0) / 60), u16(session.laps ?? 0), u16(60)],
      ...[u8(event.weather.airTempC), u8(event.weather.trackTempC)],
      // Servers differ in how they write the weather.
      isRace ? wide('3_clear') : short('3_clear'),
      i32(Math.round(sec * 1000)),
    ]);
  }

  /**
   * The track is a circle as long as the real lap. `dist` counts laps, so 2.25 puts the car a
   * quarter of the way round, and 0.25 goes out as the last field.
   */
  #car(racer: Racer): Buffer {
    const angle = racer.dist * 2 * Math.PI;
    const radius = this.weekend.event.circuit.lengthM / 2 / Math.PI;
    return Buffer.concat([
      ...[u8(53), u8(racer.carIdx), f32(radius * Math.cos(angle)), f32(0), f32(radius * Math.sin(angle))],
      ...[f32(racer.speedMps), f32(0), f32(0), u8(4), u16(6000), f32(racer.dist - Math.floor(racer.dist))],
    ]);
  }

  /**
   * A lap is complete when the start of the current one changes. Starts at 20 s and then 102.5 s
   * give a lap of 82500 ms. The first start seen only gets stored.
   */
  #lap(racer: Racer): Buffer[] {
    const { times } = this.weekend.run;
    const beganAt = times.of(racer).lapStartedAt;
    const before = this.#lapBegan.get(racer);
    // Forgetting the start here keeps a later one from being measured against it, which would
    // report the pause as a lap.
    if (beganAt === null) this.#lapBegan.delete(racer);
    else this.#lapBegan.set(racer, beganAt);
    if (beganAt === null || before === undefined || beganAt === before) return [];
    const isRace = this.weekend.race !== null;
    // In a race a row holds the time from the green to the car's last crossing of the line,
    // elsewhere its best lap.
    const rows = times.order.map((other) => {
      const { bestSec, finishedLaps } = times.of(other);
      const raceSec = (this.#lapBegan.get(other) ?? 0) - this.#greenAt;
      const sec = isRace ? raceSec : bestSec;
      const ms = sec === null || sec <= 0 ? NO_TIME : Math.round(sec * 1000);
      return [u8(other.carIdx), u32(ms), u16(times.laps(other)), u8(finishedLaps === null ? 0 : 1)];
    });
    const lapMs = Math.round((beganAt - before) * 1000);
    return [
      Buffer.concat([u8(73), u8(racer.carIdx), u32(lapMs), u8(0), u8(rows.length), ...rows.flat(), f32(1)]),
    ];
  }
}

/** It sends to `port` and listens at the next one. */
export async function serveAssettoCorsa(standIn: AssettoCorsaStandIn, port: number) {
  const socket = createSocket('udp4');
  const send = (messages: readonly Buffer[]) => {
    for (const message of messages) socket.send(message, port, '127.0.0.1');
  };
  // Listens before the socket is bound, so no early request is missed.
  socket.on('message', (request) => send(standIn.answer(request)));
  socket.bind(port + 1, '127.0.0.1');
  await once(socket, 'listening');
  return { send, close: () => void socket.close() };
}

/** More digits than a number holds. */
const guidOf = (name: string) => `76561198${[...name].map((letter) => letter.charCodeAt(0) % 10).join('')}`;

/**
 * The length counts UTF-8 bytes, not letters, and has to fit in one byte.
 */
function short(value: string): Buffer {
  const bytes = Buffer.from(value);
  return Buffer.concat([u8(bytes.length), bytes]);
}

/**
 * Here the length counts letters, four bytes each: 'Ünser Server' is 12 letters and takes 1 + 48
 * bytes.
 */
function wide(value: string): Buffer {
  const letters = [...value];
  return Buffer.concat([u8(letters.length), ...letters.map((letter) => u32(letter.codePointAt(0) ?? 0))]);
}
