/*
 * Draws the first-run steps and the OBS setup panel and checks what the operator sees and what
 * gets stored. Two inputs drive them: a small scene store made by inScene, and session payloads
 * that obsShows injects into the shared hub client. Changes to the scene land in `sent`, while the
 * journey goes to localStorage. As the client, the bridges and the storage outlive a test, the
 * hooks around each test put them back.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { FirstRunSteps } from './FirstRunSteps.tsx';
import { readFirstRunJourney } from './firstRunJourney.ts';
import { ObsSetupPanel } from './ObsSetupPanel.tsx';

const client = getOverlayHubClient();
/**
 * The patches asked for by the components in the current test, in order.
 */
let sent: ScenePatch[] = [];

/**
 * Draws the content over a scene that really changes: each patch is merged into the config and
 * announced to subscribers, so switches show their new state.
 */
function inScene(patch: ScenePatch, content: React.ReactNode): HTMLElement {
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const changes = listeners<void>();
  const change = (next: ScenePatch) => {
    // Merged before the emit, since subscribers read the config when they are told of a change.
    config = mergeSceneConfig(config, next);
    changes.emit();
    // push returns the new length, which is at least 1, so the store reports success each time.
    return sent.push(next) > 0;
  };
  const store = { read: () => config, subscribe: changes.subscribe, change };
  return show(<SceneStoreContext value={store}>{content}</SceneStoreContext>).host;
}

type Sources = Partial<typeof demoTopicPayload.session.obsSources>;
function obsShows(obsSources: Sources) {
  // Fields that a test leaves out mean that OBS shows nothing, whatever the demo payload holds.
  const none = { program: 0, overlays: [], programSizes: [], overlaySizes: [] };
  const session = { ...demoTopicPayload.session, obsSources: { ...none, ...obsSources } };
  // Flushed at once, so that a test can look at the page in the next line.
  flushSync(() => client.injectPayload('session', session));
}
const inTest = (host: HTMLElement, id: string) => host.querySelector(`[data-testid="${id}"]`);

// The client is shared by the whole module, so sources injected by one test would still be there
// in the next.
beforeEach(() => {
  sent = [];
  obsShows({});
});
afterEach(() => {
  replaceBridges(null);
  localStorage.clear();
});

test('the two steps are ticked as they are taken', async () => {
  const journey = readFirstRunJourney(null);
  const host = inScene({}, <FirstRunSteps journey={journey} />);
  const press = (id: string) => flushSync(() => (inTest(host, id) as HTMLElement).click());
  // Brings up the overlay switches of the first step, one of which is pressed next.
  press('first-run-graphics');
  press('first-run-switch-leaderboard');
  expect(sent).toMatchObject([{ features: { leaderboard: true } }]);
  obsShows({ program: 1, programSizes: [{ width: 1280, height: 720 }] });
  // One program source is enough for the tick; its size of 1280×720 doesn't hold the step back but
  // leads to the warning below.
  expect(inTest(host, 'first-run-obs')?.classList).toContain('done');
  press('first-run-obs');
  expect(inTest(host, 'first-run-obs-warn')?.textContent).toContain('1280×720');
  // Polled, so that the test doesn't depend on the storage being written before the click returns.
  await vi.waitFor(() =>
    expect(readFirstRunJourney(localStorage.getItem('qor.firstRun')).done).toEqual({
      graphics: true,
      obs: true,
    }),
  );
});

test('for OBS on another machine the addresses lead there, with the key', async () => {
  const network = { origin: 'http://192.168.1.20:7878', key: 'secret' };
  // The address arrives through a promise, so the first drawing happens without it.
  replaceBridges({ ...buildBridges([], null), qor: { getNetworkAddress: async () => network } });
  const host = inScene({}, <ObsSetupPanel />);
  const first = () => host.querySelector('.obs-row code')?.textContent;
  // The first row is the program; until the network address is there and chosen, it leads to this
  // machine and has no key.
  expect(first()).toMatch(/^http:\/\/(localhost|127\.0\.0\.1):\d+\/#\/program$/);
  // The choice of place exists only once the network address has arrived, hence the wait for its
  // button.
  const elsewhere = await vi.waitFor(() => {
    const button = [...host.querySelectorAll('button')].find((one) => one.textContent === 'On another one');
    expect(button).toBeDefined();
    return button;
  });
  flushSync(() => elsewhere?.click());
  expect(first()).toBe('http://192.168.1.20:7878/?key=secret#/program');
  // Commentators get the same origin, but their address is built with a null key.
  expect(host.querySelector('.obs-setup > .obs-url code')?.textContent, 'without the key').toBe(
    'http://192.168.1.20:7878/#/commentator',
  );
});

test('above 1080p the sources grow with the output', () => {
  // A size of 300×300 doesn't match the status overlay, which brings up the warning that the test
  // uses to find its row.
  obsShows({ overlaySizes: [{ overlay: 'status', width: 300, height: 300 }] });
  const host = inScene({ outputResolution: { preset: '1440p' } }, <ObsSetupPanel />);
  const status = inTest(host, 'obs-src-warn-status')?.closest('.obs-row');
  // 760×120 times 4/3, rounded; the badge keeps the unscaled size and tells the scale as 133 %.
  expect(status?.querySelector('.obs-size')?.textContent).toBe('1013×160 · 60fps');
  expect(status?.textContent).toContain('760×120 at 133\u202f%');
  // Only an overlay source was reported, so the program still counts as not shown.
  expect(inTest(host, 'obs-program-none')).not.toBeNull();
});
