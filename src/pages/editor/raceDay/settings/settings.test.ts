/*
 * Tries the quick settings on the finished designs of the template library and on small documents
 * made up here. For the designs, `triesOf` pairs each edit with a check that reads the result
 * back, `changed` applies and tidies it, and `faultOf` judges whether the result is a valid
 * document. The smaller tests cover the list itself: removing the last layer, adding a layer to a
 * name style, and the order of the settings.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { templateRecords } from '#common/templates/library.ts';
import { faultOf } from '../../doc/check.ts';
import type { Edit } from '../../doc/edit.ts';
import { quickSettingFor } from '../../doc/quickSettings.ts';
import { tidyGraphic } from '../../doc/tidy.ts';
import { addLayer, canTake, moveControl, removeLayer } from './manage.ts';
import {
  chooseOption,
  colourNow,
  fieldNow,
  isShown,
  presetNow,
  type Setting,
  setColour,
  setField,
  setPreset,
  setShown,
  setText,
  textNow,
} from './settingEdits.ts';

/**
 * Templates are completed with the fields a stored graphic needs. Slug and name are alike for all,
 * so failures are told apart by the id.
 */
const graphics = templateRecords.map(({ id, doc }) => ({ ...doc, id, slug: 'a', name: 'A' }) as GraphicDoc);
const none = { ids: [] };

function changed(doc: GraphicDoc, edit: Edit): GraphicDoc {
  const next = edit(doc, none);
  if (!('elements' in next)) throw new Error('refused');
  // Tidied against the document before the edit, so the checks see the tidied result rather than
  // the bare one.
  return tidyGraphic(next, doc);
}

type Try = readonly [edit: Edit, isSet: (doc: GraphicDoc) => boolean];

/** Everything that can be chosen, and how it shows afterwards. */
function triesOf(control: QuickControl): readonly Try[] {
  switch (control.kind) {
    case 'color': {
      // The check compares JSON text, so the colour must come back with `raw` as its only key.
      const raw = '#12ab34';
      return [
        [
          setColour(control, { raw }),
          (doc) => JSON.stringify(colourNow(doc, control)) === `{"raw":"${raw}"}`,
        ],
      ];
    }
    case 'toggle':
      return [true, false].map((on) => [setShown(control, on), (doc) => isShown(doc, control) === on]);
    case 'text':
      return [
        [
          setText(control, (element) => ({ ...element, text: 'Own words' }) as GraphicElement),
          (doc) => textNow(doc, control, ({ text }) => text) === 'Own words',
        ],
      ];
    case 'dataField':
      return control.fields.map((_, index) => [
        setField(control, index),
        (doc) => fieldNow(doc, control) === index,
      ]);
    case 'motion':
      return control.presets.map((preset) => [
        setPreset(control, preset),
        (doc) => presetNow(doc, control) === preset,
      ]);
    case 'choice':
      // Reads the stored `value`, not the layers. For the option already chosen the edit returns
      // the document untouched, and the check still holds.
      return control.options.map(({ id }) => [
        chooseOption(control, id),
        (doc) =>
          doc.controls?.some((one) => one.id === control.id && 'value' in one && one.value === id) === true,
      ]);
    case 'image':
      return [];
  }
}

test('whatever is chosen in a finished design is what it shows then, and can be stored', () => {
  const wrong = graphics.flatMap((graphic) =>
    (graphic.controls ?? []).flatMap((control) =>
      triesOf(control).flatMap(([edit, isSet], index) => {
        const next = changed(graphic, edit);
        // A format fault is reported before a value that didn't take, so each try yields at most
        // one message, for example `<graphic> <control> 0: not set`.
        const fault = faultOf(next) ?? (isSet(next) ? null : 'not set');
        return fault ? `${graphic.id} ${control.id} ${index}: ${fault}` : [];
      }),
    ),
  );
  // Failures are gathered as text and compared with an empty list, so one run names all of them
  // rather than stopping at the first.
  expect(wrong).toEqual([]);
});

test('a setting goes with its last layer, and the list with its last setting', () => {
  const control: QuickControl = { id: 'a', label: 'A', kind: 'toggle', targets: [{ elementId: 'x' }] };
  const doc = { ...(graphics[0] as GraphicDoc), controls: [control] };
  // Taking out `x` leaves no targets, so `removeLayer` removes the setting; that leaves no
  // settings, so `setControls` drops the list.
  expect(removeLayer(control, 'x')(doc, none)).not.toHaveProperty('controls');
});

test('a name style takes the names of other cars, too, and writes them alike', () => {
  const names = ['a', 'b'].map((id) => ({
    id,
    type: 'dataText',
    frame: { x: 0, y: 0, w: 9, h: 9 },
    format: 'plain',
    binding: { scope: 'car', selector: { type: 'focused' }, field: 'driverName' },
  })) as GraphicElement[];
  const [first, second] = names as [GraphicElement, GraphicElement];
  // The style is made from a copy of the first name in `abbrev3`, while the document keeps that
  // name as `plain`. This shows which layers `addLayer` rewrites.
  const style = quickSettingFor('nameStyle', { ...first, format: 'abbrev3' } as GraphicElement, []);
  expect(canTake(style, second, false)).toBe(true);
  const doc = { ...graphics[0], elements: names, controls: [style] } as GraphicDoc;
  const added = changed(doc, addLayer(style, second));
  // Only the added name takes the format of the current option; the first stays `plain` until an
  // option is chosen.
  expect(added.elements).toMatchObject([{ format: 'plain' }, { format: 'abbrev3' }]);
  const [both] = added.controls ?? [];
  const surnames = changed(added, chooseOption(both as Setting<'choice'>, 'surname'));
  // Both change now, because `addLayer` has copied the patch for the new layer into each option,
  // not just the current one.
  expect(surnames.elements).toMatchObject([{ format: 'lastName' }, { format: 'lastName' }]);
});

test('settings change places, and the first one stays first', () => {
  const [a, b] = ['a', 'b'].map((id): QuickControl => ({ id, label: id, kind: 'toggle', targets: [] }));
  const doc = { ...graphics[0], controls: [a, b] } as GraphicDoc;
  const order = (edit: Edit) => (edit(doc, none) as GraphicDoc).controls?.map(({ id }) => id);
  expect(order(moveControl('a', 1))).toEqual(['b', 'a']);
  // Moving `a` by -1 from place 0 is held at 0 by `moveControl`, so the order stays as it was.
  expect(order(moveControl('a', -1))).toEqual(['a', 'b']);
});
