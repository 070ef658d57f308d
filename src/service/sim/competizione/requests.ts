// What Competizione is asked for and told.
import { f32, i32, u8, u16 } from '../packets.ts';

const PROTOCOL_VERSION = 4;

export interface Registration {
  name: string;
  password: string;
  commandPassword: string;
  intervalMs: number;
}

/** A set and a camera by their names. */
export type CameraName = readonly [set: string, camera: string];

export function register({ name, password, intervalMs, commandPassword }: Registration): Buffer {
  return Buffer.concat([
    u8(1),
    u8(PROTOCOL_VERSION),
    text(name),
    text(password),
    i32(intervalMs),
    text(commandPassword),
  ]);
}

export const unregister = (connection: number) => Buffer.concat([u8(9), i32(connection)]);
export const askForEntries = (connection: number) => Buffer.concat([u8(10), i32(connection)]);
export const askForTrack = (connection: number) => Buffer.concat([u8(11), i32(connection)]);

export const changeHudPage = (connection: number, page: string) =>
  Buffer.concat([u8(49), i32(connection), text(page)]);

/** Null keeps the car or the camera. */
export function changeFocus(connection: number, car: number | null, camera: CameraName | null): Buffer {
  return Buffer.concat([
    u8(50),
    i32(connection),
    ...(car === null ? [u8(0)] : [u8(1), u16(car)]),
    ...(camera === null ? [u8(0)] : [u8(1), ...camera.map(text)]),
  ]);
}

/** Keeps car and camera; the simulator goes back to the race by itself. */
export function playReplay(connection: number, fromMs: number, lengthMs: number): Buffer {
  const sameCar = i32(-1);
  return Buffer.concat([u8(51), i32(connection), f32(fromMs), f32(lengthMs), sameCar, text(''), text('')]);
}

function text(value: string): Buffer {
  const bytes = Buffer.from(value, 'utf8');
  return Buffer.concat([u16(bytes.length), bytes]);
}
