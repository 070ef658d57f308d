/*
 * Runs single repairs on small graphics and compares what comes out. Each case brings a graphic, a
 * function from graphic to graphic and either the part of the result that matters or 'same'. A
 * stub ruler with round numbers stands in for real text measuring, so the expected sizes can be
 * worked out by hand. The helpers build a box of 400 by 300 with texts in one common frame, which
 * the cases override where they need to.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { resolveThemeColours } from '../../../core/theme/resolveThemeColours.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import type { Mend } from '../findings.ts';
import { backingIn } from './backing.ts';
import { shrinkNames, shrinkTexts } from './fitTexts.ts';
import { moveGraphic } from './moveGraphic.ts';
import { placePanelsBehind } from './panelsBehind.ts';

/** Each letter is 10 px wide, and the look writes in 30 px. */
const texts = {
  // The spread comes last, so a size in the text's own style beats the 30 px.
  styleOf: ({ style }) => ({ fontSize: 30, ...style }),
  set: (text) => ({ lines: 'text' in text ? Math.ceil((text.text.length * 10) / text.frame.w) : 1 }),
} as TextRuler;
const frame = { x: 100, y: 100, w: 200, h: 40 };
/**
 * `more` replaces whole fields: a case that passes a style loses the 20 px given here, and the
 * ruler then answers 30.
 */
const text = (id: string, more: object = {}) =>
  ({ id, type: 'text', text: 'Lap', frame, style: { fontSize: 20 }, ...more }) as GraphicElement;
const graphic = (elements: readonly GraphicElement[], more: Partial<GraphicDoc> = {}): GraphicDoc => ({
  id: 'g',
  slug: 'g',
  name: 'G',
  box: { w: 400, h: 300 },
  elements,
  ...more,
});
/**
 * Both 'a' and 'b' are asked for in each case; an id that the graphic doesn't have is skipped.
 */
const panels =
  (colours = resolveThemeColours({})): Mend['apply'] =>
  (doc) =>
    placePanelsBehind(doc, ['a', 'b'], { backingOf: backingIn(colours), radius: 6, texts });

// The panel in 'texts that stand together': the frames of a and b span 100 to 300 across and 100
// to 190 down. The larger font, 30 px, gives 14 px of room aside and 8 above, hence x 86, y 92, w
// 228 and h 106. The long text has 39 letters, 390 px in a frame of 200, so two lines.
test.each<[string, GraphicDoc, Mend['apply'], object | 'same']>([
  [
    'a move of less than a pixel',
    graphic([text('a')]),
    (doc) => moveGraphic(doc, { x: 0.4, y: -0.3 }),
    'same',
  ],
  [
    'a move within the graphic',
    graphic([text('a')]),
    (doc) => moveGraphic(doc, { x: 50, y: 0 }),
    { elements: [{ frame: { x: 150 } }] },
  ],
  [
    'a move out of the graphic',
    graphic([text('a')]),
    (doc) => moveGraphic(doc, { x: 150, y: 0 }),
    { anchor: { x: 150, y: 0 }, elements: [{ frame }] },
  ],
  [
    'a dark text in a stack',
    graphic([
      {
        id: 's',
        type: 'stack',
        direction: 'row',
        frame,
        children: [text('a', { style: { colorRaw: '#101010' } })],
      },
    ]),
    panels(),
    { elements: [{ children: [{ style: { textShadow: { color: { raw: '#ffffff' } } } }] }] },
  ],
  [
    'texts that stand together',
    graphic([
      text('a'),
      text('b', { frame: { ...frame, y: 150 }, style: { fontSize: 30 } }),
      text('far', { frame: { ...frame, y: 250, h: 20 } }),
    ]),
    panels(),
    {
      elements: [
        { type: 'panel', frame: { x: 86, y: 92, w: 228, h: 106 }, style: { background: 'panel' } },
        {},
        {},
        {},
      ],
    },
  ],
  [
    'a dark text where panels are dark',
    graphic([text('a', { style: { colorRaw: '#101010' } })]),
    panels(),
    { elements: [{ style: { background: 'text' } }, {}] },
  ],
  [
    'a dark text where panels are light',
    graphic([text('a')]),
    panels(resolveThemeColours({ panel: '#f4f4f0', text: '#141414' })),
    { elements: [{ style: { background: 'panel' } }, {}] },
  ],
  [
    'a text of several lines, which keeps them',
    graphic([text('a', { text: 'Championship standings after round nine' })]),
    shrinkTexts(['a'], texts).apply,
    { elements: [{ fit: 'shrink', maxLines: 2 }] },
  ],
  [
    'a name in a size of the look',
    graphic([text('a', { style: { textStyleId: 'names' } })]),
    shrinkNames(['a'], texts).apply,
    { elements: [{ fit: 'shrink', minFontPx: 15 }] },
  ],
])('%s', (_, doc, apply, expected) => {
  const mended = apply(doc);
  // Identity counts here, not equality: a copy with the same content would fail.
  if (expected === 'same') expect(mended).toBe(doc);
  else expect(mended).toMatchObject(expected);
});
