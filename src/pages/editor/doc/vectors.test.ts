/*
 * Checks the colours of a drawing and its separation into layers. Both tests share one drawing of
 * three shapes, which the functions must not alter, since later checks compare with it. Where
 * there is nothing to do, the very same object has to come back.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { VectorElement } from '#common/document/format/elements.ts';
import { recolourVector, separateVector, vectorColours } from './vectors.ts';

/**
 * The third has the raw value of the first but its own alpha, so it counts as a different colour
 * and must survive when red is replaced.
 */
const [red, blue, faint] = [{ raw: '#ff0000' }, { raw: '#0000ff' }, { raw: '#ff0000', alpha: 0.5 }];
const drawing: VectorElement = {
  id: 'v',
  type: 'vector',
  frame: { x: 1, y: 2, w: 30, h: 40 },
  viewBox: { w: 3, h: 4 },
  paths: [
    { d: 'M0 0', stroke: { color: blue, width: 1 } },
    { d: 'M1 1', fill: { kind: 'solid', color: red } },
    { d: 'M2 2', fill: { kind: 'radial', stops: [red, faint].map((color, at) => ({ at, color })) } },
  ],
};

test('a colour changes wherever the drawing uses it, and only that one', () => {
  // Red is used twice and comes first; blue and faint, once each, keep the order in which they
  // were met.
  expect(vectorColours(drawing)).toEqual([red, blue, faint]);
  expect(vectorColours(recolourVector(drawing, red, { token: 'accent' }))).toEqual([
    ...[{ token: 'accent' }, blue, faint],
  ]);
  expect(recolourVector(drawing, { raw: '#123456' }, red)).toBe(drawing);
});

test('each shape becomes a layer, in the place of the whole', () => {
  const [below, above] = ['below', 'above'].map((id) => ({ ...drawing, id }));
  const doc = { elements: [below, drawing, above] } as unknown as GraphicDoc;
  const parted = separateVector((n) => `Shape ${n}`)(doc, { ids: ['v'] });
  if (!('doc' in parted)) throw new Error('nothing changed');
  const { elements } = parted.doc;
  expect(elements.map(({ name }) => name)).toEqual([undefined, 'Shape 1', 'Shape 2', 'Shape 3', undefined]);
  expect(parted.selection.ids).toEqual(elements.slice(1, 4).map(({ id }) => id));
  expect(elements[2]).toMatchObject({ frame: drawing.frame, paths: [{ d: 'M1 1' }] });
  // A drawing with a single shape has nothing to separate.
  const alone = { elements: [{ ...drawing, paths: drawing.paths.slice(1, 2) }] } as unknown as GraphicDoc;
  expect(separateVector(String)(alone, { ids: ['v'] })).toBe(alone);
});
