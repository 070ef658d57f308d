/*
 * Checks edits that move, order, scale, copy, delete and resize elements of a graphic. Each edit
 * is a function of a document and a selection, and `result` brings what it returns into one shape.
 * Most cases then compare a string of ids and x positions, which shows order and place at once.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import {
  deleteSelected,
  duplicateSelected,
  moveSelected,
  moveToIndex,
  setFrames,
  zorder,
} from './arrange.ts';
import type { Edit } from './edit.ts';
import type { Selection } from './elements.ts';
import { scaleSelected } from './scale.ts';

const panel = (id: string, x: number, more = {}) =>
  ({ id, type: 'panel', frame: { x, y: 0, w: 10, h: 10 }, ...more }) as GraphicElement;

/**
 * The box is 100 wide and panels are 10 wide, so x can go up to 90. There is one element for each
 * special case: a locked one, a stack with a single layer and a list with a row of its own.
 */
const doc = {
  box: { w: 100, h: 100 },
  elements: [
    panel('a', 0),
    panel('b', 80),
    panel('held', 40, { locked: true }),
    { ...panel('stack', 20), type: 'stack', children: [panel('only', 0)] },
    {
      ...panel('list', 0),
      frame: { x: 0, y: 0, w: 50, h: 40 },
      type: 'repeater',
      rowCount: 2,
      rowHeight: 20,
      row: [panel('cell', 30)],
    },
  ],
} as unknown as GraphicDoc;

/**
 * An edit gives a refusal, a document, or a document with a new selection. A refusal throws, so it
 * can't pass for an edit without effect.
 */
function result(edit: Edit, selection: Selection) {
  const edited = edit(doc, selection);
  if ('refused' in edited) throw new Error(edited.refused);
  const next = 'doc' in edited ? edited : { doc: edited, selection };
  const places = next.doc.elements.map(({ id, frame }) => `${id} ${frame.x}`).join(', ');
  return { ...next, places };
}

const places = 'a 0, b 80, held 40, stack 20, list 0';

// Moving by 30 stops at 10 for both, as `b` goes from 80 to 90 and their distance has to stay.
// Scaling by 4 stops at 100/90, because the two reach from 0 to 90: 80 becomes 88.9, rounded to
// 89. In the new order, elements keep their order in the document, not that of the selection.
test.each<[what: string, edit: Edit, ids: string[], places: string]>([
  [
    'move together, as far as the first can go',
    moveSelected(30, 0),
    ['a', 'b'],
    places.replace('a 0, b 80', 'a 10, b 90'),
  ],
  ['and locked ones not at all', moveSelected(5, 0), ['b', 'held'], places.replace('b 80', 'b 85')],
  ['to the front', zorder('front'), ['b', 'a'], 'held 40, stack 20, list 0, a 0, b 80'],
  [
    'to the back, but for the locked one',
    zorder('back'),
    ['list', 'held'],
    'list 0, a 0, b 80, held 40, stack 20',
  ],
  ['one step back', zorder('backward'), ['stack', 'list'], 'a 0, b 80, stack 20, list 0, held 40'],
  ['not below the lowest', zorder('backward'), ['a'], places],
  ['to a place', moveToIndex('a', 3), [], 'b 80, held 40, stack 20, a 0, list 0'],
  [
    'grow as far as there is room',
    scaleSelected({ x: 0, y: 0 }, 4),
    ['a', 'b'],
    'a 0, b 89, held 40, stack 20, list 0',
  ],
  ['a stack goes with its last layer', deleteSelected, ['only'], 'a 0, b 80, held 40, list 0'],
])('%s', (_, edit, ids, expected) => {
  expect(result(edit, { ids }).places).toBe(expected);
});

test('what is deleted isn’t selected any more; what is locked stays, selected', () => {
  expect(result(deleteSelected, { ids: ['a', 'held'] })).toMatchObject({
    places: 'b 80, held 40, stack 20, list 0',
    selection: { ids: ['held'] },
  });
});

test('copies lie together over their originals, free, selected, and inside its row', () => {
  const { doc: copied, selection } = result(duplicateSelected, { ids: ['a', 'held'] });
  // -1 marks what isn't selected. Both copies follow `held`, the upper of the two originals, in
  // the order a, held.
  expect(copied.elements.map(({ id }) => selection.ids.indexOf(id))).toEqual([-1, -1, -1, 0, 1, -1, -1]);
  expect(copied.elements[4]).not.toHaveProperty('locked');

  // The copy lies 10 further right and down than the cell at 30, 0, and stays in the list's row.
  const inRow = result(duplicateSelected, { ids: ['cell'], listId: 'list' }).doc.elements[4];
  expect(inRow).toMatchObject({ row: [{ id: 'cell' }, { frame: { x: 40, y: 10 } }] });
});

test('a drag that ends where it began is no change', () => {
  const selection = { ids: ['a'] };
  expect(setFrames(new Map([['a', { x: 0, y: 0, w: 10, h: 10 }]]))(doc, selection)).toBe(doc);
  // The element is at 0, 0 already, so the move is cut to nothing. `toBe` asks for the very same
  // document and not an equal copy.
  expect(moveSelected(-5, -5)(doc, selection)).toBe(doc);
});

// Columns: height without the 8 of the four gaps, rows expected, then the height and rows of a
// second pull. Without these the second pull repeats the first and must change nothing.
test.each([
  ['two rows lower', 100 + 2 * 22, 7],
  ['less than a row lower', 100 + 15, 5],
  ['a little higher', 95, 4],
  ['above its first row', 5, 1],
  ['above its first row, and later down to the third', 5, 1, 60, 3],
  ['above its first row, and later not quite to the second', 5, 1, 30, 1],
])(
  'a list whose lower edge is pulled %s has the rows that go into it',
  (_, h, rows, later = h, then = rows) => {
    // Five rows of 20 with four gaps of 2 make 108. A further row takes 22, so 152 holds seven,
    // while 123 still holds five. At least one row stays, even at 13.
    const frame = { x: 0, y: 0, w: 100, h: 108 };
    const list = { type: 'topN', n: 5 };
    const tower = {
      id: 'tower',
      type: 'repeater',
      frame,
      list,
      rowCount: 5,
      rowHeight: 20,
      rowGap: 2,
      row: [],
    };
    const graphic = { ...doc, elements: [tower] } as unknown as GraphicDoc;
    const pulled = (to: GraphicDoc, px: number) =>
      setFrames(new Map([['tower', { ...frame, h: px }]]))(to, { ids: ['tower'] });
    const next = pulled(graphic, h + 8);
    expect(next).toMatchObject({ elements: [{ rowCount: rows, list: { n: rows } }] });
    // The second pull starts from the result of the first: from one row, 68 gives three again, but
    // 38 isn't enough for two, which need 42.
    expect(pulled(next as GraphicDoc, later + 8)).toMatchObject({ elements: [{ rowCount: then }] });
  },
);
