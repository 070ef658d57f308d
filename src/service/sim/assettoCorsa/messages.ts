// What a server of Assetto Corsa tells its plugins.
import { PacketReader } from '../packets.ts';

export interface SessionInfo {
  type: 'session';
  /** The session that the server has just begun, not one that was asked for. */
  isNew: boolean;
  /** Which session this tells of, and which one runs. */
  session: number;
  running: number;
  track: string;
  layout: string;
  sessionType: number;
  minutes: number;
  laps: number;
  airC: number;
  roadC: number;
  /** Since the green; below 0 before it. */
  sessionMs: number;
}

export interface CarUpdate {
  type: 'car';
  car: number;
  /** In metres. */
  at: readonly [x: number, y: number, z: number];
  speedKph: number;
  gear: number;
  rpm: number;
  pct: number;
}

export interface CarInfo {
  type: 'info';
  car: number;
  isConnected: boolean;
  model: string;
  driver: string;
  team: string;
  guid: string;
}

export interface Standing {
  car: number;
  /** In a race all of it, else the best lap; null for none. */
  sec: number | null;
  laps: number;
  isFinished: boolean;
}

export interface LapCompleted {
  type: 'lap';
  car: number;
  lapSec: number;
  cuts: number;
  standings: Standing[];
}

export type Message =
  | SessionInfo
  | CarUpdate
  | CarInfo
  | LapCompleted
  | { type: 'joined'; car: number; driver: string; guid: string; model: string }
  | { type: 'left'; car: number }
  | { type: 'sessionOver' }
  /** A server that has just started knows nobody. */
  | { type: 'restarted' }
  /** Says nothing that is shown. */
  | { type: 'other' };

const NO_TIME_MS = 999_999_999;

/** By the first byte. */
const readers: Readonly<Record<number, (packet: PacketReader) => Message>> = {
  50: (packet) => readSession(packet, true),
  59: (packet) => readSession(packet, false),
  51(packet) {
    const [driver, guid] = [readWide(packet), readWide(packet)];
    return { type: 'joined', driver, guid, car: packet.u8(), model: readShort(packet) };
  },
  52(packet) {
    readWide(packet);
    readWide(packet);
    return { type: 'left', car: packet.u8() };
  },
  53: readCar,
  54(packet) {
    const [car, isConnected, model] = [packet.u8(), packet.flag(), readWide(packet)];
    readWide(packet);
    const [driver, team, guid] = [readWide(packet), readWide(packet), readWide(packet)];
    return { type: 'info', car, isConnected, model, driver, team, guid };
  },
  55: () => ({ type: 'sessionOver' }),
  56: () => ({ type: 'restarted' }),
  57: () => ({ type: 'other' }),
  58: () => ({ type: 'other' }),
  60: () => ({ type: 'other' }),
  73: readLap,
  130: () => ({ type: 'other' }),
};

/** Null for a message that is too short or of an unknown kind. */
export function readMessage(bytes: Buffer): Message | null {
  const packet = new PacketReader(bytes);
  const message = readers[packet.u8()]?.(packet);
  return message && !packet.isCut ? message : null;
}

function readShort(packet: PacketReader): string {
  return packet.text(packet.u8());
}

/** Four bytes a character. */
function readWide(packet: PacketReader): string {
  const points = packet.list(packet.u8(), packet.u32);
  return points.map((point) => (point <= 0x10ffff ? String.fromCodePoint(point) : '')).join('');
}

function readSession(packet: PacketReader, isNew: boolean): SessionInfo {
  packet.u8();
  const [session, running] = [packet.u8(), packet.u8()];
  packet.u8();
  readWide(packet);
  const [track, layout] = [readShort(packet), readShort(packet)];
  readShort(packet);
  const [sessionType, minutes, laps] = [packet.u8(), packet.u16(), packet.u16()];
  packet.u16();
  const [airC, roadC] = [packet.u8(), packet.u8()];
  // Some servers write the weather with one byte a character, others with four; the clock is the rest.
  const length = packet.u8();
  packet.bytes(packet.left - 4 === length ? length : 4 * length);
  const sessionMs = packet.i32();
  return {
    type: 'session',
    isNew,
    session,
    running,
    track,
    layout,
    sessionType,
    minutes,
    laps,
    airC,
    roadC,
    sessionMs,
  };
}

function readCar(packet: PacketReader): CarUpdate {
  const car = packet.u8();
  const at = [packet.f32(), packet.f32(), packet.f32()] as const;
  const speedKph = Math.hypot(packet.f32(), packet.f32(), packet.f32()) * 3.6;
  return { type: 'car', car, at, speedKph, gear: packet.u8() - 1, rpm: packet.u16(), pct: packet.f32() };
}

function readLap(packet: PacketReader): LapCompleted {
  const [car, lapMs, cuts, count] = [packet.u8(), packet.u32(), packet.u8(), packet.u8()];
  // Old servers don't tell who has finished.
  const tellsFinish = packet.left >= 8 * count + 4;
  const standings = packet.list(count, () => {
    const [entry, ms, laps] = [packet.u8(), packet.u32(), packet.u16()];
    const sec = ms > 0 && ms < NO_TIME_MS ? ms / 1000 : null;
    return { car: entry, sec, laps, isFinished: tellsFinish && packet.flag() };
  });
  return { type: 'lap', car, lapSec: lapMs / 1000, cuts, standings };
}
