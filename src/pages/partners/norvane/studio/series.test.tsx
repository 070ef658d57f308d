/*
 * Plays through starting, saving, loading and deleting a series in a real browser page, with the
 * bridge and the hub replaced by variables in memory. The tab reads set-ups from the bridge and
 * the live scene from injected session payloads, so a test puts both in place before it shows the
 * tab. Keys are then pressed by their text or label, with retries, because the answers of the
 * bridge arrive later. The hub client is shared by the tests, and bridges and spies are put back
 * after each one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { LoadedSetup, SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useLeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { SeriesTab } from './SeriesTab.tsx';
import './studioTexts.ts';

// Bridges are held outside the tests, so one left in place would reach the next test; the last one
// here counts on there being none.
afterEach(() => {
  vi.restoreAllMocks();
  replaceBridges(buildBridges([], null));
});

/**
 * `useLeagueSetups` is a hook and has to be called while a component renders, hence this wrapper.
 */
function Tab() {
  return <SeriesTab setups={useLeagueSetups()} />;
}

test('a new series has nothing of the show before, whichever look that had, and that one can be kept', async () => {
  const client = getOverlayHubClient();
  // Plays the scene that the hub holds; each patch from the tab replaces it, and the assertions
  // read it at the end.
  let scene = mergeSceneConfig(newProfileScene, {
    norvanePitStrategy: { title: 'Harbour 200', laps: 60 },
    norvaneHistory: { leagueId: 'own', career: { holdSec: 30 } },
    layout: { leaderboard: { scale: 1 } },
    leaderboard: { focusedClassOnly: false },
    partners: [{ id: 'tyres', name: 'Tyres' }],
    units: 'imperial',
  });
  const before = scene;
  let theme: ThemeState = {
    ...defaultThemeState,
    themeId: 'norvane',
    brand: { ...defaultThemeState.brand, leagueLogo: 'data:,' },
  };
  // Theme and scene go out together, each as it stands at the time of the call, because the
  // closure reads the variables and not a copy.
  const tell = () => client.injectPayload('session', { theme, sceneConfig: scene } as SessionPayload);
  tell();
  vi.spyOn(client, 'isOpen').mockReturnValue(true);
  // Answers as a connected hub would: the patch is merged, the result is sent back to the page,
  // and `true` reports that it was taken. Without `tell` the tab would go on showing the scene
  // from before its own change.
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) => {
    scene = mergeSceneConfig(scene, patch);
    tell();
    return true;
  });
  vi.spyOn(client, 'setTheme').mockImplementation((patch) => {
    theme = { ...theme, ...patch };
    tell();
    return true;
  });
  const sprint = { name: 'Sprint', savedAt: '', sceneConfig: before, localStorage: {} };
  const saved: SeriesProfile[] = [{ ...sprint, theme: { ...defaultThemeState, themeId: 'kelp' } }];
  // A deep copy, since the bridge below changes `saved` itself; comparing the list with itself
  // later would prove nothing.
  const kept = structuredClone(saved);
  let loaded: LoadedSetup | null = { name: 'Sprint', baseline: 'before', loadedAt: '' };
  const bridge: Partial<QorBridge> = {
    listSeriesProfiles: async () => saved,
    getSeriesProfile: async (name) => saved.find((profile) => profile.name === name) ?? null,
    async saveSeriesProfile(profile) {
      // A known name is replaced in its place and a new one goes to the end. 'Before Sprint Cup'
      // isn't found, so `at` is -1 and `splice(1, 1, profile)` on a list of one removes nothing
      // and adds it as `saved[1]`.
      const at = saved.findIndex(({ name }) => name === profile.name);
      saved.splice(at < 0 ? saved.length : at, 1, profile);
    },
    getLoadedSetup: async () => loaded,
    setLoadedSetup: async (setup) => {
      loaded = setup;
    },
  };
  replaceBridges({ ...buildBridges([], null), qor: bridge });

  const { host } = show(<Tab />);
  const press = (name: string) =>
    vi.waitFor(() => {
      // Searches the whole document and not just `host`, so keys outside the tab are found too,
      // and passes over those that are busy.
      const free = [...document.querySelectorAll('button:not([aria-busy])')] as HTMLButtonElement[];
      const keys = free.filter((key) => key.textContent === name);
      expect(keys, name).not.toEqual([]);
      // Where several keys have the same text, the last in document order is pressed.
      keys.at(-1)?.click();
    });
  await press('Start a new series');
  // Typed into whatever has the focus, so the key before must have opened the name field and put
  // the focus there.
  await userEvent.keyboard('Sprint Cup');
  await press('Start');
  await vi.waitFor(() => expect(document.body.textContent).toContain('Start Sprint Cup?'));
  await press('Cancel');
  // Cancelling the question has left the running show as it was.
  expect(scene.norvanePitStrategy?.title).toBe('Harbour 200');

  await press('Start');
  await press('Save, then start');
  await vi.waitFor(() => expect(host.textContent).toContain('Sprint Cup has begun'));
  // The other partner's set-up keeps its look.
  expect(saved[0]).toEqual(kept[0]);
  // The show before is kept under a name of its own and with the look that was on air, 'norvane'.
  // Saving it as the loaded 'Sprint' would have replaced a set-up with the look 'kelp'.
  expect(saved[1]).toMatchObject({ name: 'Before Sprint Cup', theme: { themeId: 'norvane' } });
  expect(saved[1]?.sceneConfig.norvanePitStrategy?.title).toBe('Harbour 200');
  const { layout, leaderboard, partners } = newProfileScene;
  // What belongs to the show returns to the values of a new profile and the league is let go,
  // while habits stay: the units, and the 30 seconds that a career card is held.
  expect(scene).toMatchObject({
    ...{ layout, leaderboard, partners, units: 'imperial' },
    norvaneSeries: { name: 'Sprint Cup', accent: '' },
    norvaneHistory: { leagueId: null, career: { holdSec: 30 } },
  });
  expect(scene.norvanePitStrategy).toBeUndefined();
  expect(theme).toMatchObject({ themeId: 'norvane', brand: { leagueName: 'Sprint Cup' } });
  expect(theme.brand.leagueLogo).toBeUndefined();
  // Else "Save" would write the new series over the one before.
  expect(loaded).toBeNull();
  expect(host.querySelector<HTMLInputElement>('[aria-label="Save as"]')?.value).toBe('Sprint Cup');
});

// Reading the profile fails at the first press, so the question opens without knowing what would
// switch. Once the bridge answers again, the loader has to ask with the graphics named.
test('which graphics a series switches is asked by the loader when its question couldn’t tell', async () => {
  const client = getOverlayHubClient();
  // The saved series has the leaderboard on and the live scene has it off, which makes it the one
  // difference there is to name.
  const sceneConfig = mergeSceneConfig(newProfileScene, { features: { leaderboard: true } });
  client.injectPayload('session', {
    theme: defaultThemeState,
    sceneConfig: mergeSceneConfig(newProfileScene, { features: { leaderboard: false } }),
  } as SessionPayload);
  const cup = { name: 'Cup', savedAt: '', theme: defaultThemeState, sceneConfig, localStorage: {} };
  let isBusy = false;
  const qor: Partial<QorBridge> = {
    listSeriesProfiles: async () => [cup],
    async getSeriesProfile() {
      // Just the reading of one profile fails; the list still arrives, so the row with its key is
      // there to press.
      if (isBusy) throw new Error('busy');
      return cup;
    },
    saveSeriesProfile: async () => {},
  };
  replaceBridges({ ...buildBridges([], null), qor });
  const { host } = show(<Tab />);
  const press = (key: () => HTMLElement | null | undefined) =>
    vi.waitFor(() => {
      // The key is looked up anew at each try, since a render in between may have replaced the
      // element.
      expect(key()).toBeTruthy();
      key()?.click();
    });
  const load = () => [...host.querySelectorAll('button')].filter((key) => key.textContent === 'Load');
  await vi.waitFor(() => expect(load()).toHaveLength(1));
  isBusy = true;
  await press(() => load()[0]);
  await press(() => host.querySelector<HTMLElement>('.nvst-ask input'));
  isBusy = false;
  // One such key stood there at first; the second comes with the question, and `press` waits until
  // it has.
  await press(() => load()[1]);
  await expect
    .poll(() => document.querySelector('[role=dialog]')?.textContent ?? '')
    .toContain('Leaderboard');
});

test('who deletes the only series of a league reads that the league goes with it', async () => {
  const of = (name: string, id: string): SeriesProfile => ({
    ...{ name, savedAt: '', theme: defaultThemeState, sceneConfig: newProfileScene, localStorage: {} },
    league: { id, name: `League ${id}`, dataScope: id },
  });
  // League 'cup' has one series and league 'night' has two, so deleting 'Night' leaves 'Night,
  // wet' to hold its league.
  const saved = [of('Cup', 'cup'), of('Night', 'night'), of('Night, wet', 'night')];
  const qor: Partial<QorBridge> = {
    listSeriesProfiles: async () => saved,
    getSeriesProfile: async (name) => saved.find((profile) => profile.name === name) ?? null,
    saveSeriesProfile: async () => {},
  };
  replaceBridges({ ...buildBridges([], null), qor });
  const { host } = show(<Tab />);
  const press = (name: string) =>
    vi.waitFor(() => {
      const key = host.querySelector<HTMLElement>(`[aria-label="Delete ${name}"]`);
      expect(key).toBeTruthy();
      key?.click();
    });
  await press('Cup');
  await expect.poll(() => host.textContent).toContain('Delete Cup, and the league League cup with it?');
  await press('Night');
  // The question mark right after the name shows that no league is mentioned.
  await expect.poll(() => host.textContent).toContain('Delete Night?');
});

test('a page in an ordinary browser says where set-ups are saved, in place of keys that fail', () => {
  const { host } = show(<Tab />);
  expect(host.textContent).toContain('in QOR-TV’s own windows only');
  expect(host.querySelectorAll('button')).toHaveLength(0);
});
