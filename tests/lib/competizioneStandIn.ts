// A made-up Competizione: a simulated weekend told in its protocol, to whoever registers.
import { createSocket, type RemoteInfo } from 'node:dgram';
import { once } from 'node:events';
import { mockDriver, mockSecondDriver } from '../../src/service/sim/mock/drivers.ts';
import { type MockEvent, road } from '../../src/service/sim/mock/events.ts';
import type { Racer } from '../../src/service/sim/mock/racer.ts';
import { phaseAt } from '../../src/service/sim/mock/track.ts';
import { MockWeekend } from '../../src/service/sim/mock/weekend.ts';
import { f32, i32, PacketReader, u8, u16 } from '../../src/service/sim/packets.ts';

/**
 * The first class of the road event is skipped. If either of the other two were missing, `sprint`
 * would have no classes at all.
 */
const [, gt3, gt4] = road.classes;
/** Two classes, shared cars, and nothing that the simulator couldn't tell. */
export const sprint: MockEvent = {
  ...road,
  classes: gt3 && gt4 ? [gt3, gt4] : [],
  // Cars 2, 5, 8 and so on drive in the second class, the others in the first.
  classOf: (carIdx) => (carIdx % 3 === 2 ? 1 : 0),
  sessions: [
    { name: 'PRACTICE', kind: 'practice', sec: 30, laps: null },
    { name: 'QUALIFY', kind: 'qualifying', sec: 240, laps: null },
    { name: 'RACE', kind: 'race', sec: 420, laps: null, script: { driverSwaps: 120 } },
  ],
};

export interface StandInOptions {
  cars?: number;
  password?: string;
  commandPassword?: string;
  /** Told by name; the others are made up. */
  names?: Readonly<Record<number, string>>;
}

/**
 * The largest signed 32-bit number, which lapOf() writes for a lap without a time.
 */
const NO_TIME = 2147483647;
/**
 * Car model by class index, in the order of `sprint.classes`.
 */
const models = [12, 50] as const;
const sessionTypes = { practice: 0, qualifying: 4, race: 10, unknown: 0 } as const;
/**
 * Told to clients by #track(). The camera shown at the start is one of these.
 */
export const cameraSets = [
  { name: 'set1', cameras: ['CameraPit', 'CameraTV01'] },
  { name: 'Helicam', cameras: ['Helicam'] },
  { name: 'Onboard', cameras: ['Onboard0', 'Onboard1'] },
];

/**
 * Keeps the weekend together with what clients have ordered: focus, camera, page and replay.
 * Orders come in through answer() and show up in the session message of the next step(). Who
 * listens, and at which address, is serveCompetizione()'s business.
 */
export class CompetizioneStandIn {
  readonly weekend: MockWeekend;
  readonly #options: Required<StandInOptions>;
  /**
   * Connections that gave both passwords right. Orders from others are dropped without a reply.
   */
  readonly #commanders = new Set<number>();
  /**
   * The last number handed out. The first connection gets 1, and a refused one uses up none.
   */
  #connections = 0;
  /** What it was told to show. */
  focus = 0;
  camera: readonly string[] = ['set1', 'CameraTV01'];
  hudPage = 'Broadcasting';
  /**
   * `untilMs` is on the session clock of #clockMs(), not a length. Null means the live picture.
   */
  replay: { fromMs: number; untilMs: number } | null = null;
  #greenAt = 0;

  constructor({ cars = 24, password = 'asd', commandPassword = '', names = {} }: StandInOptions = {}) {
    this.#options = { cars, password, commandPassword, names };
    this.weekend = new MockWeekend({
      ...{ event: sprint, carCount: cars, seed: 1, subSessionId: 7 },
      paintUrl: () => null,
    });
    this.focus = this.numberOf(0);
  }

  /** Its own numbers have holes. */
  numberOf(carIdx: number): number {
    // Cars 0, 1 and 2 become 1, 3 and 5, so a number can't be used as an index into the list of
    // cars.
    return 2 * carIdx + 1;
  }

  /** A tenth of a second later: the session, then every car. */
  step(): Buffer[] {
    const { weekend } = this;
    weekend.step();
    // Places are settled only for those who ask for the order.
    void weekend.run.times.order;
    // Moves along with the time until the race turns green, which holds the session clock at 0
    // until then.
    if (weekend.run.status().racePhase === 'pre') this.#greenAt = weekend.time;
    else if (weekend.race === null) this.#greenAt = 0;
    // Cars that left get no more updates, though entries() doesn't filter them out.
    return [
      this.#session(),
      ...weekend.racers.filter(({ hasLeft }) => !hasLeft).map((racer) => this.#car(racer)),
    ];
  }

  /** Empty for what it doesn't answer. */
  answer(request: Buffer): Buffer[] {
    const packet = new PacketReader(request);
    // Length first, then that many bytes. It shares the reader with the code around it, so each
    // call takes the next text of the request.
    const text = () => packet.text(packet.u16());
    const type = packet.u8();
    if (type === 1) {
      // This byte and the text after it are read only to get to the password behind them.
      packet.u8();
      text();
      const isRight = text() === this.#options.password;
      packet.i32();
      const mayCommand = text() === this.#options.commandPassword;
      // Counted up before the next line, which files the new number among the commanders.
      if (isRight) this.#connections += 1;
      if (isRight && mayCommand) this.#commanders.add(this.#connections);
      const reason = isRight ? '' : 'Wrong password';
      // serveCompetizione() reads this reply too: the number from byte 1 and the success flag at
      // byte 5. Moving either field breaks the registering of listeners.
      return [
        Buffer.concat([
          u8(1),
          i32(isRight ? this.#connections : -1),
          flag(isRight),
          flag(mayCommand),
          textOf(reason),
        ]),
      ];
    }
    // Past registration, a request has its connection number right after the type.
    const connection = packet.i32();
    if (type === 10) return this.entries(connection);
    if (type === 11) return [this.#track(connection)];
    if (this.#commanders.has(connection)) this.#obey(type, packet, text);
    return [];
  }

  entries(connection: number): Buffer[] {
    // map() makes a new array, so sorting it leaves the weekend's own order alone.
    const cars = this.weekend.racers.map(({ carIdx }) => carIdx).sort((a, b) => a - b);
    const list = [
      u8(4),
      i32(connection),
      u16(cars.length),
      ...cars.map((carIdx) => u16(this.numberOf(carIdx))),
    ];
    // The list of numbers goes first, then one message for each car in the same order.
    return [Buffer.concat(list), ...cars.map((carIdx) => this.#entry(carIdx))];
  }

  /**
   * Reads the rest of the request from where answer() stopped. In type 50 a flag stands before
   * each part, and the part is there only when the flag is set, so car and camera can change
   * separately.
   */
  #obey(type: number, packet: PacketReader, text: () => string): void {
    if (type === 49) this.hudPage = text();
    if (type === 50) {
      if (packet.flag()) this.focus = packet.u16();
      if (packet.flag()) this.camera = [text(), text()];
    }
    // The second number is a duration. With the clock at 60000 and 10000 asked for, the replay
    // lasts until 70000, and at 66000 the session message says 4000 are left.
    if (type === 51) {
      const fromMs = packet.f32();
      this.replay = { fromMs, untilMs: this.#clockMs() + packet.f32() };
    }
  }

  #clockMs(): number {
    return Math.round((this.weekend.time - this.#greenAt) * 1000);
  }

  /**
   * The order of the checks counts. A race whose time is up but which has no checkered flag yet is
   * 6, with the flag 7; other sessions go to 6 with the flag. Before the start it is 2 for the
   * first 20 seconds, then 3.
   */
  #phase(): number {
    const { run, race, time } = this.weekend;
    const { racePhase, secRemaining } = run.status();
    if (racePhase === 'pre') return time < 20 ? 2 : 3;
    if (racePhase === 'checkered') return race ? 7 : 6;
    if (racePhase === 'cooldown') return 8;
    return race && secRemaining === 0 ? 6 : 5;
  }

  #session(): Buffer {
    const { weekend } = this;
    const { secRemaining, wetness } = weekend.run.status();
    const clock = this.#clockMs();
    // A replay ends only here, when the next session message is built. At exactly `untilMs` it is
    // still sent, with 0 left.
    if (this.replay && clock > this.replay.untilMs) this.replay = null;
    const { airTempC, trackTempC } = weekend.event.weather;
    return Buffer.concat([
      ...[u8(2), u16(0), u16(weekend.sessionNum), u8(sessionTypes[weekend.session.kind]), u8(this.#phase())],
      ...[f32(clock), f32((secRemaining ?? 0) * 1000), i32(this.focus)],
      ...[...this.camera, this.hudPage].map(textOf),
      ...(this.replay ? [u8(1), f32(this.replay.fromMs), f32(this.replay.untilMs - clock)] : [u8(0)]),
      ...[f32(50_000), u8(airTempC), u8(trackTempC), u8(2), u8(wetness * 10), u8(wetness * 10)],
      lapOf(null),
    ]);
  }

  #car(racer: Racer): Buffer {
    const { run, time, event } = this.weekend;
    const times = run.times.of(racer);
    const isOnPitRoad = racer.where === 'pitRoad' || racer.where === 'stall';
    const pct = racer.dist - Math.floor(racer.dist);
    // Sector borders as shares of the lap time. The closing 1 is kept as it is and doesn't go
    // through phaseAt().
    const marks = [...event.sectorStarts, 1].map((start) =>
      start === 1 ? 1 : phaseAt(event.circuit, start),
    );
    // Shares the lap time out among the sectors: borders at 0, 0.3, 0.7 and 1 turn 80 s into 24,
    // 32 and 24. Without a time there are no splits.
    const splits = (sec: number | null) =>
      sec === null ? [] : marks.slice(1).map((end, i) => (end - (marks[i] ?? 0)) * sec);
    // Speed goes out in km/h, so 50 m/s is sent as 180. Of the three laps at the end, the running
    // one carries no splits.
    return Buffer.concat([
      ...[
        u8(3),
        u16(this.numberOf(racer.carIdx)),
        u16(this.#driverOf(racer)),
        u8(this.#drivers(racer.carIdx).length),
      ],
      ...[u8(4), f32(0), f32(0), f32(0), u8(racer.where === 'gone' ? 0 : isOnPitRoad ? 2 : 1)],
      ...[u16(Math.round(racer.speedMps * 3.6)), u16(times.place), u16(0), u16(0), f32(pct)],
      ...[u16(run.times.laps(racer)), i32(0)],
      lapOf(times.bestSec, splits(times.bestSec)),
      lapOf(times.lastSec, splits(times.lastSec)),
      lapOf(times.lapStartedAt === null ? null : time - times.lapStartedAt),
    ]);
  }

  /**
   * With two classes, cars 0 and 1, 6 and 7, 12 and 13 have a second driver. That takes whole
   * pairs, whatever class they are in.
   */
  #drivers(carIdx: number): string[] {
    const first = this.#options.names[carIdx] ?? mockDriver(carIdx).name;
    const isShared = Math.floor(carIdx / sprint.classes.length) % 3 === 0;
    return isShared ? [first, mockSecondDriver(carIdx).name] : [first];
  }

  /**
   * Index into #drivers(). It compares with the made-up name and not with `names`, because the
   * weekend was never told about those.
   */
  #driverOf({ carIdx, who }: Racer): number {
    return who.driverName === mockDriver(carIdx).name ? 0 : 1;
  }

  /**
   * A name is cut at its first space: 'One Two Three' gives 'One', 'Two Three' and the short form
   * 'Two'. A single word leaves the other two empty.
   */
  #entry(carIdx: number): Buffer {
    const { carNumber, crew } = mockDriver(carIdx);
    const drivers = this.#drivers(carIdx);
    return Buffer.concat([
      ...[u8(6), u16(this.numberOf(carIdx)), u8(models[sprint.classOf(carIdx)] ?? 0), textOf(crew)],
      ...[i32(Number(carNumber)), u8(0), u8(0), u16(2), u8(drivers.length)],
      ...drivers.flatMap((name) => {
        const [first = '', ...last] = name.split(' ');
        return [textOf(first), textOf(last.join(' ')), textOf(last.join('').slice(0, 3)), u8(1), u16(2)];
      }),
    ]);
  }

  #track(connection: number): Buffer {
    const { trackName, circuit } = this.weekend.event;
    return Buffer.concat([
      ...[u8(5), i32(connection), textOf(trackName), i32(2), i32(circuit.lengthM), u8(cameraSets.length)],
      ...cameraSets.flatMap(({ name, cameras }) => [
        textOf(name),
        u8(cameras.length),
        ...cameras.map(textOf),
      ]),
      ...[u8(2), textOf('Blank'), textOf('Broadcasting')],
    ]);
  }
}

export interface Served {
  port: number;
  /** Sends what was made, to everybody who is registered. */
  send(messages: readonly Buffer[]): void;
  /** Who listens now. */
  listeners(): number;
  /** While it loads the simulator answers nothing, and then every request that waited. */
  load(isLoading: boolean): void;
  close(): void;
}

/** Port 0 takes a free one. */
export async function serveCompetizione(standIn: CompetizioneStandIn, port = 0): Promise<Served> {
  const socket = createSocket('udp4');
  // Keyed by connection number, not by address: who registers twice is in here twice and gets
  // every message twice.
  const listeners = new Map<number, RemoteInfo>();
  // Requests held back while loading; null when they are answered at once.
  let waiting: [Buffer, RemoteInfo][] | null = null;
  const take = (request: Buffer, from: RemoteInfo) => {
    if (waiting) {
      waiting.push([request, from]);
      return;
    }
    const answers = standIn.answer(request);
    const [answer] = answers;
    // Only an accepted registration makes a listener, and the reply itself tells which number it
    // got.
    if (request[0] === 1 && answer?.[5] === 1) listeners.set(answer.readInt32LE(1), from);
    if (request[0] === 9) listeners.delete(request.readInt32LE(1));
    for (const message of answers) socket.send(message, from.port, from.address);
  };
  socket.on('message', take);
  socket.bind(port, '127.0.0.1');
  await once(socket, 'listening');
  return {
    port: socket.address().port,
    send(messages) {
      // Messages made while loading are dropped. Only requests wait.
      if (waiting) return;
      for (const { port, address } of listeners.values()) {
        for (const message of messages) socket.send(message, port, address);
      }
    },
    listeners: () => listeners.size,
    load(isLoading) {
      const late = waiting ?? [];
      // Has to change before the loop, since take() looks at it. If loading goes on, the old
      // requests simply land in the new queue and none is lost.
      waiting = isLoading ? [] : null;
      for (const [request, from] of late) take(request, from);
    },
    close: () => socket.close(),
  };
}

const flag = (value: boolean) => u8(value ? 1 : 0);

/**
 * The length is in UTF-8 bytes and takes two bytes itself, so 'ü' counts as 2.
 */
function textOf(value: string): Buffer {
  const bytes = Buffer.from(value);
  return Buffer.concat([u16(bytes.length), bytes]);
}

/**
 * The layout stays the same without a time. Each split is rounded by itself, so their sum can
 * differ slightly from the lap.
 */
function lapOf(sec: number | null, splits: readonly number[] = []): Buffer {
  const ms = (time: number | null) => i32(time === null ? NO_TIME : Math.round(time * 1000));
  return Buffer.concat([
    ms(sec),
    u16(0),
    u16(0),
    u8(splits.length),
    ...splits.map(ms),
    u8(0),
    u8(1),
    u8(0),
    u8(0),
  ]);
}
