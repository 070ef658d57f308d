import { expect, test } from 'vitest';
import { hasBlockedMarkup, isBundleDataUrl, isSupportAddress } from './community.ts';

test.each([
  ['https://example.org/me?x=1', true],
  ['https://shop.some-name.example', true],
  ['http://example.org', false],
  ['https://user:pass@example.org', false],
  ['https://localhost/x', false],
  [' https://example.org', false],
  ['https://[::1]/', false],
  [`https://example.org/${'a'.repeat(300)}`, false],
  ['example.org', false],
])('%s may stand as a support address: %s', (text, valid) => expect(isSupportAddress(text)).toBe(valid));

test.each([
  '<script>x</script>',
  'JavaScript : alert(1)',
  '< iframe src=x>',
  '<img src=x onerror=alert(1)>',
  '<svg/onload=alert(1)>',
  '<a title=">" onclick = x>',
  '<p srcdoc="x">',
])('a package may not say %s', (text) => expect(hasBlockedMarkup(text)).toBe(true));

test.each([
  'Gap < 1 s on track = battle',
  'P1 > P2, online=yes',
  'description: a script for JavaScript fans',
])('a package may say %s', (text) => expect(hasBlockedMarkup(text)).toBe(false));

test('markup is found in time in a text made to be slow', () => {
  const start = performance.now();
  for (const piece of ['<a', '<a ', '<a on', ' on', ' ']) hasBlockedMarkup(`<a${piece.repeat(200_000)}`);
  expect(performance.now() - start).toBeLessThan(1000);
});

test.each([
  ['data:image/png;base64,AAAA', true],
  ['data:application/font-woff2;base64,AA==', true],
  ['data:video/webm;codecs=vp9;base64,AAAA', true],
  ['data:image/svg+xml;base64,AAAA', false],
  ['data:text/html;base64,AAAA', false],
  ['data:image/png,<b>', false],
])('%s is a picture, font, clip or sound: %s', (text, valid) => expect(isBundleDataUrl(text)).toBe(valid));
