/*
 * Divides colours by their opacity with a table of fixed-point factors instead of a division per
 * pixel. unpremultiplyRows picks one of two loops with the same result: whole 32-bit words where
 * the memory allows it, else single bytes.
 */
import { type FrameRect, type Rows, wordsOf } from './frameRect.ts';

/** 255 / opacity, with eight binary places. */
const FACTORS = Uint32Array.from({ length: 256 }, (_, alpha) =>
  alpha === 0 ? 0 : Math.round(65_280 / alpha),
);

/** Copies pixels whose colours were multiplied by their opacity, and gives them back their full colours. */
export function unpremultiplyRows(from: Rows, to: Rows, { w, h }: Pick<FrameRect, 'w' | 'h'>): void {
  const places = [
    from.bytes.byteOffset + from.offset,
    to.bytes.byteOffset + to.offset,
    from.stride,
    to.stride,
  ];
  // Word access needs all starts and strides to be multiples of four; one odd offset sends the
  // copy through the byte loop.
  const convert = places.every((place) => place % 4 === 0) ? convertWords : convertBytes;
  convert(from, to, w, h);
}

function convertWords(from: Rows, to: Rows, w: number, h: number) {
  const source = wordsOf(from.bytes);
  const target = wordsOf(to.bytes);
  for (let row = 0; row < h; row += 1) {
    // Offsets and strides are in bytes, the index in words.
    let read = (from.offset + row * from.stride) / 4;
    let write = (to.offset + row * to.stride) / 4;
    for (const end = read + w; read < end; read += 1, write += 1) {
      const pixel = source[read] as number;
      const alpha = pixel >>> 24;
      if (alpha === 255) target[write] = pixel;
      else if (alpha === 0) target[write] = 0;
      else {
        const factor = FACTORS[alpha] as number;
        const first = full(pixel & 255, factor);
        const second = full((pixel >>> 8) & 255, factor);
        const third = full((pixel >>> 16) & 255, factor);
        target[write] = (alpha << 24) | (third << 16) | (second << 8) | first;
      }
    }
  }
}

function convertBytes(from: Rows, to: Rows, w: number, h: number) {
  for (let row = 0; row < h; row += 1) {
    let read = from.offset + row * from.stride;
    let write = to.offset + row * to.stride;
    for (const end = read + w * 4; read < end; read += 4, write += 4) {
      const alpha = from.bytes[read + 3] as number;
      // Opacity 0 has factor 0 and gives black; 255 has factor 256 and changes nothing.
      const factor = FACTORS[alpha] as number;
      for (let i = 0; i < 3; i += 1) to.bytes[write + i] = full(from.bytes[read + i] as number, factor);
      to.bytes[write + 3] = alpha;
    }
  }
}

function full(colour: number, factor: number): number {
  // Adding 128 rounds to the nearest. Colour 64 at opacity 128: 64 * 510 + 128 = 32768, shifted
  // 128. A colour above its opacity would exceed a byte, so it stops at 255.
  return Math.min(255, (colour * factor + 128) >>> 8);
}
