/*
 * Runs the popup edits on small graphics built in memory and looks at the graphics that come out.
 * Most tests follow one path: a graphic goes through an edit, is tidied against the graphic before
 * it, and then faultOf must return null or the layers must equal a written result. The rest check
 * names and ids, and that presets are recognised by what they wait for. No state is shared, since
 * each edit returns a graphic that the test carries on with.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { session, trigger, when } from '#common/templates/kit/data.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { faultOf } from '../doc/check.ts';
import type { Edit } from '../doc/edit.ts';
import { newPopup, popupIdFrom, popupPresets, presetOf } from '../doc/popupPresets.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import { walkElements } from '../doc/walk.ts';
import { fieldName } from '../values/valueNames.ts';
import { addEventPopup, eventKinds } from './eventCard.ts';
import { waitingFor } from './GraphicPopups.tsx';
import { lossWith, namePopup, removeGraphicPopup, removePopup } from './popupEdits.ts';

const empty = (w: number, h: number): GraphicDoc => ({
  id: 'doc',
  slug: 'doc',
  name: 'Doc',
  box: { w, h },
  elements: [],
});

/**
 * Edits run with nothing selected. One may answer with a bare graphic, with an object that holds
 * it under `doc`, or with a refusal, which is thrown so that the test fails with its reason.
 */
function edited(doc: GraphicDoc, edit: Edit): GraphicDoc {
  const next = edit(doc, { ids: [] });
  if ('refused' in next) throw new Error(next.refused);
  return tidyGraphic('doc' in next ? next.doc : next, doc);
}

// The second size is the hard one: at 400 × 100 a card has little room, yet it must not reach over
// an edge.
test.each([
  [1920, 1080],
  [400, 100],
])('A card for an event fits a graphic of %s × %s, and all of it can go again', (w, h) => {
  for (const kind of eventKinds) {
    const doc = edited(empty(w, h), addEventPopup(kind, 'Fastest lap'));
    expect(faultOf(doc)).toBeNull();
    for (const { element, listId } of walkElements(doc)) {
      const { x, y, w: width, h: height } = element.frame;
      // The four numbers are the room at the left, top, right and bottom. Inside a list the bottom
      // counts as 0, because rows may run on below what is seen there.
      expect([x, y, w - x - width, listId ? 0 : h - y - height].every((room) => room >= 0)).toBe(true);
      // A list that is higher than its cards keeps what lies below them from being pressed.
      if (element.type === 'repeater')
        expect(height).toBeLessThan(element.rowCount * (element.rowHeight + (element.rowGap ?? 0)));
    }
    // The id comes from the name "Fastest lap". The loss is foretold from the untouched graphic,
    // then compared with what the removal does: `gone` layers are missing and `off` ones stay but
    // are switched off.
    const { gone, off } = lossWith(doc, 'fastest-lap');
    const left = edited(doc, removePopup('fastest-lap'));
    expect(faultOf(left)).toBeNull();
    expect(left.triggers).toBeUndefined();
    expect(walkElements(left).length).toBe(walkElements(doc).length - gone);
    expect(left.elements.filter((element) => element.off).length).toBe(off);
    // With `true` as second argument the layers go along with the popup, so nothing is left.
    expect(edited(doc, removePopup('fastest-lap', true)).elements).toEqual([]);
  }
});

test('A popup goes from any template, and the service still takes the graphic', () => {
  const graphics = templateRegistry
    .map((entry) => createOverlayFromTemplate(entry, entry.id))
    .filter(({ triggers }) => triggers);
  expect(graphics.length).toBeGreaterThan(0);
  // Each popup is taken from the full template, not from what an earlier removal left, so one
  // failure can't hide behind another.
  for (const doc of graphics)
    for (const { id } of doc.triggers ?? []) expect(faultOf(edited(doc, removePopup(id)))).toBeNull();
});

const shows = when(trigger('pop', 'active'), 'eq', true);
const rests = when(trigger('pop', 'active'), 'eq', false);
const green = when(session('flag'), 'eq', 'green');
/**
 * Puts the conditions of all parts into one flat list under a single match, so two parts of one
 * condition each give a list of two.
 */
const both = (match: 'all' | 'any', ...parts: VisibilityCondition[]): VisibilityCondition => ({
  all: parts.flatMap(({ all }) => all),
  match,
});

// Once the popup is gone, "active is true" can never hold and "active is false" holds for good. So
// under "any" the first just drops out and green decides, while under "all" it switches the layer
// off but green is kept. The second drops out under "all", and alone it leaves a layer without a
// condition.
test.each<[string, VisibilityCondition, Partial<GraphicElement>]>([
  ['only while it shows', shows, { off: true }],
  ['while it doesn’t show', rests, {}],
  ['while it shows, or under green', both('any', shows, green), { visible: both('any', green) }],
  ['while it shows under green', both('all', shows, green), { visible: both('all', green), off: true }],
  ['under green but while it shows', both('all', rests, green), { visible: both('all', green) }],
  ['under green', green, { visible: green }],
])('A layer that is there %s, after its popup has gone', (_, visible, after) => {
  const layer = { id: 'layer', type: 'panel', frame: { x: 0, y: 0, w: 10, h: 10 } } as const;
  const doc = { ...empty(100, 100), elements: [{ ...layer, visible }], triggers: [newPopup('flag', 'pop')] };
  expect(edited(doc, removePopup('pop')).elements).toEqual([{ ...layer, ...after }]);
});

test('Whatever refers to a popup follows its new name', () => {
  const doc = edited(empty(1920, 1080), addEventPopup('pit', 'Pit stop'));
  // Two kinds of reference are set up, one for each renaming: the flag popup is armed by
  // "pit-stop", and the sequence starts on "flag".
  const waiting: GraphicDoc = {
    ...doc,
    triggers: [
      ...(doc.triggers ?? []),
      { ...newPopup('flag', 'flag'), armedWhile: when(trigger('pit-stop', 'active'), 'eq', true) },
    ],
    sequence: {
      steps: [{ id: 's', targets: [doc.elements[0]?.id ?? ''], holdMs: 1000 }],
      startOn: { trigger: 'flag' },
    },
  };
  const once = namePopup(waiting, 'pit-stop', 'In the box!');
  // Without its exclamation mark the first name gave the same id, so this one must get a number.
  const twice = namePopup(once.doc, 'flag', 'In the box');
  expect([once.id, twice.id]).toEqual(['in-the-box', 'in-the-box-2']);
  expect(faultOf(twice.doc)).toBeNull();
});

// The rows in turn: only the first letter is made small and the mark is dropped; umlauts are spelt
// out; the first free number is taken; an id can't begin with a digit; a name with nothing usable
// becomes "popup"; a long name is cut without a hyphen at its end.
test.each([
  ['Schnellste Runde!', [], 'schnellste-Runde'],
  ['Überholmanöver', [], 'ueberholmanoever'],
  ['Flag', ['flag', 'flag-2'], 'flag-3'],
  ['2024', [], 'popup-2024'],
  ['???', ['popup'], 'popup-2'],
  [`${'a'.repeat(55)} b`, [], 'a'.repeat(55)],
])('"%s" gets an id that layers can refer to', (name, taken, id) =>
  expect(popupIdFrom(name, taken)).toBe(id),
);

test('a name is read as it was written, or from an older id', () => {
  // The capital R kept in the id "schnellste-Runde" is what lets the German noun come back as
  // written.
  expect(triggerName(popupIdFrom('Schnellste Runde', []))).toBe('Schnellste Runde');
  expect(['fastest-lap', 'fastestLap', 'pit_2'].map(triggerName)).toEqual([
    'Fastest lap',
    'Fastest lap',
    'Pit 2',
  ]);
});

test('What ready popups keep of their moment is called by words of each language, not by its key', () => {
  // A graphic's triggers may be undefined, and flatMap keeps that as an entry, hence the `popup?.`
  // below.
  const cards = eventKinds.flatMap((kind) => edited(empty(1920, 1080), addEventPopup(kind, 'Pop')).triggers);
  const popups = [...cards, ...popupPresets.map((preset) => newPopup(preset, 'pop'))];
  const keys = popups.flatMap((popup) => popup?.snapshot?.map(({ key }) => key) ?? []);
  // Makes sure that there are keys to look at, as the loop would pass on an empty list.
  expect(keys).toContain('overtaker');
  // The function handed in stands for the translation: it sees the words meant for the text, and
  // `vars.key` must differ from the raw key.
  for (const key of keys)
    fieldName({ scope: 'trigger', field: `snap.${key}` }, [], (_, vars) => {
      expect(vars?.key).not.toBe(key);
      return '';
    });
});

test('Every usual popup is valid, and known again by what it waits for', () => {
  const triggers = popupPresets.map((preset) => newPopup(preset, preset));
  expect(faultOf({ ...empty(100, 100), triggers })).toBeNull();
  // "every" is the one preset that isn't known again.
  expect(triggers.map(presetOf)).toEqual(popupPresets.map((name) => (name === 'every' ? undefined : name)));
});

test('A graphic that waits for one popup waits for either after the second, and for none when both have gone', () => {
  const layer = { id: 'layer', type: 'panel', frame: { x: 0, y: 0, w: 10, h: 10 } } as const;
  const first = waitingFor(
    { ...empty(100, 100), elements: [{ ...layer, visible: { ...green, holdMs: 900 } }] },
    'a',
  );
  // The popup takes the place of the green flag as the condition, but the hold of 900 ms stays.
  expect(first.elements[0]?.visible).toEqual({ ...when(trigger('a', 'active'), 'eq', true), holdMs: 900 });
  const triggers = [newPopup('flag', 'a'), newPopup('pit', 'b')];
  // waitingFor got by without triggers; the removals below need the two popups to be there.
  const both = { ...waitingFor(first, 'b'), triggers };
  expect(both.elements[0]?.visible).toMatchObject({ match: 'any', all: [{}, {}] });
  // Unlike removePopup, which switches off a layer that showed only with its popup, this leaves
  // the layer standing as if it had never waited.
  const none = edited(edited(both, removeGraphicPopup('a')), removeGraphicPopup('b'));
  expect(none.elements).toEqual([layer]);
});
