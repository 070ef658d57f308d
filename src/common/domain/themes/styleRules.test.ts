/*
 * Tries the gate for style values from both sides, with lists of what must pass and what must not,
 * then the rules for single declarations and for colours. The refused values are mostly different
 * spellings of the same two things: loading from elsewhere and breaking out of the declaration.
 */
import { expect, test } from 'vitest';
import { isColourValue } from './colours.ts';
import { isAllowedThemeDecl, isSafeCssValue } from './styleRules.ts';

/**
 * The space and the padding are deliberate: base64 data may be broken by white space and end in
 * "=".
 */
const png = 'url("data:image/png;base64,iVBO Rw0K+/==")';

test.each([
  'red',
  '0 2px 8px rgb(0 0 0 / 40%), inset 0 0 0 1px #fff',
  'linear-gradient(90deg, var(--accent), transparent 40%)',
  png,
  `${png}, URL( data:image/jpg;base64,AAAA )`,
  'polygon(0 0, 100% 0, 90% 100%)',
])('a theme may write %s', (value) => expect(isSafeCssValue(value)).toBe(true));

test.each([
  '',
  'red; position: fixed',
  'red } body { color: red',
  'url(https://example.org/x.png)',
  'url(https://example.org/x.png',
  'URL("//example.org/x.png")',
  'u\\72l(https://example.org/x.png)',
  'url(#)',
  'url("data:image/svg+xml;base64,AAAA")',
  `${png}, url(https://example.org/x.png)`,
  'image-set("https://example.org/x.png" 1x)',
  '-webkit-image-set("https://example.org/x.png" 1x)',
  'src("https://example.org/x.png")',
  'element(#secret)',
  'expression (alert(1))',
  'JavaScript:alert(1)',
  '@import "x"',
  'a'.repeat(4097),
  7,
])('a theme may not write %s', (value) => expect(isSafeCssValue(value)).toBe(false));

// The address is never closed, so the pattern for pictures can't match, and the `url(` left
// standing gets the value refused. The time limit guards against a pattern that retries the 4000
// spaces in every split.
test('a picture that never ends is refused at once', () => {
  const start = performance.now();
  expect(isSafeCssValue(`url(data:image/png;base64,${' '.repeat(4000)}`)).toBe(false);
  expect(performance.now() - start).toBeLessThan(1000);
});

test.each([
  ['leaderboard', 'classChip', 'display', 'none', true],
  ['leaderboard', 'classChip:even', 'display', 'none', false],
  ['leaderboard', 'classChip', 'display', 'flex', false],
  ['leaderboard', 'position', 'display', 'none', false],
  ['ticker', 'classChip', 'display', 'none', false],
  ['ticker', 'row', 'color', '#fff', true],
  ['ticker', 'row', 'position', 'fixed', false],
])('%s %s may have %s: %s → %s', (overlay, slot, property, value, allowed) => {
  expect(isAllowedThemeDecl(overlay, slot, property, value)).toBe(allowed);
});

test.each([
  ['#abcd', true],
  [' RGB(1 2 3 / 40%) ', true],
  ['hsla(10, 20%, 30%, .5)', true],
  ['rebeccapurple', true],
  ['#abcde', false],
  ['rgb(var(--x))', false],
  ['ab', false],
  [undefined, false],
])('%s is a colour: %s', (value, colour) => expect(isColourValue(value)).toBe(colour));
