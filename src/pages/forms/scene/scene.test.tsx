/*
 * Checks three behaviours of the scene settings against an in-memory store: a new profile shows
 * nothing as changed, a cut does not lose the transition's time and direction, and editing the
 * leaderboard's columns writes them into the settings. The components find the store through
 * context and the setters get it as an argument, so clicks and direct calls change the same
 * config. Each test builds its own store, prepares it with changes, and then looks at the page or
 * at what the store reads back.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { type TowerColumnKey, towerDefaultColumns } from '#common/domain/columns/surfaces.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { recommendedTheme, towerColumns } from '#common/domain/themes/lookup.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { createSceneSetters } from '../../core/scene/sceneSetters.ts';
import { type SceneStore, SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { LeaderboardColumnsEditor } from './LeaderboardColumnsEditor.tsx';
import { SceneDefaultsSettings } from './SceneDefaultsSettings.tsx';

function sceneStore(): SceneStore {
  let config: SceneConfig = defaultSceneConfig;
  // Listeners are kept in a set, so the function returned by subscribing can take out exactly its
  // own one.
  const heard = new Set<() => void>();
  return {
    read: () => config,
    subscribe(onChange) {
      heard.add(onChange);
      return () => void heard.delete(onChange);
    },
    change(patch) {
      // The new config must stand before the listeners run, because they read the store again when
      // called.
      config = mergeSceneConfig(config, patch);
      for (const onChange of heard) onChange();
      return true;
    },
  };
}

test('in a new profile no setting counts as changed', () => {
  const store = sceneStore();
  store.change(newProfileScene);
  const { host } = show(
    <SceneStoreContext value={store}>
      <SceneDefaultsSettings />
    </SceneStoreContext>,
  );
  // Without this count the next check would also pass on a page that had drawn nothing.
  expect(host.querySelectorAll('.ui-line').length).toBeGreaterThan(5);
  expect(host.querySelector('.ui-reset')).toBeNull();
});

test('a cut keeps the time of the transition for the next one', () => {
  const store = sceneStore();
  const { setDefaultTransition } = createSceneSetters(store);
  setDefaultTransition({ mode: 'slide', ms: 800, from: 'top' });
  // The cut names neither ms nor from; the 800 and 'top' of the slide must still be there when the
  // fade, which names neither as well, is set.
  setDefaultTransition({ mode: 'cut' });
  setDefaultTransition({ mode: 'fade' });
  expect(store.read().defaultTransition).toMatchObject({ mode: 'fade', ms: 800, from: 'top' });
});

test('the first change makes the columns of the look the operator’s own; place and name stay', async () => {
  const store = sceneStore();
  store.change({ overlayThemes: { leaderboard: recommendedTheme } });
  // Before the first click the leaderboard follows its theme, so the expected order starts from
  // the theme's columns, or from the defaults if it has none.
  const [pos, num, ...others] = towerColumns(recommendedTheme) ?? towerDefaultColumns;
  const last = others.at(-1) as TowerColumnKey;
  const { host } = show(
    <SceneStoreContext value={store}>
      <LeaderboardColumnsEditor />
    </SceneStoreContext>,
  );
  // Looked up anew for each use, since a move or removal draws the rows again.
  const row = (key: string) => host.querySelector(`[data-key="${key}"]`) as HTMLElement;
  // Matches only the end of the label, so whatever stands before the action's words does not
  // matter.
  const press = (key: string, label: string) =>
    userEvent.click(row(key).querySelector(`[aria-label$="${label}"]`) as Element);
  await press('num', 'Further left');
  // One step left turns pos, num, ... into num, pos, ..., and the whole list is now stored, not
  // just the moved column.
  expect(store.read().leaderboard.columns).toEqual([num, pos, ...others]);
  // The third button of the width choice stands for 'l', as the check of columnWidths below
  // expects.
  await userEvent.click(row('num').querySelectorAll('.ui-seg button')[2] as Element);
  await press(last, 'Remove');
  expect(store.read().leaderboard).toMatchObject({
    columns: [num, pos, ...others.slice(0, -1)],
    columnWidths: { num: 'l' },
  });
  expect(row('pos').querySelector('[aria-label$="Remove"]')).toBeNull();
  expect(row('name').querySelector('.ui-seg')).toBeNull();
});
