// The format of the simulator's car paints.
import type { PaintImage } from './contracts.ts';

const messages = {
  TGA_HEADER: 'This is not a TGA file (the header is too short).',
  TGA_TYPE:
    'This TGA type is not supported. Save it as a 24-bit or 32-bit true-colour TGA (RLE or uncompressed).',
  TGA_BITS: 'This TGA is not 24-bit or 32-bit. Save it as a 24-bit or 32-bit TGA.',
  TGA_NOT_SQUARE: 'An iRacing paint is square. This file is not.',
  TGA_SIZE: 'The paint must be between 256 and 2048 pixels square (iRacing paints are usually 2048 x 2048).',
  TGA_ORIGIN:
    'This TGA is stored right-to-left, which iRacing does not use. Re-save it from your paint program.',
  TGA_TRUNCATED: 'This TGA is cut short or damaged. Export it again.',
};
export type TgaCode = keyof typeof messages;

export class TgaError extends Error {
  readonly code: TgaCode;
  constructor(code: TgaCode) {
    super(messages[code]);
    this.code = code;
  }
}

interface TgaHeader {
  rle: boolean;
  side: number;
  bits: 24 | 32;
  alphaBits: number;
  topDown: boolean;
  /** Where the pixels begin. */
  dataOffset: number;
}

const HEADER_BYTES = 18;
const TRUE_COLOUR = 2;
const TRUE_COLOUR_RLE = 10;
const MIN_SIDE = 256;
const MAX_SIDE = 2048;
const RIGHT_TO_LEFT = 16;
const TOP_DOWN = 32;
/** The most pixels that one packet holds. */
const PACKET = 128;

/**
 * The length comes first, because the view needs 18 bytes. After that the first check that fails
 * decides the message, and the limit on the side holds what decodeTga allocates to 2048 · 2048 · 4
 * bytes.
 */
function readTgaHeader(bytes: Uint8Array): TgaHeader {
  if (bytes.length < HEADER_BYTES) throw new TgaError('TGA_HEADER');
  const file = new DataView(bytes.buffer, bytes.byteOffset, HEADER_BYTES);
  const type = file.getUint8(2);
  const mapType = file.getUint8(1);
  const side = file.getUint16(12, true);
  const bits = file.getUint8(16);
  const descriptor = file.getUint8(17);
  if ((type !== TRUE_COLOUR && type !== TRUE_COLOUR_RLE) || mapType > 1) throw new TgaError('TGA_TYPE');
  if (bits !== 24 && bits !== 32) throw new TgaError('TGA_BITS');
  if (side !== file.getUint16(14, true)) throw new TgaError('TGA_NOT_SQUARE');
  if (side < MIN_SIDE || side > MAX_SIDE) throw new TgaError('TGA_SIZE');
  if (descriptor & RIGHT_TO_LEFT) throw new TgaError('TGA_ORIGIN');
  // Without a map mapType is 0 and so is the product, whatever the other fields hold. A map of 256
  // entries of 24 bits is 768 bytes to skip.
  const mapBytes = mapType * file.getUint16(5, true) * Math.ceil(file.getUint8(7) / 8);
  return {
    rle: type === TRUE_COLOUR_RLE,
    side,
    bits,
    alphaBits: descriptor & 15,
    topDown: (descriptor & TOP_DOWN) !== 0,
    dataOffset: HEADER_BYTES + file.getUint8(0) + mapBytes,
  };
}

/** Throws for what is no paint. */
export function decodeTga(bytes: Uint8Array): PaintImage {
  const { rle, side, bits, alphaBits, topDown, dataOffset } = readTgaHeader(bytes);
  const size = bits / 8;
  const total = side * side;
  const pixels = new Uint8Array(total * 4);
  let at = dataOffset;
  for (let done = 0; done < total; ) {
    // An unpacked file is handled as one packet that holds the whole picture and has no head.
    const head = rle ? bytes[at++] : undefined;
    if (rle && head === undefined) throw new TgaError('TGA_TRUNCATED');
    // A head of 130 means a run: (130 & 127) + 1 = 3 pixels, with step 0 so that the same bytes
    // are read three times. A head of 2 means three pixels with bytes of their own.
    const count = head === undefined ? total : (head & 127) + 1;
    const step = head !== undefined && head > 127 ? 0 : size;
    const after = at + (step === 0 ? size : count * size);
    if (done + count > total || after > bytes.length) throw new TgaError('TGA_TRUNCATED');
    for (const end = done + count; done < end; done++, at += step) {
      const row = Math.floor(done / side);
      // Worked out for each pixel, since a packet may run on into the next row. From the bottom,
      // pixel 0 of a paint of 256 goes to 255 · 256 = 65280, the start of the last row.
      const to = (topDown ? done : done + (side - 1 - 2 * row) * side) * 4;
      pixels[to] = bytes[at + 2] ?? 0;
      pixels[to + 1] = bytes[at + 1] ?? 0;
      pixels[to + 2] = bytes[at] ?? 0;
      pixels[to + 3] = size === 4 ? (bytes[at + 3] ?? 0) : 255;
    }
    at = after;
  }
  return { width: side, height: side, bits, alphaBits, pixels };
}

/** As the simulator writes them: rows from the bottom, packets within a row. */
export function encodeTga(image: PaintImage, options: { rle?: boolean; alphaBits?: number } = {}): Buffer {
  const { width, height, bits, pixels } = image;
  const { rle = true, alphaBits = image.alphaBits } = options;
  const size = bits / 8;
  // Room for the worst case. Raw packets need one head to 128 pixels; a run of two or more saves
  // at least 3 bytes, enough for its own head and that of a raw packet it cuts off.
  const file = Buffer.alloc(HEADER_BYTES + height * (width * size + Math.ceil(width / PACKET)));
  file[2] = rle ? TRUE_COLOUR_RLE : TRUE_COLOUR;
  file.writeUInt16LE(width, 12);
  file.writeUInt16LE(height, 14);
  file[16] = bits;
  file[17] = bits === 32 ? alphaBits & 15 : 0;

  const source = new DataView(pixels.buffer, pixels.byteOffset, pixels.byteLength);
  let at = HEADER_BYTES;
  /** One row, each pixel as the number that its bytes in the file make. */
  const row = new Uint32Array(width);
  const write = (from: number, count: number) => {
    for (let x = from; x < from + count; x++) at = file.writeUIntLE(row[x] ?? 0, at, size);
  };
  for (let y = height - 1; y >= 0; y--) {
    for (let x = 0; x < width; x++) {
      // Red 1, green 2, blue 3 and opacity 4 read as 0x01020304 and become 0x04010203, which write
      // puts down from the low end as 3, 2, 1, 4. With 24 bits the opacity is dropped, so it can't
      // break a run.
      const colour = source.getUint32((y * width + x) * 4);
      row[x] = (colour >>> 8) | (size === 4 ? colour << 24 : 0);
    }
    if (!rle) {
      write(0, width);
      continue;
    }
    for (let x = 0; x < width; ) {
      let count = 1;
      while (count < PACKET && x + count < width && row[x + count] === row[x]) count++;
      if (count > 1) {
        file[at++] = PACKET + count - 1;
        write(x, 1);
      } else {
        // Up to the next two that are equal.
        while (count < PACKET && x + count < width && row[x + count] !== row[x + count + 1]) count++;
        // At most 127, so the bit that marks a run stays clear. The look ahead finds undefined
        // behind the row's last pixel, which therefore joins the packet.
        file[at++] = count - 1;
        write(x, count);
      }
      x += count;
    }
  }
  // Cuts off the room that packing didn't use.
  return file.subarray(0, at);
}
