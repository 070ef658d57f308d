/*
 * Runs the stack edits on small hand-built graphics and compares the resulting frames, layer
 * order, groups, steps and visibility with numbers worked out by hand. Most cases go through one
 * helper that applies an edit, tidies the result and demands that the checker finds no fault in
 * it. Several cases chain edits, handing the document and sometimes the selection of one step to
 * the next, so that wrapping and unwrapping can be held against each other. Refusals are read from
 * the bare edit instead, because the helper throws on them.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { faultOf } from '../check.ts';
import type { Edit } from '../edit.ts';
import { patchElements, type Selection } from '../elements.ts';
import { tidyGraphic } from '../tidy.ts';
import { setCascade, takeOutOfStack, turnStack } from './stackEdits.ts';
import { unwrapStack } from './unwrapStack.ts';
import { wrapInStack, wrapPanelContents } from './wrapInStack.ts';

type Box = readonly [x: number, y: number, w: number, h: number];

/**
 * A text says its own id. What is in `more` is spread last and so wins over the rest, and the cast
 * lets through fields that nobody has checked.
 */
const element = (type: 'panel' | 'text', id: string, [x, y, w, h]: Box, more = {}) =>
  ({ id, type, frame: { x, y, w, h }, ...(type === 'text' && { text: id }), ...more }) as GraphicElement;
const docOf = (elements: readonly GraphicElement[], more: Partial<GraphicDoc> = {}): GraphicDoc => ({
  id: 'd',
  slug: 'd',
  name: 'D',
  box: { w: 800, h: 400 },
  elements,
  ...more,
});

/** As the editor does it; the service must take what comes out. */
function edited(
  doc: GraphicDoc,
  edit: Edit,
  selection: Selection,
): { doc: GraphicDoc; selection: Selection } {
  // An edit answers in one of three ways: a refusal, a document with a new selection, or a bare
  // document. The bare one keeps the selection it was given.
  const next = edit(doc, selection);
  if ('refused' in next) throw new Error(next.refused);
  const result = 'doc' in next ? next : { doc: next, selection };
  // The document from before goes in as well, so each edit in a chain is tidied against its own
  // predecessor.
  const tidied = tidyGraphic(result.doc, doc);
  expect(faultOf(tidied)).toBeNull();
  return { ...result, doc: tidied };
}

const wrapped = (elements: readonly GraphicElement[], ids = elements.map(({ id }) => id)) =>
  edited(docOf(elements), wrapInStack, { ids }).doc.elements;

// The gap is the mean of those between neighbours: 50 to 60 and 100 to 120 give 15. The column is
// listed bottom first, so its gap of 10 only comes out once the layers are sorted. On the diagonal
// both spreads are 20, and a tie goes to the row. Overlapping texts would have a gap of -20, which
// is clamped to 0 and left out. For the last pair, the left edges are 0 px off the bounds in sum,
// the middles 30 and the right edges 60, hence `start`.
test.each<[string, readonly Box[], object]>([
  [
    'side by side',
    [
      [10, 10, 40, 20],
      [60, 10, 40, 20],
      [120, 10, 40, 20],
    ],
    { direction: 'row', gap: 15 },
  ],
  [
    'below each other',
    [
      [10, 40, 40, 20],
      [10, 10, 40, 20],
    ],
    { direction: 'column', gap: 10 },
  ],
  [
    'as far both ways',
    [
      [0, 0, 10, 10],
      [20, 20, 10, 10],
    ],
    { direction: 'row' },
  ],
  [
    'over each other',
    [
      [0, 0, 60, 20],
      [40, 0, 60, 20],
    ],
    { direction: 'row', frame: { x: 0, y: 0, w: 100, h: 20 } },
  ],
  [
    'lines that begin below each other',
    [
      [10, 10, 90, 20],
      [10, 40, 30, 20],
    ],
    { direction: 'column', align: 'start' },
  ],
])('texts %s', (_, boxes, expected) => {
  const elements = boxes.map((box, index) => element('text', `t${index}`, box));
  const [stack, ...others] = wrapped(elements);
  expect(stack).toMatchObject({ type: 'stack', ...expected });
  expect(others).toEqual([]);
});

// What counts is the middle of the new text across the row, which spans y 10 to 30. At 22 it
// joins, and its middle along the row decides its position. At 70 it is out of line, so the old
// stack becomes a layer of a new one.
test.each([
  ['behind its last layer joins it', [90, 12, 40, 20], ['a', 'b', 'new']],
  ['between two of its layers joins it', [45, 12, 8, 20], ['a', 'new', 'b']],
  ['below it makes a new one with it', [10, 60, 40, 20], undefined],
] as const)('a text beside a stack, %s', (_, place, layers) => {
  const [row] = wrapped([element('text', 'a', [10, 10, 30, 20]), element('text', 'b', [60, 10, 30, 20])]);
  if (row?.type !== 'stack') throw new Error('no stack');
  // The texts stood 20 apart. With 8 set here, a gap measured anew on joining would show.
  const [stack] = wrapped([{ ...row, gap: 8 }, element('text', 'new', place)]);
  if (stack?.type !== 'stack') throw new Error('no stack');
  if (!layers) return expect(stack.children.map(({ type }) => type)).toEqual(['stack', 'text']);
  expect(stack).toMatchObject({ id: row.id, gap: 8, children: layers.map((id) => ({ id })) });
});

test('a panel grows with the texts on it, and unwrapped all stands where it stood', () => {
  const style = { fill: { kind: 'solid', color: { token: 'panel' } } };
  const visible = { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'green' }] };
  const elements = [
    element('text', 'under', [0, 0, 10, 10]),
    element('panel', 'plate', [100, 100, 300, 60], { name: 'Plate', style, visible }),
    element('text', 'name', [180, 110, 200, 40], { visible }),
    element('text', 'place', [110, 120, 60, 20], { visible }),
    element('text', 'over', [390, 100, 90, 20]),
  ];
  const doc = docOf(elements);
  const stacked = edited(doc, wrapPanelContents, { ids: ['plate'] });
  // `over` ends at 480, beyond the panel's right edge at 400, so it isn't among the contents.
  expect(stacked.doc.elements.map(({ id }) => id)).toEqual(['under', 'plate', 'over']);
  // The width ends 24 px before the graphic does: 800 - 24 - 100 = 676. `over` doesn't limit it,
  // as it begins at 390, before the panel's end. The least width is half of the old 300, and the
  // padding is what lay between the panel and its texts: they span 110 to 380, which leaves 10 on
  // the left and 20 on the right.
  expect(stacked.doc.elements[1]).toMatchObject({
    ...{ type: 'stack', name: 'Plate', style, visible },
    // As far as the graphic goes.
    frame: { ...elements[1]?.frame, w: 676 },
    direction: 'row',
    gap: 10,
    sizeW: 'hug',
    minW: 150,
    padding: { t: 10, r: 20, b: 10, l: 10 },
    children: [{ id: 'place' }, { id: 'name' }],
  });
  // Who only puts them in a stack keeps the panel as it is: a title with one short word runs over the whole tower.
  const [kept] = wrapped(elements, ['plate', 'name', 'place']).slice(1);
  expect(kept).toMatchObject({ type: 'stack', frame: elements[1]?.frame });
  expect(kept).not.toHaveProperty('sizeW');
  const free = edited(stacked.doc, unwrapStack, stacked.selection).doc;
  // Compared by id, not by order: the stack has sorted its layers, so `place` now comes before
  // `name`.
  expect(new Map(free.elements.map((one) => [one.id, one]))).toEqual(
    new Map(elements.map((one) => [one.id, one])),
  );
});

// `a` and `b` share a line and `c` lies below both, so they follow each other neither across nor
// down. One direction would have been enough.
test('a card of several lines doesn’t grow as one: it says so', () => {
  const lines = [
    element('text', 'a', [110, 110, 80, 20]),
    element('text', 'b', [200, 110, 80, 20]),
    element('text', 'c', [110, 135, 200, 20]),
  ];
  const doc = docOf([element('panel', 'plate', [100, 100, 300, 60]), ...lines]);
  expect(wrapPanelContents(doc, { ids: ['plate'] })).toEqual({
    refused: 'control.studio.stack.cannot.severalLines',
  });
});

// The stack covers x 100 to 300 and y 50 to 130; its layers are 30 by 20 and 50 by 30. In the
// column the second one begins at 58 + 20 + 4 = 82. At the end, they fill 220 to 300 and both
// touch 130 at the bottom. Hugging from the right edge gives the same x, since the stack itself is
// then only 80 wide. Without a style there is no background, so no panel comes out.
test.each<[string, object, readonly (readonly [number, number])[]]>([
  [
    'a column',
    { direction: 'column', padding: 8, gap: 4, align: 'start' },
    [
      [108, 58],
      [108, 82],
    ],
  ],
  [
    'at the end',
    { direction: 'row', justify: 'end', align: 'end' },
    [
      [220, 110],
      [250, 100],
    ],
  ],
  [
    'held at its right edge',
    { direction: 'row', sizeW: 'hug', anchor: 'right', align: 'start' },
    [
      [220, 50],
      [250, 50],
    ],
  ],
  [
    'spread',
    { direction: 'row', justify: 'spaceBetween', align: 'start' },
    [
      [100, 50],
      [250, 50],
    ],
  ],
])('what comes out of %s stands where the stack had laid it', (_, layout, expected) => {
  const children = [element('panel', 'a', [0, 0, 30, 20]), element('panel', 'b', [0, 0, 50, 30])];
  const stack = { id: 's', type: 'stack', frame: { x: 100, y: 50, w: 200, h: 80 }, children, ...layout };
  const { doc } = edited(docOf([stack as GraphicElement]), unwrapStack, { ids: ['s'] });
  expect(doc.elements.map(({ frame }) => [frame.x, frame.y])).toEqual(expected);
});

// `g` holds `a` and `c` but not `b`. Once the stack has stood in for `a`, unwrapping puts both its
// layers into the group, so `b` is a member afterwards.
test('groups and sequences mean the stack, and its layers once they are free again', () => {
  const elements = ['a', 'b', 'c'].map((id, index) => element('text', id, [index * 50, 0, 40, 20]));
  const doc = docOf(elements, {
    groups: [{ id: 'g', name: 'G', elementIds: ['a', 'c'] }],
    sequence: { steps: ['a', 'b', 'g'].map((id) => ({ id: `step-${id}`, targets: [id], holdMs: 1000 })) },
  });
  const two = edited(doc, wrapInStack, { ids: ['a', 'b'] });
  const [stackId = ''] = two.selection.ids;
  expect(two.doc.groups).toMatchObject([{ elementIds: [stackId, 'c'] }]);
  expect(two.doc.sequence?.steps.map(({ targets }) => targets)).toEqual([[stackId], [stackId], ['g']]);
  const free = edited(two.doc, unwrapStack, two.selection).doc;
  expect(free.groups).toMatchObject([{ elementIds: ['a', 'b', 'c'] }]);

  // With all three in the stack the group would have a single member. It goes, and the step that
  // named it targets the stack.
  const all = edited(doc, wrapInStack, { ids: ['a', 'b', 'c'] });
  expect(all.doc.groups).toEqual([]);
  expect(all.doc.sequence?.steps.map(({ targets }) => targets)).toEqual(
    [1, 2, 3].map(() => all.selection.ids),
  );
});

test('what stands in different places, and what can have no place in a stack, stays as it is', () => {
  const row = [element('text', 'inRow', [0, 0, 20, 20])];
  const list = {
    id: 'list',
    type: 'repeater',
    frame: { x: 0, y: 0, w: 90, h: 90 },
    row,
  } as unknown as GraphicElement;
  const doc = docOf([
    list,
    element('text', 'free', [0, 0, 20, 20]),
    element('panel', 'bare', [0, 0, 10, 10]),
  ]);
  // `inRow` lives in the row of the list, so a search among the top elements finds one of two ids:
  // that is `mixed`. A repeater is found, but is no type a stack can hold.
  const reason = (ids: readonly string[]) => Reflect.get(wrapInStack(doc, { ids }), 'refused');
  expect(reason(['free', 'inRow'])).toBe('control.studio.stack.cannot.mixed');
  expect(reason(['free', 'list'])).toBe('control.studio.stack.cannot.notStackable');
  expect(wrapPanelContents(doc, { ids: ['bare'] })).toHaveProperty('refused');
});

test('a stack grows with its largest layer: away from the edge that stays, and not out of the graphic', () => {
  const children = [element('panel', 'a', [0, 0, 100, 20])];
  const stack = {
    id: 's',
    type: 'stack',
    direction: 'row',
    frame: { x: 500, y: 0, w: 200, h: 40 },
    children,
  };
  const doc = docOf([stack as GraphicElement]);
  const frameAfter = (selection: Selection, frame: object) =>
    edited(doc, patchElements({ frame } as never), selection).doc.elements[0]?.frame;
  // The left edge was dragged while the right one stays at 700. The layer needs 100, so x goes
  // back from 650 to 600.
  expect(frameAfter({ ids: ['s'] }, { x: 650, y: 0, w: 50, h: 40 })).toEqual({ x: 600, y: 0, w: 100, h: 40 });
  // Here the layer is resized, not the stack. 400 px from x 500 would end at 900, so the stack
  // moves left to 400 to end with the graphic at 800.
  expect(frameAfter({ ids: ['a'] }, { x: 5, y: 0, w: 400, h: 60 })).toEqual({ x: 400, y: 0, w: 400, h: 60 });
});

test('a stack turns with all that follows its text, and gives its layers back one by one', () => {
  const children = ['a', 'b', 'c'].map((id) => element('text', id, [0, 0, 80, 30]));
  const layout = { direction: 'row', gap: 10, padding: 5, sizeW: 'hug', minW: 150, align: 'start' };
  const stack = { id: 's', type: 'stack', frame: { x: 10, y: 360, w: 300, h: 40 }, ...layout, children };
  // An edit that changes nothing, only to have the starting document tidied and checked like the
  // later ones.
  const doc = edited(docOf([stack as unknown as GraphicElement]), (now) => now, { ids: [] }).doc;
  // Three heights of 30, two gaps of 10 and twice the padding of 5 make 120. From y 360 that would
  // end at 480, so the stack moves up to 280. The least size changes sides too, and is again half:
  // 60 of 120, as 150 was of 300.
  const turned = edited(doc, turnStack, { ids: ['s'] }).doc;
  // Three lines, as near to the old place as the graphic has room.
  expect(turned.elements[0]).toMatchObject({
    frame: { x: 10, y: 280, w: 300, h: 120 },
    sizeH: 'hug',
    minH: 60,
  });
  expect(turned.elements[0]).not.toHaveProperty('sizeW');

  const free = edited(turned, takeOutOfStack('b'), { ids: ['s'] }).doc;
  // `b` was the second line: 280 + 5 + 30 + 10 = 325.
  expect(free.elements.map(({ id, frame }) => [id, frame.x, frame.y])).toEqual([
    ['s', 10, 280],
    ['b', 15, 325],
  ]);
  const cascading = edited(free, setCascade(100), { ids: ['s'] }).doc;
  expect(cascading.elements[0]).toMatchObject({
    childStagger: { stepMs: 100 },
    children: [{ enter: {} }, {}],
  });
  // Switching the cascade off must also remove the entrance it gave the first layer, or the
  // documents would differ.
  expect(edited(cascading, setCascade(0), { ids: ['s'] }).doc).toEqual(free);
});

test('a layer that leaves its stack isn’t on air more often than before', () => {
  const when = (field: string, value: string) => ({
    all: [{ binding: { scope: 'session' as const, field }, op: 'eq', value }],
  });
  const caution = when('flag', 'caution');
  const race = when('sessionKind', 'race');
  const children = [
    element('text', 'always', [0, 0, 80, 30]),
    element('text', 'inRace', [0, 0, 80, 30], { visible: race }),
  ];
  const stackOf = (more: object) =>
    docOf([
      {
        ...{ id: 's', type: 'stack', direction: 'row', frame: { x: 0, y: 0, w: 300, h: 40 }, children },
        ...more,
      } as unknown as GraphicElement,
    ]);
  // The stack's conditions come first, then the layer's own; all of them must hold.
  const both = { all: [...caution.all, ...race.all] };
  const waiting = stackOf({ visible: caution });
  const free = edited(waiting, unwrapStack, { ids: ['s'] }).doc;
  expect(free.elements.map(({ visible }) => visible)).toEqual([caution, both]);
  const taken = edited(waiting, takeOutOfStack('inRace'), { ids: ['s'] }).doc;
  expect(taken.elements.at(-1)).toMatchObject({ id: 'inRace', visible: both });

  const off = edited(stackOf({ off: true }), unwrapStack, { ids: ['s'] }).doc;
  // `off` passes to each layer, and a layer keeps its own condition beside it.
  expect(off.elements).toMatchObject([{ off: true }, { off: true, visible: race }]);
});

test('an element is cut out in one way: the latest', () => {
  const clipPath = { points: [0, 50, 100].map((x) => ({ x, y: x === 50 ? 0 : 100 })) };
  const masked = docOf([element('panel', 'a', [0, 0, 90, 90], { mask: { kind: 'circle' } })]);
  // Both directions are tried, as the mask sits on the element and the clip path in its style:
  // each patch has to clear a field in the other place.
  const cut = edited(masked, patchElements({ style: { clipPath } }), { ids: ['a'] }).doc;
  expect(cut.elements[0]).not.toHaveProperty('mask');
  const again = edited(cut, patchElements({ mask: { kind: 'ellipse' } }), { ids: ['a'] }).doc;
  expect(again.elements[0]).toMatchObject({ mask: { kind: 'ellipse' } });
  expect(again.elements[0]?.style).not.toHaveProperty('clipPath');
});
