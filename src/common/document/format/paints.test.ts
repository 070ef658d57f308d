/*
 * Checks that a style laid over another shows the paint it brings. The table gives a style, a
 * change and the result, in which fields that would hide the new paint are gone and unrelated ones
 * stay. The last test asks for the single colour of letters, ground and border.
 */
import { expect, test } from 'vitest';
import { overStyle, singleColour } from './paints.ts';
import type { GradientFill, StyleSpec } from './style.ts';

const several: GradientFill = { kind: 'linear', stops: [] };
const red = { raw: 'red' };

// biome-ignore format: one case a line
test.each<[StyleSpec, StyleSpec, StyleSpec]>([
  [{ colorStyle: red, fontSize: 9 }, { color: 'accent' }, { color: 'accent', fontSize: 9 }],
  [{ color: 'text', textGradient: several }, { colorStyle: red }, { colorStyle: red }],
  [{ textImage: { assetId: 'a', fit: 'cover' }, color: 'text' }, { textGradient: several }, { textGradient: several, color: 'text' }],
  [{ fill: several }, { backgroundRaw: 'red' }, { backgroundRaw: 'red' }],
  [{ borderGradient: several, borderWidth: 2 }, { borderColor: 'line' }, { borderColor: 'line', borderWidth: 2 }],
  [{ glow: { color: red, blur: 1 }, glowGradient: several }, { glow: { color: red, blur: 9 } }, { glow: { color: red, blur: 9 } }],
])('nothing of %j hides the paint of %j', (style, change, expected) => {
  // `toEqual` takes a field that is undefined for a missing one, so a field taken away matches
  // either way.
  expect(overStyle(style, change)).toEqual(expected);
});

test('several colours are no single one', () => {
  const letters: StyleSpec = {
    color: 'text',
    textGradient: several,
    background: 'panel',
    borderColorRaw: 'red',
  };
  // The gradient lies over the plain `color`, which is therefore not reported.
  expect(singleColour(letters, 'colorStyle')).toBeUndefined();
  expect(singleColour(letters, 'fill')).toEqual({ token: 'panel' });
  expect(singleColour(letters, 'borderColorStyle')).toEqual(red);
});
