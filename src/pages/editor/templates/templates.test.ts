/*
 * Checks the template gallery without rendering anything: the registry is turned once into gallery
 * entries with English texts, and the tests share that list. Queries go through `browse`, which
 * fills in whatever a test leaves out, and the results are compared by template id. The later
 * tests leave the gallery and run templates, built-in designs and refilled graphics through
 * `faultOf`, where null means there is no fault. Nothing here changes the shared list, so the
 * tests don't depend on their order.
 */
import { expect, test } from 'vitest';
import { findTemplate, templateRegistry } from '#common/templates/registry.ts';
import { templateTexts } from '#common/templates/templateTexts.ts';
import { builtinDesign, builtinDesignKeys } from '../doc/builtinDesign.ts';
import { faultOf } from '../doc/check.ts';
import { writtenIn } from '../doc/languages.ts';
import { soleShowTrigger } from '../preview/race/graphicPurpose.ts';
import spanishTexts from '../texts.es.json' with { type: 'json' };
import { browseTemplates, type GalleryQuery } from './browse.ts';
import { designTypeOf } from './designTypeOf.ts';
import type { GalleryTemplate } from './library.ts';
import { filledWith } from './startFromChoice.ts';
import { templateNeeds } from './templateNeeds.ts';

const texts = templateTexts('en');
const head = { id: 'one', slug: 'one', name: 'One', schemaVersion: 2 };
/**
 * What `make()` returns is spread over `head`, so a field the template sets itself wins over the
 * placeholder. `needs` and `moment` are worked out from that finished graphic, not from the
 * registry entry.
 */
const templates = templateRegistry.map((entry): GalleryTemplate => {
  const graphic = { ...head, ...entry.make() };
  return {
    ...entry,
    graphic,
    name: texts[entry.labelKey] ?? '',
    about: texts[entry.descKey] ?? '',
    type: designTypeOf(entry),
    needs: templateNeeds(graphic),
    moment: soleShowTrigger(graphic),
  };
});

/**
 * The query is spread last, so a test names just the fields it cares about. With `t` handing back
 * the key itself, no translated text takes part in a search unless a test passes its own `t`.
 */
const browse = (query: Partial<GalleryQuery> = {}) =>
  browseTemplates({
    templates,
    own: [],
    builtIn: [],
    search: '',
    type: null,
    purpose: 'all',
    pack: null,
    theme: 'qor-broadcast',
    t: (key) => key,
    ...query,
  });
const idsOf = (list: readonly GalleryTemplate[]) => list.map(({ id }) => id);

test('each template stands in the gallery once, whatever is chosen', () => {
  for (const query of [{}, { purpose: 'timing' }, { theme: 'tamsar' }, { search: 'penalty' }] as const) {
    const { recommended, groups, rebuilds, total, counts, purpose } = browse(query);
    // Recommended templates and both kinds of groups go into one list. A template that stood in
    // two of them would make the set smaller than the list.
    const shown = idsOf([...recommended, ...[...groups, ...rebuilds].flatMap((group) => group.templates)]);
    expect(new Set(shown).size).toBe(shown.length);
    // `purpose` is taken from the answer and not from the query, since browsing may fall back to
    // another one.
    expect([total, counts.get(purpose)]).toEqual([shown.length, shown.length]);
  }
  // One template is not counted when nothing is chosen. The search test below likewise makes an
  // exception for `blank`.
  expect(browse().total).toBe(templates.length - 1);
});

test('who types the name of a template finds it first of its kind', () => {
  const hidden = templates.filter(({ id, name }) => {
    const { groups, rebuilds } = browse({ search: name });
    const group = [...groups, ...rebuilds].find(({ templates: found }) => idsOf(found).includes(id));
    // A template found in no group leaves `group` undefined and so counts as hidden too. Names are
    // compared, not ids, so either of two templates with the same name may come first.
    return id !== 'blank' && group?.templates[0]?.name !== name;
  });
  expect(idsOf(hidden)).toEqual([]);
});

test('lower thirds are found by whom they name', () => {
  // The entries carry English texts, so the Spanish word has to be matched through `t`. A key
  // without a Spanish text stands for itself.
  const spanish = new Map(Object.entries(spanishTexts));
  const found = browse({ search: 'entrevista', t: (key) => spanish.get(key) ?? key });
  expect(idsOf(found.groups.flatMap((group) => group.templates))).toContain('lowerThird');
});

test('the look of a league is recommended while it is on air, and else stands with the built-in ones', () => {
  expect(idsOf(browse({ theme: 'tamsar' }).recommended)).toContain('tamsarLeaderboard');
  expect(idsOf(browse().recommended)).not.toContain('tamsarLeaderboard');
  expect(browse().rebuilds.find(({ category }) => category === 'tamsarLook')?.templates).toHaveLength(10);
});

test('a choice that has nothing to show any more gives way', () => {
  // Here the purpose gives way and the pack stays; in the next line the pack itself is dropped,
  // because of the type.
  expect(browse({ pack: 'f1', purpose: 'social' })).toMatchObject({ pack: 'f1', purpose: 'all', groups: [] });
  expect(browse({ pack: 'f1', type: 'sting' })).toMatchObject({ pack: null });
  expect(browse({ purpose: 'social', type: 'sting' })).toMatchObject({ purpose: 'all', total: 3 });
  // An own template isn't in the registry: it is found by its name, and a purpose such as `timing`
  // leaves it out.
  const own = [{ id: 'mytpl-1', name: 'My tower', def: { ...head, box: { w: 1, h: 1 }, elements: [] } }];
  expect(browse({ own, search: 'tower' }).own).toHaveLength(1);
  expect(browse({ own, purpose: 'timing' }).own).toHaveLength(0);
});

test('needs tell what a graphic shows nothing without', () => {
  // An id that isn't in the registry is treated as a graphic without elements.
  const needsOf = (id: string) =>
    templateNeeds(findTemplate(id)?.make() ?? { box: { w: 1, h: 1 }, elements: [] });
  expect(needsOf('champTitleFight').inputs).toEqual(['drivers', 'championship']);
  expect(needsOf('blank')).toEqual({ inputs: [], builtInGraphics: false });
  const frame = { x: 0, y: 0, w: 10, h: 10 };
  const binding = { scope: 'championship', field: 'points' } as const;
  // Bound to the championship but switched off: the expected inputs hold `branding` alone, so an
  // element that is off asks for nothing.
  const off = { type: 'dataText', id: 'a', off: true, frame, binding } as const;
  const logo = { type: 'seriesLogo', id: 'b', frame } as const;
  expect(templateNeeds({ box: { w: 10, h: 10 }, elements: [off, logo] as never })).toEqual({
    inputs: ['branding'],
    builtInGraphics: true,
  });
});

test('a graphic from any template is written in the language of the broadcast, and can be stored', () => {
  // The language is given twice: to `make`, and to `writtenIn` for the finished graphic. The
  // entry's id goes along as the message, so a failure tells which template it was.
  for (const language of ['de', 'pt-BR'] as const)
    for (const entry of templateRegistry)
      expect(faultOf(writtenIn({ ...head, ...entry.make(language) }, language)), entry.id).toBeNull();
});

test('an emptied graphic is filled with all that is chosen, and with nothing of what it was', () => {
  const made = { ...head, id: 'made', box: { w: 1920, h: 1080 }, elements: [] };
  // `anchor` and `language` are what the graphic was before. Neither is in the expected result,
  // where just the id and the name are kept.
  const emptied = { ...made, id: 'own', name: 'Mine', anchor: { x: 700, y: 60 }, language: 'de' } as const;
  expect(filledWith(made)(emptied, { ids: [] })).toEqual({ ...made, id: 'own', name: 'Mine' });
});

test('what the program draws itself makes a graphic that can be saved, in every theme', () => {
  for (const theme of ['qor-broadcast', 'supercars', 'kelp', 'ferro-signal']) {
    const faults = builtinDesignKeys.map((key) => {
      // A key without a design yields the key itself, which is truthy and survives the filter
      // below. A missing design therefore fails the test just as a faulty one does.
      const design = builtinDesign(theme, key);
      return design ? faultOf({ ...head, ...design }) : key;
    });
    expect(faults.filter(Boolean)).toEqual([]);
  }
});
