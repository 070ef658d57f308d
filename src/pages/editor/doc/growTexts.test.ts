import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { patchElements, patchStyle } from './elements.ts';
import { growFrame, growTexts } from './growTexts.ts';
import { textRuler } from './place/textRuler.ts';

const box = { w: 400, h: 100 };
test.each([
  ['right', 260, { x: 40, w: 260 }],
  ['center', 260, { x: 70, w: 260 }],
  ['left', 260, { x: 100, w: 260 }],
  ['left', 390, { x: 10, w: 390 }],
  ['right', 900, { x: 0, w: 400 }],
  ['left', 20, { x: 100, w: 200 }],
] as const)('a frame aligned %s that needs %i px stays in the box', (align, w, expected) => {
  expect(growFrame({ x: 100, y: 10, w: 200, h: 20 }, { w, h: 20 }, box, align)).toMatchObject(expected);
});

test('only a text that says more than before grows, and one that is to shrink only where its frame fitted its words', () => {
  const text = { type: 'text', text: 'CAR', frame: { x: 0, y: 0, w: 40, h: 30 } };
  const doc = {
    box,
    elements: [
      { ...text, id: 'a' },
      { ...text, id: 'b', fit: 'shrink' },
      { ...text, id: 'c', fit: 'shrink', frame: { ...text.frame, w: 32 } },
    ],
  } as unknown as GraphicDoc;
  const ruler = textRuler({
    styles: [],
    widthOf: (words) => words.length * 10,
    sampleOf: (element) => String(Reflect.get(element, 'text')),
  });
  const widths = (next: GraphicDoc) => growTexts(next, doc, ruler).elements.map(({ frame }) => frame.w);
  const all = { ids: ['a', 'b', 'c'] };
  expect(widths(patchElements({ text: 'MACHINE' })(doc, all))).toEqual([70, 40, 72]);
  expect(widths(patchElements({ versions: { de: 'FAHRZEUG' } })(doc, all))).toEqual([80, 40, 82]);
  const coloured = patchStyle({ colorRaw: 'red' })(doc, all);
  expect(growTexts(coloured, doc, ruler)).toBe(coloured);
});
