/*
 * Pins down how a page finds its service, how stored paths become addresses, and which addresses
 * count as foreign http. The last two tests use the default page address, which here leads to port
 * 7878.
 */
import { expect, test } from 'vitest';
import { isUnsafeAddress, overlayBaseUrl, resolveMediaPath } from './serverAddress.ts';

// The query's port goes before the page's own, and 7878 comes last. 0 and 65536 are out of range
// and "80a" is no number, so those rows fall through to 7878.
test.each([
  ['studio', '7912', '', 'http://studio:7912'],
  ['localhost', '5173', '?a=1&hubPort=7912', 'http://localhost:7912'],
  ['', '', '', 'http://localhost:7878'],
  ['localhost', '', '?hubPort=0', 'http://localhost:7878'],
  ['localhost', '', '?hubPort=65536', 'http://localhost:7878'],
  ['localhost', '', '?hubPort=80a', 'http://localhost:7878'],
])('the service of a page at %s:%s%s is %s', (hostname, port, search, base) => {
  expect(overlayBaseUrl({ hostname, port, search })).toBe(base);
});

test('stored media come from the service, web and data addresses from where they are', () => {
  expect(resolveMediaPath('//assets/clip/a.webm')).toBe('http://localhost:7878/assets/clip/a.webm');
  expect(resolveMediaPath('HTTPS://example.test/a.png')).toBe('HTTPS://example.test/a.png');
  expect(resolveMediaPath('data:image/png;base64,AA')).toBe('data:image/png;base64,AA');
});

// Host and port must both match: `localhost:80` is refused because the service is at 7878.
test.each([
  ['http://example.test/a.mp4', true],
  ['HTTP://localhost:80/a.mp4', true],
  ['http://127.0.0.1:7878/assets/a.mp4', false],
  ['https://example.test/a.mp4', false],
  ['/assets/a.mp4', false],
  [undefined, false],
])('pages refuse media from %s: %s', (address, isRefused) => {
  expect(isUnsafeAddress(address)).toBe(isRefused);
});
