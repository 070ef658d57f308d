/*
 * Lays small pieces of markup into the page and compares the answer of `hasContent` with the
 * expected one. The host has to be attached: `isDrawn` goes by computed styles, which a detached
 * element doesn't have.
 */
import { expect, test } from 'vitest';
import { hasContent } from './overlayContent.ts';

test.each([
  ['', false],
  ['<div></div>', false],
  ['<div><div></div><div></div></div>', false],
  ['<div><div></div><div><p>Lap 3</p></div></div>', true],
  ['<div><span>Lap 3</span></div>', true],
  ['<div style="background: red"></div>', true],
  ['<div data-empty><p>Lap 3</p></div>', false],
  ['<div class="custom-overlay"><div data-emph></div></div>', false],
  ['<div class="custom-overlay"><div data-emph><p></p></div></div>', true],
])('what an overlay holds: %s', (html, expected) => {
  const host = document.createElement('div');
  host.innerHTML = html;
  document.body.append(host);
  expect(hasContent(host)).toBe(expected);
  host.remove();
});
