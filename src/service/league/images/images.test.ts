/*
 * Checks the image code from both sides: what it writes must read back unchanged, and spoilt files
 * must be refused with the right code or message. Pictures are computed from pixel positions, so a
 * failure repeats exactly. For PNG, sharp gives the second opinion in both directions, while
 * paints are read back by the module that wrote them. The last two tests set out a few pixels by
 * hand and expect exact bytes.
 */
import sharp, { type Sharp } from 'sharp';
import { expect, test } from 'vitest';
import { compositeOver, resizePixels } from './compose.ts';
import type { PaintImage } from './contracts.ts';
import { decodePng, encodePng } from './png.ts';
import { decodeTga, encodeTga } from './tga.ts';

const SIDE = 256;

/** Long runs, single pixels and, in its last rows, noise. */
function paint(bits: 24 | 32): PaintImage {
  // In row 0 the first 130 pixels are equal and take two run packets, of 128 and 2, since a packet
  // holds at most 128. The other 126 alternate between 200 and 9 and go into one raw packet.
  const pixels = new Uint8Array(SIDE * SIDE * 4).map((_, at) => {
    const [x, y] = [(at >> 2) % SIDE, Math.floor(at / 4 / SIDE)];
    if (at % 4 === 3 && bits === 24) return 255;
    return y > 200 ? (at * 7919) >> 3 : x < 130 ? y : x % 2 ? 9 : 200;
  });
  return { width: SIDE, height: SIDE, bits, alphaBits: bits === 32 ? 8 : 0, pixels };
}

test.each([
  [24, true],
  [24, false],
  [32, true],
  [32, false],
] as const)('a paint of %s bits comes back as it was written, packed: %s', (bits, rle) => {
  const image = paint(bits);
  const file = encodeTga(image, { rle });
  expect(decodeTga(file)).toEqual(image);
  expect(() => decodeTga(file.subarray(0, -1))).toThrow('cut short');
});

test('a paint is read whichever way its rows and its extras stand', () => {
  const image = paint(32);
  const plain = encodeTga(image, { rle: false });
  const header = Buffer.from(plain.subarray(0, 18));
  // The header now announces 3 spare bytes and a map of 2 entries of 24 bits, so the pixels begin
  // at 18 + 3 + 6 = 27. The 32 in byte 17 turns the row order round, and the same pixel bytes must
  // then give the picture upside down.
  header[0] = 3;
  header[1] = 1;
  header.writeUInt16LE(2, 5);
  header[7] = 24;
  header[17] = 8 | 32;
  const file = Buffer.concat([header, Buffer.alloc(3 + 2 * 3), plain.subarray(18)]);
  const rows = Array.from({ length: SIDE }, (_, y) =>
    image.pixels.subarray(y * SIDE * 4, (y + 1) * SIDE * 4),
  );
  expect(Buffer.from(decodeTga(file).pixels)).toEqual(Buffer.concat(rows.reverse()));
});

test.each<[string, (file: Buffer) => unknown]>([
  ['TGA_HEADER', (file) => file.subarray(0, 17)],
  ['TGA_TYPE', (file) => file.writeUInt8(3, 2)],
  ['TGA_BITS', (file) => file.writeUInt8(16, 16)],
  ['TGA_NOT_SQUARE', (file) => file.writeUInt16LE(512, 14)],
  ['TGA_SIZE', (file) => [12, 14].map((at) => file.writeUInt16LE(255, at))],
  ['TGA_ORIGIN', (file) => file.writeUInt8(16, 17)],
  // The last packet runs past the picture.
  ['TGA_TRUNCATED', (file) => file.writeUInt8(255, file.length - 5)],
])('a file that is no paint says why: %s', (code, spoil) => {
  const pixels = new Uint8Array(SIDE * SIDE * 4).fill(7);
  // Leaves a last packet that isn't full.
  pixels[0] = 8;
  // The changed pixel is in the top row, which is written last, in packets of 1, 128 and 127
  // pixels. The final one is a head of 254 and four bytes of colour, so 255 at length − 5 asks for
  // 128 pixels where 127 are left.
  const file = encodeTga({ ...paint(32), pixels });
  const spoilt = spoil(file);
  expect(() => decodeTga(spoilt instanceof Uint8Array ? spoilt : file)).toThrow(
    expect.objectContaining({ code }),
  );
});

const noise = Buffer.from({ length: 40 * 30 * 4 }).map((_, at) => (at * 7919) >> 3);
const picture = sharp(noise, { raw: { width: 40, height: 30, channels: 4 } });

test.each<[string, Sharp]>([
  ['colours with opacity', picture],
  ['colours', picture.clone().removeAlpha()],
  ['greys', picture.clone().removeAlpha().greyscale()],
  ['greys with opacity', picture.clone().greyscale()],
  ['fine colours', picture.clone().toColourspace('rgb16')],
])('reads a PNG of %s', async (_, source) => {
  const file = await source.png({ adaptiveFiltering: true }).toBuffer();
  const expected = await sharp(file).toColourspace('srgb').ensureAlpha().raw().toBuffer();
  const { width, height, pixels } = decodePng(file);
  expect([width, height]).toEqual([40, 30]);
  expect(Buffer.from(pixels).equals(expected)).toBe(true);
});

test('writes a PNG that others read, too', async () => {
  const file = encodePng({ width: 40, height: 30, pixels: noise });
  expect((await sharp(file).raw().toBuffer()).equals(noise)).toBe(true);
  expect(() => encodePng({ width: 40, height: 31, pixels: noise })).toThrow('bad image');
});

test('refuses a PNG that it can’t read, or that is damaged', async () => {
  const file = await picture.clone().png().toBuffer();
  const huge = Buffer.from(file);
  huge.writeUInt32BE(100_000, 16);
  const taller = Buffer.from(file);
  taller.writeUInt32BE(31, 20);
  const cases: [Buffer, string][] = [
    [Buffer.from('GIF89a'.padEnd(40)), 'not a PNG'],
    [file.subarray(0, -20), 'truncated'],
    [huge, 'bad size'],
    [taller, 'truncated image data'],
    [await picture.clone().png({ palette: true }).toBuffer(), 'unsupported colour type 3'],
    [await picture.clone().png({ progressive: true }).toBuffer(), 'interlaced PNG'],
  ];
  for (const [bytes, message] of cases) expect(() => decodePng(bytes)).toThrow(message);
});

test('a banner lies over the paint, whose own opacity stays unless it is told to give way', () => {
  const base: PaintImage = {
    width: 2,
    height: 1,
    bits: 32,
    alphaBits: 8,
    pixels: Uint8Array.of(0, 100, 200, 40, 1, 2, 3, 4),
  };
  const layer = { width: 2, height: 1, pixels: Uint8Array.of(255, 0, 0, 51, 9, 9, 9, 0) };
  // A share of 51 / 255 = 0.2 gives 0.2 · 255 = 51 and 0.8 · 100 = 80; with "over" the opacity
  // becomes 51 + 0.8 · 40 = 83. The second pixel of the layer is clear and changes nothing.
  expect([...compositeOver(base, layer).pixels]).toEqual([51, 80, 160, 40, 1, 2, 3, 4]);
  expect([...compositeOver(base, layer, { alpha: 'over' }).pixels]).toEqual([51, 80, 160, 83, 1, 2, 3, 4]);
});

test('a picture keeps its colour at clear edges when it is resized', () => {
  const red = [255, 0, 0, 255];
  const clear = [0, 0, 0, 0];
  const halves = { width: 4, height: 1, pixels: Uint8Array.from([red, clear, red, red].flat()) };
  // The first target pixel covers one red and one clear pixel: its opacity is 127.5, rounded to
  // 128, and dividing by it brings red back to 255.
  expect([...resizePixels(halves, 2, 1)]).toEqual([255, 0, 0, 128, 255, 0, 0, 255]);
  const dot = { width: 1, height: 1, pixels: Uint8Array.from(red) };
  expect([...resizePixels(dot, 2, 2)]).toEqual([red, red, red, red].flat());
});
