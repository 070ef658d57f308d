/*
 * Runs the whole scenes section in a browser against a small store held in memory. The store
 * merges patches with the real mergeSceneConfig and tells its subscribers, so the tests can change
 * the config from outside and also read what the page has written. One test follows a preset from
 * saving to deletion, the other the opening of groups by default, by hand and by search.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { type SceneStore, SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { ScenesSection } from './ScenesSection.tsx';

let config = defaultSceneConfig;
const heard = new Set<() => void>();
const store: SceneStore = {
  read: () => config,
  subscribe(onChange) {
    heard.add(onChange);
    return () => void heard.delete(onChange);
  },
  // The new config has to be in place before the listeners run, since they read it through read().
  change(patch) {
    config = mergeSceneConfig(config, patch);
    for (const onChange of heard) onChange();
    return true;
  },
};

// The store is shared by the tests, and the open state of groups is kept in localStorage; without
// both resets one test would start from what the other left.
beforeEach(() => {
  localStorage.clear();
  config = defaultSceneConfig;
});

const open = () =>
  show(
    <SceneStoreContext value={store}>
      <ScenesSection />
    </SceneStoreContext>,
  ).host;
/**
 * Needs the exact words of the button. The cast hides a miss, so wrong words show up as an error
 * on undefined.
 */
const button = (host: Element, words: string) =>
  [...host.querySelectorAll('button')].find(({ textContent }) => textContent === words) as HTMLButtonElement;
const titles = (host: Element) =>
  [...host.querySelectorAll('.ovg-title')].map(({ textContent }) => textContent);
/**
 * Looks for a part of the text, because the head also holds the status. The answer is the
 * attribute's text, 'true' or 'false', and not a boolean.
 */
const isOpen = (host: Element, title: string) =>
  [...host.querySelectorAll('.ovg-head')].find(({ textContent }) => textContent.includes(title))
    ?.ariaExpanded;

test('a look is kept under its name and comes back; a locked layout keeps its settings', async () => {
  const host = open();
  const name = host.querySelector('[aria-label="New preset"]') as HTMLInputElement;
  await userEvent.fill(name, '   ');
  expect(button(host, 'Save').disabled).toBe(true);
  // A name that the store of presets refuses, which brings up the failure message.
  await userEvent.fill(name, 'positioned');
  await userEvent.keyboard('{Enter}');
  expect(host.querySelector('[role=alert]')?.textContent).toContain('Not saved');
  await userEvent.fill(name, 'Race night');
  await userEvent.keyboard('{Enter}');
  expect(name.value).toBe('');

  // Moves the config away from what was saved, so that applying the preset has something to
  // restore. flushSync has the page drawn before the next line reads it.
  flushSync(() => store.change({ nameFormat: 'surname' }));
  const chooser = host.querySelector('[aria-label="Saved preset"]') as HTMLSelectElement;
  await userEvent.selectOptions(chooser, 'Race night');
  flushSync(() => button(host, 'Apply').click());
  expect(config.nameFormat).toBe('fullname');

  flushSync(() => store.change({ layoutLocked: true }));
  expect([button(host, 'Apply').disabled, name.disabled]).toEqual([true, true]);
  expect([...host.querySelectorAll('.ovg-body')].every((body) => body.matches(':disabled'))).toBe(true);
  const remove = [...host.querySelectorAll('button')].find((key) => key.textContent.startsWith('Delete'));
  flushSync(() => remove?.click());
  // It asks first.
  expect(config.presets).toHaveLength(1);
  // The second press confirms, and works although the layout is locked.
  flushSync(() => remove?.click());
  expect(config.presets).toEqual([]);
});

test('what is on air stands open until the operator closes it, and a search opens what it finds', async () => {
  store.change({ features: { leaderboard: true, podium: false } });
  const host = open();
  expect([isOpen(host, 'Leaderboard'), isOpen(host, 'Podium')]).toEqual(['true', 'false']);
  // Closing by hand is stored, which the end of this test relies on.
  flushSync(() => host.querySelector<HTMLElement>('[aria-label=Leaderboard] .ovg-head')?.click());
  expect(isOpen(host, 'Leaderboard')).toBe('false');
  const search = host.querySelector('[aria-label="Search scenes"]') as HTMLInputElement;
  // Neither title holds these words, so the groups are found by their other terms, and come in
  // page order.
  await userEvent.fill(search, 'pop-ups');
  expect(titles(host)).toEqual(['Short notices', 'Pit stop']);
  await userEvent.fill(search, 'tower');
  expect([titles(host), isOpen(host, 'Leaderboard')]).toEqual([['Leaderboard'], 'true']);
  // Not blank, so it counts as a search, but it matches nothing.
  await userEvent.fill(search, '–');
  expect(titles(host)).toEqual([]);
  // The search opened the group without touching the stored choice, so it is closed again.
  await userEvent.fill(search, '');
  expect(isOpen(host, 'Leaderboard')).toBe('false');
});
