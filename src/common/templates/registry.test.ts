/*
 * Checks the drafts that createOverlayFromTemplate makes, and the words inside the templates
 * themselves. Some tests walk the whole templateRegistry, so a new template is covered as soon as
 * it is registered, and they pass entry.id to expect so that a failure names the culprit. The
 * others hand in small entries with only id and make, whose results can be worked out exactly.
 */
import { expect, test } from 'vitest';
import { forEachElement } from '../document/format/forEachElement.ts';
import { validateGraphicDoc } from '../document/validate/validateGraphicDoc.ts';
import { isRecord } from '../lib/isRecord.ts';
import { layerNames } from './layerNames.ts';
import { createOverlayFromTemplate, templateRegistry } from './registry.ts';

test('a draft from any template can be stored, and shares nothing with it', () => {
  for (const entry of templateRegistry) {
    const draft = createOverlayFromTemplate(entry, 'Pit Stop Panel #2');
    expect(validateGraphicDoc(draft), entry.id).toMatchObject({ ok: true });
    // The name becomes lower case with hyphens and loses its "#"; the six characters at the end
    // vary, so only their shape is tested.
    expect(draft.id).toMatch(/^custom-pit-stop-panel-2-[a-z\d]{6}$/);
    Object.assign(draft.elements[0] ?? {}, { id: 'changed' });
    // Asks for a fresh design after the draft was written to: a shared element would now answer
    // 'changed'.
    expect(entry.make().elements[0]?.id).not.toBe('changed');
  }
});

test('two that are made from an operator’s own graphic are new ones, and not that graphic', () => {
  const own = { id: 'custom-tower-1', slug: 'tower', name: 'Tower', createdAt: '2020', box: { w: 9, h: 9 } };
  const make = () => ({ ...own, schemaVersion: 1, elements: [] });
  const drafts = [1, 2].map(() => createOverlayFromTemplate({ id: 'mytpl-1', make }, 'My tower'));
  // Size 3 means that the drafts differ from the source and from each other; one repeated id would
  // give 2.
  expect(new Set([own.id, ...drafts.map(({ id }) => id)]).size).toBe(3);
  for (const draft of drafts) {
    expect(draft).toMatchObject({ name: 'My tower', slug: 'my-tower', schemaVersion: 1, box: own.box });
    expect(draft.createdAt).not.toBe(own.createdAt);
  }
});

test('a draft is written in the language of the broadcast, and can be stored so', () => {
  for (const entry of templateRegistry) {
    const draft = createOverlayFromTemplate(entry, 'Board', 'de');
    expect(validateGraphicDoc(draft), entry.id).toMatchObject({ ok: true });
    expect(draft.language).toBe('de');
  }
  const frame = { x: 0, y: 0, w: 100, h: 20 };
  const text = {
    id: 'a',
    type: 'text' as const,
    frame,
    text: 'Gap',
    versions: { de: 'Abstand', es: 'Dif.' },
  };
  // Cloned, so that writing German into a draft can't alter the constant from which the expected
  // element is built.
  const make = () => structuredClone({ box: { w: 100, h: 20 }, elements: [text] });
  expect(createOverlayFromTemplate({ id: 'own', make }, 'Board', 'de').elements).toEqual([
    { ...text, text: 'Abstand', versions: { en: 'Gap', es: 'Dif.' } },
  ]);
});

test('the layers are called something in each language', () => {
  const names = new Set<string>();
  for (const entry of templateRegistry)
    forEachElement(entry.make().elements, ({ name }) => name && names.add(name));
  // Fails both ways: for a layer name without translations, and for a translated name that no
  // layer uses.
  expect([...names].sort()).toEqual(Object.keys(layerNames).sort());
});

test('the design of a smaller overlay is cut down to its content', () => {
  const frame = { x: 700, y: 60, w: 500, h: 90 };
  const doc = { box: { w: 1920, h: 1080 }, elements: [{ id: 'a', type: 'panel' as const, frame }] };
  // '!!!' has no letter or digit to make a slug of, hence 'overlay' below.
  const draft = (id: string) => createOverlayFromTemplate({ id, make: () => doc }, '!!!');
  expect(draft('blank')).toMatchObject({ ...doc, slug: 'overlay' });
  expect(draft('tamsarCautionCounter')).toMatchObject({
    anchor: { x: 700, y: 60 },
    elements: [{ frame: { x: 0, y: 0 } }],
  });
});

test('the words beside a value, or for a missing one, come in the language of the broadcast', () => {
  const wordsOf = (entry: (typeof templateRegistry)[number], language: 'en' | 'de') => {
    const words: unknown[] = [];
    forEachElement(entry.make(language).elements, (element) => {
      const { prefix, suffix, fallback, emptyText } = { ...element } as Record<string, unknown>;
      words.push(prefix, suffix, emptyText, isRecord(fallback) ? fallback.text : undefined);
    });
    return words;
  };
  // Both lists must hold the same elements in the same order, since words are compared by index,
  // four to an element.
  const untold = templateRegistry.flatMap((entry) => {
    const german = wordsOf(entry, 'de');
    return wordsOf(entry, 'en').filter(
      (word, i) => /\p{L}{2}/u.test(String(word ?? '')) && word === german[i],
    );
  });
  // Names of leagues, and units.
  expect(new Set(untold)).toEqual(new Set(['TAMSAR', 'PLOV', 'RASTIL', 'DROVAN', ' km']));
});
