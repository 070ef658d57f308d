/*
 * Runs the group edits on one small graphic and looks at the documents, selections and refusals
 * that come back. Edits pass through one helper, which also has the resulting document checked for
 * faults. The graphic with a and b grouped as "Card" is built once when the module loads and
 * shared from then on, so an edit that wrote into its input would upset the tests after it.
 * Components, rows and kept groups are built on top of the same few elements.
 */
import { expect, test } from 'vitest';
import type { ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { duplicateSelected } from './arrange.ts';
import { faultOf } from './check.ts';
import { freeGroupName } from './copiedGroups.ts';
import type { Edit } from './edit.ts';
import type { Selection } from './elements.ts';
import {
  createGroup,
  duplicateGroup,
  groupAlone,
  pasteGroup,
  transformGroup,
  ungroupSelected,
} from './groups.ts';
import { extractSubset, mergeSubset } from './subset.ts';

/**
 * The further fields are spread last, so they can replace the type as well: that is how the row
 * below gets a dataText out of a panel.
 */
const panel = (id: string, x: number, more = {}) =>
  ({ id, type: 'panel', frame: { x, y: 0, w: 10, h: 10 }, ...more }) as GraphicElement;
const name = {
  type: 'dataText',
  binding: { scope: 'car', selector: { type: 'row' }, field: 'driverName' },
};

/**
 * The places matter for the numbers below: a and b together span x 20 to 50 in a box of 100 by 50,
 * c stays outside the shared group, and the list holds two elements in its row for the groups of a
 * row.
 */
const doc: GraphicDoc = {
  id: 'doc',
  slug: 'doc',
  name: 'Doc',
  box: { w: 100, h: 50 },
  elements: [
    panel('a', 20),
    panel('b', 40),
    panel('c', 60),
    {
      ...panel('list', 0),
      type: 'repeater',
      frame: { x: 0, y: 0, w: 100, h: 40 },
      list: { type: 'standingsAll' },
      rowCount: 2,
      rowHeight: 20,
      row: [panel('card', 0), panel('name', 20, name)],
    } as GraphicElement,
  ],
};

/**
 * An edit may answer with a refusal, a bare document or a document with its selection. The last
 * two are brought into one shape, a bare document keeping the selection that went in. Refusals
 * lose their common prefix, so the tables can name the short code.
 */
function edited(from: GraphicDoc, edit: Edit, selection: Selection = { ids: [] }) {
  const next = edit(from, selection);
  if ('refused' in next) return { refused: next.refused.replace('control.builder.groups.', '') };
  const result = 'doc' in next ? next : { doc: next, selection };
  expect(faultOf(result.doc)).toBeNull();
  return result;
}

function grouped(selection: Selection, words?: string): GraphicDoc {
  const result = edited(doc, createGroup(words), selection);
  if (!('doc' in result)) throw new Error(result.refused);
  return result.doc;
}

/**
 * Selected from the top down and named with blanks around it: the group still lists a before b, as
 * the document does, and its name is trimmed.
 */
const both = grouped({ ids: ['b', 'a'] }, ' Card ');
const groupId = both.groups?.[0]?.id ?? '';
/**
 * Gives the x of the top-level elements in document order, or the short refusal, so one table can
 * expect either. Elements inside a row don't show up here.
 */
const placesAfter = (from: GraphicDoc, edit: Edit) => {
  const result = edited(from, edit);
  return 'doc' in result ? result.doc.elements.map(({ frame }) => frame.x) : result.refused;
};

test('selected elements become a group, and are none again', () => {
  expect(both.groups).toMatchObject([{ name: 'Card', elementIds: ['a', 'b'] }]);
  // One selected member is enough to dissolve the whole group.
  expect(edited(both, ungroupSelected, { ids: ['a'] })).toMatchObject({ doc: { groups: [] } });
});

test.each<[what: string, selection: Selection, refused: string]>([
  ['one element is no group', { ids: ['a'] }, 'error.tooFew'],
  ['nothing belongs to two groups', { ids: ['b', 'c'] }, 'error.group_member_overlap'],
  ['what is gone can’t belong to one', { ids: ['c', 'list', 'gone'] }, 'error.group_member_missing'],
])('%s', (_, selection, refused) => {
  // The order of the checks in createGroup decides the code. A lone a is too few before its
  // existing group counts, and with "gone" two of three ids are found: enough for a group, but
  // fewer than were asked for.
  expect(edited(both, createGroup(), selection)).toEqual({ refused });
});

test.each<[what: string, from: GraphicDoc, change: Parameters<typeof transformGroup>[1], places: unknown]>([
  ['stops at the edge', both, { dx: -50, dy: 0 }, [0, 20, 60, 0]],
  ['grows about its corner', both, { scale: 2 }, [20, 60, 60, 0]],
  ['grows no further than the graphic', both, { scale: 3 }, 'error.group_outside_canvas'],
  ['doesn’t vanish', both, { scale: 0.09 }, 'error.group_outside_canvas'],
  [
    'stays when a member is locked',
    { ...both, elements: both.elements.map((one) => (one.id === 'b' ? { ...one, locked: true } : one)) },
    { dx: 5, dy: 0 },
    'lockedForTransform',
  ],
])('a group %s', (_, from, change, places) => {
  // Moving by -50 ends after 20, when a reaches 0 and b reaches 20. Doubling keeps the corner at
  // 20 and puts b at 20 + 20 * 2 = 60; the right edge is then 20 + 30 * 2 = 80. Three times would
  // end at 110, past the box of 100, and 0.09 is below the least scale of 0.1.
  expect(placesAfter(from, transformGroup(groupId, change))).toEqual(places);
});

/**
 * Names the group by its id, so a copy that kept this as it is would follow the look of the first
 * group.
 */
const followed = { groupId, variantId: 'loud' };
const [plain] = both.groups ?? [];
const caution = {
  all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'yellow' }],
} as const;
/**
 * The ids of this component stand in three places: the members, the slots, and the state of a that
 * picks a variant of its own group. A copy has to change all three together.
 */
const component: GraphicDoc = {
  ...both,
  elements: both.elements.map((one) =>
    one.id === 'a' ? panel('a', 20, { states: [{ when: caution, style: {}, variant: followed }] }) : one,
  ),
  groups: [
    {
      ...(plain as ElementGroup),
      component: {
        ...{ sourceId: 's', revisionId: 'r', variant: 'loud' },
        slots: [
          { slotId: '1', elementId: 'a' },
          { slotId: '2', elementId: 'b' },
        ],
      },
      spec: { variants: [{ id: 'loud', label: 'Loud', overrides: [{ slotId: '1', hide: true }] }] },
    },
  ],
};
const whole = { ids: ['a', 'b'] };

test.each<[way: string, into: GraphicDoc, edit: Edit]>([
  ['by the key of its card', component, duplicateGroup(groupId)],
  ['as what is selected', component, duplicateSelected],
  ['by the clipboard', component, mergeSubset(extractSubset(component, whole))],
  [
    'into another graphic',
    { ...doc, id: 'other', elements: [] },
    mergeSubset(extractSubset(component, whole)),
  ],
])('the copy of a component is one itself, with its look, and selected: %s', (_, into, edit) => {
  const copied = edited(into, edit, whole);
  if (!('doc' in copied)) throw new Error(copied.refused);
  const copy = copied.doc.groups?.at(-1);
  // In the same graphic "Card" is taken, in the empty one it is free. The selection has to name
  // the new members, in their order.
  expect(copy).toMatchObject({
    name: into === component ? 'Card 2' : 'Card',
    elementIds: copied.selection.ids,
  });
  expect(copy).toMatchObject({ spec: component.groups?.[0]?.spec, component: { variant: 'loud' } });
  expect(copy?.component?.slots.map(({ elementId }) => elementId)).toEqual(copy?.elementIds);
  const first = copied.doc.elements.find(({ id }) => id === copy?.elementIds[0]);
  // The state of the copied a must point at the new group; the variant keeps its id, as the spec
  // came along unchanged.
  expect(first?.states?.[0]?.variant).toEqual({ ...followed, groupId: copy?.id });
});

test.each([
  ['Card', ['Card', 'Card 2'], 'Card 3'],
  ['Group 1', ['Group 1'], 'Group 2'],
  ['Car 24', ['Car 24', 'Car 7'], 'Car 24 2'],
])('a copy of %s beside %j is called %s', (name, names, expected) => {
  const groups = names.map((one) => ({ id: one, name: one, elementIds: [] }));
  // A number at the end is not always a counter: "Group 1" goes on to "Group 2", while "Car 24"
  // keeps its 24 and gets a number of its own.
  expect(freeGroupName(name, groups)).toBe(expected);
});

test('in a corner the copy stands on the other side: else it would hide the first one', () => {
  const elements = both.elements.slice(0, 2);
  // The group ends at x 50 and is as high as the box, so there is no room to the right or below.
  // The copies stand 16 further left, at 4 and 24, still 20 apart.
  const corner = { ...both, box: { w: 50, h: 10 }, elements };
  expect(placesAfter(corner, duplicateGroup(groupId))).toEqual([20, 40, 4, 24]);
});

test('a kept group comes into another graphic under a name that is free there', () => {
  const [group] = both.groups ?? [];
  // The cast is for the compiler: taken from a list, the group might be undefined. The result has
  // to pass as a graphic by itself, since it is stored without the one it came from.
  const kept = groupAlone(both, group as never);
  expect(faultOf(kept)).toBeNull();
  expect(edited(both, pasteGroup(kept))).toMatchObject({
    doc: { groups: [{ name: 'Card' }, { name: 'Card 2' }] },
  });
});

test('a group of a row can be kept, and comes into a row', () => {
  const row = grouped({ ids: ['card', 'name'], listId: 'list' });
  const [group] = row.groups ?? [];
  // The kept graphic holds the list with just the grouped elements in its row, as values of a row
  // need one around them.
  const kept = groupAlone(row, group as never);
  expect(faultOf(kept)).toBeNull();
  // The paste counts as done only if the selection comes back with the list that was asked for;
  // otherwise pasteGroup refuses it.
  expect(edited(row, pasteGroup(kept, 'list'))).toMatchObject({
    doc: { groups: [{}, { name: 'Group 2', repeaterId: 'list' }] },
    selection: { listId: 'list' },
  });
});
