/*
 * Checks how `keepOption` turns hand-made changes to a graphic into the options of a choice, and
 * what `chooseOption` then shows. Both edits run on real template data through `changed`, which
 * throws when an edit is refused. Documents are never altered in place: each step yields a new
 * one, and the earlier one serves as `before` for the next.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { createOverlayFromTemplate, findTemplate } from '#common/templates/registry.ts';
import { faultOf } from '../../doc/check.ts';
import type { Edit } from '../../doc/edit.ts';
import { keepOption } from './ownChoice.ts';
import { chooseOption, type Setting } from './settingEdits.ts';

const words = { label: 'Sponsor as', option: (n: number) => `Option ${n}` };

function changed(doc: GraphicDoc, edit: Edit): GraphicDoc {
  const next = edit(doc, { ids: [] });
  // A refusal comes back as an object without `elements`, so it ends the test here instead of
  // failing later in an unrelated expectation.
  if (!('elements' in next)) throw new Error('refused');
  return next;
}

const sponsor = findTemplate('midnightSponsor');
if (!sponsor) throw new Error('no template');
/**
 * The template's own settings are dropped, so the first choice that is kept stands at index 0,
 * where the tests look for it.
 */
const { controls: _, ...card } = createOverlayFromTemplate(sponsor, 'Sponsor');
const layer = (doc: GraphicDoc, id: string) => doc.elements.find((element) => element.id === id);
const withLayer = (doc: GraphicDoc, id: string, change: object): GraphicDoc => ({
  ...doc,
  elements: doc.elements.map((one) => (one.id === id ? ({ ...one, ...change } as GraphicElement) : one)),
});

test('options show the graphic as it was when each of them was kept', () => {
  const logo = withLayer(withLayer(card, 'ms-brand', { off: true }), 'ms-logo', { off: false });
  const two = changed(logo, keepOption({ before: card }, words));
  const controlId = two.controls?.[0]?.id ?? '';
  const frame = { x: 728, y: 414, w: 892, h: 134 };
  const both = withLayer(two, 'ms-brand', { off: false, frame, style: { fontSize: 80, borderWidth: 2 } });
  // Only the brand differs from `two`. The logo's `off: false` comes from option 2, which was the
  // chosen one, and options 1 and 2 get the brand's former frame and style added.
  const three = changed(both, keepOption({ before: two, controlId }, words));
  expect(faultOf(three)).toBeNull();

  const [choice] = three.controls as readonly Setting<'choice'>[];
  if (!choice) throw new Error('no choice');
  const looks = choice.options.map(({ id }) => {
    // Each option is chosen from the same `three`, where the brand has x 728 and border 2, so an
    // older option passes only if it sets 300 and 0 itself. The third is already the value, and
    // the document comes back as it is.
    const doc = changed({ ...three, controls: [choice] }, chooseOption(choice, id));
    const brand = layer(doc, 'ms-brand');
    return [brand?.off, brand?.frame.x, brand?.style?.borderWidth, layer(doc, 'ms-logo')?.off];
  });
  expect(looks).toEqual([
    [false, 300, 0, true],
    [true, 300, 0, false],
    [false, 728, 2, false],
  ]);
});

test('an option that is changed later keeps its name, and the others what they show', () => {
  const logo = withLayer(card, 'ms-logo', { off: false });
  const two = changed(logo, keepOption({ before: card }, words));
  const [choice] = two.controls as readonly Setting<'choice'>[];
  const [first, second] = choice?.options ?? [];
  if (!choice || !first || !second) throw new Error('no options');
  const before = changed(two, chooseOption(choice, first.id));
  const now = withLayer(before, 'ms-brand', { off: true });
  // With an `optionId` the first option is replaced in its place and keeps its label. The second
  // one gains the brand's `off: false` from `before`; without that, choosing it would leave the
  // brand hidden.
  const edited = changed(now, keepOption({ before, controlId: choice.id, optionId: first.id }, words));
  const [next] = edited.controls as readonly Setting<'choice'>[];
  expect(next?.options.map(({ label }) => label)).toEqual(['Option 1', 'Option 2']);
  const shown = changed(edited, chooseOption(next as Setting<'choice'>, second.id));
  expect([layer(edited, 'ms-brand')?.off, layer(shown, 'ms-brand')?.off]).toEqual([true, false]);
});

test('nothing is kept while nothing has changed', () => {
  // Comparing a document with itself finds no differences, since unchanged elements are the same
  // objects.
  expect(keepOption({ before: card }, words)(card, { ids: [] })).toHaveProperty('refused');
});
