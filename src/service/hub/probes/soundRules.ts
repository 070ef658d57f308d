import type { SoundInfo } from '../../../common/domain/stingMedia.ts';
import { Refusal } from './refusal.ts';

export type SoundShape = Omit<SoundInfo, 'format'>;

/** Chunks, pages or frames of one file: an hour of MP3 has fewer. */
const ENTRIES = 200_000;

export function countEntries(): () => void {
  let count = 0;
  return () => {
    if (++count > ENTRIES) throw new Refusal('sound_metadata');
  };
}

export function checkChannels(channels: number): number {
  if (channels < 1 || channels > 8) throw new Refusal('sound_metadata');
  return channels;
}

export function checkSampleRate(rate: number): number {
  if (rate < 8000 || rate > 192_000) throw new Refusal('sound_metadata');
  return rate;
}
