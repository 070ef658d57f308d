// Short silent videos of custom graphics, as the clip library keeps them and bundles carry them.

export interface ClipMetadata {
  /** Pixels. */
  width: number;
  height: number;
  durationMs: number;
  fps: number;
  alpha: boolean;
}

export interface ClipRecord extends ClipMetadata {
  /** "clip-" and the checksum. */
  id: string;
  name: string;
  bytes: number;
  /** SHA-256 of the file, in lower-case hexadecimal. */
  checksum: string;
  /** ISO time. */
  createdAt: string;
}

export interface ClipPackEntry {
  id: string;
  name: string;
  checksum: string;
  dataBase64: string;
}

export function isClipId(value: unknown): value is string {
  return typeof value === 'string' && /^clip-[0-9a-f]{64}$/.test(value);
}
