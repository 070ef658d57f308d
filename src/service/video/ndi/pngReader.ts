import { inflateSync } from 'node:zlib';
import { BYTES_PER_PIXEL } from './frameRect.ts';
import { ensureBytes, loadWasm, type WasmMemory } from './wasm.ts';

export interface Picture {
  /** Blue, green, red, opacity. */
  readonly pixels: Buffer;
  readonly width: number;
  readonly height: number;
}

/** `unfilter.wat` is its source. Places are bytes in its memory, sizes pixels. */
interface PngKernel {
  readonly memory: WasmMemory;
  unfilter(from: number, to: number, width: number, height: number): void;
}

const CODE =
  'AGFzbQEAAAABGgRgAXsBe2ACe3sBe2ADe3t7AXtgBH9/f38AAwUEAAECAwUDAQABBxUCBm1lbW9yeQIACHVuZmlsdGVyAAMKjgQEGAAgACAA' +
  '/Q0CAQADBgUEBwoJCAsODQwPCyQAIAAgAf17IAAgAf1R/QwBAQEBAQEBAQEBAQEBAQEB/U79cQtsAQN7IAD9iQEhACAB/YkBIQEgAv2JASEC' +
  'IAEgAv2RASEDIAAgAv2RASEEIAMgBP2OAf2AASEFIAP9gAEhAyAE/YABIQQgASACIAQgBf0z/VIhASAAIAEgAyAEIAX9lgH9M/1SIQAgACAA' +
  '/WYL4AICA38EeyABIAJBBGxrIQYCQANAIANFDQEgAC0AACEEIABBAWohACACIQX9DAAAAAAAAAAAAAAAAAAAAAAhB/0MAAAAAAAAAAAAAAAA' +
  'AAAAACEJIARB/QFxRQRAAkADQCAFQQRJDQH9DAAAAAAAAAAAAAAAAAAAAAAhCiAEBEAgBv0AAgAhCgsgASAA/QAAABAAIAr9bv0LAgAgAEEQ' +
  'aiEAIAFBEGohASAGQRBqIQYgBUEEayEFDAALCwsCQANAIAVFDQEgBv1cAgAhCP0MAAAAAAAAAAAAAAAAAAAAACEKIARBAUYEQCAHIQoLIARB' +
  'AkYEQCAIIQoLIARBA0YEQCAHIAgQASEKCyAEQQRGBEAgByAIIAkQAiEKCyAA/VwAABAAIAr9biEHIAEgB/1aAgAAIAghCSAAQQRqIQAgAUEE' +
  'aiEBIAZBBGohBiAFQQFrIQUMAAsLIANBAWshAwwACwsL';

const FIRST_CHUNK = 8;
/** Eight bits each for red, green, blue and opacity, all rows in their order. */
const USUAL = Buffer.from([8, 6, 0, 0, 0]);

/**
 * Reads PNGs as browsers film them, in a quarter of the time that a library for all pictures takes. Null for any other.
 * A picture lasts until the next but one.
 */
export function pngReader(): ((png: Uint8Array) => Picture | null) | null {
  const kernel = loadWasm<PngKernel>(CODE);
  if (!kernel) return null;
  const { memory } = kernel;
  let turn = 0;
  return (png) => {
    const file = Buffer.from(png.buffer, png.byteOffset, png.byteLength);
    const chunks = chunksOf(file);
    const header = chunks.find(({ type }) => type === 'IHDR')?.data;
    if (!header?.subarray(8).equals(USUAL)) return null;
    const width = header.readUInt32BE(0);
    const height = header.readUInt32BE(4);
    const row = width * BYTES_PER_PIXEL;
    const length = height * (row + 1);
    const packed = chunks.filter(({ type }) => type === 'IDAT').map(({ data }) => data);
    // With room to spare, else it asks for as much again at the end; and too much to share memory with others.
    const chunkSize = length + Buffer.poolSize;
    const rows = inflateSync(Buffer.concat(packed), { chunkSize, maxOutputLength: chunkSize });
    if (rows.length !== length) return null;
    // A row of zeros and the picture, twice; then the rows as they came.
    const place = row * (height + 1);
    ensureBytes(memory, 2 * place + length);
    new Uint8Array(memory.buffer).set(rows, 2 * place);
    // Gives its memory back now: waiting for the collector, a film took a hundred megabytes.
    rows.buffer.transfer(0);
    turn = 1 - turn;
    const start = turn * place + row;
    Buffer.from(memory.buffer, start - row, row).fill(0);
    kernel.unfilter(2 * place, start, width, height);
    return { pixels: Buffer.from(memory.buffer, start, row * height), width, height };
  };
}

function chunksOf(png: Buffer): { type: string; data: Buffer }[] {
  const chunks: { type: string; data: Buffer }[] = [];
  for (let at = FIRST_CHUNK; at + 12 <= png.length; ) {
    const end = at + 8 + png.readUInt32BE(at);
    chunks.push({ type: png.toString('latin1', at + 4, at + 8), data: png.subarray(at + 8, end) });
    at = end + 4;
  }
  return chunks;
}
