// What a server of Assetto Corsa is asked for and told.
import { u8, u16, u32 } from '../packets.ts';

const MOST_LETTERS = 255;
const RUNNING_SESSION = -1;

export const sendPositions = (intervalMs: number) => Buffer.concat([u8(200), u16(intervalMs)]);
export const askForCar = (car: number) => Buffer.concat([u8(201), u8(car)]);
export const askForSession = () => Buffer.concat([u8(204), u16(RUNNING_SESSION)]);

/** A line that begins with "/" is a command, every other one is read by all drivers. */
export function chatLine(line: string): Buffer {
  // The simulator's chat breaks on letters beyond these.
  const plain = line
    .replaceAll('ß', 'ss')
    .normalize('NFD')
    .replace(/[^\x20-\x7e]/g, '');
  const letters = [...plain].slice(0, MOST_LETTERS);
  const text = letters.map((letter) => u32(letter.codePointAt(0) ?? 0));
  return Buffer.concat([u8(plain.startsWith('/') ? 209 : 203), u8(letters.length), ...text]);
}
