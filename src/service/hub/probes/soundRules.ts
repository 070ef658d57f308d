import { setImmediate as nextTurn } from 'node:timers/promises';
import type { SoundInfo } from '#common/domain/stingMedia.ts';
import { Refusal } from './refusal.ts';

export type SoundShape = Omit<SoundInfo, 'format'>;

/** Chunks, pages or frames of one file: an hour of MP3 has fewer. */
const ENTRIES = 200_000;
/** Read in one go, while the show waits. */
const ENTRIES_A_TURN = 1000;

/** Call it before each entry. */
export function countEntries(): () => Promise<void> {
  let count = 0;
  return async () => {
    if (++count > ENTRIES) throw new Refusal('sound_metadata');
    if (count % ENTRIES_A_TURN === 0) await nextTurn();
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
