/*
 * Checks which elements a change reaches and which objects stay identical, on one small graphic
 * with a stack and a list. The patches are curried, first the fields, then graphic and selection,
 * and give back a new graphic, so the tests can share `doc` and feed one result into the next.
 * Several expectations use toBe, because an edit without effect has to return the very same
 * graphic.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { copyShape } from './copyShape.ts';
import { activeElement, elementsIn, patchElements, patchStyle, withElements } from './elements.ts';

const frame = { x: 0, y: 0, w: 10, h: 10 };
const panel = (id: string, more = {}) => ({ id, type: 'panel', frame, ...more }) as GraphicElement;
/**
 * The id `free` stands twice, in the graphic and in the row of the list, so that only listId tells
 * them apart.
 */
const doc = {
  elements: [
    panel('free'),
    panel('held', { locked: true }),
    { ...panel('stack'), type: 'stack', children: [panel('layer')] },
    {
      ...panel('list'),
      type: 'repeater',
      row: [panel('free', { name: 'in the row' })],
      groupHeader: [panel('head')],
      popout: { card: { row: [panel('card')] } },
    },
  ],
} as unknown as GraphicDoc;

test.each([
  ['free', undefined],
  ['layer', undefined],
  ['free', 'list'],
  ['head', 'list'],
  ['card', 'list'],
])('a change finds "%s" in %s, and leaves the others the same objects', (id, listId) => {
  const selection = { ids: [id], listId };
  const named = patchElements({ name: 'New' })(doc, selection);
  expect(activeElement(named, selection)).toEqual({ ...activeElement(doc, selection), name: 'New' });
  expect(JSON.stringify(named).match(/"New"/g)).toHaveLength(1);
  // A change inside a stack or a list also replaces the top element that holds it; the other three
  // keep their identity.
  expect(named.elements.filter((element, index) => element !== doc.elements[index])).toHaveLength(1);
  expect(patchElements({ name: 'New' })(named, selection)).toBe(named);
});

test('a field without a value is taken away, and an empty style with it', () => {
  const selection = { ids: ['free'] };
  const filled = patchStyle({ opacity: 0.5 })(doc, selection);
  expect(activeElement(filled, selection)).toMatchObject({ style: { opacity: 0.5 } });
  // Opacity was the only field, so taking it away leaves an empty style, which patchStyle turns
  // into undefined.
  expect(patchStyle({ opacity: undefined })(filled, selection)).toEqual(doc);
});

test('of several, the locked ones stay; one alone can be changed', () => {
  const names = (ids: string[]) =>
    patchElements({ name: 'New' })(doc, { ids })
      .elements.slice(0, 2)
      .map(({ name }) => name);
  expect(names(['free', 'held'])).toEqual(['New', undefined]);
  expect(names(['held'])).toEqual([undefined, 'New']);
});

test('the shape of the active element goes to the others, but for locked ones', () => {
  const clipPath = { points: [0, 50, 100].map((x) => ({ x, y: x })) };
  const cut = patchStyle({ clipPath })(doc, { ids: ['free'] });
  const shapes = (ids: string[]) => {
    const edited = copyShape(cut, { ids }) as GraphicDoc;
    return edited.elements.slice(0, 3).map(({ style }) => style?.clipPath);
  };
  // The last id is the active one: `free` gives its shape to the stack, while the locked element
  // gets none.
  expect(shapes(['stack', 'held', 'free'])).toEqual([clipPath, undefined, clipPath]);
  // Now the stack is active and has no shape, so `free` loses its own.
  expect(shapes(['free', 'stack'])).toEqual([undefined, undefined, undefined]);
  expect(copyShape(cut, { ids: ['free'] })).toBe(cut);
});

test('the elements of a row are exchanged in their list', () => {
  const emptied = withElements(doc, [], 'list');
  expect(elementsIn(emptied, 'list')).toEqual([]);
  expect(withElements(doc, elementsIn(doc, 'list'), 'list')).toBe(doc);
  // The empty array passed in isn't the one elementsIn makes for an unknown list, so it is the
  // search for the list that returns the same graphic.
  expect(withElements(doc, [], 'gone')).toBe(doc);
});
