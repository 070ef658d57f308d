/*
 * Checks when `editScene` makes a new graphic and when it keeps the linked one. A stubbed `fetch`
 * collects what would be saved, and `openLook` stands in for the editor with a draft that really
 * changes. The tests then compare the ids in `saved` with the link left in the draft.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { designs } from '../graphic/designs.ts';
import type { setDesign } from '../look/edits.ts';
import type { LookEditor } from '../look/lookEditor.ts';
import type { CustomTheme } from '../state/look.ts';
import { editScene } from './editScene.ts';

/**
 * Injects a whole session payload, because the language is read from the live session and not from
 * an argument of `editScene`.
 */
const speak = (language: 'en' | 'de') => {
  const session = { ...demoTopicPayload.session, sceneConfig: { ...defaultSceneConfig, language } };
  getOverlayHubClient().injectPayload('session', session);
};

/**
 * Bodies sent since the start of the current test, in order. Each test starts with none.
 */
let saved: readonly { readonly id: string; readonly language?: string }[];
beforeEach(() => {
  saved = [];
  speak('en');
  // Requests without a body are answered but not recorded, so reads do not count as saved
  // graphics.
  vi.stubGlobal('fetch', async (_: string, request?: RequestInit) => {
    if (request?.body) saved = [...saved, JSON.parse(String(request.body))];
    return Response.json({ ok: true, overlays: [] });
  });
});
afterEach(() => vi.unstubAllGlobals());

/**
 * `more` overrides fields of the draft, and `drafts` are the other looks that might share its
 * graphics.
 */
function openLook(base: string, more: Partial<CustomTheme> = {}, drafts: readonly CustomTheme[] = []) {
  let draft: CustomTheme = { id: 'look', name: 'Look', base, fontId: 'saira', ...more };
  return {
    get: () => ({ lists: { drafts, saved: [] } }),
    // A getter, because `edit` replaces the draft: a plain property would go on showing the look
    // as it was before the link was set.
    get draft() {
      return draft;
    },
    edit: (change: ReturnType<typeof setDesign>) => {
      draft = change(draft);
    },
  } as unknown as LookEditor;
}
const t = (key: string) => key;

// Both calls start before the first has finished, so the second gets the promise of the first. Two
// separate runs would leave two entries in `saved`.
test('a double press makes one graphic for the overlay', async () => {
  const editor = openLook('qor-broadcast');
  await Promise.all([editScene(editor, 'leaderboard', t), editScene(editor, 'leaderboard', t)]);
  expect(saved.map(({ id }) => id)).toEqual([editor.draft.sceneOverrides?.leaderboard]);
});

test('the graphic is written in the language of the broadcast', async () => {
  speak('de');
  await editScene(openLook('tamsar'), 'results', t);
  expect(saved).toMatchObject([{ language: 'de' }]);
});

// Both looks link 'driver-card' to the graphic 'card'. Sharing alone does not lead to a duplicate;
// it takes `derivedFrom` to make one look a copy of the other.
test('what is changed in a copy of a look leaves the other one as it is', async () => {
  const card = { id: 'card', name: 'Night — Driver card', slug: 'card', box: { w: 9, h: 9 }, elements: [] };
  designs.set({ ready: true, drafts: [card as unknown as GraphicDoc], published: [] });
  const sceneOverrides = { 'driver-card': 'card' };
  const night = { id: 'night', name: 'Night', base: 'road', fontId: 'saira', sceneOverrides } as const;
  const edited = async (more: Partial<CustomTheme>) => {
    const editor = openLook('road', { sceneOverrides, ...more }, [night]);
    await editScene(editor, 'driver-card', t);
    return editor.draft.sceneOverrides?.['driver-card'];
  };
  // Two looks that only use the same graphic go on sharing it.
  expect(await edited({})).toBe('card');
  // The argument of `toBe` is evaluated after the await, so `saved[0]` is already the new graphic.
  expect(await edited({ derivedFrom: { kind: 'custom', sourceId: 'night' } })).toBe(saved[0]?.id);
  // One entry after two edits proves that the first edit saved nothing.
  expect(saved).toHaveLength(1);
});
