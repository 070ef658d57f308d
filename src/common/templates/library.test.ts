/*
 * Checks the whole template library against rules that types can't hold: valid documents,
 * translated words, data told in a fitting format, and controls that match the elements they
 * change. The first two tests run once per template, the others loop over templateRecords
 * themselves. After the validity test, each one gathers the offenders in a list and expects it to
 * be empty, so a failure prints their ids instead of a bare false. No state passes from one test
 * to the next.
 */
import { expect, test } from 'vitest';
import airTexts from '../../pages/core/texts/texts.en.json' with { type: 'json' };
import type { GraphicElement } from '../document/format/elements.ts';
import { forEachElement } from '../document/format/forEachElement.ts';
import { validateGraphicDoc } from '../document/validate/validateGraphicDoc.ts';
import { conditionHolds } from '../document/visibility.ts';
import { findDataPoint } from '../domain/data/find.ts';
import type { BindingContext } from '../race/dataPoints/context.ts';
import { findElement } from './kit/findElement.ts';
import { templateRecords } from './library.ts';
import type { LibraryTemplate } from './types.ts';

/**
 * Pairs, because test.each spreads each one into arguments: the id fills the %s of the title, the
 * template is what the test works on.
 */
const rows = templateRecords.map((template) => [template.id, template] as const);

test.each(rows)('%s is a valid graphic', (_, template) => {
  expect(faultOf(template, template.doc.elements)).toBeNull();
});

test.each(rows)('%s names each of its elements once, and only texts that pages have', (_, { doc }) => {
  const ids: string[] = [];
  const keys: string[] = [];
  forEachElement(doc.elements, (element) => {
    ids.push(element.id);
    if (element.type === 'text' && element.i18nKey) keys.push(element.i18nKey);
  });
  // Keeps each later copy of an id: of a, b, a it leaves the second a.
  expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([]);
  expect(keys.filter((key) => !(key in airTexts))).toEqual([]);
});

test('every text on air is told in all languages, but for names', () => {
  // Not anchored: a text that contains one of these anywhere is let off as a whole.
  const names = /TAMSAR|PLOV|RASTIL|DROVAN|TOP \d|sponsor\.example/;
  const untold: string[] = [];
  for (const { doc } of templateRecords) {
    forEachElement(doc.elements, (element) => {
      // Only two letters in a row count as words, so "3" or "P1" needs no translation. A text with
      // an i18nKey is left to the test above.
      if (element.type !== 'text' || element.i18nKey || !/\p{L}{2}/u.test(element.text)) return;
      const { de, es, 'pt-BR': pt } = element.versions ?? {};
      if (!(de && es && pt) && !names.test(element.text)) untold.push(element.id);
    });
  }
  expect(untold).toEqual([]);
});

test('what a simulator calls by a code is told in words', () => {
  const codes: string[] = [];
  for (const { doc } of templateRecords) {
    forEachElement(doc.elements, (element) => {
      if (element.type !== 'dataText' || element.format !== 'plain') return;
      const { scope, field = '' } = element.binding;
      // A field that findDataPoint doesn't know passes here.
      if (findDataPoint(scope, field)?.defaultFormatter === 'enumLabel') codes.push(element.id);
    });
  }
  expect(codes).toEqual([]);
});

test('points of the championship are told as they are counted, also halves', () => {
  const rounded: string[] = [];
  for (const { doc } of templateRecords) {
    forEachElement(doc.elements, (element) => {
      if (element.type !== 'dataText' || element.format !== 'integer') return;
      const { scope, field = '' } = element.binding;
      if (scope === 'championship' && /points/i.test(field)) rounded.push(element.id);
    });
  }
  expect(rounded).toEqual([]);
});

test('cautions that nobody has counted from the start are not told as none', () => {
  const sure: string[] = [];
  for (const { doc } of templateRecords) {
    forEachElement(doc.elements, (element) => {
      if (element.type !== 'dataText' || element.binding.field !== 'cautionCount') return;
      // Looks through the fallback as JSON, whatever its shape, for a digit: "0" is caught, a dash
      // or no fallback passes.
      if (/\d/.test(JSON.stringify(element.fallback ?? ''))) sure.push(element.id);
    });
  }
  expect(sure).toEqual([]);
});

test('the laps of the leader count no further than the race', () => {
  // Holds just the fields that the conditions are tried with, hence the cast. An element bound to
  // a car by position must be hidden once raceDistanceCompleted is set.
  const after = { session: { sessionKind: 'race', raceDistanceCompleted: 16 } } as unknown as BindingContext;
  const counting: string[] = [];
  for (const { doc } of templateRecords) {
    forEachElement(doc.elements, (element) => {
      if (element.type !== 'dataText' || element.binding.field !== 'lap') return;
      const { selector } = element.binding as { selector?: { type: string } };
      if (selector?.type === 'byPosition' && conditionHolds(element.visible, after))
        counting.push(element.id);
    });
  }
  expect(counting).toEqual([]);
});

test('no race that its clock ends before is told as one over 100 laps', () => {
  const byClock = { session: { sessionKind: 'race', countdownBinding: 'time' } } as unknown as BindingContext;
  const wrong: string[] = [];
  for (const { doc } of templateRecords) {
    forEachElement(doc.elements, (element) => {
      if (element.type !== 'dataText' || element.binding.field !== 'sessionLapsTotal') return;
      // Either way of hiding will do: a state with hide whose condition holds, or a visible
      // condition that doesn't.
      const isHidden = element.states?.some(({ when, hide }) => hide && conditionHolds(when, byClock));
      if (!isHidden && conditionHolds(element.visible, byClock)) wrong.push(element.id);
    });
  }
  expect(wrong).toEqual([]);
});

test('a heading that counts the rows goes with their number', () => {
  const wrong = templateRecords.flatMap(({ id, doc }) => {
    const choice = doc.controls?.find((control) => control.id === 'rows');
    const counting: string[] = [];
    forEachElement(doc.elements, (element) => {
      // Matches "TOP 10" and "P1 - P10". The word boundary keeps out longer words such as "TOPIC".
      if (element.type === 'text' && /^(?:TOP|P\d+ - P)\d*\b/.test(element.text)) counting.push(element.id);
    });
    const options = (choice?.kind === 'choice' && choice.options) || [];
    // Each option must patch the heading, or it would keep the old count after a switch. Without a
    // rows choice the list of options is empty, every holds, and the heading passes.
    return counting.flatMap((heading) =>
      options.every(({ patches }) => patches.some(({ elementId }) => elementId === heading))
        ? []
        : [`${id}: ${heading}`],
    );
  });
  expect(wrong).toEqual([]);
});

test('whatever operators type, and names in any style, stay within their frame', () => {
  const reworded = ({ doc }: LibraryTemplate) =>
    (doc.controls ?? []).flatMap((control) => {
      // Operators may type anything into these targets, so each needs a fit. For name styles the
      // same goes for whatever an option patches.
      if (control.kind === 'text') return control.targets.map(({ elementId }) => elementId);
      const options = control.id === 'name-style' && control.kind === 'choice' ? control.options : [];
      return options.flatMap(({ patches }) => patches.map(({ elementId }) => elementId));
    });
  const spilling = templateRecords.flatMap((template) =>
    reworded(template).filter((id) => !('fit' in findElement(template.doc.elements, id))),
  );
  expect(spilling).toEqual([]);
});

test('every template has an id of its own, and a name and a description in all languages', () => {
  const ids = templateRecords.map((template) => template.id);
  expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([]);
  const unnamed = templateRecords.filter(({ name, about }) =>
    [...name, ...about].some((text) => !text.trim()),
  );
  expect(unnamed.map(({ id }) => id)).toEqual([]);
});

/** The code of the fault, with the elements that have it; the code alone when it is one of the whole design. */
function faultOf({ id, doc }: LibraryTemplate, elements: readonly GraphicElement[]): string | null {
  // Validates the design anew with other elements or controls. The id stands in for slug and name,
  // which a template has no need to bring.
  const errorWith = (some: readonly GraphicElement[], controls = doc.controls) => {
    const result = validateGraphicDoc({ ...doc, id, slug: id, name: id, elements: some, controls });
    return result.ok ? null : result.error;
  };
  const error = errorWith(elements);
  if (error === null) return null;
  // Each outermost element is tried alone and without controls, since a control that points to an
  // absent element could raise a fault of its own. Only if none fails are the controls tried, one
  // by one, with all elements in place.
  const faulty = elements.filter((element) => errorWith([element], []) !== null);
  if (faulty.length > 0) return `${error}: ${faulty.map((element) => element.id).join(', ')}`;
  const controls = doc.controls?.filter((control) => errorWith(elements, [control]) !== null) ?? [];
  return `${error}: ${controls.map((control) => control.id).join(', ')}`;
}
