/*
 * Runs validateStyle on tables of styles, each paired with the code it must return, or with null
 * if the style is valid. One table holds whole styles, judged in a context with a single asset;
 * the other holds the forms of a colour, put in as colorStyle. The last test looks at what
 * validateStyle leaves behind in the context and not at what it returns.
 */
import { expect, test } from 'vitest';
import { docContext } from './context.ts';
import { validateStyle } from './style.ts';

const red = { raw: '#f00' };
/**
 * A colour read from a data point. With the scope car it needs its selector: the row that leaves
 * it out expects selector_required.
 */
const bound = { bind: { scope: 'car', selector: { type: 'focused' }, field: 'classColor' } };
/**
 * The stops lie at equal steps from 0 and stay below 1: stops(2) gives 0 and 0.5. So stops(1) and
 * stops(13) are wrong by their number alone.
 */
const stops = (count: number) => Array.from({ length: count }, (_, i) => ({ at: i / count, color: red }));
const gradient = { kind: 'linear', stops: stops(2) };
/**
 * The asset a1 is the one that the context of the first table knows; the rows about missing assets
 * put another id in its place.
 */
const image = { kind: 'image', assetId: 'a1', mode: 'cover' };
/**
 * Enough for a textShadow or a dropShadow. A boxShadow also needs a spread, so the bare [shadow]
 * expects shadow_invalid.
 */
const shadow = { x: 0, y: 2, blur: 4, color: red };

// Rows with more than one fault fix the order of the checks: seven bare shadows lack their spread
// too, yet too_many_shadows is expected, as the number is tested first. Several wrong values lie
// just past a limit, such as a glow blur of 65 where 64 passes.
test.each<[string | null, unknown]>([
  [null, undefined],
  [null, { color: 'accent', colorRaw: '#ff0000', colorStyle: { token: 'panel2', alpha: 0.5 } }],
  [
    null,
    {
      fill: gradient,
      borderGradient: { ...gradient, kind: 'radial', animate: { kind: 'shift', periodMs: 1000 } },
    },
  ],
  [
    null,
    { fill: { ...image, assetId: 'builtin:chequer', scale: 0.1 }, textImage: { assetId: 'a1', fit: 'tile' } },
  ],
  [null, { boxShadow: [{ ...shadow, spread: -6, inset: true }], filters: { blur: 4, dropShadow: shadow } }],
  [null, { sheen: { color: bound, periodMs: 4000, lettersOnly: true }, glow: { color: red, blur: 64 } }],
  [
    null,
    {
      clipPath: {
        points: [
          { x: 0, y: 0 },
          { x: 100, y: 0 },
          { x: 50, y: 100 },
        ],
      },
      fontId: 'font-mine',
    },
  ],
  ['style_invalid', null],
  // The effects come before the colours.
  ['text_style_id_invalid', { textStyleId: 'Big', color: '#fff' }],
  ['glow_invalid', { glow: { color: red, blur: 65 } }],
  ['transform_invalid', { tiltX: 76 }],
  ['transform_invalid', { transformOrigin: 'middle' }],
  ['blend_mode_invalid', { blendMode: 'plus' }],
  ['filters_invalid', { filters: { sharpen: 1 } }],
  ['filters_invalid', { filters: { constructor: 1 } }],
  ['filters_invalid', { filters: { dropShadow: { ...shadow, x: 101 } } }],
  ['sheen_invalid', { sheen: { color: red, periodMs: 1000 } }],
  ['condition_invalid', { sheen: { color: red, periodMs: 4000, when: {} } }],
  ['text_image_invalid', { textImage: { assetId: 'a1', fit: 'stretch' } }],
  ['asset_missing', { textImage: { assetId: 'a2', fit: 'cover' } }],
  ['gradient_animate_invalid', { fill: { ...image, animate: { kind: 'shift', periodMs: 2000 } } }],
  ['style_slot_unknown', { color: '#ff0000' }],
  ['style_colour_invalid', { backgroundRaw: 'url(https://example.org/x.png)' }],
  ['style_font_unknown', { fontId: 'comic' }],
  ['fill_invalid', { fill: { kind: 'conic', stops: stops(2) } }],
  ['fill_gradient_stops', { fill: { kind: 'radial', stops: stops(1) } }],
  ['too_many_gradient_stops', { fill: { kind: 'linear', stops: stops(13) } }],
  [
    'fill_gradient_invalid',
    {
      fill: {
        kind: 'linear',
        stops: [
          { at: 2, color: red },
          { at: 0, color: red },
        ],
      },
    },
  ],
  ['fill_image_invalid', { fill: { ...image, scale: 0 } }],
  ['fill_texture_unknown', { fill: { ...image, assetId: 'builtin:marble' } }],
  ['asset_missing', { fill: { ...image, assetId: 'https://example.org/x.png' } }],
  ['text_stroke_invalid', { textStroke: { width: 21, color: red } }],
  ['style_colour_invalid', { textStroke: { width: 2 } }],
  ['text_shadow_invalid', { textShadow: { ...shadow, blur: -1 } }],
  ['too_many_shadows', { boxShadow: Array(7).fill(shadow) }],
  ['shadow_invalid', { boxShadow: [shadow] }],
  ['backdrop_blur_invalid', { backdropBlur: 41 }],
  ['material_unknown', { materialId: 'wood' }],
  ['transform_invalid', { skewY: -76 }],
  [
    'clip_path_invalid',
    {
      clipPath: {
        points: [
          { x: 0, y: 0 },
          { x: 1, y: 1 },
        ],
      },
    },
  ],
  ['radius_invalid', { radiusCorners: { tl: -1 } }],
  ['border_sides_invalid', { borderSides: { left: 201 } }],
  ['line_height_invalid', { lineHeight: Number.NaN }],
  ['text_transform_invalid', { textTransform: 'none' }],
  ['numerals_invalid', { numerals: 'roman' }],
  ['text_gradient_invalid', { textGradient: { kind: 'solid', color: red } }],
  ['glow_gradient_invalid', { glowGradient: [] }],
])('%s: %j', (error, style) => {
  expect(validateStyle(style, docContext({ assets: [{ id: 'a1' }] }))).toBe(error);
});

// A token is enough even with a raw beside it that is no colour. With ink it depends on the rest:
// the bound colour in the second row may have it, the bare token accent may not.
test.each<[string | null, unknown]>([
  [null, { token: 'accent', raw: 'no colour' }],
  [null, { ...bound, ink: true, mix: { with: '#fff', amount: 0.97 } }],
  ['style_colour_alpha_invalid', { token: 'accent', alpha: 1.1 }],
  ['style_colour_mix_invalid', { token: 'accent', mix: { with: 'var(--x)', amount: 1 } }],
  ['style_colour_invalid', { token: 'accent', ink: true }],
  ['style_slot_unknown', { token: '__proto__' }],
  ['style_colour_invalid', {}],
  ['selector_required', { bind: { scope: 'car', field: 'classColor' } }],
  ['style_color_not_colorvalued', { bind: { scope: 'session', field: 'trackName' } }],
])('colour %s: %j', (error, colorStyle) => {
  expect(validateStyle({ colorStyle }, docContext({}))).toBe(error);
});

test('bound colours and blurs count toward the limits of the document', () => {
  const context = docContext({});
  validateStyle(
    { colorStyle: bound, glow: { color: bound, blur: 1 }, backdropBlur: 4, filters: { blur: 1 } },
    context,
  );
  // The two bindings are the colours of colorStyle and glow. The blur of the glow counts as
  // neither kind of blur; backdropBlur and filters.blur add one each.
  expect(context.counts).toMatchObject({ bindings: 2, backdropBlurs: 1, filterBlurs: 1 });
});
