import { expect, test } from 'vitest';
import { probeSponsorBay } from './sponsorBay.ts';

const picture = (colour: string, size = 8) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="${size}" height="${size}" fill="${colour}"/></svg>`,
  )}`;

test.each([
  ['a white logo', picture('white', 300), 'dark'],
  ['a black logo', picture('black'), 'light'],
  ['a logo that nobody can see', picture('transparent'), 'dark'],
  ['a logo that is none', 'data:image/png;base64,AAAA', 'dark'],
])('%s stands on a ground on which it can be seen', async (_, logo, bay) => {
  expect(await probeSponsorBay(logo)).toBe(bay);
});
