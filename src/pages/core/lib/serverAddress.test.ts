/*
 * Checks how a page finds its service, and what kind of page its hash makes it. The location and
 * hash are passed in as values, so no real navigation is needed.
 */
import { expect, test } from 'vitest';
import { isBroadcastOutputPage, sourceKind } from './pageKind.ts';
import { overlayBaseUrl, resolveMediaPath } from './serverAddress.ts';

// A valid `hubPort` beats the page's own port. One out of range or not wholly digits is ignored,
// which leads back to 7878.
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
  // The doubled slash is reduced to one; left as it is, a browser would read "assets" as a host.
  expect(resolveMediaPath('//assets/clip/a.webm')).toBe('http://localhost:7878/assets/clip/a.webm');
  expect(resolveMediaPath('HTTPS://example.test/a.png')).toBe('HTTPS://example.test/a.png');
  expect(resolveMediaPath('data:image/png;base64,AA')).toBe('data:image/png;base64,AA');
});

// The two answers are separate: with `ndi=1` the kind is "app", yet the page is on air.
// `control=1` takes a program or an overlay off air, while `monitor=1` doesn't.
test.each([
  ['', 'app', false],
  ['#/control', 'app', false],
  ['#/program', 'obs-program', true],
  ['#/program?control=1', 'preview', false],
  ['#/program?monitor=1', 'obs-program', true],
  ['#/program?ndi=1', 'app', true],
  ['#/overlay/ticker?x=1&control=1', 'preview', false],
  ['#/overlay/custom/ab_9', 'obs-overlay', true],
])('"%s" is a page of the kind %s, on air: %s', (hash, kind, output) => {
  expect(sourceKind(hash)).toBe(kind);
  expect(isBroadcastOutputPage(hash)).toBe(output);
});
