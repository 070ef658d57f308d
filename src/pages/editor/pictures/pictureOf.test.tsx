import wide from '@fontsource-variable/orbitron/files/orbitron-latin-wght-normal.woff2?inline';
import { expect, test, vi } from 'vitest';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { loadFont } from '../../core/theme/loadFont.ts';
import { pictureOf } from './pictureOf.ts';

/** Where the last column of the picture lies that isn't empty. */
async function lastColumn(picture: Blob): Promise<number> {
  const { width, height } = await createImageBitmap(picture);
  const canvas = new OffscreenCanvas(width, height).getContext('2d');
  canvas?.drawImage(await createImageBitmap(picture), 0, 0);
  const pixels = canvas?.getImageData(0, 0, width, height).data ?? [];
  let last = 0;
  pixels.forEach((value, index) => {
    if (index % 4 === 3 && value > 0) last = Math.max(last, (index >> 2) % width);
  });
  return last;
}

test('words in an uploaded font are as wide in a saved picture as on the page', async () => {
  const ask = fetch;
  const fonts = [{ id: 'font-own', family: 'Own', dataUrl: wide }];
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
  expect(picture && Math.abs((await lastColumn(picture)) - width)).toBeLessThan(5);
});
