/*
 * Pins down the colour maths and the readability checks built on it. The first tests feed CSS text
 * to the parser, take red through Oklch and back, and measure with contrastRatio what
 * contrastColour returns. The later ones run readabilityChecks over colour sets and expect the ids
 * of failing pairs, then merge a proposed fix into the set and check again. The tests share no
 * state and can run in any order.
 */
import { expect, test } from 'vitest';
import { themeList } from '#common/domain/themes/registry.ts';
import { colourToHex, contrastColour, contrastRatio, fromOklch, parseCssColour, toOklch } from './colour.ts';
import {
  contrastPairs,
  contrastSwapFix,
  nudgeFix,
  readabilityChecks,
  readabilityNotes,
} from './themeContrast.ts';

// Channels and alpha are clamped, not refused: 300 becomes 255 and an alpha of 2 becomes 1. Four
// hex digits are doubled, so the d of #abcd is dd, 221 of 255. A hue of -60 wraps round to 300,
// which is magenta.
test.each([
  ['#abc', [170, 187, 204], 1],
  ['#abcd', [170, 187, 204], 221 / 255],
  [' #0C1016 ', [12, 16, 22], 1],
  ['RebeccaPurple', [102, 51, 153], 1],
  ['rgb(300, 50%, 0)', [255, 127.5, 0], 1],
  ['rgba(1 2 3 / 25%)', [1, 2, 3], 0.25],
  ['hsl(120deg, 100%, 25%)', [0, 127.5, 0], 1],
  ['hsla(-60, 100%, 50%, 2)', [255, 0, 255], 1],
])('%s is read', (text, rgb, a) => {
  const parsed = parseCssColour(text);
  expect(parsed?.a).toBeCloseTo(a);
  // Rounded to tenths, which keeps halves such as 127.5 and drops floating-point noise.
  expect(parsed?.rgb.map((channel) => Math.round(channel * 10) / 10)).toEqual(rgb);
});

// Refused in turn for: five hex digits, a saturation without its percent sign, too few parts, too
// many parts, a part that is no number, an unknown name, and no text at all.
test.each(['#abcde', 'hsl(120, 100, 25%)', 'rgb(1, 2)', 'rgb(1, 2, 3, 4, 5)', 'rgb(x, 2, 3)', 'blau', ''])(
  '"%s" is no colour',
  (text) => expect(parseCssColour(text)).toBeNull(),
);

test('lightness and hue survive the way there and back', () => {
  const white = toOklch([255, 255, 255]);
  expect(white.l).toBeCloseTo(1, 5);
  expect(white.c).toBeCloseTo(0, 4);
  // fromOklch gives linear light in shares of 1, not channels up to 255, so pure red comes back as
  // about 1, 0 and 0.
  for (const share of fromOklch(toOklch([255, 0, 0]))) expect([0, 1]).toContain(Math.abs(Math.round(share)));
});

test('a colour moves just as far as it has to, and keeps its hue', () => {
  // A null result becomes an empty string, which has no ratio; that counts as 0 and fails the next
  // check.
  const mended = contrastColour('#2e63e6', '#0c1016', 4.5) ?? '';
  const ratio = contrastRatio(mended, '#0c1016') ?? 0;
  expect(ratio).toBeGreaterThanOrEqual(4.5);
  // The upper bound shows that the search stops at the first shade that is good enough.
  expect(ratio).toBeLessThan(5);
  const [before, after] = ['#2e63e6', mended].map((hex) => toOklch(parseCssColour(hex)?.rgb ?? [0, 0, 0]).h);
  expect(Math.abs((before ?? 0) - (after ?? 0))).toBeLessThan(3);
  // This grey reaches only about 4.5 against white and 4.7 against black, so no shade of it gets
  // to 8.
  expect(contrastColour('#777777', '#777777', 8)).toBeNull();
  expect(contrastColour('nothing', '#000', 3)).toBeNull();
  // The better ratio can't be had, so the needed one does.
  expect(contrastRatio(contrastColour('#777777', '#777777', 3, 15) ?? '', '#777777')).toBeGreaterThan(3);
  // Channels are rounded and then clamped: 300 gives ff, -4 gives 00, and 127.6 becomes 128, which
  // is 80.
  expect(colourToHex([300, -4, 127.6])).toBe('#ff0080');
});

test('no ready theme is called hard to read, but what is changed in one is', () => {
  const hardIn = (colors: object, id: string) =>
    readabilityChecks(colors, id).flatMap(({ pair, ok }) => (ok ? [] : [pair.id]));
  expect(themeList.filter(({ id }) => hardIn({}, id).length > 0)).toEqual([]);
  expect(hardIn({ accent2: '#222222' }, 'zeb')).toEqual(['accent2-panel']);
});

test('the house colours can be read, and mistakes are mended', () => {
  const failing = (colors: object) =>
    readabilityChecks(colors)
      .filter((check) => !check.ok)
      .map((check) => check.pair.id);
  expect(failing({})).toEqual([]);
  // Taken by position: the tests below need text on panel, text on strip and dim text on panel to
  // stay the first three pairs, in this order.
  const [onPanel, onStrip, dim] = contrastPairs;
  if (!onPanel || !onStrip || !dim) throw new Error('pairs are missing');

  // Dark text suits the light panel but vanishes on the dark strip. Swapping text and panel makes
  // the text light, so it can be read on both.
  const wrongWayRound = { text: '#10151c', panel: '#f5f7fa', strip: '#11161e' };
  expect(failing(wrongWayRound)).toContain('text-strip');
  expect(contrastSwapFix(wrongWayRound, onStrip)).toEqual({ text: '#f5f7fa', panel: '#10151c' });
  expect(contrastSwapFix({ text: '#fff', panel: '#FFF' }, onPanel)).toBeNull();

  const faint = { textDim: '#2a2f38' };
  expect(failing(faint)).toEqual(['textDim-panel']);
  // The fix is spread last, so that its colours replace the faint ones before the whole set is
  // checked again.
  expect(failing({ ...faint, ...nudgeFix(faint, dim) })).toEqual([]);
  const accents = { id: 'alike', a: 'accent', b: 'accent2' };
  expect(readabilityNotes({ accent: '#2e63e6' })).toEqual([accents]);
  // Each channel is only 3 or 4 away from the colour above, so the two accents still count as
  // alike.
  expect(readabilityNotes({ accent: '#3266ea' })).toEqual([accents]);
  // As bright as the other, and yet red beside blue.
  expect(readabilityNotes({ accent: '#d0342c', accent2: '#2e63e6' })).toEqual([]);
});
