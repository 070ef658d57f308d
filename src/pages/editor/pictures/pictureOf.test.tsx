/*
 * Checks saved pictures by what is in them, so it needs a browser that really paints. Two tests
 * draw text, turn it into a picture and look up which pixel columns are filled; the third watches
 * the serializer and measures the markup instead.
 */
import wide from '@fontsource-variable/orbitron/files/orbitron-latin-wght-normal.woff2?inline';
import { expect, test, vi } from 'vitest';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { loadFont } from '../../core/theme/loadFont.ts';
import { pictureOf } from './pictureOf.ts';

/** The first and the last column of the picture that aren't empty. */
async function columnsOf(picture: Blob): Promise<[first: number, last: number]> {
  const { width, height } = await createImageBitmap(picture);
  const canvas = new OffscreenCanvas(width, height).getContext('2d');
  canvas?.drawImage(await createImageBitmap(picture), 0, 0);
  const pixels = canvas?.getImageData(0, 0, width, height).data ?? [];
  const filled: number[] = [];
  // Each pixel has four bytes, the fourth being its opacity. At a width of 600, index 2403 is the
  // opacity of pixel 600, which is column 0 of the second row.
  pixels.forEach((value, index) => {
    if (index % 4 === 3 && value > 0) filled.push((index >> 2) % width);
  });
  // An empty picture gives [width, 0], which lies outside of what the tests below accept.
  return filled.reduce(([first, last], x) => [Math.min(first, x), Math.max(last, x)], [width, 0]);
}

test('words in an uploaded font are as wide in a saved picture as on the page', async () => {
  const ask = fetch;
  const fonts = [{ id: 'font-own', family: 'Own', dataUrl: wide }];
  // Only the list of fonts is made up. Other requests go on to the real fetch, which had to be
  // kept before it was replaced.
  vi.stubGlobal('fetch', async (address: string) =>
    address.endsWith('/api/editor/fonts') ? Response.json(fonts) : ask(address),
  );
  await loadFont('font-own');
  const { host } = show(
    <div style={{ width: 600, height: 60, font: `40px ${fontStack('font-own')}` }}>
      <span>50 PTS</span>
    </div>,
  );
  const page = host.firstElementChild as HTMLElement;
  const width = page.firstElementChild?.getBoundingClientRect().width ?? 0;
  const picture = await pictureOf(page);
  // The text begins at the left edge, so its last filled column is about as large as its width on
  // the page.
  expect(picture && Math.abs((await columnsOf(picture))[1] - width)).toBeLessThan(5);
});

test('words that were shrunk to fit stand in their place', async () => {
  const { host } = show(
    <div style={{ display: 'flex', width: 600, height: 60, font: '31.9px sans-serif', textAlign: 'center' }}>
      <span>HHHHHHHHHHHHHHHHHHHHHH</span>
    </div>,
  );
  const picture = await pictureOf(host.firstElementChild as HTMLElement);
  expect(picture && (await columnsOf(picture))[0]).toBeLessThan(4);
});

test('the league’s logo isn’t copied into each element of a picture', async () => {
  const write = vi.spyOn(XMLSerializer.prototype, 'serializeToString');
  const { style } = document.documentElement;
  style.setProperty('--league-logo', `url(data:image/png;base64,${'A'.repeat(100_000)})`);
  const { host } = show(
    <div style={{ width: 600, height: 60 }}>
      <span>1</span>
      <span>2</span>
    </div>,
  );
  await pictureOf(host.firstElementChild as HTMLElement);
  style.removeProperty('--league-logo');
  // The logo alone has 100,000 characters, so even a single copy of it in the markup would break
  // this limit.
  expect(write.mock.results[0]?.value.length).toBeLessThan(100_000);
});
