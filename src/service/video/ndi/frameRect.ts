import type { Rect } from '#common/lib/rects.ts';

/** A region of a picture, in whole pixels. */
export type FrameRect = Rect;

export const BYTES_PER_PIXEL = 4;

/** One a pixel. Pictures begin at an address that words can have. */
export function wordsOf({ buffer, byteOffset, byteLength }: Uint8Array): Uint32Array {
  return new Uint32Array(buffer, byteOffset, byteLength / BYTES_PER_PIXEL);
}

/** Null when nothing of it lies inside. */
export function clip(rect: FrameRect, width: number, height: number): FrameRect | null {
  const x = Math.max(0, rect.x);
  const y = Math.max(0, rect.y);
  const w = Math.min(width, rect.x + rect.w) - x;
  const h = Math.min(height, rect.y + rect.h) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}

export function contains(outer: FrameRect, inner: FrameRect): boolean {
  return (
    inner.x >= outer.x &&
    inner.y >= outer.y &&
    inner.x + inner.w <= outer.x + outer.w &&
    inner.y + inner.h <= outer.y + outer.h
  );
}

/** Where the rows of a region lie in memory, in bytes. */
export interface Rows {
  readonly bytes: Uint8Array;
  readonly offset: number;
  /** From the start of one row to that of the next. */
  readonly stride: number;
}

/** The region's place in a picture of that width. */
export function rowsOf(bytes: Uint8Array, width: number, { x, y }: FrameRect): Rows {
  const stride = width * BYTES_PER_PIXEL;
  return { bytes, offset: y * stride + x * BYTES_PER_PIXEL, stride };
}

/** The region's pixels alone, row after row. */
export function packed(bytes: Uint8Array, { w }: FrameRect): Rows {
  return { bytes, offset: 0, stride: w * BYTES_PER_PIXEL };
}

export function copyRows(from: Rows, to: Rows, { w, h }: FrameRect): void {
  const length = w * BYTES_PER_PIXEL;
  if (from.stride === length && to.stride === length) {
    to.bytes.set(from.bytes.subarray(from.offset, from.offset + length * h), to.offset);
    return;
  }
  for (let row = 0; row < h; row += 1) {
    const start = from.offset + row * from.stride;
    to.bytes.set(from.bytes.subarray(start, start + length), to.offset + row * to.stride);
  }
}

export function sameRows(a: Rows, b: Rows, { w, h }: FrameRect): boolean {
  const length = w * BYTES_PER_PIXEL;
  const left = asBuffer(a.bytes);
  const right = asBuffer(b.bytes);
  for (let row = 0; row < h; row += 1) {
    const inA = a.offset + row * a.stride;
    const inB = b.offset + row * b.stride;
    if (left.compare(right, inB, inB + length, inA, inA + length) !== 0) return false;
  }
  return true;
}

function asBuffer(bytes: Uint8Array): Buffer {
  return Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength);
}
