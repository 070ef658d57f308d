// What a server of Assetto Corsa is asked for and told.
import { u8, u16, u32 } from '../packets.ts';

const MOST_LETTERS = 255;
const RUNNING_SESSION = -1;

export const sendPositions = (intervalMs: number) => Buffer.concat([u8(200), u16(intervalMs)]);
export const askForCar = (car: number) => Buffer.concat([u8(201), u8(car)]);
export const askForSession = () => Buffer.concat([u8(204), u16(RUNNING_SESSION)]);

/** What a line of race control means to this server; null for what only iRacing obeys, and drivers would read. */
export function chatLine(line: string): Buffer | null {
  const said = /^\/(?:all|rc) +(.+)$/.exec(line)?.[1];
  if (said) return Buffer.concat([u8(203), plainText(said)]);
  return line.startsWith('/') ? Buffer.concat([u8(209), plainText(line)]) : null;
}

/** The simulator's chat breaks on other letters. */
function plainText(text: string): Buffer {
  const plain = text
    .replaceAll('ß', 'ss')
    .normalize('NFD')
    .replace(/[^\x20-\x7e]/g, '');
  const letters = [...plain].slice(0, MOST_LETTERS);
  return Buffer.concat([u8(letters.length), ...letters.map((letter) => u32(letter.codePointAt(0) ?? 0))]);
}
