/*
 * Runs the rule functions on documents built from the real templates, so the expectations depend
 * on those templates and on the resolved theme colours. The first two tests go through all looks,
 * once against the document check and once as a round trip of adding and removing. The later ones
 * work on the rows of one tower graphic: they give its card a ground, then change, move or remove
 * that rule, and look at what the texts of the row got or lost.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { resolveThemeColours } from '../../../core/theme/resolveThemeColours.ts';
import { faultOf } from '../../doc/check.ts';
import { patchElements, type Selection } from '../../doc/elements.ts';
import { walkElements } from '../../doc/walk.ts';
import { hasAltRows, setAltRows } from '../altRows.ts';
import { showWhenChoices } from '../showWhen/choices.ts';
import { addRule, changeRule } from './addRule.ts';
import {
  addRuleLook,
  hasOther,
  looksFor,
  type RuleLook,
  removeRuleLook,
  ruleLookKinds,
  ruleLooks,
} from './ruleLooks.ts';

const colours = resolveThemeColours({});
/**
 * Built once and shared by all tests. Edits return new documents, which is why later tests can
 * compare a result with the untouched `tower`.
 */
const graphics = templateRegistry.map((entry) => createOverlayFromTemplate(entry, entry.id));
const inPits = showWhenChoices('row')
  .find(({ id }) => id === 'pit')
  ?.make('row') ?? { all: [] };

// Covers the first usable element of each type. The faults are gathered as strings, so a failure
// lists every refused combination at once instead of stopping at the first.
test('the service takes every look of every kind of element', () => {
  const seen = new Set<string>();
  const refused = graphics.flatMap((doc) =>
    walkElements(doc).flatMap(({ element, listId, part }) => {
      // Inside a list only elements of the row part count. Those skipped are not marked as seen,
      // so a later element of the same type still gets its turn.
      if (seen.has(element.type) || (listId && part !== 'row')) return [];
      seen.add(element.type);
      const selection: Selection = { ids: [element.id], ...(listId && { listId }) };
      const when = {
        all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'red' }],
      } as const;
      return looksFor(element.type).flatMap((look) => {
        const fault = faultOf(addRule(doc, selection, { when, look }, colours).doc);
        return fault ? [`${element.type}: ${look}: ${fault}`] : [];
      });
    }),
  );
  expect(refused).toEqual([]);
  // Without this the test would also pass if the walk found no elements.
  expect(seen.size).toBeGreaterThan(10);
});

// Each look must be recognised as itself alone, with no other fields left over, and removing it
// must give the bare rule again. An outline, for instance, sets both a colour and a width, and
// both have to go.
test('a look that is taken away leaves nothing behind', () => {
  const rule = { id: 'a', when: inPits };
  const left = ruleLooks.map((look: RuleLook) => {
    const added = addRuleLook(rule, look);
    return { look, has: ruleLookKinds(added), more: hasOther(added), after: removeRuleLook(added, look) };
  });
  expect(left).toEqual(ruleLooks.map((look) => ({ look, has: [look], more: false, after: rule })));
});

/**
 * Element ids such as `tt-card`, `tt-gap` and `tt-name` below belong to this template; renaming
 * them there breaks the tests.
 */
const tower = graphics.find(({ name }) => name === 'timingTower') ?? (graphics[0] as GraphicDoc);
const listOf = (doc: GraphicDoc) => doc.elements.find(({ type }) => type === 'repeater') as RepeaterElement;
const rowOf = (doc: GraphicDoc) =>
  new Map(listOf(doc).row.map((element): [string, GraphicElement] => [element.id, element]));

// No colour is passed, so pickLookColour chooses the ground. Only `tt-gap` becomes hard to read on
// it and gets a rule with the same condition; `tt-name` must stay without rules, hence the count
// of 1.
test('a row that turns blue in the pits keeps its texts readable, and the other texts as they are', () => {
  const selection = { ids: ['tt-card'], listId: listOf(tower).id };
  const { doc, texts } = addRule(tower, selection, { when: inPits, look: 'fill' }, colours);
  const row = rowOf(doc);
  expect(row.get('tt-card')?.states).toMatchObject([{ style: { fill: { color: { token: 'accent2' } } } }]);
  expect(row.get('tt-gap')?.states).toMatchObject([
    { when: inPits, style: { colorStyle: { token: 'text' } } },
  ]);
  expect(row.get('tt-name')?.states).toBeUndefined();
  expect(texts).toBe(1);
});

// The ground turns white after the rule was made. changeRule first takes back the colours kept for
// the old ground, then measures again on the new one, where more than one text now needs help. The
// card itself must hold exactly the rule passed in.
test('texts stay readable on the colour that the rule gets afterwards', () => {
  const selection = { ids: ['tt-card'], listId: listOf(tower).id };
  const { doc } = addRule(tower, selection, { when: inPits, look: 'fill' }, colours);
  const [rule] = rowOf(doc).get('tt-card')?.states ?? [];
  if (!rule) throw new Error('no rule');
  const white = { ...rule, style: { fill: { kind: 'solid', color: { raw: '#ffffff' } } } } as const;
  const changed = changeRule(doc, selection, 0, white, colours);
  expect(rowOf(changed.doc).get('tt-card')?.states).toEqual([white]);
  expect(rowOf(changed.doc).get('tt-name')?.states).toMatchObject([
    { when: inPits, style: { colorStyle: expect.anything() } },
  ]);
  expect(changed.texts).toBeGreaterThan(1);
});

// The `text` colour fails on this yellow, so inkOn takes the ink with the highest contrast, here
// `panel`, before the finding's own suggestion is considered.
test('white letters turn dark on a bright ground, not into a grey that can just be read', () => {
  const selection = { ids: ['tt-card'], listId: listOf(tower).id };
  const { doc } = addRule(tower, selection, { when: inPits, look: 'fill' }, colours);
  const [rule] = rowOf(doc).get('tt-card')?.states ?? [];
  if (!rule) throw new Error('no rule');
  const yellow = { ...rule, style: { fill: { kind: 'solid', color: { raw: '#ffd400' } } } } as const;
  const changed = rowOf(changeRule(doc, selection, 0, yellow, colours).doc).get('tt-name');
  expect(changed?.states).toMatchObject([{ style: { colorStyle: { token: 'panel' } } }]);
});

// Follows the kept colours through three cases: the rule is removed, its condition changes, and a
// text already had a rule of its own for that time.
test('colours that texts got for a ground go with it, and move with its rule', () => {
  const selection = { ids: ['tt-card'], listId: listOf(tower).id };
  const { doc } = addRule(tower, selection, { when: inPits, look: 'fill' }, colours);
  const [rule] = rowOf(doc).get('tt-card')?.states ?? [];
  if (!rule) throw new Error('no rule');
  // Equal to the original document, so the rule that `tt-gap` got must be gone as well, not just
  // the one on the card.
  expect(changeRule(doc, selection, 0, null, colours).doc).toEqual(tower);
  const leads = showWhenChoices('row')
    .find(({ id }) => id === 'leader')
    ?.make('row') ?? { all: [] };
  // The fill stays the same and only the condition differs. That still counts as another ground:
  // the colour for the pits is withdrawn and a new one is made for the leader.
  const moved = rowOf(changeRule(doc, selection, 0, { ...rule, when: leads }, colours).doc);
  expect(moved.get('tt-gap')?.states).toMatchObject([{ when: leads }]);
  // This opacity makes the text colour join an existing rule instead of forming a new one.
  // Removing the ground may then take only the colour; the rule survives because its style isn't
  // empty.
  const own = { style: { opacity: 0.5 } };
  const dimmed = patchElements({ states: [{ id: 'rule-1', when: inPits, ...own }] })(tower, {
    ...selection,
    ids: ['tt-gap'],
  });
  const both = addRule(dimmed, selection, { when: inPits, look: 'fill' }, colours).doc;
  expect(rowOf(changeRule(both, selection, 0, null, colours).doc).get('tt-gap')?.states).toMatchObject([own]);
});

// Switching the stripes on must give a document that passes the check, and switching them off must
// restore the original.
test('every second row gets another shade, and loses it again', () => {
  const { id } = listOf(tower);
  const striped = setAltRows(tower, id, true, colours);
  expect(hasAltRows(listOf(striped))).toBe(true);
  expect(faultOf(striped)).toBeNull();
  expect(setAltRows(striped, id, false, colours)).toEqual(tower);
  // A row without a ground gets one.
  const bare = {
    ...tower,
    elements: [{ ...listOf(tower), row: listOf(tower).row.filter((element) => element.id !== 'tt-card') }],
  };
  // The added panel has to come first in the row and, by its frame, start at the row's corner with
  // the size expected here.
  const [ground] = listOf(setAltRows(bare, id, true, colours)).row;
  expect(ground).toMatchObject({ type: 'panel', frame: { x: 0, y: 0, w: 520, h: 40 } });
});
