/*
 * Checks buildDesignList with small made-up looks and graphics: how a draft and its saved,
 * published or delivered version become one card, which state that card gets, and which graphics
 * get none. The helpers give every item a default date, so a test sets updatedAt where it needs
 * another place in the order.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { CustomTheme } from '../../state/look.ts';
import { buildDesignList } from './designList.ts';

const graphic = (id: string, more: Partial<GraphicDoc> = {}) =>
  ({ id, name: id, slug: id, elements: [], updatedAt: '2026-03-01', ...more }) as unknown as GraphicDoc;
const look = (id: string, more: Partial<CustomTheme> = {}) =>
  ({ id, name: id, base: 'qor-broadcast', updatedAt: '2026-03-02', ...more }) as CustomTheme;

test('each design stands once, the latest first, with what viewers have of it', () => {
  // "night" differs from its saved look by a colour, while "waiting" equals its saved look but is
  // staged: both count as changed. "packed" was not published, so its delivered version is
  // compared instead.
  const list = buildDesignList({
    lookDrafts: [look('night', { colors: { accent: '#ff0000' } }), look('spring'), look('waiting')],
    savedLooks: [look('night'), look('waiting'), look('old', { updatedAt: '2025-01-01' })],
    lastPublished: null,
    staged: new Set(['broadcast:waiting']),
    graphics: {
      drafts: [
        graphic('bug', { slug: 'renamed', updatedAt: '2026-03-09' }),
        graphic('card', { name: 'Card', updatedAt: '2026-03-08' }),
        graphic('new', { updatedAt: '2026-03-07' }),
        graphic('packed', { updatedAt: '2026-03-05' }),
      ],
      delivered: [graphic('packed')],
      published: [graphic('bug'), graphic('card'), graphic('air', { updatedAt: '2026-03-06' })],
    },
  });
  // The three looks from drafts share the date 2026-03-02 and compare as 0, so the stable sort
  // leaves them in the order they were given.
  expect(list.map(({ key, state }) => `${key} ${state}`)).toEqual([
    'graphic:bug published',
    'graphic:card changed',
    'graphic:new draft',
    'graphic:air published',
    'graphic:packed published',
    'broadcast:night changed',
    'broadcast:spring draft',
    'broadcast:waiting changed',
    'broadcast:old published',
  ]);
});

test('a graphic that a look shows in place of its own is part of that look, also when it is published', () => {
  // The override's value is the graphic's id. It takes out the draft and the published version
  // alike, so only the look remains.
  const list = buildDesignList({
    lookDrafts: [],
    savedLooks: [look('night', { sceneOverrides: { leaderboard: 'tower' } })],
    lastPublished: null,
    staged: new Set(),
    graphics: { drafts: [graphic('tower')], published: [graphic('tower')] },
  });
  expect(list.map(({ key }) => key)).toEqual(['broadcast:night']);
});
