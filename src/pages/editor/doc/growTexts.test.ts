/*
 * Checks how far frames of texts grow after an edit, and when they must stay as they are. Edits
 * are made with the patch functions, then growTexts compares the new document with the old one and
 * measures words with a ruler. The rulers here take a fixed width for a letter, so the expected
 * widths can be worked out by hand.
 */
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
  // Growing by 60 moves x by the aligned share: 60 for right, 30 for center, none for left. At 390
  // the frame is pushed back to 400 - 390 = 10, at 900 it is cut to the box, and at 20 it keeps
  // its 200, as frames don't get narrower.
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
  // "CAR" needs 30, or 32 with the slack of 2. So c was made to measure and grows to 70 + 2, while
  // b had 40 and keeps it. a doesn't shrink its text and gets the bare 70.
  expect(widths(patchElements({ text: 'MACHINE' })(doc, all))).toEqual([70, 40, 72]);
  // The text itself is still "CAR": the longest version counts, here eight letters.
  expect(widths(patchElements({ versions: { de: 'FAHRZEUG' } })(doc, all))).toEqual([80, 40, 82]);
  const coloured = patchStyle({ colorRaw: 'red' })(doc, all);
  // A colour doesn't change the size, so the very same document has to come back, not an equal
  // one.
  expect(growTexts(coloured, doc, ruler)).toBe(coloured);
});

const ruler = textRuler({
  styles: [],
  widthOf: (words, { fontSize }) => words.length * fontSize,
  sampleOf: (element) =>
    element.type === 'text'
      ? element.text
      : `${element.prefix ?? ''}${element.binding.field === 'carNumber' ? '25' : 'Ada'}`,
});

test.each([
  ['a number that had room keeps it', 'carNumber', 22, 32],
  ['a number that was to shrink goes on', 'carNumber', 15, 15],
  ['a name has the room that it was given', 'driverName', 32, 32],
])('with a "#" before it: %s', (_, field, w, expected) => {
  const element = {
    id: 'a',
    type: 'dataText',
    binding: { scope: 'car', field },
    fit: 'shrink',
    frame: { x: 0, y: 0, w, h: 30 },
    style: { fontSize: 10 },
  };
  const doc = { box, elements: [element] } as unknown as GraphicDoc;
  const next = patchElements({ prefix: '#' })(doc, { ids: ['a'] });
  // "25" measures 22 with the slack, and a frame counts as roomy from 20 on. So 22 grows to the 32
  // of "#25", and 15 stays. "#Ada" would need 42, but a name keeps its frame.
  expect(growTexts(next, doc, ruler).elements[0]?.frame.w).toBe(expected);
});

test('a text on a panel that grows with it takes the width that is left, and the panel gets higher for its letters', () => {
  const text = { type: 'text', text: 'NORD', fit: 'shrink', style: { fontSize: 10 } };
  const child = (id: string) => ({ ...text, id, frame: { x: 0, y: 0, w: 50, h: 20 } });
  const stack = {
    id: 'panel',
    type: 'stack',
    direction: 'row',
    sizeW: 'hug',
    padding: 10,
    frame: { x: 0, y: 0, w: 200, h: 30 },
    children: [child('a'), child('b')],
  };
  const doc = { box, elements: [stack] } as unknown as GraphicDoc;
  const grown = (change: (doc: GraphicDoc, selection: { ids: string[] }) => GraphicDoc) =>
    growTexts(change(doc, { ids: ['a'] }), doc, ruler).elements[0];
  const sizes = (w: number, h: number) => ({ frame: { w, h } });
  // The row has 200 - 2 * 10 - 2 * 50 = 80 px to spare. "NORD CUP" needs 82 and gets it; b keeps
  // its 50.
  expect(grown(patchElements({ text: 'NORD CUP' }))).toMatchObject({
    ...sizes(200, 30),
    children: [sizes(82, 20), sizes(50, 20)],
  });
  // At size 40 the word needs 162, but 50 + 80 = 130 is all there is. The height has no such limit
  // and follows the letters.
  expect(grown(patchStyle({ fontSize: 40 }))).toMatchObject({ children: [sizes(130, 48), sizes(50, 20)] });
});
