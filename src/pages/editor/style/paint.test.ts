import { expect, test } from 'vitest';
import type { ColourValue, FillSpec, StyleSpec } from '#common/document/format/style.ts';
import { patched } from '../doc/elements.ts';
import { colourOf } from './colourValue.ts';
import { gradientFrom, gradientOf, gradientOrNone, gradientPatch } from './paint.ts';

test.each<[ColourValue | undefined, string, string]>([
  [undefined, 'accent', 'accent2'],
  [{ token: 'accent2' }, 'accent2', 'accent'],
  [{ token: 'text' }, 'text', 'accent2'],
])('a gradient that begins with %j ends in another colour', (colour, from, to) => {
  expect(gradientFrom(colour).stops.map(({ color }) => color)).toEqual([{ token: from }, { token: to }]);
});

test('only what runs from one colour into another is a gradient', () => {
  const [stop] = gradientFrom(undefined).stops;
  expect(gradientOrNone({ kind: 'radial', stops: stop ? [stop] : [] })).toBe(null);
  expect(gradientOrNone({ kind: 'image', assetId: 'a', mode: 'cover' } satisfies FillSpec)).toBe(null);
});

test('letters keep the first colour of a gradient that is taken away, and a border becomes visible with one', () => {
  const letters: StyleSpec = { color: 'text' };
  const shaded = patched(letters, gradientPatch(letters, 'text', gradientFrom(colourOf(letters, 'text'))));
  expect(gradientOf(shaded, 'text')?.stops[0]?.color).toEqual({ token: 'text' });
  const plain = patched(shaded, gradientPatch(shaded, 'text', null));
  expect([gradientOf(plain, 'text'), colourOf(plain, 'text')]).toEqual([null, { token: 'text' }]);
  expect(gradientPatch({}, 'border', gradientFrom(undefined))).toMatchObject({ borderWidth: 2 });
  expect(gradientPatch({ borderWidth: 5 }, 'border', gradientFrom(undefined))).not.toHaveProperty(
    'borderWidth',
  );
});
