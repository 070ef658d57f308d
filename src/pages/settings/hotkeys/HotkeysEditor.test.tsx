/*
 * Mounts the editor over a small scene store held in memory and drives it by clicks and key
 * presses. Rows are found by their command id, and the outcome is read from the store's bindings
 * as well as from the page. The cases cover recording, conflicts, taking a key away, resetting,
 * and being led to a command from elsewhere.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { HotkeysEditor } from './HotkeysEditor.tsx';
import { requestHotkeyFocus } from './hotkeyFocus.ts';

beforeEach(() => localStorage.clear());
// Bridges are shared by the module, so one set by a test would otherwise reach the next.
afterEach(() => replaceBridges(null));

/**
 * The store merges each patch into a local config and then tells its subscribers, so the editor
 * renders its own changes again. The filter leaves two groups, which hold all the commands used
 * below.
 */
function open() {
  let config = defaultSceneConfig;
  const changes = listeners<void>();
  const store = {
    read: () => config,
    subscribe: (listener: () => void) => changes.subscribe(listener),
    change(patch: ScenePatch) {
      config = mergeSceneConfig(config, patch);
      changes.emit();
      return true;
    },
  };
  const editor = (
    <SceneStoreContext value={store}>
      <HotkeysEditor filter={({ group }) => group === 'cameras' || group === 'app'} />
    </SceneStoreContext>
  );
  const { host, update } = show(editor);
  const row = (id: string) => host.querySelector<HTMLElement>(`[data-command-id="${id}"]`);
  return { row, update, bindings: () => config.hotkeyBindings };
}

/**
 * flushSync commits the update before returning, so the next line can look at the page without
 * waiting. An element that isn't there makes the call throw, which fails the test.
 */
const click = (element: Element | null | undefined) => flushSync(() => (element as HTMLElement).click());
const press = (code: string) =>
  flushSync(() =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { code, ctrlKey: true, bubbles: true })),
  );

test('a recorded key does nothing else, belongs to one command, and can be taken away and back', () => {
  const suspend = vi.fn(async () => {});
  replaceBridges({ ...buildBridges([], null), qor: { setGlobalHotkeysSuspended: suspend } });
  const { row, bindings, update } = open();
  const [first, second] = ['app.reopenLastPanel', 'director.camPosition.1'];
  const heard = vi.fn();
  // Sits on the window, where the key press would bubble to. It stays silent only if the recorder
  // stops the event on its way.
  addEventListener('keydown', heard);

  click(row(first)?.querySelector('.hk-record'));
  press('KeyL');
  expect(bindings()[first]).toEqual({ code: 'KeyL', ctrl: true, label: 'Ctrl+L' });
  expect(heard).not.toHaveBeenCalled();
  // Global hotkeys are suspended once when recording starts and released once when the key is
  // bound.
  expect(suspend.mock.calls).toEqual([[true], [false]]);

  click(row(second)?.querySelector('.hk-record'));
  press('KeyL');
  expect(row(second)?.querySelector('[role=alert]')?.textContent).toContain('Reopen');
  // A taken key stores nothing and leaves the recording running, so Escape is needed to end it.
  expect(bindings()[second]).toBeUndefined();
  press('Escape');

  click(row(second)?.querySelector('[aria-label="Take the key away"]'));
  // This command has a first key, so taking it away must be stored as null; the reset below
  // removes the entry altogether.
  expect(bindings()[second]).toBeNull();
  click(row(second)?.querySelector('[aria-label="Back to its first key"]'));
  expect(bindings()).toEqual({ [first]: expect.anything() });

  click(row(first)?.querySelector('.hk-record'));
  // Takes the editor away in the middle of a recording, which must release the global hotkeys too.
  update(null);
  expect(suspend).toHaveBeenLastCalledWith(false);
  removeEventListener('keydown', heard);
});

test('a command doesn’t get its first key back while another one has it', () => {
  const { row, bindings } = open();
  const [place1, reopen] = ['director.camPosition.1', 'app.reopenLastPanel'];
  click(row(place1)?.querySelector('[aria-label="Take the key away"]'));
  click(row(reopen)?.querySelector('.hk-record'));
  flushSync(() =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { code: 'Numpad1', bubbles: true })),
  );
  // Numpad1 is the first key of the camera position. The other command can have it only because
  // null has freed it.
  expect(bindings()).toMatchObject({ [place1]: null, [reopen]: { code: 'Numpad1' } });
  click(row(place1)?.querySelector('[aria-label="Back to its first key"]'));
  // The reset is refused: the null stays, and the note names the command that holds the key.
  expect(bindings()[place1]).toBeNull();
  expect(row(place1)?.querySelector('[role=alert]')?.textContent).toContain('Reopen');
});

test('another page leads to a command, also in a closed group', async () => {
  const { row } = open();
  // Clicking the head closes the group, which removes its rows from the page.
  click(row('app.reopenLastPanel')?.closest('.set-nested')?.querySelector('.set-nested-head'));
  expect(row('app.reopenLastPanel')).toBeNull();
  flushSync(() => requestHotkeyFocus('app.reopenLastPanel'));
  // The group has to open again before the row exists, so the class is polled for.
  await expect.poll(() => row('app.reopenLastPanel')?.className).toContain('hk-row--focus');
});
