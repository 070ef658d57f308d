/*
 * Checks that drawings requested together each get their own answer, and that one failed drawing
 * leaves the others whole.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { rasterise } from './rasterise.ts';

const square = (size: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="9" height="9"/></svg>`;

test('draws several pictures at once, and tells of one that is none', async () => {
  // allSettled keeps the order of the calls and lets the middle one reject, which shows below as
  // undefined.
  const drawn = await Promise.allSettled([
    rasterise(square(30)),
    rasterise('no drawing'),
    rasterise(square(40)),
  ]);
  const widths = await Promise.all(
    drawn.map((one) => (one.status === 'fulfilled' ? sharp(one.value).metadata() : null)),
  );
  expect(widths.map((one) => one?.width)).toEqual([30, undefined, 40]);
});
