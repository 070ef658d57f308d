/*
 * Steps from chunk to chunk until the sound data, then divides its length by the byte rate that
 * `readFormat` took from the format chunk, which must stand before it. Leaving the loop without an
 * answer means that one of the two is missing, empty or doubled, so a single refusal follows it.
 */
import { Refusal } from './refusal.ts';
import { checkChannels, checkSampleRate, countEntries, type SoundShape } from './soundRules.ts';

const PCM = 1;
const FLOAT = 3;
const EXTENSIBLE = 0xfffe;
/** A recorder that was broken off writes one of these for the length. */
const UNKNOWN_SIZES = [0, 0xffffffff];

export async function readWav(bytes: Buffer): Promise<SoundShape> {
  const count = countEntries();
  let format: ReturnType<typeof readFormat> | null = null;
  // The first 12 bytes are the RIFF header; a chunk needs 8 more for its type and size.
  for (let at = 12; at + 8 <= bytes.length; ) {
    await count();
    const type = bytes.toString('latin1', at, at + 4);
    const size = bytes.readUInt32LE(at + 4);
    const start = at + 8;
    if (type === 'fmt ') {
      if (format) break;
      format = readFormat(bytes.subarray(start, start + size));
    } else if (type === 'data') {
      const left = bytes.length - start;
      // A claimed size counts only as far as the file goes, so a WAV that claims 4 GB is measured
      // by the bytes it has.
      const length = UNKNOWN_SIZES.includes(size) ? left : Math.min(size, left);
      if (!format || length === 0) break;
      const { byteRate, ...shape } = format;
      return { durationMs: (length / byteRate) * 1000, ...shape };
    }
    // Chunks begin at even places.
    at = start + size + (size % 2);
  }
  throw new Refusal('sound_metadata');
}

function readFormat(data: Buffer) {
  if (data.length < 16) throw new Refusal('sound_metadata');
  if (![PCM, FLOAT, EXTENSIBLE].includes(data.readUInt16LE())) throw new Refusal('sound_codec');
  const channels = checkChannels(data.readUInt16LE(2));
  const sampleRate = checkSampleRate(data.readUInt32LE(4));
  const byteRate = data.readUInt32LE(8);
  const frameBytes = data.readUInt16LE(12);
  // 48,000 samples a second of 4 bytes each must state 192,000. As neither factor can be 0 here,
  // `readWav` can divide by the result.
  if (frameBytes === 0 || byteRate !== sampleRate * frameBytes) throw new Refusal('sound_metadata');
  return { sampleRate, channels, byteRate };
}
