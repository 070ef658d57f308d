// Sounds of stings: their length must be known, so that they end with the picture.
import { readFile } from 'node:fs/promises';
import { type SoundInfo, soundLimits } from '#common/domain/stingMedia.ts';
import type { MediaProbe } from '../server/bumperMedia.ts';
import { findMp3Frame, readMp3 } from './mp3.ts';
import { readOgg } from './ogg.ts';
import { Refusal, refusalOf } from './refusal.ts';
import { readWav } from './wav.ts';

export const soundProbe: MediaProbe = {
  maxBytes: soundLimits.bytes,
  errors: { tooLarge: 'sound_size', format: 'sound_format' },
  // `formatOf` looks for its text marks in the first 12 bytes, so the head of an upload is enough,
  // and the same function later picks the reader.
  isFormat: (head) => formatOf(head) !== null,
  async probe(path) {
    // The readers step through the sound by position, so the whole file is held in memory.
    const bytes = await readFile(path);
    return refusalOf(async () => {
      const info = await probeSoundFile(bytes);
      return { ext: info.format, info };
    });
  },
};

/**
 * The keys are the names that `formatOf` returns; a new format needs both.
 */
const readers = { wav: readWav, ogg: readOgg, mp3: readMp3 };

/** Rejects with a `Refusal`. */
export async function probeSoundFile(bytes: Buffer): Promise<SoundInfo> {
  const format = formatOf(bytes);
  if (!format) throw new Refusal('sound_format');
  return { format, ...(await readers[format](bytes)) };
}

function formatOf(head: Buffer): SoundInfo['format'] | null {
  const text = head.toString('latin1', 0, 12);
  if (text.startsWith('RIFF') && text.endsWith('WAVE')) return 'wav';
  if (text.startsWith('OggS')) return 'ogg';
  // An MP3 may begin with a title or straight with a frame. This only chooses the reader:
  // `readMp3` can still refuse the file.
  return text.startsWith('ID3') || findMp3Frame(head, 0) ? 'mp3' : null;
}
