/*
 * Runs the card list in a small window against a scene store kept in memory. Clicks go in through
 * the page, the list changes the scene through the store, and the tests read the result from the
 * module's config variable or from the page. Live data comes from payloads injected into the
 * page's hub client, which must be there before the list is shown.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { AppWindow } from '../../../core/ui/AppWindow.tsx';
import { OverlayCardList } from './OverlayCardList.tsx';

const client = getOverlayHubClient();
/**
 * Replaced by each change, not altered in place, so a test can hold on to an earlier scene and
 * compare with it.
 */
let config: SceneConfig;

/**
 * Starts from the default scene with the patch merged in, so a test names just what differs.
 */
function showList(patch: ScenePatch): HTMLElement {
  config = mergeSceneConfig(defaultSceneConfig, patch);
  const listeners = new Set<() => void>();
  const store = {
    read: () => config,
    subscribe(onChange: () => void) {
      listeners.add(onChange);
      return () => void listeners.delete(onChange);
    },
    // The new scene must be in place before the listeners are told, since they read it anew.
    change(next: ScenePatch) {
      config = mergeSceneConfig(config, next);
      for (const tell of listeners) tell();
      return true;
    },
  };
  return show(
    <SceneStoreContext value={store}>
      <AppWindow>
        <OverlayCardList />
      </AppWindow>
    </SceneStoreContext>,
  ).host;
}

/**
 * The race fields are spread last and so win over those of the demo session.
 */
function raceIn(themeId: string) {
  const race = {
    sessionKind: 'race',
    racePhase: 'racing',
    theme: { ...demoTopicPayload.session.theme, themeId },
  };
  flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, ...race } as never));
}

/**
 * Finds a button by its exact text or its aria label. Without a match nothing is clicked, and it
 * is the expectation after it that fails.
 */
const press = (host: HTMLElement, words: string) => {
  const button = [...host.querySelectorAll('button')].find(
    (one) => one.textContent === words || one.ariaLabel === words,
  );
  flushSync(() => button?.click());
};
const cards = (host: HTMLElement) =>
  [...host.querySelectorAll<HTMLElement>('.oc')].map(({ dataset }) => dataset.overlayKey);

// The theme set here is what a test starts with unless it injects another session before showing
// the list.
beforeEach(() => {
  raceIn('qor-broadcast');
  client.injectPayload('standings', { cars: [simCar(0), simCar(1)] });
  client.injectPayload('championship', { championshipId: '', standings: null });
  client.injectPayload('regions', { regions: {}, skips: [] });
});
// What one test leaves in local storage must not reach the next.
afterEach(() => localStorage.clear());

test('without those that are off, pinned ones stay; a new pin stands last', () => {
  const host = showList({ features: { status: true }, quickToggles: ['relative'] });
  press(host, 'Hide what’s off');
  // Sorted, because this is about which cards stay and not about their order.
  expect(cards(host).sort()).toEqual(['relative', 'status']);
  press(host, 'Pin: Session status');
  expect(config.quickToggles).toEqual(['relative', 'status']);
});

test('a graphic that was called up and can’t show says why', async () => {
  const host = showList({});
  const card = host.querySelector('.oc[data-overlay-key="podium"]') as HTMLElement;
  flushSync(() => card.querySelector<HTMLInputElement>('input[type=checkbox]')?.click());
  expect(config.features.podium).toBe(true);
  await vi.waitFor(() => expect(card.textContent).toContain('It comes by itself once all cars are home.'));
});

test('the arrangement of a theme can be taken back to the last setting', () => {
  raceIn('ferro-signal');
  const host = showList({
    layout: { leaderboard: { x: 40, w: 500 }, battle: { x: 9, hidden: true } },
    leaderboard: { maxRows: 22 },
    overlayNameFormats: { battle: 'surname3' },
  });
  const before = config;
  press(host, 'Arrange as in Ferro');
  expect(host.textContent).toContain('Rows shown: 22 → 15');
  press(host, 'Apply');
  expect(config.leaderboard).toMatchObject({ maxRows: 15, cycleBottom: true });
  // The hidden mark survives while the x of 9 is gone: arranging resets the place but doesn't
  // bring up what was hidden.
  expect(config.layout.battle).toEqual({ hidden: true });
  expect(config.overlayNameFormats).toMatchObject({ battle: 'surname', leaderboard: 'surname' });
  press(host, 'Undo');
  expect(config).toEqual(before);
});
