// What a picture is, by its own first bytes: the ending of its name proves nothing.

export interface ImageHeader {
  ext: 'png' | 'webp';
  width: number;
  height: number;
}

export interface StillImage {
  ext: 'png' | 'jpg' | 'webp' | 'gif';
  kind: 'still' | 'gif';
}

const PNG = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
const JPEG = Buffer.from([0xff, 0xd8, 0xff]);

/** Null for anything but a PNG or WebP picture. */
export function sniffImageHeader(bytes: Buffer): ImageHeader | null {
  if (startsWith(bytes, PNG)) {
    const isWhole = bytes.length >= 24 && textAt(bytes, 12, 4) === 'IHDR';
    return isWhole ? { ext: 'png', width: bytes.readUInt32BE(16), height: bytes.readUInt32BE(20) } : null;
  }
  const size = isWebp(bytes) ? webpSize(bytes) : null;
  return size && { ext: 'webp', width: size[0], height: size[1] };
}

/** A still picture or a GIF; null for anything else. */
export function sniffStillImage(bytes: Buffer): StillImage | null {
  if (startsWith(bytes, PNG)) return { ext: 'png', kind: 'still' };
  if (startsWith(bytes, JPEG)) return { ext: 'jpg', kind: 'still' };
  if (isWebp(bytes)) return { ext: 'webp', kind: 'still' };
  return /^GIF8[79]a/.test(textAt(bytes, 0, 6)) ? { ext: 'gif', kind: 'gif' } : null;
}

function isWebp(bytes: Buffer): boolean {
  return textAt(bytes, 0, 4) === 'RIFF' && textAt(bytes, 8, 4) === 'WEBP';
}

/** Width and height stand elsewhere in each of the three forms: lossy, lossless and extended. */
function webpSize(bytes: Buffer): [number, number] | null {
  switch (textAt(bytes, 12, 4)) {
    case 'VP8 ':
      if (bytes.length < 30 || bytes.readUIntBE(23, 3) !== 0x9d012a) return null;
      return [bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff];
    case 'VP8L': {
      if (bytes.length < 25 || bytes[20] !== 0x2f) return null;
      const bits = bytes.readUInt32LE(21);
      return [(bits & 0x3fff) + 1, ((bits >>> 14) & 0x3fff) + 1];
    }
    case 'VP8X':
      return bytes.length < 30 ? null : [bytes.readUIntLE(24, 3) + 1, bytes.readUIntLE(27, 3) + 1];
    default:
      return null;
  }
}

function startsWith(bytes: Buffer, start: Buffer): boolean {
  return bytes.subarray(0, start.length).equals(start);
}

function textAt(bytes: Buffer, offset: number, length: number): string {
  return bytes.toString('latin1', offset, offset + length);
}
