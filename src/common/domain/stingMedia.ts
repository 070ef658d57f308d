// Uploaded stings and sounds: what they may be, and what was found in them.

/** A sting covers the whole picture for a moment. */
export const stingLimits = {
  bytes: 200 * 1024 * 1024,
  /** Pixels, of both sides. */
  minSide: 16,
  width: 3840,
  height: 3840,
  minDurationMs: 300,
  maxDurationMs: 15_000,
  /** Parts of the file that are looked at. Only a broken or hostile file has more. */
  entries: 4096,
} as const;

/** A sound ends with its sting. */
export const soundLimits = { bytes: 32 * 1024 * 1024, durationMs: stingLimits.maxDurationMs } as const;

export interface StingInfo {
  container: 'webm' | 'mkv' | 'mp4';
  codec: 'vp8' | 'vp9' | 'av1' | 'h264';
  width: number;
  height: number;
  durationMs: number;
  alpha: boolean;
  /** It has a sound track. */
  audio: boolean;
}

export interface SoundInfo {
  format: 'wav' | 'ogg' | 'mp3';
  durationMs: number;
  /** Hertz. */
  sampleRate: number;
  channels: number;
}
