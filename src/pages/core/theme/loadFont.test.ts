/*
 * Runs the loader against a stubbed service, page and clock, adding uploads to the service's list
 * between calls to see when a font is found.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { loadFont } from './loadFont.ts';

// What the next file loads looks whether there is a page.
afterAll(() => void vi.unstubAllGlobals());

test('a font that arrives after the page shows without a reload', async () => {
  vi.useFakeTimers();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const stored = [{ id: 'font-old', dataUrl: 'data:old' }];
  vi.stubGlobal('fetch', async () => Response.json(stored));
  const shown: string[] = [];
  const text = { style: {}, getBoundingClientRect: () => ({ width: 480 }), remove() {} };
  vi.stubGlobal('document', {
    fonts: { load: async (font: string) => shown.push(font.split('"')[1] ?? '') },
    createElement: () => text,
    head: { append() {} },
    documentElement: { append() {}, style: { setProperty() {} } },
  });
  // The stub writes out the list as it stands at each request, so the copy kept from this call
  // lacks later additions.
  await loadFont('font-old');
  stored.push({ id: 'font-new', dataUrl: 'data:new' });
  await loadFont('font-new');
  expect(shown).toEqual(['font-old', 'font-new']);

  await loadFont('font-late');
  stored.push({ id: 'font-late', dataUrl: 'data:late' });
  await vi.advanceTimersByTimeAsync(1000);
  expect(shown).toContain('font-late');

  // One that was deleted is not asked for all day.
  await loadFont('font-gone');
  await vi.runAllTimersAsync();
  // One warning for font-late, then four for font-gone: its first attempt and the retries after
  // 1000, 4000 and 15,000 ms.
  expect(warn).toHaveBeenCalledTimes(5);
});
