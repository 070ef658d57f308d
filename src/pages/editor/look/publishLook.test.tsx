/*
 * Runs publishLook with a real look editor, while the bridge, fetch and the sending methods of the
 * hub client are replaced. `setup` stands for the stored set-up of the league and `sent` for what
 * went on air, so each test compares the two ends of one publishing. The first two tests only
 * record what is sent; the last one feeds it back into the session, as its outcome depends on the
 * page seeing its own change on air.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneVariantPatch } from '#common/domain/scene/styleVariants.ts';
import type { LoadedSetup, SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { currentThemeState, followTheme } from '../../core/theme/pageTheme.ts';
import type { LeagueEntry } from '../../settings/setups/leagues.ts';
import { liveLook } from '../../settings/setups/liveLook.ts';
import { markLoaded, readLiveState } from '../../settings/setups/liveState.ts';
import { createLookEditor } from './createLookEditor.ts';
import type { LookEditor } from './lookEditor.ts';
import { publishLook } from './publishLook.ts';
import { stagePatch } from './staged.ts';

const league = { id: 'cup', name: 'Cup', dataScope: 'cup' };
/**
 * The last test passes this same name to markLoaded, since goOnAir notes the set-up as saved only
 * where both names agree.
 */
const entry = { league, profileName: 'Cup' } as LeagueEntry;
const logo = `data:image/png;base64,${btoa('logo')}`;

let setup: SeriesProfile;
let loaded: LoadedSetup | null;
let isFull: boolean;
/** What viewers got. */
let sent: object[];
let editor: LookEditor;
let stopTheme: () => void;

beforeEach(async () => {
  localStorage.clear();
  const brand = { focusTeam: null, leagueName: 'Cup', leagueLogo: logo };
  const theme = { ...defaultThemeState, brand };
  setup = { ...{ name: 'Cup', savedAt: '', localStorage: {}, league }, theme, sceneConfig: newProfileScene };
  [loaded, isFull, sent] = [null, false, []];
  stopTheme = followTheme(() => {});
  // One answer serves every request: each reader finds its own list in it, and `ok` lets saving
  // succeed.
  vi.stubGlobal('fetch', async () =>
    Response.json({ ok: true, overlays: [], drafts: [], themes: [], theme: null }),
  );
  const client = getOverlayHubClient();
  const session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  client.injectPayload('session', { ...session, theme: defaultThemeState });
  // push returns the new length, so this is true each time.
  const send = (change: object) => sent.push(change) > 0;
  vi.spyOn(client, 'setTheme').mockImplementation(send);
  vi.spyOn(client, 'setSceneConfig').mockImplementation(send);
  // These read the variables when they are called, so a test can still set isFull after the editor
  // is made.
  const calls = {
    getSeriesProfile: async () => setup,
    getLoadedSetup: async () => loaded,
    setLoadedSetup: async (next: LoadedSetup | null) => {
      loaded = next;
    },
    saveSeriesProfile: async (next: SeriesProfile) => {
      if (isFull) throw new Error('ENOSPC');
      setup = next;
    },
  };
  replaceBridges({ ...buildBridges([], null), qor: calls });
  // Comes after the stubs, so that whatever the editor loads meets them.
  editor = createLookEditor();
  await vi.waitFor(() => expect(editor.get().lists.ready).toBe(true));
  // One change of each kind: a colour, a variant that ends up in the scene configuration as
  // grid.style, and a logo that is emptied.
  editor.edit({
    colors: { accent: '#123456' },
    sceneVariants: { 'grid.style': 'lanes' },
    brand: { focusTeam: null, leagueLogo: null },
  });
  const config = getSceneStore().read();
  editor.stage(stagePatch(config, {}, 'sting', { flagStings: { enabled: true } }));
});
afterEach(() => {
  replaceBridges(null);
  stopTheme();
  vi.restoreAllMocks();
});

test('a league that is not live gets the look alone, and viewers see nothing of it', async () => {
  // Staged settings belong to the show on air, so publishing to a league must neither send nor use
  // them up: flagStings stays disabled in the set-up below.
  const waiting = editor.get().history.now.staged;
  const published = await publishLook(editor, { kind: 'league', entry }, setup);
  expect(published).toEqual({ error: null, graphics: [], setupError: null });
  expect(sent).toEqual([]);
  expect(editor.get().history.now.staged).toEqual(waiting);
  expect(setup).toMatchObject({
    // It keeps the name, which the look doesn't speak of, and loses the logo, which the look has taken away.
    theme: { customThemeId: editor.draft.id, brand: { leagueName: 'Cup', leagueLogo: '' } },
    sceneConfig: { grid: { style: 'lanes' }, flagStings: { enabled: false } },
  });
});

test('the live league keeps all that went on air; where it cannot, viewers have it all the same', async () => {
  isFull = true;
  const half = await publishLook(editor, { kind: 'airAndLeague', entry }, null);
  expect(half).toEqual({ error: null, graphics: [], setupError: 'ENOSPC' });
  // The theme goes first, then the staged settings; a third sending would fail this too.
  expect(sent).toMatchObject([{ colors: { accent: '#123456' } }, { flagStings: { enabled: true } }]);
  expect(setup.theme.colors).toEqual({});
});

test('settings that go on air with the look stay in the set-up of its league, which has all of the show as before', async () => {
  const client = getOverlayHubClient();
  const now = liveLook();
  if (!now) throw new Error('the show has a look');
  // noteAsSaved only runs if the set-up counted as saved before the look went on air.
  await markLoaded('Cup', now);
  // Puts a change into the session as if the hub had sent it back; waitForLook could not find the
  // new look there otherwise.
  const show = (change: object) => {
    const session = client.lastPayload('session') ?? demoTopicPayload.session;
    client.injectPayload('session', { ...session, ...change });
    return true;
  };
  vi.spyOn(client, 'setTheme').mockImplementation((change) => {
    const theme = applyThemePatch(currentThemeState(), change);
    // The variants of a theme reach the scene configuration on air as well, here grid.style as
    // "lanes"; noteAsSaved waits for that.
    const sceneConfig = mergeSceneConfig(getSceneStore().read(), sceneVariantPatch(theme.sceneVariants));
    return show({ theme, sceneConfig });
  });
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) =>
    show({ sceneConfig: mergeSceneConfig(getSceneStore().read(), patch) }),
  );
  await publishLook(editor, { kind: 'airAndLeague', entry }, null);
  expect((await readLiveState()).state).toBe('saved');
  expect(setup).toMatchObject({
    theme: { colors: { accent: '#123456' } },
    sceneConfig: { grid: { style: 'lanes' }, flagStings: { enabled: true } },
  });
});
