/*
 * Checks what the panels add and show against the rules for a graphic. Blocks, starters, text
 * presets and font combinations are gathered into one list of pieces, which are added to small
 * documents, tidied and searched for faults. Other tests take entries from the catalogue of live
 * values and add them or show them in existing elements. The rest covers the search for blocks and
 * layers, locks, and the subject that a binding leads to. Faults are mostly collected with their
 * names and compared with an empty list, so a failure tells which piece broke.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { faultOf } from '../doc/check.ts';
import type { Edited } from '../doc/edit.ts';
import { elementsIn } from '../doc/elements.ts';
import { newElement } from '../doc/newElement.ts';
import { addElements } from '../doc/place/addElements.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import { blocks, isBlockMeant } from './blocks.ts';
import { liveCatalogueEntries } from './catalogue.ts';
import { elementForEntry, frameForValue, showField, takes } from './fieldEdits.ts';
import { findLayers } from './layerSearch.ts';
import { starterGroups } from './starters.ts';
import { comboElements, fontCombos, textPresets } from './textPresets.ts';
import texts from './texts.en.json' with { type: 'json' };
import { whoFromBinding } from './who.ts';

/**
 * Shared by several tests. Its id as `listId` in a selection means that its row is being edited.
 */
const list = newElement('repeater');
const docWith = (...elements: GraphicElement[]): GraphicDoc => ({
  id: 'new',
  slug: 'new',
  name: 'New',
  box: { w: 1920, h: 1080 },
  elements,
});
/**
 * Gives back the key, so that making the pieces needs no texts of any language.
 */
const t = (key: string) => key;

/**
 * Null means that nothing is wrong. A refusal counts as a fault as well, so a piece that can't be
 * added at all fails the test instead of slipping through.
 */
function faultAfter(edited: Edited, before: GraphicDoc): string | null {
  if ('refused' in edited) return edited.refused;
  // An edit gives either a bare document or one together with a selection; both are tidied against
  // the document before it.
  return faultOf(tidyGraphic('doc' in edited ? edited.doc : edited, before));
}

/**
 * Made once and used by more than one test, so the same elements, with the same ids, go into
 * several separate documents.
 */
const pieces = [
  ...blocks.map(({ id, make }) => [id, make(t)] as const),
  ...starterGroups.flatMap(({ starters }) => starters.map(({ id, make }) => [id, make(t)] as const)),
  ...textPresets.map(({ id, make }) => [id, [make('Words')]] as const),
  ...fontCombos.map(({ id }) => [id, comboElements(id, 'Heading', 'line')] as const),
];

test('whatever a panel adds can be stored, on an empty graphic, in each language and while a row is edited', () => {
  const faults = pieces.flatMap(([id, made]) =>
    [
      { doc: docWith(), selection: { ids: [] } },
      { doc: { ...docWith(), language: 'de' as const }, selection: { ids: [] } },
      { doc: docWith(list), selection: { ids: [], listId: list.id } },
    ].map(({ doc, selection }) => [id, faultAfter(addElements(made)(doc, selection), doc)]),
  );
  expect(faults.filter(([, fault]) => fault !== null)).toEqual([]);
});

test('what is added to the row of a list tells of each row, not of the car in the picture', () => {
  const added = pieces.flatMap(([id, made]) => {
    const edited = addElements(made, { followsRow: true })(docWith(list), { ids: [], listId: list.id });
    // Pieces that were refused or didn't end up in the row are left out: the rule is only about
    // what stands there.
    if (!('selection' in edited) || edited.selection.listId === undefined) return [];
    const row = elementsIn(edited.doc, list.id).filter((element) =>
      edited.selection.ids.includes(element.id),
    );
    // As one string, so that a selector is found at any depth, such as in the children of a stack.
    return [[id, JSON.stringify(row)] as const];
  });
  expect(added.filter(([, row]) => /"type":"focused"|brand:teamLogo/.test(row)).map(([id]) => id)).toEqual(
    [],
  );
  // Shows that the check above had something to look at: if the flag hadn't come into the row,
  // this would be undefined and the next line would fail.
  const flag = added.find(([id]) => id === 'flag')?.[1];
  expect(flag).toContain('"selector":{"type":"row"}');
});

test('every live value can be added, and shown by each element that takes it', () => {
  const takers = (['dataText', 'panel', 'progress', 'image', 'nationFlag'] as const).map(newElement);
  const doc = docWith(...takers);
  const entries = liveCatalogueEntries({ car: { type: 'byPosition', position: 3 }, list: undefined });
  // Each entry gives one result for being added as a new element, and one more for each element
  // that takes it. The range is passed to all of them, but only the progress bar uses it.
  const faults = entries.flatMap((entry) => [
    [
      entry.point.key,
      faultAfter(addElements([elementForEntry(entry, frameForValue(entry.point))])(doc, { ids: [] }), doc),
    ],
    ...takers
      .filter((element) => takes(element, entry.point))
      .map(({ id, type }) => [
        `${entry.point.key} ${type}`,
        faultAfter(showField(entry, { min: 0, max: 1 })(doc, { ids: [id] }), doc),
      ]),
  ]);
  // An empty catalogue would have no faults either, so the number of entries is checked first.
  expect(entries.length).toBeGreaterThan(200);
  expect(faults.filter(([, fault]) => fault !== null)).toEqual([]);
});

test('a lap is written to the thousandth, as on all other graphics, added or shown in place of a name', () => {
  const lap = liveCatalogueEntries({ car: { type: 'focused' }, list: undefined }).find(
    ({ point }) => point.key === 'bestLapTimeSec',
  );
  if (!lap) throw new Error('no best lap');
  const exact = { format: 'lapTime', decimals: 3 };
  expect(elementForEntry(lap, frameForValue(lap.point))).toMatchObject(exact);
  const name = newElement('dataText');
  // Here the edit gives the bare document, so its elements can be compared directly.
  expect(showField(lap)(docWith(name), { ids: [name.id] })).toMatchObject({ elements: [exact] });
});

test('values of the list itself come first in its row: drivers of a championship may not be in the race', () => {
  const entries = liveCatalogueEntries({ car: { type: 'row' }, list: { type: 'championshipStandings' } });
  // The group of the list is placed at -1, ahead of "suggested" at 0, so its entries lead whatever
  // the usual order says.
  expect(entries[0]?.binding).toMatchObject({ scope: 'championship', selector: { type: 'row' } });
});

test.each(['table', 'rectangle', 'countdown', 'progress', 'Image'])('“%s” finds an element', (query) => {
  // Uses the English texts, as the search is for words that people type; a key without a text
  // stands for itself.
  const found = blocks.filter((block) => isBlockMeant(block, query, (key) => Reflect.get(texts, key) ?? key));
  expect(found.length).toBeGreaterThan(0);
});

test('a locked layer, or one in a locked list, keeps its value', () => {
  const text = newElement('dataText');
  // `showField` asks whether the element takes the value before it looks at the locks, so the
  // first entry has to be one that a data text can show.
  const [entry] = liveCatalogueEntries({ car: { type: 'focused' }, list: undefined });
  if (!entry) throw new Error('no values');
  const refused = { refused: 'control.builder.dataFieldLocked' };
  expect(showField(entry)(docWith({ ...text, locked: true }), { ids: [text.id] })).toEqual(refused);
  // The text itself is free here: the lock of the list around it must be enough.
  const locked = { ...list, locked: true, row: [text] } as GraphicElement;
  expect(showField(entry)(docWith(locked), { ids: [text.id], listId: list.id })).toEqual(refused);
});

test.each<[binding: DataBinding | undefined, inRow: boolean, who: string, params?: object]>([
  [
    { scope: 'car', field: 'a', selector: { type: 'byPosition', position: 3 } },
    false,
    'byPosition',
    { position: 3 },
  ],
  [{ scope: 'car', field: 'a', selector: { type: 'byCarIdx', carIdx: 3 } }, false, 'focused'],
  [{ scope: 'car', field: 'a', selector: { type: 'byCarIdx', carIdx: 3 } }, true, 'row'],
  [{ scope: 'championship', field: 'points', selector: { type: 'row' } }, true, 'row'],
  [{ scope: 'championship', field: 'championshipName' }, true, 'session'],
  [{ scope: 'item', field: 'lap' }, true, 'row'],
  [{ scope: 'session', field: 'flag' }, false, 'session'],
  [undefined, true, 'row'],
])('the values of %o are listed for its subject', (binding, inRow, who, params = {}) => {
  // Cases without parameters compare with an empty object, which leaves the content of `params`
  // unchecked. A car bound by its index falls back to "row" inside a row and to "focused"
  // elsewhere.
  expect(whoFromBinding(binding, inRow)).toMatchObject({ who, params });
});

test('layers are found by name, type, words and value, and open the list around them', () => {
  const text = { ...newElement('text'), text: 'Fastest lap', name: 'Head' } as GraphicElement;
  const gap = {
    ...newElement('dataText'),
    binding: { scope: 'car', field: 'gapToLeaderSec' },
  } as GraphicElement;
  const around = { ...list, name: 'Order', row: [gap, newElement('panel')] } as GraphicElement;
  // A layer without a name is searched by its type.
  const find = (query: string) => findLayers([text, around], query, ({ name, type }) => name ?? type);

  // Four layers: the text, the list and the two in its row. Without a query all match, and no list
  // is forced open.
  expect(find('')).toMatchObject({ matched: 4, total: 4, forcedOpen: new Set() });
  expect(find('FASTEST').topIds).toEqual(new Set([text.id]));
  const found = find('gaptoleader');
  expect(found).toMatchObject({
    matched: 1,
    total: 4,
    topIds: new Set([list.id]),
    forcedOpen: new Set([list.id]),
  });
  // The list is kept only as the way to its child, so the panel beside the match stays out.
  expect(found.childIds).toEqual(new Set([gap.id]));
  // When the list itself matches by name, both layers of its row stay with it.
  expect(find('order').childIds.size).toBe(2);
});
