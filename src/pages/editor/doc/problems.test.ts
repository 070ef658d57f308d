/*
 * Checks the editor's list of problems in three steps. The templates must yield no problem at all,
 * and the editor's counts for them must equal those that the shared validators gather in their
 * context. A table of small faulty graphics then goes through problemsOf and problemText, and the
 * English sentences are compared in their order. The last test hands refusalOf a graphic before
 * and after a change, to see which problem it picks.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { docContext } from '#common/document/validate/context.ts';
import { validateTriggerList } from '#common/document/validate/triggers.ts';
import { validateElement } from '#common/document/validate/validateElement.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { countBindings, elementCount, overLimitKinds } from './capacity.ts';
import { problemText } from './problem.ts';
import { problemsOf, refusalOf } from './problems.ts';
import '../values/valueTexts.ts';

const templates = templateRegistry.map((entry) => createOverlayFromTemplate(entry, entry.id));

test('all templates can go on air, and are counted as the service counts them', () => {
  for (const doc of templates) {
    // The name sits in both compared objects, so that a failing comparison shows which template it
    // was.
    expect({ id: doc.name, errors: problemsOf(doc), unusual: overLimitKinds(doc) }).toEqual({
      id: doc.name,
      errors: [],
      unusual: [],
    });
    const start = docContext({ ...doc });
    // The triggers come first, because elements may refer to them. Their refs go into the context
    // only when the list has no error.
    const triggers = validateTriggerList(doc.triggers, start);
    // The spread is shallow: the new context shares the counts object with start, so totals
    // gathered there go on growing in the same place.
    const context = triggers.error === null ? { ...start, triggers: triggers.refs } : start;
    // Called for what it adds to context.counts; its result is not looked at here.
    for (const element of doc.elements) validateElement(element, context);
    expect([doc.name, countBindings(doc), elementCount(doc)]).toEqual([
      doc.name,
      context.counts.bindings,
      context.counts.elements,
    ]);
  }
});

/**
 * Half as wide as the 100 px box of graphic(): x 50 just fits, as 50 + 50 = 100, and x 51 already
 * reaches out.
 */
const frame = { x: 0, y: 0, w: 50, h: 50 };
const panel = { id: 'a', type: 'panel', name: 'Card', frame } as const;
const clip = { id: `clip-${'0'.repeat(64)}`, playback: 'loop' } as const;
const lap = { scope: 'car', selector: { type: 'focused' }, field: 'bestLapTimeSec' } as const;
const trigger = { id: 'fastest-lap', source: lap } as const;

/**
 * What is in more comes last, so a case can replace the name or add triggers. The casts let cases
 * hold elements that the types would refuse.
 */
const graphic = (elements: readonly object[], more: object = {}) =>
  ({
    id: 'doc',
    slug: 'doc',
    name: 'Doc',
    box: { w: 100, h: 100 },
    elements: elements as GraphicElement[],
    ...more,
  }) as GraphicDoc;

// The sentences are compared in order, so these cases also pin the order of the parts in
// problemsOf: clips come before pictures, and a missing popup after the faults of the popups
// themselves. The teapot case is one that none of those parts reports, so its sentence comes from
// the service's own fault.
test.each<[doc: GraphicDoc, says: string[]]>([
  [graphic([panel], { name: '  ' }), ['The graphic needs a name']],
  [graphic([{ ...panel, frame: { ...frame, x: 51 } }]), ['“Card” reaches out of the graphic']],
  [graphic([{ ...panel, frame: { ...frame, x: 50 } }]), []],
  [
    graphic([{ id: 'a', type: 'dataText', frame, binding: lap, fallback: '' }]),
    ['“Best lap” can be missing: choose what shows then'],
  ],
  [graphic([{ id: 'a', type: 'dataText', frame, binding: lap, fallback: { mode: 'hide' } }]), []],
  [
    graphic([
      {
        ...panel,
        type: 'stack',
        direction: 'row',
        children: [{ ...panel, name: '', frame: { ...frame, w: 51 } }],
      },
    ]),
    ['“Panel” is larger than its stack “Card”'],
  ],
  [
    graphic([
      { id: 'a', type: 'image', frame, animation: clip },
      { id: 'b', type: 'image', frame, animation: clip, source: 'asset:gone' },
    ]),
    [
      'A graphic can play one clip',
      'A clip needs an uploaded picture that shows until it plays',
      '“Picture” shows a picture that is gone',
    ],
  ],
  [
    graphic(
      [
        {
          ...panel,
          visible: {
            all: [{ binding: { scope: 'trigger', trigger: 'gone', field: 'active' }, op: 'isSet' }],
          },
        },
      ],
      {
        triggers: [
          trigger,
          trigger,
          { ...trigger, id: '1' },
          {
            ...trigger,
            id: 'pit',
            holdMs: -1,
            armedWhile: {
              all: [{ binding: { scope: 'trigger', trigger: 'pit', field: 'active' }, op: 'isSet' }],
            },
          },
        ],
      },
    ),
    [
      'Two popups are called “Fastest lap”',
      'A popup can’t be called “1”',
      'The popup “Pit” can show for 120 s at most',
      'The popup “Pit” waits for itself',
      '“Card” waits for the popup “Gone”, which is gone',
    ],
  ],
  [
    graphic([{ ...panel, style: { rotate: 500 } }]),
    ['“Card” can be turned by 180° and slanted by 75° at most'],
  ],
  [
    graphic([{ ...panel, type: 'icon', icon: 'teapot' }]),
    ['This change isn’t possible here (element_field_invalid)'],
  ],
])('%#: says all that is wrong', (doc, says) => {
  // Fixes the language, since the expected sentences are English.
  const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);
  expect(problemsOf(doc).map((one) => problemText(one, t))).toEqual(says);
});

test('a refused change is explained by what it would spoil, not by what is wrong already', () => {
  const before = graphic([{ ...panel, frame: { ...frame, x: 90 } }]);
  // Besides reaching out of the box (80 + 50 = 130), the new element is slanted by 80°, over the
  // 75° allowed. Reaching out refuses no change, so the slant is the answer, although it is not
  // the first problem of the new graphic.
  const added = { ...panel, id: 'b', frame: { ...frame, x: 80 }, style: { skewX: 80 } };
  const after = { ...before, elements: [...before.elements, added] };
  expect(refusalOf(before, after)).toMatchObject({ key: 'control.builder.validate.transformRange' });
});
