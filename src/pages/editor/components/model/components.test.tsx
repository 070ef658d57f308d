/*
 * Drives the component model through whole graphics held in memory, without a server. A group is
 * saved as a record, shown in another graphic, brought to a later version, and changed through
 * options and properties. Edits are functions from one graphic to the next, so a test is a chain
 * of them followed by a look at texts, frames, styles and the group's link. The first test runs
 * over the registered templates; the others share one small card.
 */
import { expect, test } from 'vitest';
import type { ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { isGroupableType } from '#common/document/format/elementTypes.ts';
import { checkComponentRevision } from '#common/document/groups/components.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { faultOf } from '../../doc/check.ts';
import type { Edit } from '../../doc/edit.ts';
import { createGroup } from '../../doc/groups.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { addProperty, chooseOption, followVersion, removeOption, saveOption, setProperty } from './edits.ts';
import { planUpdate, updateGraphic } from './everywhere.ts';
import { componentFromGroup, insertComponent, linkGroup } from './save.ts';

/** The graphic after the steps; fails with the reason when one can't be done. */
function after(doc: GraphicDoc, ...edits: readonly Edit[]): GraphicDoc {
  return edits.reduce((now, edit) => {
    const edited = edit(now, { ids: [] });
    if ('refused' in edited) throw new Error(edited.refused);
    // An edit answers with a bare graphic or with one under `doc`; the next edit needs the graphic
    // itself.
    return 'doc' in edited ? edited.doc : edited;
  }, doc);
}

/**
 * Takes the last group, so a graphic with several must have the one that is meant at the end.
 */
const groupIn = ({ groups = [] }: GraphicDoc): ElementGroup => {
  const group = groups.at(-1);
  if (!group) throw new Error('no group');
  return group;
};

/**
 * Same order as `saveComponent`: build the record, then link the group to it. The returned graphic
 * therefore already follows the returned record.
 */
function saved(doc: GraphicDoc): { doc: GraphicDoc; record: SavedTemplate } {
  const group = groupIn(doc);
  const { record, link } = componentFromGroup(doc, group, false);
  return { doc: after(doc, linkGroup(group, link, false)), record };
}

const blank: GraphicDoc = { id: 'b', slug: 'b', name: 'B', box: { w: 1920, h: 1080 }, elements: [] };

test('layers of every template, and of the rows of its lists, become a component that other graphics can show', () => {
  const faults = templateRegistry.flatMap((entry) => {
    const source = createOverlayFromTemplate(entry, entry.id);
    // One place for the top level and one for each list; `listId` is there only for rows and
    // decides below where the component is shown.
    const places = [
      { ids: source.elements },
      ...source.elements.flatMap((list) =>
        list.type === 'repeater' ? [{ ids: list.row, listId: list.id }] : [],
      ),
    ];
    return places.flatMap(({ ids, ...place }) => {
      const members = ids.filter(({ type }) => isGroupableType(type)).slice(0, 20);
      const grouped = createGroup('Card')(source, { ids: members.map(({ id }) => id), ...place });
      if ('refused' in grouped) return [];
      const { doc, record } = saved('doc' in grouped ? grouped.doc : grouped);
      // A component made from a row is refused outside of one (`needsRow`), so it goes back into
      // its own list. The others go into an empty graphic, which shows that the record brings what
      // its layers need.
      const target = 'listId' in place ? doc : blank;
      const shown = insertComponent(record, 'listId' in place ? place.listId : undefined)(target, {
        ids: [],
      });
      // A row that is full takes no second one.
      const next = 'doc' in shown ? shown.doc : doc;
      // Saving the linked graphic once more gives a second version. The group in `doc` still
      // follows the first, which is passed as the known record, so this is a real update; null
      // would mean that it was refused.
      const again = updateGraphic(doc, { ...saved(doc).record }, [record]);
      const found = [
        checkComponentRevision(record, []),
        ...[record.def, doc, next].map(faultOf),
        again ? faultOf(again) : 'not updated',
      ];
      // Keeps the template, the place and the results together, so that a failing run tells where
      // it happened.
      return found.some(Boolean) ? [[entry.id, place, found]] : [];
    });
  });
  expect(faults).toEqual([]);
});

const ground = { id: 'ground', type: 'panel', frame: { x: 100, y: 800, w: 600, h: 100 } } as const;
const text = (id: string, words: string, x: number): GraphicElement => ({
  id,
  type: 'text',
  text: words,
  frame: { x, y: 820, w: 200, h: 40 },
  fit: 'shrink',
  style: { fontSize: 30 },
});
const card: GraphicDoc = {
  ...blank,
  elements: [ground, text('title', 'Title', 120), text('name', 'Name', 400)],
  groups: [{ id: 'card', name: 'Card', elementIds: ['ground', 'title', 'name'] }],
};
const textsOf = ({ elements }: GraphicDoc) =>
  elements.flatMap((element) => (element.type === 'text' ? element.text : []));
/**
 * Finds layers by their present words instead of their ids, since an inserted copy gets ids of its
 * own. A later step has to name the words that an earlier one has left.
 */
const say =
  (before: string, text: string): Edit =>
  (doc) => ({
    ...doc,
    elements: doc.elements.map((one) =>
      one.type === 'text' && one.text === before ? { ...one, text } : one,
    ),
  });

test('another version brings its words, its ground and its options; own words and the size stay', () => {
  const first = saved(card);
  const half: Edit = (doc) => ({
    ...doc,
    elements: doc.elements.map(({ frame: { x, y, w, h }, ...one }) => ({
      ...one,
      frame: { x: x / 2, y: y / 2, w: w / 2, h: h / 2 },
    })) as GraphicElement[],
  });
  // Stands for a graphic of somebody else: the card at half size, its ground 300 by 50 instead of
  // 600 by 100, with one text of its own.
  const other = after(blank, insertComponent(first.record), half, say('Name', 'My own name'));

  const band: GraphicElement = { ...ground, id: 'band', frame: { x: 100, y: 760, w: 600, h: 40 } };
  // The band has no slot in the first version, so the option records nothing about it. It does
  // record the new title, which differs from that version.
  const changed = after(
    first.doc,
    say('Title', 'New title'),
    (doc) => ({
      ...doc,
      elements: [band, ...doc.elements],
      groups: doc.groups?.map((group) => ({ ...group, elementIds: ['band', ...group.elementIds] })) ?? [],
    }),
    (doc) => saveOption('card', first.record, 'Loud')(doc, { ids: [] }),
  );
  const { component, ...group } = groupIn(changed);
  // The link to the source stays on the group, so this save is another version of the same
  // component. `updateGraphic` passes over groups with a different source.
  const second = saved({
    ...changed,
    groups: [{ ...group, component: { ...(component as NonNullable<typeof component>) } }],
  });
  const records = [first.record, second.record];
  const updated = updateGraphic(other, second.record, records);
  // The title was untouched in the other graphic and takes the new words; the name was changed
  // there and keeps its own.
  expect(updated && textsOf(updated)).toEqual(['New title', 'My own name']);
  // The shown layers each give a scale of 0.5, so the middle one is 0.5 too. The new band of 600
  // by 40 arrives as 300 by 20.
  expect(updated?.elements.map(({ frame }) => [frame.w, frame.h])).toEqual([
    ...[
      [300, 20],
      [300, 50],
      [100, 20],
      [100, 20],
    ],
  ]);
  // The band now comes first, which moves the ground from index 0 to 1; its frame must not have
  // moved with that.
  expect(updated?.elements[1]?.frame).toEqual(other.elements[0]?.frame);
  expect(updated && groupIn(updated).spec?.variants?.map(({ label }) => label)).toEqual(['Loud']);
  expect(checkComponentRevision(second.record, [first.record])).toBeNull();

  // The open graphic already follows the second version and needs nothing. Of the drafts, one is
  // updated, the locked one is refused and the blank one has no group. The published one still
  // shows the first version, so its name is listed for publishing again.
  const plan = planUpdate(second.record, records, second.doc, {
    drafts: [
      { ...other, id: 'other' },
      {
        ...other,
        id: 'turned',
        name: 'Locked',
        elements: other.elements.map((one) => ({ ...one, locked: true })),
      },
      blank,
    ],
    published: [other],
  });
  expect(plan).toMatchObject({ open: false, places: 1, failed: ['Locked'], republish: ['B'] });
});

test('options and properties change what they are for, and leave the rest', () => {
  const { doc, record } = saved(card);
  // Two differences from the saved card go into the option: the title's size of 60 and the words
  // of the other text.
  const bold = after(
    doc,
    (now) => ({
      ...now,
      elements: now.elements.map((one) => (one.id === 'title' ? { ...one, style: { fontSize: 60 } } : one)),
    }),
    say('Name', 'Winner'),
    saveOption('card', record, 'Winner'),
  );
  const normal = after(bold, chooseOption('card', record));
  expect([textsOf(normal), normal.elements[1]?.style]).toEqual([['Title', 'Name'], { fontSize: 30 }]);
  // The option says nothing about the title's words, so "Mine" stays while the size goes from 30
  // back to 60.
  const again = after(normal, say('Title', 'Mine'), chooseOption('card', record, 'winner'));
  expect([textsOf(again), again.elements[1]?.style]).toEqual([['Mine', 'Winner'], { fontSize: 60 }]);
  // A rule and an entrance of this graphic stay, whichever option it shows.
  const own = {
    enter: { kind: 'fade', durationMs: 300 },
    states: [
      {
        when: { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'green' }] },
        hide: true,
      },
    ],
  };
  const moving: Edit = (now) => ({
    ...now,
    elements: now.elements.map((one) => (one.id === 'title' ? { ...one, ...own } : one)) as GraphicElement[],
  });
  expect(after(again, moving, chooseOption('card', record)).elements[1]).toMatchObject(own);

  // Removing the option that is shown also takes back its words: "Winner" becomes "Name" again.
  // "Mine" never belonged to it and stays.
  const gone = after(again, removeOption('card', record, 'winner'));
  expect([textsOf(gone), groupIn(gone).component?.variant, groupIn(gone).spec?.variants]).toEqual([
    ...[['Mine', 'Name'], undefined, []],
  ]);

  // Following the same version once more rebuilds the layers, and the values set before must come
  // through that.
  const set = after(
    doc,
    addProperty('card', record, { elementId: 'title', kind: 'text', label: 'Headline' }),
    setProperty('card', record, 'headline', 'Live'),
    addProperty('card', record, { elementId: 'ground', kind: 'toggle', label: 'Ground' }),
    setProperty('card', record, 'ground', false),
    followVersion('card', { record, followed: record }),
  );
  expect([textsOf(set), set.elements[0]?.off, faultOf(set)]).toEqual([['Live', 'Name'], true, null]);
  // A panel has no words to set, so a text property on it is refused; `after` throws the code,
  // which ends in "cannot".
  expect(() =>
    after(doc, addProperty('card', record, { elementId: 'ground', kind: 'text', label: '' })),
  ).toThrow('cannot');
});
