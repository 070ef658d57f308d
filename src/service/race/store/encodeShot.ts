// Makes a picture of the simulator small enough for the media library.
import type { Sharp } from 'sharp';

/** The media library takes no larger image. */
const MAX_BYTES = 256 * 1024;
/** From the largest and best to the smallest; a picture of pure noise fits at the last. */
const widths = [1280, 960, 720, 480];
const qualities = [82, 68, 55];

/** A data URL, or null when the bytes are no picture. `extension`: ".png", ".jpg", ".jpeg" or ".bmp". */
export async function encodeShot(bytes: Uint8Array, extension: string): Promise<string | null> {
  try {
    // Loaded with the first picture: most shows take none.
    const { default: sharp } = await import('sharp');
    const bitmap = extension === '.bmp' ? readBitmap(bytes) : null;
    const picture: Sharp = bitmap ? sharp(bitmap.pixels, { raw: bitmap }) : sharp(bytes);
    for (const width of widths) {
      const small = picture.clone().resize({ width, withoutEnlargement: true });
      for (const quality of qualities) {
        const jpeg = await small.clone().jpeg({ quality }).toBuffer();
        if (jpeg.length <= MAX_BYTES) return `data:image/jpeg;base64,${jpeg.toString('base64')}`;
      }
    }
    return null;
  } catch {
    return null;
  }
}

/** An uncompressed Windows bitmap of 24 or 32 bits; its rows mostly run from the bottom up. */
function readBitmap(bytes: Uint8Array) {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const start = view.getUint32(10, true);
  const width = view.getInt32(18, true);
  const signedHeight = view.getInt32(22, true);
  const height = Math.abs(signedHeight);
  const depth = view.getUint16(28, true) / 8;
  const rowBytes = Math.ceil((width * depth) / 4) * 4;
  if (view.getUint16(0) !== 0x424d || width <= 0 || (depth !== 3 && depth !== 4))
    throw new Error('no bitmap');
  if (start + rowBytes * height > bytes.length) throw new Error('the bitmap is cut off');

  const pixels = new Uint8Array(width * height * 3);
  let to = 0;
  for (let y = 0; y < height; y++) {
    let from = start + rowBytes * (signedHeight > 0 ? height - 1 - y : y);
    for (let x = 0; x < width; x++, from += depth, to += 3) {
      pixels[to] = bytes[from + 2] ?? 0;
      pixels[to + 1] = bytes[from + 1] ?? 0;
      pixels[to + 2] = bytes[from] ?? 0;
    }
  }
  return { pixels, width, height, channels: 3 as const };
}
