/*
 * Pins down the addresses a page makes from its own location and the size it reports. The address
 * tests put a plain object or a `URL` in place of the globals, while the version and resize tests
 * pass everything in as arguments.
 */
import { expect, test, vi } from 'vitest';
import { appUrlWithHubPort, hubSocketUrl } from './hubAddress.ts';
import { reportViewportOnResize, staleReloadAddress } from './pageClient.ts';

test.each([
  ['?hubPort=7912#/overlay/custom/ab_9', ':7912/ws?src=obs-overlay&overlay=custom%3Aab_9'],
  ['#/overlay/lower-third?edge=left', ':8080/ws?src=obs-overlay&overlay=driver-card'],
  ['#/overlay/custom/no%20id', ':8080/ws?src=obs-overlay'],
  ['#/program', ':8080/ws?src=obs-program'],
  ['#/program?control=1', ':8080/ws?src=preview'],
  ['#/program?ndi=1', ':8080/ws?src=app&onair=1'],
  ['?key=s%26cret#/control', ':8080/ws?src=app&key=s%26cret'],
])('the page %s presents itself to the service', (address, expected) => {
  // A window that is its own `top` stands for a page outside any frame.
  const page = { top: null as unknown };
  page.top = page;
  vi.stubGlobal('window', page);
  vi.stubGlobal('location', new URL(`http://studio:8080/${address}`));
  expect(hubSocketUrl()).toBe(`ws://studio${expected}`);
});

test('links to other pages keep the port of the service', () => {
  vi.stubGlobal('location', new URL('http://studio/index.html?hubPort=7912&key=x#/control'));
  expect(appUrlWithHubPort('#/program')).toBe('http://studio/index.html?hubPort=7912#/program');
});

test('a page loads itself again once for each newer version of the service', () => {
  const page = 'http://studio/?hubPort=7912#/program';
  // The first call writes `qorv=590` into the address, so the second, started from that address,
  // gets null and the page can't reload in a circle. 591 differs from the remembered 590 and
  // replaces it.
  const again = staleReloadAddress(page, 590, 588);
  expect(again).toBe('http://studio/?hubPort=7912&qorv=590#/program');
  expect(staleReloadAddress(again ?? '', 590, 588)).toBeNull();
  expect(staleReloadAddress(again ?? '', 591, 588)).toContain('qorv=591');
  for (const host of [588, 500, 'x']) expect(staleReloadAddress(page, host, 588)).toBeNull();
});

test('tells the size of the source in device pixels, after resizing has settled', () => {
  vi.useFakeTimers();
  const sizes: number[][] = [];
  const page = Object.assign(new EventTarget(), { innerWidth: 960, innerHeight: 540, devicePixelRatio: 2 });
  reportViewportOnResize({ reportViewport: (...size) => sizes.push(size) }, page as unknown as Window);
  // Each resize comes 399 ms after the one before, 1 ms short of the settling time, and so cancels
  // its timer. Only 640 lasts the full 400 ms: 640 × 2 = 1280. The 1920 comes from the report made
  // at once, before any resize.
  for (const width of [800, 700, 0, 640]) {
    page.innerWidth = width;
    page.dispatchEvent(new Event('resize'));
    vi.advanceTimersByTime(399);
  }
  vi.advanceTimersByTime(1);
  expect(sizes).toEqual([
    [1920, 1080],
    [1280, 1080],
  ]);
});
