/** Red, green, blue and opacity of each pixel, rows from the top. */
export interface Pixels {
  width: number;
  height: number;
  pixels: Uint8Array;
}

/** A car's paint. */
export interface PaintImage extends Pixels {
  /** Of a pixel in the file. */
  bits: 24 | 32;
  /** How many of them the file calls opacity. */
  alphaBits: number;
}
