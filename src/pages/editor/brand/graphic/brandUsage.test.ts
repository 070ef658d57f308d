/*
 * Checks how a graphic is moved onto the colours of the look, how its colours are counted, and how
 * drafts and published graphics are merged into one list. The helpers build tiny graphics around a
 * single panel, while one test runs through all templates.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue, StyleSpec } from '#common/document/format/style.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { resolveThemeColours } from '../../../core/theme/resolveThemeColours.ts';
import { brandUsage, designUsageRows, followsBrand, withBrandColours } from './brandUsage.ts';
import { restyle } from './restyle.ts';

const look = resolveThemeColours({});
const frame = { x: 0, y: 0, w: 10, h: 10 };
const panel = (style: StyleSpec, more: Partial<GraphicElement> = {}) =>
  ({ id: 'p', type: 'panel', frame, style, ...more }) as GraphicElement;
const graphic = (id: string, ...elements: GraphicElement[]) =>
  ({ id, name: id, elements }) as unknown as GraphicDoc;
const solid = (color: ColourValue): StyleSpec => ({ fill: { kind: 'solid', color } });

// Each row has a style before and after. In the second, the 0.5 inside the code times the `alpha`
// of 0.5 gives 0.25. The last three rows stay as they are and still count as following the look: a
// border without a width is never visited, effects are not counted, and neither is a colour with
// no opacity.
test.each<[string, StyleSpec, StyleSpec]>([
  ['the nearest colour of the look', { backgroundRaw: '#ffe900' }, solid({ token: 'accent' })],
  [
    'how much of it shows',
    solid({ raw: 'rgb(12 16 22 / 0.5)', alpha: 0.5 }),
    solid({ token: 'panel', alpha: 0.25 }),
  ],
  [
    'what is mixed in',
    solid({ raw: '#0c1016', mix: { with: '#ffffff', amount: 0.9 } }),
    solid({ token: 'panel', mix: { with: '#ffffff', amount: 0.9 } }),
  ],
  ['a border that nobody sees', { borderColorRaw: '#ffffff' }, { borderColorRaw: '#ffffff' }],
  [
    'a shadow',
    { glow: { color: { raw: '#ff0000' }, blur: 4 } },
    { glow: { color: { raw: '#ff0000' }, blur: 4 } },
  ],
  ['what is see-through', { backgroundRaw: 'transparent' }, { backgroundRaw: 'transparent' }],
])('on brand colours a style keeps %s', (_, before, after) => {
  const doc = graphic('a', panel(before));
  const next = withBrandColours(look)(doc);
  expect(next.elements[0]?.style).toEqual(after);
  expect(followsBrand(next)).toBe(true);
  // A second run must return the same object, not just an equal one, because an unchanged graphic
  // is how callers see that nothing happened.
  expect(withBrandColours(look)(next)).toBe(next);
});

test('a rule colours a border that the element may have', () => {
  // The rule sets no border width either, yet its colour is changed: the element under it may have
  // the border. The same style directly on an element stays, as the table above shows.
  const state = { when: { all: [] }, style: { borderColorRaw: '#ffffff' } } as never;
  const next = withBrandColours(look)(graphic('a', panel({}, { states: [state] })));
  expect(next.elements[0]?.states?.[0]?.style).toEqual({ borderColorStyle: { token: 'line' } });
});

test('one press puts any graphic on brand colours, and a second changes nothing', () => {
  // Collects the ids of templates that fail, so one run names them all. The preset writes its
  // colours out, which gives the conversion something to replace.
  const wrong = templateRegistry.flatMap((entry) => {
    // As somebody has it who chose colours by hand.
    const doc = restyle({ paint: 'ember' }, look)(createOverlayFromTemplate(entry, entry.id));
    const next = withBrandColours(look)(doc);
    return followsBrand(next) && withBrandColours(look)(next) === next ? [] : [entry.id];
  });
  expect(wrong).toEqual([]);
  // The background names a token and counts as brand; the letters are written out and count as
  // fixed.
  expect(brandUsage(graphic('a', panel({ background: 'panel', colorRaw: '#fff' })))).toEqual({
    brand: 1,
    bound: 0,
    fixed: 1,
  });
});

test('the list names each graphic once, first those that don’t follow the look', () => {
  const fixed = panel({ backgroundRaw: '#123456' });
  const follows = panel({ background: 'panel' });
  // Graphic a follows the look as a draft but not as published. It is listed once, from its draft,
  // and sorted by the draft's own count, with the published state only in the flag. Graphic c has
  // no draft, so its published version stands in.
  const drafts = [graphic('b', follows), graphic('a', follows), graphic('z', fixed)];
  const published = [graphic('a', fixed), graphic('c', fixed)];
  // A set language keeps the order by name the same on every machine.
  const rows = designUsageRows(drafts, published, 'en');
  expect(rows.map(({ id, source, isPublishedFixed }) => [id, source, isPublishedFixed])).toEqual([
    ['c', 'published', true],
    ['z', 'draft', false],
    ['a', 'draft', true],
    ['b', 'draft', false],
  ]);
});
