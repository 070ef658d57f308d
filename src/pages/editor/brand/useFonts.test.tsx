/*
 * Checks that refreshFonts reaches what is already on the page: the list of choices in a mounted
 * view, and text that is set in a font whose file has been replaced. The fetch is a stub whose
 * answer each test changes between two refreshes.
 */
import wide from '@fontsource/michroma/files/michroma-latin-400-normal.woff2?inline';
import narrow from '@fontsource/saira-condensed/files/saira-condensed-latin-400-normal.woff2?inline';
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { loadFont } from '../../core/theme/loadFont.ts';
import { refreshFonts, useFonts } from './useFonts.ts';

test('a font that one view uploads can be chosen in the others at once', async () => {
  let stored: object[] = [];
  vi.stubGlobal('fetch', async () => Response.json(stored));
  const Choice = () => <p>{useFonts().options.at(-1)?.label}</p>;
  const { host } = show(<Choice />);
  // The view was shown before this font existed, and the refresh is called outside of it, so the
  // name can arrive only through the shared store.
  stored = [{ id: 'font-own', family: 'Own', dataUrl: 'data:font/woff2;base64,' }];
  await refreshFonts();
  await expect.poll(() => host.textContent).toBe('Own');
});

test('a newer file of a font takes the place of the one that the page shows', async () => {
  let dataUrl = narrow;
  vi.stubGlobal('fetch', async () => Response.json([{ id: 'font-twice', family: 'Twice', dataUrl }]));
  const { host } = show(<span style={{ fontFamily: 'font-twice' }}>Harbour Cup</span>);
  const width = () => host.querySelector('span')?.getBoundingClientRect().width ?? 0;
  await refreshFonts();
  await loadFont('font-twice');
  const before = width();
  dataUrl = wide;
  await refreshFonts();
  // The same words have to become at least half as wide again, which shows that the wide file is
  // in use under the unchanged id.
  await expect.poll(width).toBeGreaterThan(before * 1.5);
});
