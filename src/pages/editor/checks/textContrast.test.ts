/*
 * Checks which texts are reported as hard to read, and on what ground, with the colours of a look
 * that sets none of its own. Builders make panels, texts and fills that start at the same corner,
 * so widths alone decide how much of a text is covered. Each case lists its elements from back to
 * front and gives either null or the part of the finding that matters to it.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { textContrastFindings } from './textContrast.ts';

/**
 * A text is 100 wide: a panel of 200 covers it, one of 90 leaves a tenth beside it, and one of 45
 * leaves more than half.
 */
const box = (w: number) => ({ x: 0, y: 0, w, h: 40 });
const panel = (style: StyleSpec, w = 200): GraphicElement => ({
  id: 'p',
  type: 'panel',
  frame: box(w),
  style,
});
/**
 * Without a colour in the style the check falls back to the token 'text'.
 */
const text = (style: StyleSpec = {}): GraphicElement => ({
  id: 't',
  type: 'text',
  text: 'Lap',
  frame: box(100),
  style: { fontSize: 16, ...style },
});
const inStack = (style: StyleSpec, child: GraphicElement): GraphicElement => ({
  id: 's',
  type: 'stack',
  direction: 'row',
  frame: box(200),
  style,
  children: [child],
});
/**
 * Stops are spread evenly, so three colours stand at 0, 0.5 and 1. It takes at least two: a single
 * one would divide zero by zero.
 */
const gradient = (...colours: string[]): StyleSpec => ({
  fill: {
    kind: 'linear',
    angle: 90,
    stops: colours.map((raw, index) => ({ at: index / (colours.length - 1), color: { raw } })),
  },
});
const lightAbove: StyleSpec = {
  fill: {
    kind: 'linear',
    angle: 180,
    stops: ['#828282', '#1e1e1e'].map((raw, at) => ({ at, color: { raw } })),
  },
};
/**
 * As a text gradient it replaces the letter colour, and no token is looked for then.
 */
const dusk = {
  kind: 'linear',
  stops: ['#101418', '#202428'].map((raw, at) => ({ at, color: { raw } })),
} as const;
/**
 * The case with this stroke still expects a finding: so thin a line must not pass for an outline
 * that makes letters readable.
 */
const hairline = { width: 0.5, color: { raw: '#ffffff' } } as const;
const texture = (name: string) => ({ kind: 'image', assetId: `builtin:${name}`, mode: 'tile' }) as const;
const doc = (...elements: GraphicElement[]) => ({ elements }) as unknown as GraphicDoc;

// A see-through ground is judged over a black and a white race, and a text is reported only if it
// is hard to read on both. Black letters on a half black veil stand out once the race is white, so
// null. At 0.9 the veil turns white into about #1a1a1a, still too dark for them. Likewise 0.9 of
// white over black gives 229.5, hence #e6e6e6.
test.each<[string, GraphicElement[], object | null]>([
  ['on the race picture', [text({ colorRaw: '#000000' })], null],
  ['on a panel of the look', [panel({ background: 'panel' }), text()], null],
  ['dark on dark', [panel({ background: 'panel' }), text({ color: 'strip' })], { token: 'textDim' }],
  ['with its own ground', [text({ colorRaw: '#eeeeee', backgroundRaw: '#ffffff' })], { bg: '#ffffff' }],
  ['beside the panel', [panel({ backgroundRaw: '#ffffff' }, 45), text()], null],
  [
    'of which a little stands beside it',
    [panel({ backgroundRaw: '#ffffff' }, 90), text()],
    { bg: '#ffffff' },
  ],
  ['in a stack', [inStack({ backgroundRaw: '#ffffff' }, text())], { bg: '#ffffff', token: 'strip' }],
  [
    'through a pale cover',
    [panel({ backgroundRaw: '#000000' }), panel({ backgroundRaw: 'rgb(255 255 255 / 0.9)' }), text()],
    { bg: '#e6e6e6' },
  ],
  ['on a panel that is switched off', [{ ...panel({ backgroundRaw: '#ffffff' }), off: true }, text()], null],
  // The text stands on its left half.
  ['on the light end of a gradient', [panel(gradient('#ffffff', '#000000')), text()], { bg: '#eaeaea' }],
  [
    'with a hairline around it',
    [panel({ background: 'panel' }), text({ color: 'strip', textStroke: hairline })],
    { token: 'textDim' },
  ],
  ['on the dark end of a gradient', [panel(gradient('#000000', '#333333', '#ffffff')), text()], null],
  ['of which the upper edge alone lies in the light', [panel(lightAbove), text()], null],
  ['on a chequered ground', [panel({ fill: texture('chequer') }), text()], { bg: '#ececec', fix: null }],
  ['on carbon fibre', [panel({ fill: texture('carbonFibre') }), text()], null],
  [
    'whose own gradient is as dark as its ground',
    [panel({ background: 'panel' }), text({ textGradient: dusk })],
    { ratio: expect.any(Number) },
  ],
  [
    'that is only an ornament',
    [panel({ background: 'panel' }), text({ color: 'strip', opacity: 0.1 })],
    null,
  ],
  [
    'on a veil that hides no race',
    [panel({ backgroundRaw: 'rgb(0 0 0 / 0.5)' }), text({ colorRaw: '#000000' })],
    null,
  ],
  [
    'as dark as its veil, whatever the race shows',
    [panel({ backgroundRaw: 'rgb(0 0 0 / 0.9)' }), text({ colorRaw: '#000000' })],
    { fix: expect.any(String) },
  ],
  [
    'on a shade of a panel',
    [
      panel({ fill: { kind: 'solid', color: { token: 'panel', mix: { with: '#ffffff', amount: 0.1 } } } }),
      text(),
    ],
    { fg: '#eef2f6', bg: '#e7e7e8' },
  ],
])('a text %s', (_, elements, hard) => {
  const found = textContrastFindings(doc(...elements), resolveThemeColours({}));
  // The lengths must agree as well: null demands no finding, an object exactly one with at least
  // these values.
  expect(found).toMatchObject(hard ? [hard] : []);
});
