/*
 * Turns one line of text from the reader process into a status, or into a frame with its three
 * blocks as bytes. The text is parsed, then the fields are checked one after another, and the
 * first that doesn't fit makes the answer null. The blocks that come out have exactly the lengths
 * in `blockBytes`.
 */
import type { RallyBlock } from '#common/domain/bridge/rally.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { blockBytes } from './blocks.ts';

export type RallyReaderLine =
  | { readonly kind: 'status'; readonly state: 'searching' | 'conflict' | 'unavailable' }
  | ({
      readonly kind: 'frame';
      readonly processId: number;
      /** Tells two runs of the simulator with the same process id apart. */
      readonly processStartedAt: string;
    } & Readonly<Record<RallyBlock, Uint8Array>>);

const MOST_INT32 = 0x7fff_ffff;

/** Null for anything that the reader process doesn't write. */
export function parseRallyReaderLine(line: string): RallyReaderLine | null {
  const value = parsed(line);
  if (!isRecord(value)) return null;
  const { kind, state, processId, processStartedAt } = value;
  if (kind === 'status') {
    return state === 'searching' || state === 'conflict' || state === 'unavailable' ? { kind, state } : null;
  }
  if (kind !== 'frame' || !isWholeWithin(processId, 1, MOST_INT32)) return null;
  // Stays text because a number such as 639342501864185910 is beyond 2^53 and would lose digits.
  // Up to 19 digits pass, with no zero in front.
  if (typeof processStartedAt !== 'string' || !/^[1-9]\d{0,18}$/.test(processStartedAt)) return null;
  const physics = blockOf(value, 'physics');
  const graphics = blockOf(value, 'graphics');
  const fixedData = blockOf(value, 'static');
  if (!physics || !graphics || !fixedData) return null;
  return { kind, processId, processStartedAt, physics, graphics, static: fixedData };
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

function blockOf(line: Readonly<Record<string, unknown>>, name: RallyBlock): Uint8Array | null {
  const text = line[name];
  // `Buffer.from` skips characters that aren't base64 instead of failing, so they are refused
  // first.
  if (typeof text !== 'string' || !/^[A-Za-z0-9+/]*={0,2}$/.test(text)) return null;
  const bytes = Buffer.from(text, 'base64');
  return bytes.length === blockBytes[name] ? bytes : null;
}
