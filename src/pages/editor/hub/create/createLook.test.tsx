/*
 * Runs the create menu in a real browser page with a stored look on air, and follows the way from
 * the question to a second look. The draft is read from `openLook()`, as the menu itself shows
 * nothing of it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { openLook } from '../../look/openLook.ts';
import { CreateMenu } from './CreateMenu.tsx';
import '../hubTexts.ts';

afterEach(() => vi.restoreAllMocks());

test('whoever creates a look while one is on air gets another one, once he says so', async () => {
  const alder = { id: 'alder', name: 'Alder Cup', base: 'road', fontId: 'saira', colors: {} };
  // Every request gets this same answer, whatever its address, with the look as the one stored
  // theme.
  vi.stubGlobal('fetch', async () => Response.json({ ok: true, drafts: [], themes: [alder], overlays: [] }));
  const theme = { ...defaultThemeState, customThemeId: alder.id };
  const session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  // Puts the look on air: its id in the session's theme matches the stored one, which is what
  // brings up the question.
  getOverlayHubClient().injectPayload('session', { ...session, theme });
  show(<CreateMenu anchor={document.body} onClose={() => {}} />);

  await press('Broadcast look');
  await expect.element(page.getByRole('button', { name: 'Restyle it Alder Cup' })).toBeInTheDocument();
  await press(/^Make a new one/);
  // Opening takes a while after the press, so the name is polled. The 2 sets it apart from the
  // look it was made beside.
  await expect.poll(() => openLook().draft.name).toBe('Alder Cup 2');
  expect(openLook().draft.id).not.toBe(alder.id);
});

/** Without the page's styles a popup may lie outside the window. */
async function press(name: string | RegExp) {
  const button = page.getByRole('button', { name });
  await expect.element(button).toBeInTheDocument();
  // Sent straight to the element, so that its place in the window doesn't matter.
  button.element().dispatchEvent(new MouseEvent('click', { bubbles: true }));
}
