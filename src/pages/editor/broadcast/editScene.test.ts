import { afterEach, expect, test, vi } from 'vitest';
import type { setDesign } from '../look/edits.ts';
import type { ThemeEditorController } from '../look/lookEditor.ts';
import type { CustomTheme } from '../state/look.ts';
import { editScene } from './editScene.ts';

afterEach(() => vi.unstubAllGlobals());

test('a double press makes one graphic for the overlay', async () => {
  const saved: string[] = [];
  vi.stubGlobal('fetch', async (_: string, request?: RequestInit) => {
    if (request?.body) saved.push(String(request.body));
    return Response.json({ ok: true, overlays: [] });
  });
  let draft: CustomTheme = { id: 'look', name: 'Look', base: 'qor-broadcast', fontId: 'saira' };
  const editor = {
    get draft() {
      return draft;
    },
    edit: (change: ReturnType<typeof setDesign>) => {
      draft = change(draft);
    },
  } as unknown as ThemeEditorController;
  const t = (key: string) => key;
  await Promise.all([editScene(editor, 'leaderboard', t), editScene(editor, 'leaderboard', t)]);
  expect(saved).toEqual([expect.stringContaining(draft.sceneOverrides?.leaderboard ?? 'nothing')]);
});
