/*
 * Checks in a real browser page that typing a new stay for the caution sting makes a single step
 * in the look's history.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '../../../../../tests/setup/show.tsx';
import { getSceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { createLookEditor } from '../../look/createLookEditor.ts';
import { LookContext } from '../../look/lookEditor.ts';
import { createStagedScene } from '../../look/staged.ts';
import { BandTools } from './BandTools.tsx';
import './stingsTexts.ts';

test('how long the sting of a flag stays is one change, and one undo takes it back', async () => {
  // Each request is answered with a failure, so the test runs without any server data.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const editor = createLookEditor();
  const before = editor.get().history.now;
  show(
    <LookContext value={editor}>
      <SceneStoreContext value={createStagedScene(editor, 'sting', getSceneStore())}>
        <BandTools moment="caution" />
      </SceneStoreContext>
    </LookContext>,
  );
  const stays = page.getByRole('spinbutton', { name: 'Stays' });
  await userEvent.fill(stays, '3.4');
  await userEvent.keyboard('{Enter}');
  // Waits until the field shows the entered value, so that the undo comes after the change.
  await expect.element(stays).toHaveValue('3.4');
  editor.undo();
  // Had the entry made two steps, one undo would not lead back to the state from before.
  expect(editor.get().history.now).toEqual(before);
  vi.unstubAllGlobals();
});
