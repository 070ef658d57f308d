/*
 * Tests the help through the real page: searching by keyboard, arriving from a link, and naming
 * the keys that are set. The helpers send DOM events inside `flushSync`, so the page is up to date
 * when the next line reads it.
 */
import { flushSync } from 'react-dom';
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { HelpView } from './HelpView.tsx';
import { HelpShortcutsTable } from './widgets/HelpShortcutsTable.tsx';

const titles = () => [...document.querySelectorAll('.help-section h2')].map(({ textContent }) => textContent);
const press = (key: string, target: Element = document.body) =>
  flushSync(() =>
    target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })),
  );
/**
 * Replaces the whole text of whatever has the focus, so the search has to be focused first.
 */
const type = (text: string) =>
  flushSync(() => {
    const input = document.activeElement as HTMLInputElement;
    // React watches the value through a setter on the element itself. Writing with the prototype's
    // setter goes past it, so the input event counts as a change.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input, text);
    input.dispatchEvent(new Event('input', { bubbles: true }));
  });

test('the search looks into the pages, says when it finds nothing, and lets go with Escape', () => {
  show(<HelpView />);
  const all = titles();
  press('/');
  type('bitrate stutter');
  expect(titles()).toEqual(['Heavy videos']);
  type('?!');
  expect([titles(), document.querySelector('.help-main b')?.textContent]).toEqual([[], 'Nothing found']);
  // Sent to the focused field, since the handler sits around the search and not on the page.
  press('Escape', document.activeElement ?? undefined);
  expect([titles(), document.activeElement]).toEqual([all, document.body]);
});

test('a link from elsewhere lands on its page', async () => {
  const { update } = show(<HelpView embedded />);
  // The request arrives with an update, as for a page that is already open.
  update(<HelpView embedded sectionFocus={{ section: 'heavy-videos' }} />);
  await expect.poll(() => document.querySelector('.help-nav-link.on')?.textContent).toBe('Heavy videos');
});

test('keys are named as the operator has set them', () => {
  const firstKeys = (hotkeyBindings = {}) => {
    const config = mergeSceneConfig(defaultSceneConfig, { hotkeyBindings });
    const { host } = show(
      <SceneConfigOverrideContext value={config}>
        <HelpShortcutsTable />
      </SceneConfigOverrideContext>,
    );
    return host.querySelector('td')?.textContent;
  };
  expect(firstKeys()).toBe('Numpad 1-9');
  // With the first key changed and the second removed, the range falls apart into single names: Q,
  // then Numpad3.
  const changed = { 'director.camPosition.1': { code: 'KeyQ', label: 'Q' }, 'director.camPosition.2': null };
  expect(firstKeys(changed)).toMatch(/^Q \/ Numpad3 \/ .*Numpad9$/);
});
