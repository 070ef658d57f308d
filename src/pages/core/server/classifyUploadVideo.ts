const GiB = 1024 ** 3;
const HEAVY_BYTES = GiB;
const HEAVY_MBPS = 50;
const LOW_DISK_BYTES = 10 * GiB;

export interface UploadWarnings {
  /** It may stutter on air. */
  readonly heavy: boolean;
  readonly lowDisk: boolean;
  /** Megabits per second; null when the length isn't known. */
  readonly mbps: number | null;
}

/** `freeBytesAfter`: what the disk has left with the video on it. */
export function classifyUploadVideo(video: {
  readonly bytes: number;
  readonly durationMs?: number | null;
  readonly freeBytesAfter?: number | null;
}): UploadWarnings {
  const { bytes, durationMs, freeBytesAfter } = video;
  const mbps = durationMs && durationMs > 0 ? (bytes * 8) / (durationMs * 1000) : null;
  return {
    heavy: bytes > HEAVY_BYTES || (mbps !== null && mbps > HEAVY_MBPS),
    lowDisk: typeof freeBytesAfter === 'number' && freeBytesAfter < LOW_DISK_BYTES,
    mbps: mbps && Math.round(mbps * 10) / 10,
  };
}
