/*
 * Probes real pictures given as data URLs, so it needs a page that can load images and read a
 * canvas.
 */
import { expect, test, vi } from 'vitest';
import { probeSponsorBay } from './sponsorBay.ts';

const picture = (colour: string, size = 8) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="${size}" height="${size}" fill="${colour}"/></svg>`,
  )}`;

// White has a luminance of 1, above the limit of 0.45, and black 0. A transparent logo has no
// weight to average and a broken one fails to load: both fall back to dark.
test.each([
  ['a white logo', picture('white', 300), 'dark'],
  ['a black logo', picture('black'), 'light'],
  ['a logo that nobody can see', picture('transparent'), 'dark'],
  ['a logo that is none', 'data:image/png;base64,AAAA', 'dark'],
])('%s stands on a ground on which it can be seen', async (_, logo, bay) => {
  expect(await probeSponsorBay(logo)).toBe(bay);
});

test('a logo that couldn’t be loaded is looked at again the next time', async () => {
  const url = '/media/back-soon.svg';
  expect(await probeSponsorBay(url)).toBe('dark');
  const source = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, 'src') as PropertyDescriptor;
  const load = vi.spyOn(HTMLImageElement.prototype, 'src', 'set').mockImplementation(function (
    this: HTMLImageElement,
  ) {
    source.set?.call(this, picture('black'));
  });
  // Light can only come from a second load: a remembered failure would answer dark again.
  expect(await probeSponsorBay(url)).toBe('light');
  load.mockRestore();
});
