/*
 * Checks with one made-up font that fontUsages finds it in themes, drafts and graphics, and leaves
 * out designs without it.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { CustomTheme } from '../state/look.ts';
import { fontUsages } from './fontUsages.ts';

const look = (name: string, fonts: Partial<CustomTheme>): CustomTheme => ({ id: name, name, ...fonts });
const text = (fontId?: string) => ({
  id: 'a',
  type: 'text',
  text: 'A',
  frame: { x: 0, y: 0, w: 1, h: 1 },
  style: { fontId },
});
/**
 * Only the fields given here exist, so the cast has to go through unknown. As the name is empty,
 * the expected usage shows the id instead.
 */
const graphic = (id: string, ...elements: object[]) =>
  ({ id, slug: id, name: '', box: { w: 1, h: 1 }, elements }) as unknown as GraphicDoc;

test('a font is in use wherever it is set: for all, for figures, in a named style, deep in a graphic', () => {
  const own = 'font-own';
  // The text sits in a row of the repeater, so it's found only if the search goes below the top
  // level.
  const list = { id: 'list', type: 'repeater', frame: { x: 0, y: 0, w: 1, h: 1 }, row: [text(own)] };
  const usages = fontUsages(own, {
    themes: [look('Main', { fontId: own }), look('None', { fontId: 'saira' })],
    drafts: [
      look('Figures', { numberFontId: own }),
      look('Style', { textStyles: [{ id: 'head', name: 'Head', role: 'display', fontId: own }] }),
    ],
    documents: [graphic('board', list), graphic('draft', text(own)), graphic('other', text())],
    publishedIds: new Set(['board']),
  });
  // The order counts: themes, then drafts, then documents. None and other must be absent.
  expect(usages).toEqual([
    { kind: 'theme', name: 'Main' },
    { kind: 'draftTheme', name: 'Figures' },
    { kind: 'draftTheme', name: 'Style' },
    { kind: 'document', name: 'board', published: true },
    { kind: 'document', name: 'draft' },
  ]);
});
