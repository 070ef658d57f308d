/*
 * Builds small PNG files by hand, so that each row filter can be forced, and checks the reader's
 * pixels against those of sharp. A second test makes sure that unsuitable input yields null.
 */
import { crc32, deflateSync } from 'node:zlib';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { pngReader } from './pngReader.ts';

function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  // PNG numbers have their highest byte first, hence the swap.
  const number = (value: number) => Buffer.from(Uint32Array.of(value).buffer).swap32();
  // The length counts the data alone, while the checksum covers the type as well.
  return Buffer.concat([number(data.length), body, number(crc32(body))]);
}

/** Any bytes are a picture of that filter. */
function png(width: number, height: number, filter: number): Buffer {
  const size = Buffer.from(Uint32Array.of(width, height).buffer).swap32();
  const rows = Buffer.from({ length: height * (width * 4 + 1) }).map((_, at) =>
    at % (width * 4 + 1) === 0 ? filter : (at * at * 31 + at * 7) >> 3,
  );
  // Split into two chunks below, so the reader has to join them before it inflates.
  const packed = deflateSync(rows);
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', Buffer.concat([size, Buffer.from([8, 6, 0, 0, 0])])),
    ...[packed.subarray(0, 50), packed.subarray(50)].map((part) => chunk('IDAT', part)),
    chunk('IEND', new Uint8Array()),
  ]);
}

test.each([0, 1, 2, 3, 4])('reads rows of filter %i as every other program does', async (filter) => {
  const read = pngReader();
  // Other sizes take the same memory.
  for (const [width, height] of [
    [7, 5],
    [32, 18],
    [5, 3],
  ] as const) {
    const file = png(width, height, filter);
    const expected = await sharp(file).raw().toBuffer();
    const picture = read?.(file);
    // Swaps blue and red back: places 0, 1, 2 take from 2, 1, 0, and opacity stays.
    const rgba = picture?.pixels.map(
      (_, at, all) => all[at % 4 === 3 ? at : at + 2 - 2 * (at % 4)] as number,
    );
    expect(picture).toMatchObject({ width, height });
    expect(Buffer.from(rgba ?? []).equals(expected)).toBe(true);
  }
});

test('leaves other kinds of pictures to others', async () => {
  const read = pngReader();
  const raw = { width: 4, height: 2, channels: 3 } as const;
  // Three channels give a header without opacity, which the reader refuses.
  expect(read?.(await sharp(Buffer.alloc(24), { raw }).png().toBuffer())).toBeNull();
  expect(read?.(new Uint8Array())).toBeNull();
});
