/*
 * Runs edits the way the editor's rules expect, with tidyGraphic after each, and checks that
 * nothing in the graphic still names what is gone. One graphic, in which controls, a group with
 * its component and a sequence all name the same three elements, loses them one by one. The other
 * test moves a whole template and then applies one of its settings.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { applyLiveValues } from '../../overlays/custom/live/liveFields.ts';
import { deleteSelected, moveSelected } from './arrange.ts';
import { faultOf } from './check.ts';
import type { Edit } from './edit.ts';
import type { Selection } from './elements.ts';
import { tidyGraphic } from './tidy.ts';

function edited(doc: GraphicDoc, edit: Edit, selection: Selection): GraphicDoc {
  const next = edit(doc, selection);
  if ('refused' in next) throw new Error(next.refused);
  // An edit returns either a graphic with a selection or the bare graphic. The one from before
  // goes along, since tidying compares the two.
  return tidyGraphic('doc' in next ? next.doc : next, doc);
}

const frame = { x: 100, y: 100, w: 10, h: 10 };
const panel = (id: string) => ({ id, type: 'panel', frame }) as const;

/** Everything that can name an element names "a", "b" or "c". */
const named: GraphicDoc = {
  id: 'doc',
  slug: 'doc',
  name: 'Doc',
  box: { w: 500, h: 500 },
  elements: [panel('a'), panel('b'), panel('c')],
  controls: [
    { id: 'show', label: 'Show', kind: 'toggle', targets: [{ elementId: 'a' }, { elementId: 'b' }] },
    {
      id: 'place',
      label: 'Place',
      kind: 'choice',
      value: 'left',
      options: [
        { id: 'left', label: 'Left', patches: [{ elementId: 'a', set: { off: true } }] },
        { id: 'right', label: 'Right', patches: [{ elementId: 'b', set: { off: true } }] },
        { id: 'none', label: 'None', patches: [{ elementId: 'c', set: { off: true } }] },
      ],
    },
  ],
  groups: [
    {
      id: 'g',
      name: 'Card',
      elementIds: ['a', 'b', 'c'],
      component: {
        sourceId: 's',
        revisionId: 'r',
        slots: ['a', 'b', 'c'].map((id) => ({ slotId: `slot-${id}`, elementId: id })),
        props: { 'show-a': false, 'show-b': false },
      },
      spec: {
        properties: ['a', 'b'].map((id) => ({
          id: `show-${id}`,
          label: 'Show',
          kind: 'toggle' as const,
          targets: [{ slotId: `slot-${id}` }],
        })),
        variants: [{ id: 'bare', label: 'Bare', overrides: [{ slotId: 'slot-a', hide: true }] }],
      },
    },
  ],
  sequence: { steps: [{ id: 'first', targets: ['a', 'g'], holdMs: 1000 }] },
};

test('a deleted element leaves settings, components and sequences that still hold together', () => {
  // The graphic must be in order to begin with, or the checks below would say nothing about
  // deleting.
  expect(faultOf(named)).toBeNull();
  const first = edited(named, deleteSelected, { ids: ['a'] });
  expect(faultOf(first)).toBeNull();
  // The option "left" only changed "a" and goes with it; two options are left, which is still a
  // choice. The property "show-a" had its one target in the slot of "a", so its value goes too.
  expect(first).toMatchObject({
    controls: [{ targets: [{ elementId: 'b' }] }, { options: [{ id: 'right' }, { id: 'none' }] }],
    groups: [{ elementIds: ['b', 'c'], component: { props: { 'show-b': false } } }],
    sequence: { steps: [{ targets: ['g'] }] },
  });
  // The value was "left", which is no longer offered.
  expect(first.controls?.[1]).not.toHaveProperty('value');

  const second = edited(first, deleteSelected, { ids: ['b'] });
  expect(faultOf(second)).toBeNull();
  // Now the toggle has no target, the choice has one option, "none", and the group has one member,
  // "c". All three go, and with the group the sequence loses its last target.
  expect(second).toMatchObject({ elements: [{ id: 'c' }], groups: [] });
  expect(second).not.toHaveProperty('controls');
  expect(second).not.toHaveProperty('sequence');
});

test('a tower that was moved stays where it is when the operator chooses another number of rows', () => {
  const template = templateRegistry.find(({ id }) => id === 'timingTower');
  if (!template) throw new Error('no such template');
  const design = createOverlayFromTemplate(template, 'Tower');
  const tower = { ...design, controls: design.controls?.map(({ live: _, ...control }) => control) ?? [] };
  // All elements are moved together, 20 to the left and 20 down.
  const moved = edited(tower, moveSelected(-20, 20), { ids: tower.elements.map(({ id }) => id) });
  // The frame of the list once the operator has chosen eight rows.
  const shortened = (doc: GraphicDoc) =>
    applyLiveValues(doc, { rows: 'rows-8' }).elements.find(({ type }) => type === 'repeater')?.frame;
  const before = shortened(tower);
  // The setting must really change the frame, or the next check would pass without proving
  // anything.
  expect(before).not.toEqual(tower.elements.find(({ type }) => type === 'repeater')?.frame);
  // The frame that the setting brings has to be moved as well, or the tower would jump back to its
  // old place.
  expect(shortened(moved)).toEqual({ ...before, x: (before?.x ?? 0) - 20, y: (before?.y ?? 0) + 20 });
});
