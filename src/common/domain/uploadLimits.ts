// What the local server takes. Pages refuse early what it would refuse.
const MiB = 1024 * 1024;

export const uploadLimits = {
  /** A picture or video for an advert: an hour in good quality. */
  mediaBytes: 4096 * MiB,
  /** Width and height of a picture, in pixels. */
  pictureSide: 8192,
  numberArt: { bytes: 2 * MiB, minSide: 32, maxSide: 2048, folderBytes: 50 * MiB },
} as const;
