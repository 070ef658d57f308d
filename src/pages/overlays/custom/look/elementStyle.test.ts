/*
 * Pins the exact CSS that the look's helpers return, from single colours up to the whole style of
 * an element. Nothing is drawn here: plain style objects go straight into the functions, and the
 * strings or objects that come back are compared. The tables share a few small constants, so a
 * change to one of them shifts several rows at once. `toEqual` rejects additional properties that
 * have a value, so the style rows also prove that nothing else is written.
 */
import { expect, test } from 'vitest';
import type { ColourValue, StyleSpec } from '#common/document/format/style.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { colourValueCss } from './colourCss.ts';
import { clipShapeCss, filterCss, transformCss } from './effects.ts';
import { elementStyleCss } from './elementStyle.ts';
import { showsBackdrop } from './fillAlpha.ts';
import { gradientLine } from './glow.tsx';
import { sheenStyle } from './Sheen.tsx';
import { readColours } from './useColours.ts';

const accent: ColourValue = { token: 'accent' };
const bind = { scope: 'car', field: 'classColor' } as const;

// The second entry is the live value of a bound colour. When it is null the colour falls back to
// the accent, or to the ink when `ink` is set. `amount` is the share of the first colour and isn't
// rounded to whole percents: 0.255 gives 25.5%. An alpha of 1 adds no `color-mix`.
test.each<[ColourValue, string | null, string]>([
  [{ ...accent, alpha: 0.5 }, null, 'color-mix(in srgb, var(--qor-yellow) 50%, transparent)'],
  [{ ...accent, alpha: 1 }, null, 'var(--qor-yellow)'],
  [{ raw: '#123', mix: { with: '#fff', amount: 0.255 } }, null, 'color-mix(in srgb, #123 25.5%, #fff)'],
  [
    { token: 'panel', mix: { with: '#000000', amount: 0.5 } },
    null,
    'color-mix(in srgb, var(--panel) 50%, var(--panel-low, #000000))',
  ],
  [{ bind }, '#ff8800', '#ff8800'],
  [{ bind }, null, 'var(--qor-yellow)'],
  [{ bind, ink: true }, null, 'var(--ink)'],
])('the colour %j with the live value %s is %s', (value, live, css) => {
  expect(colourValueCss(value, live)).toBe(css);
});

// The same white is kept for a named class but replaced for an empty class name: by the ink, or by
// the panel colour when the value itself serves as ink.
test.each([
  ['GT3', {}, '#ffffff'],
  ['', {}, 'var(--ink)'],
  ['', { ink: true }, 'var(--panel)'],
] as const)('the white of the class "%s" can be seen in every theme', (className, ink, css) => {
  const leader = { ...bind, selector: { type: 'byPosition', position: 1 } } as const;
  const cars = [simCar(1, { position: 1, classColor: '#ffffff', className })];
  expect(readColours([{ bind: leader, ...ink }], { standings: { cars } })).toBe(css);
});

/**
 * The second place lies beyond the end on purpose: `stopAt` holds 1.4 to 1, which is why the rows
 * below expect 100%.
 */
const two = [
  { at: 0, color: accent },
  { at: 1.4, color: { raw: '#000' } },
] as const;

// An unknown material gives an empty object, which still counts as a fill, so the `background`
// beside it isn't used. A gradient border is made from padding: 8 of the style and 2 of the border
// make 10. With a single stop it is no gradient, and the ordinary border is drawn instead.
test.each<[string, StyleSpec, object]>([
  [
    'corners fall back to the radius',
    { radius: 4, radiusCorners: { tl: 8 } },
    { borderRadius: '8px 4px 4px 4px' },
  ],
  [
    'an unknown material leaves the box empty',
    { fill: { kind: 'image', assetId: 'builtin:marble', mode: 'tile' }, background: 'panel' },
    {},
  ],
  [
    'gradients end where the box does',
    { fill: { kind: 'linear', angle: Number.NaN, stops: two } },
    { backgroundImage: 'linear-gradient(180deg, var(--qor-yellow) 0%, #000 100%)' },
  ],
  [
    'colours run in the order of their places',
    { fill: { kind: 'linear', stops: [...two, { at: 0.5, color: { raw: 'red' } }] } },
    { backgroundImage: 'linear-gradient(180deg, var(--qor-yellow) 0%, red 50%, #000 100%)' },
  ],
  [
    'a border of several colours stands in the padding',
    { borderWidth: 2, padding: 8, borderGradient: { kind: 'linear', stops: two } },
    { padding: '10px 10px 10px 10px' },
  ],
  [
    'one colour is no gradient',
    { borderWidth: 2, borderColorRaw: 'red', borderGradient: { kind: 'linear', stops: [two[0]] } },
    { borderColor: 'red', borderStyle: 'solid', borderWidth: '2px 2px 2px 2px' },
  ],
  [
    'transparent pictures in transparent boxes',
    { opacity: 0.5, fill: { kind: 'image', assetId: 'builtin:', mode: 'tile', opacity: 0.5 } },
    { opacity: 0.5 },
  ],
])('%s', (_, style, css) => expect(elementStyleCss(style)).toEqual(css));

test('a material of another size keeps its pattern', () => {
  // Scale 2 doubles each pixel length of the texture, so 11px becomes 22px and 22px becomes 44px;
  // the bare zeros stay.
  const fill: StyleSpec['fill'] = { kind: 'image', assetId: 'builtin:chequer', mode: 'tile', scale: 2 };
  // Only these two are compared, since the texture's other background properties come along too.
  expect(elementStyleCss({ fill })).toMatchObject({
    backgroundPosition: '0 0, 22px 22px',
    backgroundSize: '44px 44px',
  });
});

test('effects keep to their limits, and cost nothing without an effect', () => {
  const filter = (filters: StyleSpec['filters']) => filterCss(filters, colourValueCss);
  // Results and expectations are paired by position, so a new case needs the same place in both
  // lists. Values at rest vanish, which leaves an empty string that `elementStyleCss` doesn't
  // write. Others are held to a limit: brightness 5 to 3, a hue of -270 to -180, a radius of 80 to
  // 50. Two points enclose no area, so that polygon gives no clip.
  expect([
    filter({ brightness: 1, blur: 0 }),
    filter({ brightness: 5, hueRotate: -270 }),
    transformCss({ rotate: 0, flipX: true }).transform,
    transformCss({ rotate: 5, tiltX: 10, transformOrigin: 'top-left' }),
    clipShapeCss({ kind: 'rounded', radiusPct: 80 }),
    clipShapeCss({
      kind: 'polygon',
      points: [
        { x: 0, y: 0 },
        { x: 1, y: 1 },
      ],
    }),
    sheenStyle({ width: 100, periodMs: 1 }, 'red').backgroundImage,
    gradientLine(90, 200, 100),
  ]).toEqual([
    '',
    'brightness(3) hue-rotate(-180deg)',
    'scale(-1, 1)',
    { transform: 'perspective(800px) rotate(5deg) rotateX(10deg)', origin: 'left top' },
    'inset(0 round 50%)',
    undefined,
    'linear-gradient(110deg, transparent 36.67%, red 50%, transparent 63.33%)',
    { x1: 0, y1: 50, x2: 200, y2: 50 },
  ]);
});

/**
 * What is passed in lands in the colour and not in the fill, so an alpha thins the panel's colour
 * itself.
 */
const panel = (more = {}): StyleSpec['fill'] => ({ kind: 'solid', color: { token: 'panel', ...more } });

// True means that the blur can be seen and has to be paid for. The thinnest place decides,
// measured against 0.98: an alpha of 0.88 is below it, hex 80 is about 0.5, and the gradient
// counts as 0 because of its last stop. The optional last entry holds a look's own colours, which
// take the place of the solid ones of the theme.
test.each<[boolean, string, StyleSpec, Record<string, string>?]>([
  [true, 'nothing', {}],
  [false, 'a panel', { fill: panel() }],
  [false, 'a panel by its short name', { background: 'panel' }],
  [true, 'a thin panel', { fill: panel({ alpha: 0.88 }) }],
  [true, "a look's thin panel", { fill: panel() }, { panel: '#0c101680' }],
  [true, 'a faded panel', { fill: panel(), opacity: 0.5 }],
  [
    true,
    'a panel that runs out',
    {
      fill: {
        kind: 'linear',
        stops: [
          { at: 0, color: { token: 'panel' } },
          { at: 1, color: { raw: 'rgba(0,0,0,0)' } },
        ],
      },
    },
  ],
])('it is %s that the picture is blurred behind %s', (blurs, _, style, colours) => {
  // Each row gets a blur here, because without one the answer is false whatever the fill.
  expect(showsBackdrop({ ...style, backdropBlur: 12 }, colours)).toBe(blurs);
});
