/*
 * Walks the pages of an Ogg file from the first byte to the last and works out the length from the
 * sample position of the last page that has one. The first page must begin a stream and hold a
 * codec head, from which `readCodec` takes rate, channels and `preSkip`; later pages must carry
 * the same serial. No sound is decoded: page contents are stepped over by their stated sizes.
 */
import { Refusal } from './refusal.ts';
import { checkChannels, checkSampleRate, countEntries, type SoundShape } from './soundRules.ts';

const HEAD_BYTES = 27;
const BEGINS_STREAM = 2;
/**
 * Opus counts sample positions at this rate, whatever rate was recorded.
 */
const OPUS_RATE = 48_000;

export async function readOgg(bytes: Buffer): Promise<SoundShape> {
  const count = countEntries();
  let stream: (ReturnType<typeof readCodec> & { serial: number }) | null = null;
  let lastSample: number | null = null;
  for (let at = 0; at < bytes.length; ) {
    await count();
    const isPage = at + HEAD_BYTES <= bytes.length && bytes.toString('latin1', at, at + 5) === 'OggS\0';
    if (!isPage) throw new Refusal('sound_format');
    const sample = Number(bytes.readBigInt64LE(at + 6));
    const serial = bytes.readUInt32LE(at + 14);
    // Byte 26 tells how many size bytes follow the header, and their sum is the length of the
    // body. Sizes 255 and 10 give a body at `at + 29` that ends 265 bytes later. A size table cut
    // short by the end of the file also puts `end` past it and is refused below.
    const body = at + HEAD_BYTES + (bytes[at + 26] ?? 0);
    const end = bytes.subarray(at + HEAD_BYTES, body).reduce((sum, size) => sum + size, body);
    if (end > bytes.length) throw new Refusal('sound_metadata');
    if (!stream) {
      if (((bytes[at + 5] ?? 0) & BEGINS_STREAM) === 0) throw new Refusal('sound_format');
      stream = { serial, ...readCodec(bytes.subarray(body, end)) };
    }
    if (serial !== stream.serial) throw new Refusal('sound_format');
    // Pages on which no packet ends have -1.
    if (sample >= 0) lastSample = sample;
    at = end;
  }
  if (!stream || lastSample === null) throw new Refusal('sound_metadata');
  const { sampleRate, channels, preSkip } = stream;
  // An Opus file whose last position is 48,312 with a `preSkip` of 312 has 48,000 samples, so 1000
  // ms.
  const samples = lastSample - preSkip;
  if (samples <= 0) throw new Refusal('sound_duration');
  return { durationMs: (samples / sampleRate) * 1000, sampleRate, channels };
}

/** `preSkip`: samples that the decoder drops at the start. */
function readCodec(head: Buffer): { sampleRate: number; channels: number; preSkip: number } {
  if (head.length >= 19 && head.toString('latin1', 0, 8) === 'OpusHead') {
    return {
      channels: checkChannels(head.readUInt8(9)),
      preSkip: head.readUInt16LE(10),
      sampleRate: OPUS_RATE,
    };
  }
  if (head.length >= 30 && head.toString('latin1', 0, 7) === '\x01vorbis') {
    const channels = checkChannels(head.readUInt8(11));
    return { channels, preSkip: 0, sampleRate: checkSampleRate(head.readUInt32LE(12)) };
  }
  throw new Refusal('sound_codec');
}
