/*
 * Checks the theme, font and colour tables against each other, then the lookups built on them. Ids
 * that themes name must exist, while an old or unknown id must still give something to draw, such
 * as the standard tower or the default font.
 */
import { expect, test } from 'vitest';
import { themeColourTokens } from './colours.ts';
import { builtInFonts, customFontId, fontStack, isCustomFontId, isFontId } from './fonts.ts';
import { findTheme, isPylonFamilyTheme, themeFamily, towerFamily, towerWidth } from './lookup.ts';
import { themeList } from './registry.ts';

test('theme ids are unique, and every family, font and colour that they name exists', () => {
  expect(new Set(themeList.map((theme) => theme.id)).size).toBe(themeList.length);
  const fonts = new Set<string>(builtInFonts.map((font) => font.id));
  // A Set drops duplicates, so equal sizes mean that no font id occurs twice.
  expect(fonts.size).toBe(builtInFonts.length);
  const colours = new Set<string>(themeColourTokens.map((token) => token.key));
  for (const theme of themeList) {
    expect(findTheme(theme.family ?? theme.id), theme.id).toBeDefined();
    expect(fonts, theme.id).toContain(theme.font);
    for (const [key, colour] of Object.entries(theme.colors)) {
      expect(colours, theme.id).toContain(key);
      expect(colour, theme.id).toMatch(/^#[\da-f]{6}$/);
    }
  }
});

test.each([
  ['f1-2026', 'qor-open-wheel', 'openWheel', undefined],
  ['kelp-road', 'kelp', 'pylon', 400],
  ['road', 'road', 'road', 286],
  ['tamsar', 'tamsar', 'standard', 228],
  ['from-a-newer-version', 'from-a-newer-version', 'standard', undefined],
])('%s is drawn as %s', (id, family, tower, width) => {
  expect([themeFamily(id), towerFamily(id), towerWidth(id)]).toEqual([family, tower, width]);
});

test('the road theme has another tower in its second style', () => {
  // The imsa style gives up the road theme's own width of 286, so towerWidth is undefined here.
  expect([towerFamily('road', 'imsa'), towerWidth('road', 'imsa')]).toEqual(['imsa', undefined]);
  expect(isPylonFamilyTheme('hollin')).toBe(true);
});

// In the last case the cut at 40 characters leaves 39 letters and a hyphen, and the trim after the
// cut takes that hyphen off.
test.each([
  ['My Font!', 'font-my-font'],
  ['  ', 'font-custom'],
  [`${'a'.repeat(39)} bold`, `font-${'a'.repeat(39)}`],
])('the font "%s" gets the id %s, which gives itself again', (name, id) => {
  expect(customFontId(name)).toBe(id);
  expect(customFontId(id.slice('font-'.length))).toBe(id);
  expect(isCustomFontId(id)).toBe(true);
});

test('every font falls back on the default one', () => {
  const [first] = builtInFonts;
  expect(fontStack('font-mine')).toBe(`'font-mine', ${first?.stack}`);
  expect(fontStack('gone')).toBe(first?.stack);
  // The font's own family comes first, then the default font's; the mono flag makes the last entry
  // monospace instead of sans-serif.
  expect(fontStack('b612-mono')).toBe('"B612 Mono", "Saira Variable", monospace');
  expect([isFontId('saira'), isFontId('font-mine'), isFontId('gone')]).toEqual([true, true, false]);
});
