/*
 * Builds complete pictures from changed regions, either dividing colours by their opacity or
 * making every pixel opaque. After resize has made two empty pictures, each apply works on the one
 * that isn't the latest: it copies in what that one missed, writes the region and then makes it
 * the latest. A caller may therefore go on reading latest during the next apply, but has to be
 * done before the one after. A change of size starts over with empty pictures, so no reader may
 * still hold an old one then.
 */
import { union } from '#common/lib/rects.ts';
import { type FastKernel, loadFastKernel } from './fastKernel.ts';
import { BYTES_PER_PIXEL, contains, copyRows, type FrameRect, packed, rowsOf } from './frameRect.ts';
import { unpremultiplyRows } from './unpremultiplyRows.ts';
import { ensureBytes } from './wasm.ts';

/**
 * Keeps the whole picture up to date from regions that changed. It has two: while one is being sent, the next region
 * goes into the other.
 */
export class FrameAssembler {
  readonly kernel: 'wasm-simd' | 'js';
  width = 0;
  height = 0;
  readonly #fast: FastKernel | null;
  #bufs: [Uint8Array, Uint8Array] = [new Uint8Array(), new Uint8Array()];
  /** Where regions wait for the fast kernel. */
  #incoming: Uint8Array = new Uint8Array();
  #latest: 0 | 1 = 0;
  /** What each lacks of the other. */
  #stale: [FrameRect | null, FrameRect | null] = [null, null];

  /**
   * Without an argument the fast kernel is used if it loads, and the JavaScript one otherwise.
   * Asking for 'wasm-simd' by name throws instead of falling back.
   */
  constructor(kernel?: 'wasm-simd' | 'js') {
    this.#fast = kernel === 'js' ? null : loadFastKernel();
    if (kernel === 'wasm-simd' && !this.#fast) {
      throw new Error('WebAssembly SIMD is not available in this runtime');
    }
    this.kernel = this.#fast ? 'wasm-simd' : 'js';
  }

  get frameBytes(): number {
    return this.width * this.height * BYTES_PER_PIXEL;
  }

  /** Stays untouched until the region after the next. */
  get latest(): Uint8Array {
    return this.#bufs[this.#latest];
  }

  resize(width: number, height: number): void {
    if (!isWhole(width, 1) || !isWhole(height, 1)) throw new Error(`invalid frame size ${width}x${height}`);
    // The same size keeps the pictures and what is known about them, so this may be called before
    // every region.
    if (width === this.width && height === this.height) return;
    this.width = width;
    this.height = height;
    const frames = this.#allocate(this.frameBytes);
    this.#bufs = [frames[0], frames[1]];
    this.#incoming = frames[2];
    this.#latest = 0;
    // Both new pictures are all zeros, so neither lacks anything of the other.
    this.#stale = [null, null];
  }

  apply(bytes: Uint8Array, rect: FrameRect, alpha: boolean): void {
    // Comes before any change, so a refused region leaves both pictures and their bookkeeping as
    // they were.
    this.#check(bytes, rect);
    const target = this.#latest === 0 ? 1 : 0;
    const missing = this.#stale[target];
    // A new region that covers all that is missing would overwrite the copy at once, so it is
    // skipped. With {0,0,2,1} missing, a region {7,1,1,1} needs the copy and {0,0,8,2} doesn't.
    if (missing && !contains(rect, missing)) {
      copyRows(
        rowsOf(this.latest, this.width, missing),
        rowsOf(this.#bufs[target], this.width, missing),
        missing,
      );
    }
    this.#stale[target] = null;
    this.#write(bytes, rect, target, alpha);
    // Has to run before the switch below: #latest still names the older picture, which now lacks
    // this region.
    this.#stale[this.#latest] = union(this.#stale[this.#latest], rect);
    this.#latest = target;
  }

  #check(bytes: Uint8Array, rect: FrameRect) {
    const { x, y, w, h } = rect;
    const isInside =
      isWhole(x, 0) &&
      isWhole(y, 0) &&
      isWhole(w, 1) &&
      isWhole(h, 1) &&
      x + w <= this.width &&
      y + h <= this.height;
    if (!isInside) {
      throw new Error(`region ${w}x${h}@${x},${y} is outside the ${this.width}x${this.height} frame`);
    }
    const needed = w * h * BYTES_PER_PIXEL;
    // More bytes than needed are fine, since a buffer may be as large as the whole picture; only
    // the first w × h × 4 are used.
    if (bytes.length < needed) throw new Error(`region carries ${bytes.length} bytes, needs ${needed}`);
  }

  #write(bytes: Uint8Array, rect: FrameRect, target: 0 | 1, alpha: boolean) {
    const from = packed(bytes, rect);
    const to = rowsOf(this.#bufs[target], this.width, rect);
    if (!alpha) {
      copyRows(from, to, rect);
      makeOpaque(to, rect);
    } else if (this.#fast) {
      // The kernel only reaches its own memory, so the region is copied there first. It fits
      // because a checked region is never larger than the picture. Surplus bytes are cut off, as
      // set() would throw on them.
      this.#incoming.set(bytes.subarray(0, rect.w * rect.h * BYTES_PER_PIXEL));
      // An address in the kernel's memory. In an 8 × 2 picture of 64 bytes, the second buffer
      // starts at 64 and the pixel 7,1 lies 60 further on, at 124.
      const place = this.#bufs[target].byteOffset + to.offset;
      this.#fast.unpremultiply(this.#incoming.byteOffset, from.stride, place, to.stride, rect.w, rect.h);
    } else unpremultiplyRows(from, to, rect);
  }

  /** Three empty pictures, in the fast kernel's memory if there is one. */
  #allocate(length: number): [Uint8Array, Uint8Array, Uint8Array] {
    if (!this.#fast) return [new Uint8Array(length), new Uint8Array(length), new Uint8Array()];
    const { memory } = this.#fast;
    // Has to come before memory.buffer is read: when WebAssembly memory grows, its former buffer
    // is detached and views on it become empty.
    ensureBytes(memory, length * 3);
    // Cleared because the same memory may still hold pictures of the size before.
    const frame = (place: number) => new Uint8Array(memory.buffer, place * length, length).fill(0);
    return [frame(0), frame(1), frame(2)];
  }
}

function makeOpaque({ bytes, offset, stride }: ReturnType<typeof rowsOf>, { w, h }: FrameRect) {
  for (let row = 0; row < h; row += 1) {
    // The opacity is the fourth byte of each pixel.
    const start = offset + row * stride + 3;
    for (let at = start; at < start + w * BYTES_PER_PIXEL; at += BYTES_PER_PIXEL) bytes[at] = 255;
  }
}

function isWhole(value: number, low: number): boolean {
  return Number.isInteger(value) && value >= low;
}
