/*
 * Checks a sound as MP3 and works out its length by walking from frame header to frame header,
 * without decoding any sound. `skipTag` finds the start, then each frame's size leads to the next
 * until no header follows. What is left behind the last frame may only be short.
 */
import { Refusal } from './refusal.ts';
import { countEntries, type SoundShape } from './soundRules.ts';

/** Titles and volumes that programs write behind the last frame. */
const TRAILING_BYTES = 4096;
const FEWEST_FRAMES = 3;

const MPEG_1 = 3;
const RESERVED_VERSION = 1;
const LAYER_3 = 1;
const MONO = 3;
/** By index, in kbit/s; 0 and 15 give none. */
const rates1 = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
const rates2 = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160];
/** Of MPEG 1, in Hertz. MPEG 2 has half of it, MPEG 2.5 a quarter. */
const sampleRates = [44_100, 48_000, 32_000];
const rateDivisors: Readonly<Record<number, number>> = { 3: 1, 2: 2, 0: 4 };

interface Frame {
  bytes: number;
  samples: number;
  sampleRate: number;
  channels: number;
}

export async function readMp3(bytes: Buffer): Promise<SoundShape> {
  const count = countEntries();
  let at = skipTag(bytes);
  let frames = 0;
  let samples = 0;
  const first = findMp3Frame(bytes, at);
  for (let frame = first; first && frame; frame = findMp3Frame(bytes, at)) {
    await count();
    // The length is all samples divided by one rate, so the rate must not change. The bit rate
    // may.
    if (frame.sampleRate !== first.sampleRate) throw new Refusal('sound_metadata');
    frames++;
    samples += frame.samples;
    at += frame.bytes;
  }
  if (!first || frames < FEWEST_FRAMES || bytes.length - at > TRAILING_BYTES)
    throw new Refusal('sound_format');
  const { sampleRate, channels } = first;
  return { durationMs: (samples / sampleRate) * 1000, sampleRate, channels };
}

/** Where the frames begin, behind the title and pictures. */
function skipTag(bytes: Buffer): number {
  if (bytes.toString('latin1', 0, 3) !== 'ID3') return 0;
  const sizes = [...bytes.subarray(6, 10)];
  // Each byte of the size carries only seven bits.
  if (sizes.length < 4 || sizes.some((part) => part > 127)) throw new Refusal('sound_metadata');
  const hasFooter = ((bytes[5] ?? 0) & 16) !== 0;
  // Sizes 0, 0, 2, 1 give 2 * 128 + 1 = 257, and with the 10 bytes of the header the frames start
  // at 267.
  const start = 10 + sizes.reduce((size, part) => size * 128 + part, 0) + (hasFooter ? 10 : 0);
  if (start >= bytes.length) throw new Refusal('sound_metadata');
  return start;
}

/** Null when no frame begins there. */
export function findMp3Frame(bytes: Buffer, at: number): Frame | null {
  if (at + 4 > bytes.length) return null;
  const head = bytes.readUInt32BE(at);
  const bits = (from: number, length: number) => (head >>> from) & (2 ** length - 1);
  const version = bits(19, 2);
  if (bits(21, 11) !== 0x7ff || version === RESERVED_VERSION || bits(17, 2) !== LAYER_3) return null;
  const isFirst = version === MPEG_1;
  const kbits = (isFirst ? rates1 : rates2)[bits(12, 4)];
  const baseRate = sampleRates[bits(10, 2)];
  // Also catches indexes behind the end of the tables, which give undefined.
  if (!kbits || !baseRate) return null;
  const sampleRate = baseRate / (rateDivisors[version] ?? 1);
  // At 128 kbit/s and 44,100 Hz an MPEG 1 frame has 417 bytes, or 418 with the padding bit.
  return {
    bytes: Math.floor(((isFirst ? 144_000 : 72_000) * kbits) / sampleRate) + bits(9, 1),
    samples: isFirst ? 1152 : 576,
    sampleRate,
    channels: bits(6, 2) === MONO ? 1 : 2,
  };
}
