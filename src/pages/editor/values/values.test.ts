/*
 * Checks the rules by which pickers offer, name, find and bind live values, against the real
 * catalogue and the real text files. Most tests spread a change over the shared `offer`, list the
 * rows of a subject and compare their names, keys or bindings. The texts are read from disk once,
 * when the module loads, and looked up without the app's own translate. The last tests turn to the
 * ranges of bars and to the lists of car classes.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { LIST_KINDS } from '#common/domain/data/lists.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { fieldRange } from './fieldRange.ts';
import { classesOfTables, mergeClassLists, withRacing } from './knownClasses.ts';
import { subjectCatalogue } from './subjectCatalogue.ts';
import {
  bindingForSubject,
  type SubjectId,
  selectorForSubject,
  subjectKind,
  subjectOfBinding,
} from './subjects.ts';
import { tableFieldPoints } from './tableFields.ts';
import { type Offer, rowsElsewhere, rowsOfSubject, searchRows, subjectsToChoose } from './valueRows.ts';

const languages = ['en', 'de', 'es', 'pt-BR'].map((language) => {
  const read = (folder: string) =>
    JSON.parse(readFileSync(join(import.meta.dirname, folder, `texts.${language}.json`), 'utf8'));
  // The later spread wins: where both folders have a key, the text of the parent folder counts.
  const texts = { ...read('.'), ...read('..') };
  return {
    language,
    // A key without a text comes back as itself, which is how the first test notices a missing
    // name.
    t: (key: string): string => texts[key] ?? key,
    nameOf: ({ labelKey }: Pick<DataPoint, 'labelKey'>): string => texts[labelKey] ?? labelKey,
  };
});
/**
 * One table for the whole broadcast and one by class, so that fields of both scopes, "session" and
 * "car", are on offer. The spaces around GT3 and the empty row 74 serve the test of the classes.
 */
const tables: CustomDataCollection[] = [
  {
    id: 'cd-show',
    name: 'Show',
    scope: 'broadcast',
    fields: [{ id: 'cd-host', name: 'Host', type: 'text' }],
    rows: {},
  },
  {
    id: 'cd-class',
    name: 'Classes',
    scope: 'class',
    fields: [{ id: 'cd-name', name: 'Class name', type: 'text' }],
    rows: { '4011': { 'cd-name': ' GT3 ' }, '74': {} },
  },
];
const offer: Offer = { kind: 'text', list: undefined, triggers: [], fields: tableFieldPoints(tables) };

test.each(languages)(
  '$language has a name for every value, another one for each of a subject',
  ({ nameOf }) => {
    // Once without a list and once in each kind of list, since the values of "item" depend on the
    // list.
    const offers = [
      offer,
      ...LIST_KINDS.map(({ kind }) => ({ ...offer, list: { type: kind } as Offer['list'] })),
    ];
    const faults = offers.flatMap((each) =>
      subjectCatalogue.flatMap(({ id }) => {
        // Own fields are left out: `nameOf` looks up the label only, not the names of table and
        // field.
        const names = rowsOfSubject(id, undefined, { ...each, fields: [] }).map(({ point }) => nameOf(point));
        // Keeps names without a text and each repeat of a name: of Gap, Lap, Gap the last one is a
        // fault, as its first index is 0 and not 2.
        return names.filter((name, at) => name.startsWith('dataPoint.') || names.indexOf(name) !== at);
      }),
    );
    expect([...new Set(faults)]).toEqual([]);
  },
);

test.each(languages)('$language finds the gaps by their word and by "gap"', ({ language, nameOf, t }) => {
  // The Portuguese word is typed without its cedilla and has to be found all the same.
  const word = { en: 'gap', de: 'Abstand', es: 'diferencia', 'pt-BR': 'diferenca' }[language] as string;
  const rows = rowsOfSubject('focused', undefined, offer);
  // "gap" works in every language because `searchRows` also compares the English label.
  for (const query of [word, 'gap'])
    expect(searchRows(rows, query, nameOf, t).map(({ point }) => point.key)).toEqual(
      expect.arrayContaining(['gapToLeaderSec', 'intervalSec', 'classIntervalSec']),
    );
});

test('who searches finds values of other subjects too, each with the car or the session that is usually meant', () => {
  const [{ nameOf, t }] = languages as [(typeof languages)[0]];
  // Searching from "session" leaves out whatever has that scope, so the rows found here belong to
  // others.
  const find = (query: string, of = offer) => searchRows(rowsElsewhere('session', of), query, nameOf, t);
  const found = find('driver name');
  expect(found[0]?.binding).toEqual({ scope: 'car', selector: { type: 'focused' }, field: 'driverName' });
  const inRow = { ...offer, list: { type: 'standingsAll' } as const };
  // Inside a list the same search has to bind the car of the row, not the followed one.
  expect(find('driver name', inRow)[0]?.binding.selector).toEqual({ type: 'row' });
});

test('a value is found by the heading under which it is listed', () => {
  const [{ nameOf, t }] = languages as [(typeof languages)[0]];
  // None of the expected keys contains "weather"; the heading of their group leads to them.
  const found = searchRows(rowsOfSubject('session', undefined, offer), 'weather', nameOf, t);
  expect(found.map(({ point }) => point.key)).toEqual(
    expect.arrayContaining(['airTempC', 'trackTempC', 'windSpeedKph', 'trackWetness']),
  );
});

test('every subject comes back out of the binding that it makes', () => {
  // "league" can't come back: its binding has the scope "session", and `subjectOfBinding` reads no
  // field.
  const subjects = subjectCatalogue.map(({ id }) => id).filter((id) => id !== 'league');
  // The championship needs a field of a row. Any other is bound without a selector, and
  // "championshipRow" would come back as "championship".
  const field = (id: SubjectId) => (id.startsWith('championship') ? 'points' : 'carNumber');
  expect(subjects.map((id) => subjectOfBinding(bindingForSubject(id, field(id))))).toEqual(subjects);
});

test('another kind of subject keeps what was said before, as far as it needs it', () => {
  const byClass: CarSelector = { type: 'byClassPosition', classId: 3, position: 2 };
  const byPlace = selectorForSubject('byPosition', byClass);
  expect(byPlace).toEqual({ type: 'byPosition', position: 2 });
  // The place 2 survives both changes. The class 3 was dropped on the way through "byPosition",
  // which has none, so it starts again at 0.
  expect(selectorForSubject('byClassPosition', byPlace ?? {})).toEqual({ ...byClass, classId: 0 });
  expect(selectorForSubject('session', byClass)).toBeNull();
  expect(subjectKind({ type: 'nobody' } as never)).toBe('focused');
  const leader: DataBinding = {
    scope: 'championship',
    selector: { type: 'byPosition', position: 1 },
    field: 'points',
  };
  // The leader stays chosen for another value of a row; the name of the championship belongs to no
  // row and loses the selector.
  expect(bindingForSubject('championship', 'wins', leader)).toEqual({ ...leader, field: 'wins' });
  expect(bindingForSubject('championship', 'championshipName', leader)).toEqual({
    scope: 'championship',
    field: 'championshipName',
  });
});

test('only subjects with something to choose are offered, and the chosen one', () => {
  const ids = (chosen: SubjectId, change: Partial<Offer>) =>
    subjectsToChoose(chosen, { ...offer, ...change }).map(({ id }) => id);
  expect(ids('focused', {})).toEqual(expect.arrayContaining(['focused', 'session', 'league']));
  expect(ids('focused', {})).not.toEqual(expect.arrayContaining(['byCarIdx']));
  // It has the same values to list as "focused", yet it stays out until it is the chosen one.
  expect(ids('byCarIdx', {})).toContain('byCarIdx');
  // No other subject has a flag to offer here; the chosen one is let through before its rows are
  // counted.
  expect(ids('session', { kind: 'flag' })).toEqual(['session']);
  expect(ids('row', { list: { type: 'penalties' } }).slice(0, 2)).toEqual(['item', 'row']);
  expect(ids('focused', { triggers: [{ id: 't', source: { scope: 'session', field: 'flag' } }] })).toContain(
    'trigger',
  );
});

test('a value of a popup names its popup before anybody has chosen one: that of the list, or the first', () => {
  const source = { scope: 'car', field: 'carFlag' } as const;
  const triggers = ['flag', 'penalty'].map((id) => ({ id, source }));
  // `before` is undefined, so `chosenTrigger` has to decide: the list names "penalty", and without
  // a list the first one, "flag", is taken.
  const popupOf = (list: Offer['list']) =>
    rowsOfSubject('trigger', undefined, { ...offer, triggers, list }).map(({ binding }) => binding.trigger);
  expect(new Set(popupOf({ type: 'triggered', trigger: 'penalty' }))).toEqual(new Set(['penalty']));
  expect(new Set(popupOf(undefined))).toEqual(new Set(['flag']));
});

// The same field can span differently by its value: incidents reach to 20 at 13, but to 100 when
// there is no value.
test.each([
  ['car', 'speedKph', 200, { min: 0, max: 350 }],
  ['car', 'lapsCompleted', 11, { min: 0, max: 40 }],
  ['car', 'incidentCount', 13, { min: 0, max: 20 }],
  ['car', 'incidentCount', null, { min: 0, max: 100 }],
  ['focusedTelemetry', 'throttle', 0.9, undefined],
] as const)('a bar of %s.%s at %s spans %j', (scope, field, value, range) => {
  const point = findDataPoint(scope, field);
  expect(point && fieldRange(point, value, demoTopicPayload)).toEqual(range);
});

test('classes are known from earlier races and from tables, each once', () => {
  const known = classesOfTables(tables);
  // Row keys become numbers, the name is trimmed, and a class without a name is kept without
  // `className`.
  expect(known).toEqual([{ classId: 74 }, { classId: 4011, className: 'GT3' }]);
  // The first list wins field by field and the second fills the gaps: the colour stays #fff, the
  // name LMP2 is added.
  expect(
    mergeClassLists(
      [{ classId: 74, classColor: '#fff' }],
      [{ classId: 74, className: 'LMP2', classColor: '#000' }],
    ),
  ).toEqual([{ classId: 74, className: 'LMP2', classColor: '#fff' }]);
  // Classes that are racing move to the front and bring their names; the others follow.
  expect(withRacing([{ classId: 1 }, { classId: 2 }], [{ classId: 2, className: 'GTP' }])).toEqual([
    { classId: 2, className: 'GTP' },
    { classId: 1 },
  ]);
});
