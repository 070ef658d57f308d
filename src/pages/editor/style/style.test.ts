/*
 * Checks that the patch helpers for colours, fills, materials, cuts, theme links and single sides
 * leave a style that is read and drawn as intended. Most tests go one way: a style is given, a
 * helper makes a patch for it, patched lays that patch over the style, and the result is compared
 * or turned into CSS by elementStyleCss. A patch is made from the style it is then laid on, so a
 * chain of changes needs the patched style of the step before. The graphics are built from the
 * template registry, so a new template joins the link test by itself.
 */
import { expect, test } from 'vitest';
import { colourOf, fillOf } from '#common/document/format/paints.ts';
import { materialIds, type StyleSpec } from '#common/document/format/style.ts';
import { patched } from '#common/lib/patched.ts';
import { car } from '#common/templates/kit/data.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { elementStyleCss } from '../../overlays/custom/look/elementStyle.ts';
import { faultOf } from '../doc/check.ts';
import { clipPoints, clipShapes, findClipShape } from './clipShapes.ts';
import {
  applyColourChoice,
  colourPatch,
  fillPatch,
  mixModeOf,
  withAlpha,
  withMixMode,
  withPlainCode,
} from './colourValue.ts';
import { docColours } from './graphicColours.ts';
import { linkableColours, linkColours } from './linkColours.ts';
import { materialPatch, plainPatch } from './materials.ts';
import { partLengths, partPatch } from './sides.ts';

const red = { raw: '#ff0000' };

// Four ways in which a style may already name a text colour, two of them at once in the second and
// third case. If the patch left one of the older fields standing, the CSS could still show that
// one in place of the new red.
test.each<StyleSpec>([
  { color: 'accent' },
  { colorRaw: '#00ff00', color: 'accent' },
  { colorStyle: { token: 'text', alpha: 0.5 }, colorRaw: '#00ff00' },
  { textGradient: { kind: 'linear', stops: [] }, color: 'text' },
])('a new colour wins over whatever %j says', (style) => {
  const next = patched(style, colourPatch('text', red));
  expect(elementStyleCss(next, [], { text: true }).color).toBe('#ff0000');
  // Taking the colour away has to clear the older fields too, not just the one that was written
  // last. Else an earlier colour would come back into view.
  expect(patched(next, colourPatch('text', undefined))).toEqual({});
});

test('each way of naming a colour is read, the newest first', () => {
  expect(colourOf({ borderColor: 'line' }, 'border')).toEqual({ token: 'line' });
  expect(colourOf({ borderColor: 'line', borderColorRaw: '#123456' }, 'border')).toEqual({ raw: '#123456' });
  expect(fillOf({ background: 'panel' })).toEqual({ kind: 'solid', color: { token: 'panel' } });
  // Clearing the fill also takes the material off, so nothing is left of a style that held just
  // these two.
  const filled = patched<StyleSpec>({ background: 'panel', materialId: 'matte' }, fillPatch(undefined));
  expect(filled).toEqual({});
});

test('another colour keeps how much of it shows, and only one of the race what is mixed in', () => {
  // The alpha moves out of the code into a field of its own: rgba(0,0,0,0.5) becomes #000000 with
  // alpha 0.5. The word "transparent" stays as it is.
  const seeThrough = withPlainCode({ raw: 'rgba(0,0,0,0.5)' });
  expect(seeThrough).toEqual({ raw: '#000000', alpha: 0.5 });
  expect(withPlainCode({ raw: 'transparent' })).toEqual({ raw: 'transparent' });
  const faded = withMixMode(withAlpha(red, 0.4), 'darken');
  // The chosen colour brings no alpha, so the 0.4 of the old one is kept. The mixing is dropped,
  // because accent isn't bound to a value of the race.
  expect(applyColourChoice(faded, { token: 'accent' })).toEqual({ token: 'accent', alpha: 0.4 });
  const [ofClass, ofTeam] = [{ bind: car('row', 'classColor') }, { bind: car('row', 'teamColor') }];
  const tinted = withMixMode(ofClass, 'darken');
  // Both colours are bound to the race here, so the darkening stays and just the binding is
  // exchanged.
  expect(applyColourChoice(tinted, ofTeam)).toEqual({ ...tinted, ...ofTeam });
  // A choice with an alpha of its own wins over the old one: 0.5 is kept, not 0.4.
  expect(applyColourChoice(withAlpha(red, 0.4), { raw: 'rgba(0,0,0,0.5)' })).toEqual(seeThrough);
  expect(mixModeOf(faded)).toBe('darken');
  // Full alpha and the mode "off" count as nothing set, so the plain red is left.
  expect(withMixMode(withAlpha(faded, 1), 'off')).toEqual(red);
});

test('a material takes along what the last one brought, and nothing that was set since', () => {
  const own: StyleSpec = { padding: 4 };
  // Pairs of a material with itself are included. Going through the first material must end in the
  // same style as putting the second one on directly, so a field that just the first one brings
  // may not stay behind.
  for (const first of materialIds) {
    for (const second of materialIds) {
      const worn = patched(own, materialPatch(own, first));
      expect(patched(worn, materialPatch(worn, second))).toEqual(patched(own, materialPatch(own, second)));
    }
    // The radius is changed after the material was put on, so it belongs to the user now. Taking
    // the material off has to leave the 99, even where the material had brought a radius itself.
    const worn = { ...patched(own, materialPatch(own, first)), radius: 99 };
    expect(patched(worn, plainPatch(worn))).toEqual({ padding: 4, radius: 99 });
  }
});

test.each(clipShapes.map((shape) => [shape.id, shape] as const))(
  'the cut "%s" is known again',
  (id, shape) => {
    // Shape and amount are read back from the points alone. The 12.5 makes sure that an amount
    // between whole numbers isn't rounded on the way.
    for (const amount of [shape.min, shape.usual, 12.5, shape.max]) {
      const found = findClipShape(clipPoints(shape, amount));
      expect([found?.shape.id, found?.amount]).toEqual([id, amount]);
    }
    const [first, ...rest] = clipPoints(shape, shape.usual);
    // One corner out of place is enough for the points to count as no known cut, and not as the
    // nearest one.
    expect(findClipShape([{ x: (first?.x ?? 0) + 1, y: 3 }, ...rest])).toBeNull();
  },
);

const graphics = templateRegistry.map((entry) => createOverlayFromTemplate(entry, entry.id));

test('colours that are the theme’s can be linked to it in every graphic, and only once', () => {
  for (const doc of graphics) {
    // The first two six-digit colours of the graphic serve as its theme, so there is something to
    // link wherever it has such colours. The fallbacks step in for a graphic with fewer than two.
    const [accent = '#010203', text = '#040506'] = docColours(doc).filter((colour) => /^#.{6}$/.test(colour));
    const theme = { accent, text };
    const linked = linkColours(theme)(doc, { ids: [] });
    if (!('elements' in linked)) throw new Error('Refused');
    // The id stands on both sides so that a failure names its graphic. The 0 says that a second
    // run would find nothing more to link.
    expect([doc.id, faultOf(linked), linkableColours(linked, theme)]).toEqual([doc.id, null, 0]);
    // The same object has to come back when there was nothing to link, and a new one otherwise.
    expect(linked === doc).toBe(linkableColours(doc, theme) === 0);
  }
});

// In the second case the corners are seen as 0, 10, 10, 10, and bl becomes 4. In the last one the
// named left side makes the unnamed ones 0, so left at 0 gives four zeros. These differ from the
// width of 2 for all, and partPatch has to write them out, or the border of 2 would return on the
// four sides.
test.each<[StyleSpec, 'radiusCorners' | 'borderSides', part: string, px: number, drawn: number[]]>([
  [{ radius: 10 }, 'radiusCorners', 'tl', 0, [0, 10, 10, 10]],
  [{ radius: 10, radiusCorners: { tl: 0 } }, 'radiusCorners', 'bl', 4, [0, 10, 10, 4]],
  [{ radiusCorners: { tl: 8 } }, 'radiusCorners', 'tl', 0, [0, 0, 0, 0]],
  [{ borderWidth: 2 }, 'borderSides', 'top', 6, [6, 2, 2, 2]],
  [{ borderWidth: 2, borderSides: { left: 3 } }, 'borderSides', 'left', 0, [0, 0, 0, 0]],
])('of %j and its %s %s alone becomes %i px', (style, field, part, px, drawn) => {
  const next = patched(style, partPatch(style, field, part, px)) as StyleSpec;
  // The order of the values is that of the parts in partLengths, which is also the order in which
  // CSS takes four lengths.
  expect(Object.values(partLengths(next, field))).toEqual(drawn);
  const css = elementStyleCss({ ...next, borderColorRaw: 'red' });
  const written = drawn.map((length) => `${length}px`).join(' ');
  const isDrawn = drawn.some(Boolean);
  // The radius may be missing from the CSS, but if it is there it must match. The border width has
  // to be missing when no side has a length.
  if (field === 'radiusCorners') expect(css.borderRadius ?? written).toBe(written);
  else expect(css.borderWidth).toBe(isDrawn ? written : undefined);
});
