/*
 * Checks that startLayered picks up what a failed start left behind instead of saving a second set
 * of graphics. The stubbed fetch keeps the ids of graphics and looks, and the editor is a bare
 * object with just the methods that the start calls.
 */
import { expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { guessFirstScene } from '../../../core/scene/firstScene.ts';
import type { LookEditor } from '../../look/lookEditor.ts';
import { starterCount, startLayered } from './layeredStarter.ts';

test('a start whose look could not be saved is taken up by the next one', async () => {
  guessFirstScene(defaultSceneConfig);
  const stored = new Map<string, string>();
  const looks = new Set<string>();
  let time = 0;
  let answer: object = { ok: false, error: 'write_failed' };
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    const { id: look, overlays = [] } = JSON.parse(String(request.body)) as {
      id: string;
      overlays?: readonly GraphicDoc[];
    };
    // Requests that don't end in '/overlays/bulk' count as saving a look and get the answer set
    // above, so the graphics are stored even while the look fails.
    if (!address.endsWith('/overlays/bulk')) {
      looks.add(look);
      return Response.json(answer);
    }
    const revisions = Object.fromEntries(overlays.map(({ id }) => [id, `t${++time}`]));
    for (const [id, revision] of Object.entries(revisions)) stored.set(id, revision);
    return Response.json({ ok: true, revisions });
  });
  const editor = {
    get: () => ({ lists: { drafts: [], saved: [] } }),
    whichLook: async () => ({ look: { id: `look ${++time}`, name: 'Look' } }),
    open: async () => ({}),
  } as unknown as LookEditor;
  const start = () => startLayered(editor);
  expect([await start(), await start(), stored.size]).toEqual([false, false, starterCount]);
  answer = { ok: true };
  // The third start still finds one set and one look id, although whichLook makes up a new id on
  // each call: the id of the first attempt was reused.
  expect([await start(), stored.size, looks.size]).toEqual([true, starterCount, 1]);
  // Those belong to their look now.
  expect([await start(), stored.size, looks.size]).toEqual([true, 2 * starterCount, 2]);
});
