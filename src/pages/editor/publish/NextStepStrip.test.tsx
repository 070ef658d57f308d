/*
 * Renders the strip over a small scene store held in memory, presses its buttons by their text,
 * and reads the outcome from the status line or the scene's features. `open` builds store, session
 * and strip for each case. The tables cover the warning before switching on, what is said
 * afterwards, and the upright graphic's need for its own source.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { type SceneStore, SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { NextStepStrip } from './NextStepStrip.tsx';

const card = { key: 'driver-card', name: 'Driver card' };
const board = { key: 'weather-banner', name: 'Weather' };

/**
 * `upright` does two things: given at all, it makes the graphic upright, and its `seen` list
 * becomes the session's list of overlays that are seen.
 */
function open(hiddenBy: readonly (typeof card)[], waits = false, upright?: { seen: string[] }) {
  const changes = listeners<void>();
  let scene = mergeSceneConfig(newProfileScene, { features: { [card.key]: true, [board.key]: true } });
  const store: SceneStore = {
    read: () => scene,
    subscribe: changes.subscribe,
    change(patch) {
      // The scene is replaced before subscribers are told, so whoever reads it on the signal gets
      // the new one.
      scene = mergeSceneConfig(scene, patch);
      changes.emit();
      return true;
    },
  };
  // Copied here and again at `obsSources`, so that the shared demo payload stays as it was for the
  // next case.
  const session = { ...demoTopicPayload.session };
  session.obsSources = { ...session.obsSources, program: 1, seen: upright?.seen ?? [] };
  getOverlayHubClient().injectPayload('session', session);
  const switchOn = { covers: [card, board], hiddenBy, coversNow: [], show() {}, publish: async () => true };
  const { host } = show(
    <SceneStoreContext value={store}>
      <NextStepStrip
        docId="new"
        step="board"
        {...{ waits, switchOn }}
        isUpright={upright !== undefined}
        onUseAsSting={() => {}}
        onDismiss={() => {}}
      />
    </SceneStoreContext>,
  );
  const press = async (name: string) => {
    const key = [...host.querySelectorAll('button')].find(({ textContent }) => textContent === name);
    // `expect.fail` throws, so a missing button ends the test with its name.
    await userEvent.click(key ?? expect.fail(`no key "${name}"`));
  };
  const said = () => host.querySelector('[role="status"]')?.textContent;
  return { press, said, isOn: (key: string) => scene.features[key] };
}

test.each([
  [[], 'It would cover Driver card, Weather.'],
  [[board], 'Weather would hide it, and it would cover Driver card.'],
  [[card, board], 'Driver card, Weather would hide it.'],
])('what is shown instead takes off all that it is told to meet', async (hiddenBy, told) => {
  const { press, said, isOn } = open(hiddenBy);
  await press('Switch it on');
  expect(said()).toBe(told);
  await press('Show it instead');
  // Both are off even in the first case, where `hiddenBy` is empty: what is taken off follows
  // `covers`.
  expect([card.key, board.key, 'custom:new'].map(isOn)).toEqual([false, false, true]);
});

test.each([
  [true, 'It is switched on. Viewers see it when its moment comes.'],
  [false, 'It is switched on. Viewers see it once Weather is off.'],
])('a graphic that nobody sees yet, waiting for its moment: %s', async (waits, told) => {
  const { press, said } = open([board], waits);
  await press('Switch it on');
  // `covers` has two entries, so the first press only brings up the warning; this one switches it
  // on.
  await press('Switch it on anyway');
  expect(said()).toBe(told);
});

test.each([
  [[], /needs a browser source of its own/],
  [['custom:new'], /^It is on air/],
])('an upright graphic asks for its own source until viewers see it: %j', async (seen, told) => {
  const { press, said } = open([], false, { seen });
  await press('Switch it on');
  await press('Switch it on anyway');
  expect(said()).toMatch(told);
});
