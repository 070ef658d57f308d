// What Competizione sends over its broadcasting protocol.
import { PacketReader } from '../packets.ts';

/**
 * Times are seconds already, turned from milliseconds by readTime, which also makes null of a time
 * that is missing.
 */
export interface Lap {
  /** Null while it has none. */
  sec: number | null;
  /** Length of each sector, in seconds. */
  splits: (number | null)[];
  isInvalid: boolean;
}

/**
 * The numbers are passed on as they come. What phase and sessionType mean is looked up in race.ts,
 * which drops an update whose type it does not know.
 */
export interface SessionUpdate {
  type: 'session';
  event: number;
  session: number;
  sessionType: number;
  phase: number;
  sessionMs: number;
  remainingMs: number;
  /** The simulator's own number of the car; below 0 none. */
  focusedCar: number;
  cameraSet: string;
  camera: string;
  hudPage: string;
  /** Where the replay is, on the session's clock; null while none plays. */
  replayMs: number | null;
  airC: number;
  trackC: number;
  /** Tenths. */
  clouds: number;
  rain: number;
  wetness: number;
}

export interface CarUpdate {
  type: 'car';
  car: number;
  driver: number;
  drivers: number;
  /**
   * One less than the byte that was sent, so a byte of 0 becomes -1 and 3 becomes 2.
   */
  gear: number;
  location: number;
  speedKph: number;
  place: number;
  pct: number;
  laps: number;
  best: Lap;
  last: Lap;
  current: Lap;
}

export interface Driver {
  firstName: string;
  lastName: string;
  nationality: number;
}

export interface Entry {
  type: 'entry';
  car: number;
  model: number;
  team: string;
  raceNumber: number;
  cup: number;
  drivers: Driver[];
}

export interface Track {
  type: 'track';
  connection: number;
  name: string;
  id: number;
  lengthM: number;
  cameraSets: { name: string; cameras: string[] }[];
  hudPages: string[];
}

export type Message =
  | { type: 'registered'; connection: number; isAccepted: boolean; mayCommand: boolean; reason: string }
  | { type: 'entries'; connection: number; cars: number[] }
  | { type: 'accident'; car: number }
  /** Says nothing that is shown. */
  | { type: 'other' }
  | SessionUpdate
  | CarUpdate
  | Entry
  | Track;

/**
 * The largest signed 32-bit number. It is a positive time like another unless readTime sorts it
 * out.
 */
const NO_TIME = 2147483647;
const ACCIDENT = 4;

/** By the first byte. */
const readers: Readonly<Record<number, (packet: PacketReader) => Message>> = {
  1: (packet) => ({
    type: 'registered',
    connection: packet.i32(),
    isAccepted: packet.flag(),
    mayCommand: packet.flag(),
    reason: readText(packet),
  }),
  2: readSession,
  3: readCar,
  // The count is read first, as an argument, and then u16 is handed over uncalled as the reader of
  // each car.
  4: (packet) => ({
    type: 'entries',
    connection: packet.i32(),
    cars: packet.list(packet.u16(), packet.u16),
  }),
  5: readTrack,
  6: readEntry,
  // The fields after the event are read whatever the event is, so that a cut message is noticed
  // for the other kinds as well.
  7(packet) {
    const event = packet.u8();
    readText(packet);
    packet.i32();
    const car = packet.i32();
    return event === ACCIDENT ? { type: 'accident', car } : { type: 'other' };
  },
};

/** Null for a message that is too short or of an unknown kind. */
export function readMessage(bytes: Buffer): Message | null {
  const packet = new PacketReader(bytes);
  const message = readers[packet.u8()]?.(packet);
  // Later versions may add fields at the end.
  return message && !packet.isCut ? message : null;
}

/**
 * The inner call runs first: it takes the length, two bytes, and leaves the reader at the text
 * itself.
 */
function readText(packet: PacketReader): string {
  return packet.text(packet.u16());
}

/**
 * The reader moves on with each call, and properties are evaluated from top to bottom. Their order
 * here is therefore the order of the bytes, and moving one shifts the fields behind it.
 */
function readSession(packet: PacketReader): SessionUpdate {
  const first = {
    event: packet.u16(),
    session: packet.u16(),
    sessionType: packet.u8(),
    phase: packet.u8(),
    sessionMs: packet.f32(),
    remainingMs: packet.f32(),
    focusedCar: packet.i32(),
    cameraSet: readText(packet),
    camera: readText(packet),
    hudPage: readText(packet),
  };
  // The two numbers follow the flag only when it is set. The second is not used, yet has to be
  // stepped over, or the weather would be read four bytes too early.
  const replayMs = packet.flag() ? packet.f32() : null;
  if (replayMs !== null) packet.f32();
  packet.f32();
  return {
    type: 'session',
    ...first,
    replayMs,
    airC: packet.u8(),
    trackC: packet.u8(),
    clouds: packet.u8(),
    rain: packet.u8(),
    wetness: packet.u8(),
  };
}

/**
 * Each value goes into a constant first because unused bytes lie between them. The calls that
 * throw their result away keep the place in the packet.
 */
function readCar(packet: PacketReader): CarUpdate {
  const car = packet.u16();
  const driver = packet.u16();
  const drivers = packet.u8();
  const gear = packet.u8() - 1;
  // The place in the world stands still, whatever the car does.
  packet.bytes(12);
  const location = packet.u8();
  const speedKph = packet.u16();
  const place = packet.u16();
  packet.bytes(4);
  const pct = packet.f32();
  const laps = packet.u16();
  packet.i32();
  // An array is evaluated from left to right, so the three laps are read as best, last, current.
  // Another order would swap their meaning without an error.
  const [best, last, current] = [readLap(packet), readLap(packet), readLap(packet)];
  return {
    type: 'car',
    car,
    driver,
    drivers,
    gear,
    location,
    speedKph,
    place,
    pct,
    laps,
    best,
    last,
    current,
  };
}

function readLap(packet: PacketReader): Lap {
  const sec = readTime(packet);
  packet.bytes(4);
  const splits = packet.list(packet.u8(), () => readTime(packet));
  const isInvalid = packet.flag();
  packet.bytes(3);
  return { sec, splits, isInvalid };
}

/**
 * Zero, negative numbers and NO_TIME all become null: 83456 gives 83.456, while 0, -1 and
 * 2147483647 give null.
 */
function readTime(packet: PacketReader): number | null {
  const ms = packet.i32();
  return ms > 0 && ms !== NO_TIME ? ms / 1000 : null;
}

function readEntry(packet: PacketReader): Entry {
  const first = {
    car: packet.u16(),
    model: packet.u8(),
    team: readText(packet),
    raceNumber: packet.i32(),
    cup: packet.u8(),
  };
  // Who drives and for which nation is told with the cars and the drivers.
  packet.bytes(3);
  // After the two names come a text and a byte that are not kept. They must still be read, since
  // the next driver starts right behind the nationality.
  const drivers = packet.list(packet.u8(), () => {
    const [firstName, lastName] = [readText(packet), readText(packet)];
    readText(packet);
    packet.u8();
    return { firstName, lastName, nationality: packet.u16() };
  });
  return { type: 'entry', ...first, drivers };
}

function readTrack(packet: PacketReader): Track {
  const first = { connection: packet.i32(), name: readText(packet), id: packet.i32(), lengthM: packet.i32() };
  // Lists within a list: each set brings its name, then the count of its own cameras, then their
  // names. The HUD pages can be found only once the last set is read.
  const cameraSets = packet.list(packet.u8(), () => ({
    name: readText(packet),
    cameras: packet.list(packet.u8(), () => readText(packet)),
  }));
  return { type: 'track', ...first, cameraSets, hudPages: packet.list(packet.u8(), () => readText(packet)) };
}
