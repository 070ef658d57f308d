/*
 * Feeds checkImageFile with files made on the spot and follows its outcomes: kept bytes, a redrawn
 * or smaller picture, or a refusal with its text key. It needs a browser's canvas and image
 * decoder.
 */
import { expect, test } from 'vitest';
import { checkImageFile } from './checkImageFile.ts';

/** Noise can't be packed: the worst that a picture can be. */
async function picture(
  width: number,
  height: number,
  { noise = false, type = 'image/png' } = {},
): Promise<File> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (noise) {
    const data = new ImageData(width, height);
    // Computed instead of random, so the pixels are the same in each run: index 3 gives 3 * 7919 *
    // 3 = 71271, and 71271 % 256 = 103.
    for (let at = 0; at < data.data.length; at++) data.data[at] = (at * 7919 * (at % 251)) % 256;
    context?.putImageData(data, 0, 0);
  } else {
    context?.fillRect(0, 0, width / 2, height);
  }
  return new File([await canvas.convertToBlob({ type })], 'a', { type });
}
const file = (content: string, type: string) => new File([content], 'a', { type });
const drawing = (content: string) =>
  file(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 12">${content}</svg>`, 'image/svg+xml');
const gif = new File(
  [Uint8Array.from(atob('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'), (c) => c.charCodeAt(0))],
  'a.gif',
  { type: 'image/gif' },
);

test('a small picture stays as it is, to the byte', async () => {
  const small = await picture(40, 30);
  const answer = await checkImageFile(small);
  if (!answer.ok) throw new Error(answer.refused);
  expect(answer.image).toMatchObject({ width: 40, height: 30 });
  // Fetching the data URL decodes it back to bytes.
  const stored = await (await fetch(answer.image.dataUrl)).bytes();
  expect(stored).toEqual(await small.bytes());
});

// The photo exceeds 2048 * 2048 pixels, so it is scaled by 2048 / 8000 = 0.256, and 5000 becomes
// 1280. The drawing's longer side grows to 480, and its 2:1 shape gives 240.
test.each<[string, () => Promise<File> | File, object]>([
  [
    'a photo of 40 megapixels',
    () => picture(8000, 5000, { type: 'image/jpeg' }),
    { width: 2048, height: 1280 },
  ],
  [
    'a moving picture stands still',
    () => gif,
    { dataUrl: expect.stringMatching(/^data:image\/png/), width: 1 },
  ],
  ['a small drawing stays sharp', () => drawing('<path d="M0 0h9v9z"/>'), { width: 480, height: 240 }],
])('%s is made to fit', async (_, make, image) => {
  expect(await checkImageFile(await make())).toMatchObject({ ok: true, image });
});

test('what is hard to pack becomes smaller until there is room for it, or none', async () => {
  const noise = await picture(800, 600, { noise: true });
  const answer = await checkImageFile(noise);
  if (!answer.ok) throw new Error(answer.refused);
  // Base64 makes four characters of three bytes: 256 KiB become about 349,500, and 1.34 allows
  // about 351,270, which leaves room for the prefix.
  expect(answer.image.dataUrl.length).toBeLessThan(256 * 1024 * 1.34);
  expect(answer.image.width).toBeLessThan(800);
  // 1100 is just above the 1024 bytes below which nothing is tried, so shrinking does start. It
  // tries widths 800, 560 and 392, then gives up at 274, below the least side of 320.
  expect(await checkImageFile(noise, 1100)).toEqual({
    ok: false,
    refused: 'control.builder.image.budgetFull',
  });
});

// The optional last column is the room; without it the default limit holds. 16000 * 4001 is
// 64,016,000 pixels, just over the 64,000,000 allowed.
test.each<[string, () => Promise<File> | File, string, number?]>([
  ['a text', () => file('A', 'text/plain'), 'control.builder.dropBadType'],
  ['a text that says it is a picture', () => file('A', 'image/png'), 'control.builder.image.invalid'],
  [
    'a picture that breaks off',
    async () => {
      const whole = await picture(800, 600, { noise: true });
      // The first half still loads as a picture, so it is isWholePicture that must notice the
      // missing end. The type is given again to get past the first check.
      return new File([whole.slice(0, whole.size / 2)], 'a', { type: whole.type });
    },
    'control.builder.image.cutOff',
  ],
  [
    'a photo that breaks off',
    async () => {
      const whole = await picture(800, 600, { noise: true, type: 'image/jpeg' });
      return new File([whole.slice(0, whole.size / 2)], 'a', { type: whole.type });
    },
    'control.builder.image.cutOff',
  ],
  ['a full graphic', () => picture(1, 1), 'control.builder.image.budgetFull', 0],
  ['too many pixels', () => picture(16000, 4001), 'control.builder.image.tooManyPixels'],
  ['a script in a drawing', () => drawing('<script>alert(1)</script>'), 'control.upload.svg.content'],
  [
    'a drawing that loads something',
    () => drawing('<path fill="url(https://a.b/c)"/>'),
    'control.upload.svg.outside',
  ],
])('refused with its reason: %s', async (_, make, refused, room) => {
  expect(await checkImageFile(await make(), room)).toMatchObject({ ok: false, refused });
});
