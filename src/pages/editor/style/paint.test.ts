/*
 * Checks which stops a new gradient gets, what counts as a gradient, and which plain colour stands
 * in for it. Patches are applied with patched before they are read back, and the border cases go
 * on to the CSS that elementStyleCss makes of them.
 */
import { expect, test } from 'vitest';
import { colourOf } from '#common/document/format/paints.ts';
import type { ColourValue, FillSpec, StyleSpec } from '#common/document/format/style.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { elementStyleCss } from '../../overlays/custom/look/elementStyle.ts';
import { colourPatch } from './colourValue.ts';
import {
  fullestColour,
  gradientFrom,
  gradientOf,
  gradientOrNone,
  gradientPatch,
  withWholeBorder,
} from './paint.ts';

// A missing colour starts at accent. A start at accent2 has to end in accent, since the usual end
// would repeat it.
test.each<[ColourValue | undefined, string, string]>([
  [undefined, 'accent', 'accent2'],
  [{ token: 'accent2' }, 'accent2', 'accent'],
  [{ token: 'text' }, 'text', 'accent2'],
])('a gradient that begins with %j ends in another colour', (colour, from, to) => {
  expect(gradientFrom(colour).stops.map(({ color }) => color)).toEqual([{ token: from }, { token: to }]);
});

test('only what runs from one colour into another is a gradient', () => {
  // A radial fill with this lone stop fails on the minimum of two stops, not on its kind.
  const [stop] = gradientFrom(undefined).stops;
  expect(gradientOrNone({ kind: 'radial', stops: stop ? [stop] : [] })).toBe(null);
  expect(gradientOrNone({ kind: 'image', assetId: 'a', mode: 'cover' } satisfies FillSpec)).toBe(null);
});

test.each(['rgba(255,255,255,0.35)', 'rgba(0,0,0,0)', 'transparent'])(
  'what is left of a gradient that begins with %s is its colour',
  (raw) => {
    const [accent, other] = gradientFrom(undefined).stops;
    if (!accent || !other) throw new Error('No stops');
    // Both theme colours count with opacity 1 against 0.35 or 0. The sort is stable, so the tie
    // goes to accent, which comes first.
    expect(fullestColour({ stops: [{ at: 0, color: { raw } }, accent, other] })).toEqual({ token: 'accent' });
  },
);

test('letters keep the first colour of a gradient that is taken away, and a border becomes visible with one', () => {
  const letters: StyleSpec = { color: 'text' };
  const shaded = patched(letters, gradientPatch(letters, 'text', gradientFrom(colourOf(letters, 'text'))));
  expect(gradientOf(shaded, 'text')?.stops[0]?.color).toEqual({ token: 'text' });
  const plain = patched(shaded, gradientPatch(shaded, 'text', null));
  expect([gradientOf(plain, 'text'), colourOf(plain, 'text')]).toEqual([null, { token: 'text' }]);
  // An empty style has no border and gets width 2. With width 5 the key must be absent, or the
  // patch would overwrite it.
  expect(gradientPatch({}, 'border', gradientFrom(undefined))).toMatchObject({ borderWidth: 2 });
  expect(gradientPatch({ borderWidth: 5 }, 'border', gradientFrom(undefined))).not.toHaveProperty(
    'borderWidth',
  );
});

// A width brings the colour line, and a colour brings width 2. Taking the width away must not
// bring it back.
test.each<[string, StyleSpec, Patch<StyleSpec>, string | undefined]>([
  ['a width', {}, { borderWidth: 4 }, '4px 4px 4px 4px'],
  ['one side', {}, { borderSides: { top: 3 } }, '3px 0px 0px 0px'],
  ['a colour', {}, colourPatch('border', { raw: 'red' }), '2px 2px 2px 2px'],
  ['no width any more', { borderColorRaw: 'red', borderWidth: 2 }, { borderWidth: undefined }, undefined],
])('a border that gets %s is drawn as that says', (_, style, patch, width) => {
  const { borderWidth } = elementStyleCss(patched(style, withWholeBorder(style, patch)) as StyleSpec);
  expect(borderWidth).toBe(width);
});
