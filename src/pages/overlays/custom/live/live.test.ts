/*
 * Checks the pure functions behind a graphic's live changes: field values, the car it follows, and
 * when it shows. The field tests share one small document, whose elements stand in a stack and in
 * the row of a repeater, so patches have to reach nested lists. Several tests ask for the very
 * same object or for null, as callers take these to mean that nothing differs from the design.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { RaceDayFollow } from '#common/domain/scene/customGraphicLive.ts';
import { followedCar, stepRotation, toggleRotationCar } from './follow.ts';
import {
  applyLiveValues,
  changedLiveValues,
  currentValue,
  findElement,
  type LiveField,
  spokenIn,
} from './liveFields.ts';
import { applyHolds, setShowAlways, setTriggerHold } from './showWhen.ts';

const frame = { x: 0, y: 0, w: 10, h: 10 };
/**
 * Has both a key and a version for one language, so that a typed text can be seen to remove them.
 */
const titled = {
  id: 'title',
  type: 'text',
  frame,
  text: 'Round 5',
  i18nKey: 'a.b',
  versions: { de: 'Lauf 5' },
};
/**
 * The colour is in capitals and has an alpha: the first shows that values are read in lower case,
 * the second that it outlives a new colour.
 */
const tint = {
  id: 'tint',
  type: 'panel',
  frame,
  style: { fill: { kind: 'solid', color: { raw: '#AABBCC', alpha: 0.1 } } },
};
const shaded = { id: 'shaded', type: 'text', frame, text: 'x', style: { color: 'text', textGradient: {} } };
const row = [{ id: 'name', type: 'text', frame, text: 'x', off: true }];
/**
 * The words field also aims at a panel, which has no text and must come through unchanged. The
 * desk field has live: false, so applyLiveValues passes over it.
 */
const controls = [
  {
    id: 'words',
    kind: 'text',
    label: '',
    maxLength: 12,
    targets: [{ elementId: 'title' }, { elementId: 'tint' }],
  },
  { id: 'names', kind: 'toggle', label: '', targets: [{ elementId: 'name' }] },
  { id: 'colour', kind: 'color', label: '', targets: [{ elementId: 'tint', prop: 'fill' }] },
  { id: 'ink', kind: 'color', label: '', targets: [{ elementId: 'shaded', prop: 'colorStyle' }] },
  {
    id: 'size',
    kind: 'choice',
    label: '',
    options: [
      { id: 's', label: '', patches: [] },
      { id: 'l', label: '', patches: [{ elementId: 'title', set: { style: { fontSize: 40 } } }] },
    ],
  },
  { id: 'desk', kind: 'toggle', label: '', live: false, targets: [{ elementId: 'title' }] },
] as unknown as QuickControl[];
const doc = {
  elements: [
    { id: 'group', type: 'stack', frame, children: [titled, tint, shaded] },
    { id: 'list', type: 'repeater', frame, row },
  ],
  controls,
} as unknown as GraphicDoc;

// biome-ignore format: one case a line
test.each([
  ['a typed text is cut, and the same in every language', { words: 'The longest round' }, 'title', { id: 'title', type: 'text', frame, text: 'The longest ' }],
  ['a switch reaches into the rows of lists', { names: true }, 'name', { ...row[0], off: false }],
  ['a tint keeps its transparency', { colour: '#FF0000' }, 'tint', { ...tint, style: { fill: { kind: 'solid', color: { raw: '#ff0000', alpha: 0.1 } } } }],
  ['a colour takes the place of several', { ink: '#FF0000' }, 'shaded', { ...shaded, style: { colorStyle: { raw: '#ff0000' } } }],
  ['a choice changes what it names', { size: 'l' }, 'title', { ...titled, style: { fontSize: 40 } }],
])('%s', (_, values, id, expected) => {
  // The element is looked up by id in the changed document, wherever it is nested.
  expect(findElement(applyLiveValues(doc, values), id)).toEqual(expected);
});

test('values that do not fit their field leave the design as it is, the very same object', () => {
  // Each fails in its own way: a wrong type for words and names, three digits instead of six for
  // colour, an unknown option for size, a field not offered on air for desk, and no control at all
  // for gone.
  const wrong = { words: true, names: 'true', colour: '#f00', size: 'xl', desk: false, gone: 'x' };
  expect(applyLiveValues(doc, wrong)).toBe(doc);
  // The desk field is left out because currentValue doesn't look at live and would accept its
  // false.
  expect(
    controls
      .filter(({ id }) => id !== 'ink' && id !== 'desk')
      .map((field) => currentValue(doc, field as LiveField, wrong)),
  ).toEqual(['Round 5', false, '#aabbcc', 's']);
  // Only names is left: words equals the design's text, and 'xl' is no option.
  const next = { words: 'Round 5', names: true, size: 'xl' };
  expect(changedLiveValues(doc, controls as LiveField[], {}, next)).toEqual({ names: true });
});

test('a field for words begins with those that viewers read', () => {
  const elements = [{ ...titled, i18nKey: undefined }] as unknown as GraphicDoc['elements'];
  const words = (controls as LiveField[]).find(({ kind }) => kind === 'text') as LiveField;
  // There is no version for 'es', so the element's own text is expected there.
  const shown = (['de', 'es'] as const).map((language) =>
    currentValue(spokenIn({ ...doc, elements }, language), words, {}),
  );
  expect(shown).toEqual(['Lauf 5', 'Round 5']);
});

const rotation = (index: number, ...carNumbers: string[]): RaceDayFollow => ({
  mode: 'rotation',
  carNumbers,
  index,
});

test('a rotation steps round, and keeps its car when others come and go', () => {
  // One step back from index 0 wraps to index 2, the car '3'.
  expect(followedCar(stepRotation(rotation(0, '1', '2', '3'), -1))).toBe('3');
  // The current car '3' moves from index 2 to 1 when '1' before it goes.
  expect(toggleRotationCar(rotation(2, '1', '2', '3'), '1')).toEqual(rotation(1, '2', '3'));
  // Here the current car itself goes, so index 2 is clamped to 1, the new last car.
  expect(toggleRotationCar(rotation(2, '1', '2', '3'), '3')).toEqual(rotation(1, '1', '2'));
  expect(toggleRotationCar(rotation(0, '1'), '1')).toEqual(rotation(0, '1'));
  // With a limit of 2 the third car is refused, and the rotation stays as it was.
  expect(toggleRotationCar(rotation(1, '1', '2'), '4', 2)).toEqual(rotation(1, '1', '2'));
  expect(toggleRotationCar({ mode: 'focused' }, '7')).toEqual(rotation(0, '7'));
});

test('triggers hold as long as the operator says, else as designed', () => {
  const showWhen = setTriggerHold(setShowAlways(null, true), 'a', 1.6);
  // 1.6 is rounded to 2, and the hold is stored beside the mode.
  expect(showWhen).toEqual({ mode: 'always', holdMs: { a: 2 } });
  // Taking away first the mode and then the only hold leaves nothing, which is stored as null.
  expect(setTriggerHold(setShowAlways(showWhen, false), 'a', undefined)).toBeNull();
  expect(setTriggerHold(null, 'a', 1e9)).toEqual({ holdMs: { a: 120_000 } });
  const triggers = [{ id: 'a', holdMs: 5 }, { id: 'b' }] as unknown as GraphicDoc['triggers'];
  // Trigger 'b' has no hold of its own here, so it gets no holdMs.
  expect(applyHolds({ triggers }, showWhen)).toEqual({ triggers: [{ id: 'a', holdMs: 2 }, { id: 'b' }] });
});
