import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { refreshFonts, useFonts } from './useFonts.ts';

test('a font that one view uploads can be chosen in the others at once', async () => {
  let stored: object[] = [];
  vi.stubGlobal('fetch', async () => Response.json(stored));
  const Choice = () => <p>{useFonts().options.at(-1)?.label}</p>;
  const { host } = show(<Choice />);
  stored = [{ id: 'font-own', family: 'Own', dataUrl: 'data:font/woff2;base64,' }];
  await refreshFonts();
  await expect.poll(() => host.textContent).toBe('Own');
});
