/** Animated clips of custom graphics. Editor pages refuse early what the clip store would refuse. */
export const clipLimits = {
  /** Of one file: a bundle has 8 MiB for everything. */
  bytes: 4 * 1024 * 1024,
  durationMs: 15_000,
  width: 1920,
  height: 1080,
  fps: 60,
  /** Characters of a name. */
  name: 80,
  libraryItems: 100,
  libraryBytes: 100 * 4 * 1024 * 1024,
} as const;
