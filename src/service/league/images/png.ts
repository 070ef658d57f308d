/*
 * Turns PNG files into plain pixels and back. Reading splits the file into chunks, checks the size
 * and format in the header, joins and unpacks the image data, undoes the row filters in place and
 * only then spreads the samples to four bytes a pixel. Unpacked rows hold one filter byte and then
 * their pixel bytes, so both directions count in steps of rowBytes + 1. Writing knows one format,
 * 8-bit colours with opacity. What is refused ends in a PngError.
 */
import { constants, crc32, deflateSync, inflateSync } from 'node:zlib';
import type { Pixels } from './contracts.ts';

export class PngError extends Error {}

const SIGNATURE = Buffer.from('\x89PNG\r\n\x1a\n', 'latin1');
/** Signature and header. */
const MIN_BYTES = 33;
const MAX_SIDE = 4096;
/** Of the colour types; palettes aren't read. */
const channelsOf: Readonly<Record<number, number>> = { 0: 1, 2: 3, 4: 2, 6: 4 };
/** Room for what some programs write behind the last row. */
const SPARE_BYTES = 65_536;

/** Reads pictures without palette and interlacing, and throws for others. */
export function decodePng(bytes: Uint8Array): Pixels {
  const file = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (file.length < MIN_BYTES || !file.subarray(0, 8).equals(SIGNATURE)) throw new PngError('not a PNG');
  const chunks = readChunks(file);
  const header = chunks.find(({ type }) => type === 'IHDR')?.data;
  if (!header || header.length < 13) throw new PngError('not a PNG');
  const [width, height] = [header.readUInt32BE(0), header.readUInt32BE(4)];
  const [depth = 0, colourType = 0] = header.subarray(8);
  const channels = channelsOf[colourType];
  // Must come before the sizes are used: buffers are measured by them, at most 4096 · 4096 · 4
  // bytes, or 64 MiB, for the result.
  if (Math.min(width, height) === 0 || Math.max(width, height) > MAX_SIDE) throw new PngError('bad size');
  if (!channels) throw new PngError(`unsupported colour type ${colourType}`);
  if (depth !== 8 && depth !== 16) throw new PngError(`unsupported bit depth ${depth}`);
  if (header[12] !== 0) throw new PngError('interlaced PNG');
  // The chunks are pieces of a single compressed stream, cut at any byte, so they are joined in
  // file order before unpacking.
  const data = chunks.filter(({ type }) => type === 'IDAT').map((chunk) => chunk.data);
  if (data.length === 0) throw new PngError('no image data');

  const sample = depth / 8;
  const step = channels * sample;
  const rowBytes = width * step;
  const rows = inflate(Buffer.concat(data), (rowBytes + 1) * height);
  undoFilters(rows, { rowBytes, height, step });

  const pixels = new Uint8Array(width * height * 4);
  const isGrey = channels < 3;
  const alphaAt = channels % 2 === 0 ? (channels - 1) * sample : null;
  for (let y = 0, to = 0; y < height; y++) {
    for (let x = 0, from = y * (rowBytes + 1) + 1; x < width; x++, from += step, to += 4) {
      // Samples of 16 bits stand with the high byte first, so reading one byte keeps 0x12 of
      // 0x1234.
      pixels[to] = rows[from] ?? 0;
      pixels[to + 1] = rows[isGrey ? from : from + sample] ?? 0;
      pixels[to + 2] = rows[isGrey ? from : from + 2 * sample] ?? 0;
      pixels[to + 3] = alphaAt === null ? 255 : (rows[from + alphaAt] ?? 0);
    }
  }
  return { width, height, pixels };
}

/** Colours with opacity, 8 bits each. */
export function encodePng({ width, height, pixels }: Pixels): Buffer {
  if (width < 1 || height < 1 || pixels.length !== width * height * 4) throw new PngError('bad image');
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  // Depth 8 and colour type 6; the three bytes left at zero include the one for interlacing.
  header.set([8, 6], 8);
  const rowBytes = width * 4;
  // Each row begins with its filter: none.
  const rows = Buffer.alloc((rowBytes + 1) * height);
  for (let y = 0; y < height; y++) {
    rows.set(pixels.subarray(y * rowBytes, (y + 1) * rowBytes), y * (rowBytes + 1) + 1);
  }
  const chunks = [chunk('IHDR', header), chunk('IDAT', deflateSync(rows)), chunk('IEND', Buffer.alloc(0))];
  return Buffer.concat([SIGNATURE, ...chunks]);
}

function chunk(type: string, data: Buffer): Buffer {
  const named = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const ends = [data.length, crc32(named)].map((value) => {
    const bytes = Buffer.alloc(4);
    bytes.writeUInt32BE(value);
    return bytes;
  });
  return Buffer.concat([ends[0] as Buffer, named, ends[1] as Buffer]);
}

function readChunks(file: Buffer): { type: string; data: Buffer }[] {
  const chunks: { type: string; data: Buffer }[] = [];
  for (let at = 8; at + 8 <= file.length; ) {
    const end = at + 8 + file.readUInt32BE(at);
    const type = file.toString('latin1', at + 4, at + 8);
    if (end > file.length) throw new PngError('truncated');
    if (type === 'IEND') break;
    chunks.push({ type, data: file.subarray(at + 8, end) });
    // Behind the data stands a checksum.
    at = end + 4;
  }
  return chunks;
}

/** Never more than the picture needs, whatever a crafted file would grow to. */
function inflate(data: Buffer, length: number): Buffer {
  try {
    // Output over the limit makes inflateSync throw, which ends in the same error as damaged data.
    // Z_SYNC_FLUSH lets a stream without its end return what it holds, and the length check below
    // decides whether that is enough.
    const limits = { maxOutputLength: length + SPARE_BYTES, finishFlush: constants.Z_SYNC_FLUSH };
    const rows = inflateSync(data, limits);
    if (rows.length >= length) return rows;
  } catch {
    // Damaged.
  }
  throw new PngError('truncated image data');
}

/** Each row begins with the way in which its bytes are told by those before (left, above). */
function undoFilters(
  rows: Buffer,
  { rowBytes, height, step }: { rowBytes: number; height: number; step: number },
) {
  for (let y = 0; y < height; y++) {
    const start = y * (rowBytes + 1) + 1;
    const filter = rows[start - 1] ?? 0;
    if (filter > 4) throw new PngError(`bad filter ${filter}`);
    if (filter === 0) continue;
    for (let x = 0; x < rowBytes; x++) {
      const at = start + x;
      // A whole pixel back, not a byte, so that red is told by red. Rows and bytes must be undone
      // in order, because left and up are read as already restored.
      const left = x >= step ? (rows[at - step] ?? 0) : 0;
      const up = y > 0 ? (rows[at - rowBytes - 1] ?? 0) : 0;
      const corner = x >= step && y > 0 ? (rows[at - rowBytes - 1 - step] ?? 0) : 0;
      const told =
        filter === 1 ? left : filter === 2 ? up : filter === 3 ? (left + up) >> 1 : nearest(left, up, corner);
      // The buffer keeps the low byte, as the filters need: 200 + 100 is stored as 44.
      rows[at] = (rows[at] ?? 0) + told;
    }
  }
}

/** The one that comes closest to left + up − corner. */
function nearest(left: number, up: number, corner: number): number {
  const [toLeft, toUp, toCorner] = [
    Math.abs(up - corner),
    Math.abs(left - corner),
    Math.abs(left + up - 2 * corner),
  ];
  // On a tie left wins over up and up over corner, an order that the format prescribes. With left
  // 10, up 20 and corner 15 the distances are 5, 5 and 0, so corner is taken.
  if (toLeft <= toUp && toLeft <= toCorner) return left;
  return toUp <= toCorner ? up : corner;
}
