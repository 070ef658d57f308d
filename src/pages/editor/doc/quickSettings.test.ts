/*
 * Checks quick settings from being made to being used. The first tests build settings with
 * quickSettingFor and look at ids, targets and labels. The picture test then follows one graphic
 * through waitingPicture and fillWaitingPicture until nothing is waiting any more. The last table
 * applies ready-made motions to one selected layer and compares it with what it had before.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Edited } from './edit.ts';
import { applyMotionPreset } from './motionPreset.ts';
import { fillWaitingPicture, type QuickKind, quickSettingFor, waitingPicture } from './quickSettings.ts';

const frame = { x: 0, y: 0, w: 10, h: 10 };
/**
 * An image unless more says otherwise, because more is spread last and replaces the type.
 */
const element = (id: string, more: object) => ({ id, type: 'image', frame, ...more }) as GraphicElement;
/**
 * Without controls the field is left out altogether, as in a graphic that has no settings.
 */
const graphic = (elements: GraphicElement[], controls?: QuickControl[]) =>
  ({ box: { w: 10, h: 10 }, elements, ...(controls && { controls }) }) as unknown as GraphicDoc;
/**
 * An edit gives either a graphic or a refusal; only a graphic has elements. A refusal becomes
 * null, and the expectations after it fail.
 */
const docOf = (edited: Edited) => ('elements' in edited ? edited : null);
const picture =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

test.each<[QuickKind, more: object, expected: object]>([
  ['color', { type: 'text' }, { id: 'color-2', targets: [{ elementId: 'a', prop: 'colorStyle' }] }],
  ['color', { type: 'panel' }, { id: 'color-2', targets: [{ elementId: 'a', prop: 'fill' }] }],
  ['toggle', {}, { id: 'toggle', label: 'Show', targets: [{ elementId: 'a' }] }],
  ['nameStyle', { type: 'dataText', format: 'lastName' }, { kind: 'choice', value: 'surname' }],
])('a setting for its %s', (kind, more, expected) => {
  // Takes the id color, so the next colour setting has to be color-2 while the toggle keeps its
  // plain id.
  const taken = quickSettingFor('color', element('b', {}), []);
  // A label of blanks counts as none, so the toggle falls back to Show.
  expect(quickSettingFor(kind, element('a', more), [taken], { label: ' ' })).toMatchObject(expected);
});

// No offered style writes the format upper, so none may be marked as chosen; the field itself has
// to be missing.
test('names in a style that isn’t offered leave the choice open', () => {
  const setting = quickSettingFor('nameStyle', element('a', { type: 'dataText', format: 'upper' }), []);
  expect(setting).not.toHaveProperty('value');
});

test('a picture fills the first empty place, and what belongs to it shows', () => {
  // Made with no existing settings, the three share one id. What tells them apart here is the
  // element that each targets.
  const [full, live, empty] = ['full', 'live', 'empty'].map((id) =>
    quickSettingFor('image', element(id, {}), []),
  ) as [QuickControl, QuickControl, QuickControl];
  // Only the second option sets off to false for the empty place, so that is the one to be chosen.
  // It also brings in the frame, which no other setting touches.
  const look: QuickControl = {
    id: 'look',
    label: 'Look',
    kind: 'choice',
    live: false,
    value: 'without',
    options: [
      { id: 'without', label: 'Without', patches: [{ elementId: 'empty', set: { off: true } }] },
      {
        id: 'with',
        label: 'With logo',
        patches: [
          { elementId: 'empty', set: { off: false } },
          { elementId: 'frame', set: { off: false } },
        ],
      },
    ],
  };
  const doc = graphic(
    [
      element('full', { source: 'asset:logo' }),
      element('live', { binding: { scope: 'session', field: 'seriesLogo' } }),
      element('empty', { source: 'brand:leagueLogo', off: true }),
      element('frame', { type: 'panel', off: true }),
    ],
    [full, live, empty, look],
  );
  // The first setting has an uploaded picture and the second a live binding, so both are passed
  // over.
  const waiting = waitingPicture(doc);
  expect(waiting?.targetId).toBe('empty');
  const filled = waiting && docOf(fillWaitingPicture(waiting, picture)(doc, { ids: [] }));
  expect(filled?.elements[2]).toMatchObject({ source: `asset:${filled?.assets?.[0]?.id}` });
  // The frame can only have come into view through the option With logo.
  expect(filled?.elements.map(({ off }) => !off)).toEqual([true, true, true, true]);
  // The setting keeps its own live: false, although its option has been applied.
  expect(filled?.controls?.[3]).toMatchObject({ value: 'with', live: false });
  // The place now has an uploaded source and is no longer off, so there is nothing left to ask
  // for.
  expect(filled && waitingPicture(filled)).toBeNull();
});

const exit = { kind: 'fade', durationMs: 90 };
// Only the listed fields are compared; an enter that comes along with an exit isn't spelled out.
test.each<[what: string, id: Parameters<typeof applyMotionPreset>[0], before: object, after: object]>([
  [
    'keeps its turn',
    'pop',
    { enter: { kind: 'fade', durationMs: 1, delayMs: 80 } },
    { enter: { kind: 'scale', delayMs: 80 } },
  ],
  [
    'leaves as it now comes, in its own time',
    'slide-up',
    { exit },
    { exit: { kind: 'slide', from: 'bottom', durationMs: 90 } },
  ],
  [
    'keeps its way in when only the eye is to be drawn',
    'blink',
    { exit },
    { exit, emphasis: { kind: 'blink' } },
  ],
])('a ready-made motion: the layer %s', (_, id, before, after) => {
  const doc = docOf(applyMotionPreset(id)(graphic([element('a', before)]), { ids: ['a'] }));
  expect(doc?.elements[0]).toMatchObject(after);
  // toMatchObject wouldn't notice an extra key, so this makes sure that a layer without an exit
  // doesn't get the key with undefined as its value.
  expect(doc?.elements[0]).not.toHaveProperty('exit', undefined);
});
