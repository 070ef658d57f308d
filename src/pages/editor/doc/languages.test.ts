/*
 * Checks how the words of a graphic change places when its language does. An element holds the
 * words of the graphic's own language as its text and the others under versions, so a switch swaps
 * the two. The same swap is expected of elements copied into a graphic in another language. The
 * last table covers the translations that come with a template and when they go, stay or return.
 */
import { expect, test } from 'vitest';
import type { DocLanguage, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, TextElement } from '#common/document/format/elements.ts';
import { furtherLanguages, reworded, setTextVersion, writeIn } from './languages.ts';
import { subsetOf, withNeeds } from './subset.ts';

const frame = { x: 0, y: 0, w: 10, h: 10 };
const text = (id: string, words: string, versions?: Record<string, string>): TextElement => ({
  id,
  type: 'text',
  frame,
  text: words,
  ...(versions && { versions }),
});
const list = { id: 'list', type: 'repeater', frame, row: [text('lap', 'LAP', { de: 'RUNDE' })] } as never;
/**
 * No language is set, which counts as English: writing it in "en" hands back the same object.
 */
const doc = {
  id: 'a',
  elements: [text('car', 'CAR', { de: 'AUTO', es: 'COCHE' }), text('pit', 'PIT'), list],
} as unknown as GraphicDoc;

const none = { ids: [] };
/**
 * The cast drops the chance of a refusal, so a refused edit shows up as a failed expectation
 * further on.
 */
const edited = (edit: ReturnType<typeof writeIn>, of: GraphicDoc, ids: string[] = []) =>
  edit(of, { ...none, ids }) as GraphicDoc;
const wordsOf = (element: GraphicElement | undefined) => element as TextElement;

test('a graphic that is written in another language keeps the words of the old one, at any depth', () => {
  const german = edited(writeIn('de'), doc);
  expect(german.language).toBe('de');
  expect(wordsOf(german.elements[0])).toMatchObject({ text: 'AUTO', versions: { en: 'CAR', es: 'COCHE' } });
  // Without German words there is nothing to swap: the element stays the same object and keeps its
  // English text.
  expect(german.elements[1]).toBe(doc.elements[1]);
  expect(german.elements[2]).toMatchObject({ row: [{ text: 'RUNDE', versions: { en: 'LAP' } }] });
  // The way back must lose nothing: the versions return to where they were, and the language is
  // unset again.
  expect(edited(writeIn('en'), german)).toEqual(doc);
  expect(edited(writeIn('en'), doc)).toBe(doc);
});

test('the ready words beside a value are written in the new language, too', () => {
  const points = { id: 'points', type: 'dataText', frame, suffix: ' PTS' };
  const english = { ...doc, elements: [points] } as unknown as GraphicDoc;
  // A suffix has no versions to swap with, so the known word itself is replaced.
  expect(edited(writeIn('de'), english).elements).toEqual([{ ...points, suffix: ' PKT.' }]);
});

test('elements of a graphic in another language come with their words in that of the new one', () => {
  const copied = subsetOf(doc, doc.elements.slice(0, 1));
  const german = { ...doc, elements: [], language: 'de' } as GraphicDoc;
  // The copied element is turned to the language of the graphic it enters; its English words move
  // under versions.
  expect(withNeeds(german, copied).elements).toMatchObject([
    { text: 'AUTO', versions: { en: 'CAR', es: 'COCHE' } },
  ]);
});

test('a version that is emptied is gone, and with the last one the list of them', () => {
  const german = edited(setTextVersion('de', 'BOX'), doc, ['pit']);
  expect(wordsOf(german.elements[1]).versions).toEqual({ de: 'BOX' });
  // A blank counts as empty. The German version was the only one, so the element ends up as it
  // began, without versions.
  expect(edited(setTextVersion('de', ' '), german, ['pit'])).toEqual(doc);
});

test('the broadcast asks for its language, too', () => {
  // "de" is used at the top and inside the row but is listed once. English is the graphic's own
  // language and is left out, even when the broadcast asks for it.
  expect(furtherLanguages(doc, 'pt-BR')).toEqual(['de', 'es', 'pt-BR']);
  expect(furtherLanguages(doc, 'en')).toEqual(['de', 'es']);
});

const template = { en: 'PIT STOP', de: 'BOXENSTOPP', es: 'PARADA' };
/**
 * The translations without the English words, as an element written in English carries them.
 */
const { en: _, ...ready } = template;
// biome-ignore format: one change a line
test.each<[string, TextElement, DocLanguage, string, TextElement]>([
  ['go with its words', text('a', 'PIT STOP', ready), 'en', 'BOX NOW', text('a', 'BOX NOW')],
  ['go with words that were changed before', text('a', 'BOX', ready), 'en', 'BOX NOW', text('a', 'BOX NOW')],
  ['stay where somebody wrote them', text('a', 'PIT STOP', { ...ready, de: 'REIN' }), 'en', 'BOX NOW', text('a', 'BOX NOW', { de: 'REIN' })],
  ['come back with its words', text('a', 'PIT STO', { de: 'REIN' }), 'en', 'PIT STOP', text('a', 'PIT STOP', { es: 'PARADA', de: 'REIN' })],
  ['go in a graphic that is written in German', text('a', 'BOXENSTOPP', { en: 'PIT STOP', es: 'PARADA' }), 'de', 'REIN', text('a', 'REIN')],
  ['stay when one of them is changed', text('a', 'PIT STOP', ready), 'de', 'REIN', text('a', 'PIT STOP', { ...ready, de: 'REIN' })],
])('translations of a template %s', (_, element, language, words, after) => {
  // A translation that still equals the template's goes when the main words change, since it would
  // no longer say the same; one that differs, like "REIN", was written by somebody and stays.
  // Typing the template's words again brings back the missing "PARADA" but doesn't overwrite
  // "REIN". With "de" the fifth case changes the main text, the last one just a version, and there
  // the other words stay.
  expect(reworded(element, language, words, template)).toEqual(after);
});
