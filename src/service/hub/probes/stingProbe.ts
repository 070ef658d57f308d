// Videos of stings: kept only when pages can play them from the first frame, at the moment the race is covered.
import { stingLimits as limits, type StingInfo } from '#common/domain/stingMedia.ts';
import type { MediaProbe } from '../server/bumperMedia.ts';
import { type ByteSource, openRandomAccessFile } from './byteSource.ts';
import { readMp4Sting } from './mp4Sting.ts';
import { Refusal, refusalOf } from './refusal.ts';
import { readWebmSting } from './webmSting.ts';

export const stingProbe: MediaProbe = {
  maxBytes: limits.bytes,
  errors: { tooLarge: 'sting_size', format: 'sting_format' },
  isFormat: (head) => isWebm(head) || isMp4(head),
  async probe(path) {
    const file = await openRandomAccessFile(path);
    try {
      // The `await` matters: without it, `finally` would close the file while the check was still
      // reading from it.
      return await refusalOf(async () => {
        const info = await probeStingContainer(file);
        return { ext: info.container, info };
      });
    } finally {
      await file.close();
    }
  },
};

/** Rejects with a `Refusal`. */
export async function probeStingContainer(source: ByteSource): Promise<StingInfo> {
  // Comes before the first read, so an empty file is refused for its size and not for its format.
  if (source.length === 0 || source.length > limits.bytes) throw new Refusal('sting_size');
  const head = await source.read(0, 12);
  if (!isWebm(head) && !isMp4(head)) throw new Refusal('sting_format');
  const info = isWebm(head) ? await readWebmSting(source) : await readMp4Sting(source);
  const { width, height, durationMs } = info;
  // The smallest side holds for both directions: 640 by 4 pixels is refused although its width is
  // fine.
  if (Math.min(width, height) < limits.minSide || width > limits.width || height > limits.height) {
    throw new Refusal('sting_dimensions', { width, height });
  }
  // Must come before the limits: NaN is neither below the minimum nor above the maximum and would
  // pass both.
  if (!Number.isFinite(durationMs)) throw new Refusal('sting_duration', { noDuration: true });
  const rounded = Math.round(durationMs);
  // The exact length is judged; the rounded one is only reported and stored.
  if (durationMs < limits.minDurationMs || durationMs > limits.maxDurationMs) {
    throw new Refusal('sting_duration', { durationMs: rounded });
  }
  return { ...info, durationMs: rounded };
}

function isWebm(head: Buffer): boolean {
  // Reading four bytes from a shorter buffer would throw a RangeError, which is no `Refusal`, so
  // the length is tested first.
  return head.length >= 4 && head.readUInt32BE() === 0x1a45dfa3;
}

function isMp4(head: Buffer): boolean {
  // An MP4 box has its size in the first four bytes and its type in the next four.
  return ['ftyp', 'moov', 'mdat', 'free', 'skip', 'wide'].includes(head.toString('latin1', 4, 8));
}
