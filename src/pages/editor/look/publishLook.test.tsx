import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { followTheme } from '../../core/theme/pageTheme.ts';
import type { LeagueEntry } from '../../settings/setups/leagues.ts';
import { createLookEditor } from './createLookEditor.ts';
import type { ThemeEditorController } from './lookEditor.ts';
import { publishLook } from './publishLook.ts';
import { stagePatch } from './staged.ts';

const league = { id: 'cup', name: 'Cup', dataScope: 'cup' };
const entry = { league, profileName: 'Cup' } as LeagueEntry;
const logo = `data:image/png;base64,${btoa('logo')}`;

let setup: SeriesProfile;
let isFull: boolean;
/** What viewers got. */
let sent: object[];
let editor: ThemeEditorController;
let stopTheme: () => void;

beforeEach(async () => {
  localStorage.clear();
  const brand = { focusTeam: null, leagueName: 'Cup', leagueLogo: logo };
  const theme = { ...defaultThemeState, brand };
  setup = { ...{ name: 'Cup', savedAt: '', localStorage: {}, league }, theme, sceneConfig: newProfileScene };
  [isFull, sent] = [false, []];
  stopTheme = followTheme(() => {});
  vi.stubGlobal('fetch', async () =>
    Response.json({ ok: true, overlays: [], drafts: [], themes: [], theme: null }),
  );
  const client = getOverlayHubClient();
  const session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  client.injectPayload('session', { ...session, theme: defaultThemeState });
  const send = (change: object) => sent.push(change) > 0;
  vi.spyOn(client, 'setTheme').mockImplementation(send);
  vi.spyOn(client, 'setSceneConfig').mockImplementation(send);
  const calls = {
    getSeriesProfile: async () => setup,
    saveSeriesProfile: async (next: SeriesProfile) => {
      if (isFull) throw new Error('ENOSPC');
      setup = next;
    },
  };
  replaceBridges({ ...buildBridges([], null), qor: calls });
  editor = createLookEditor();
  await vi.waitFor(() => expect(editor.get().lists.ready).toBe(true));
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
  expect(sent).toMatchObject([{ colors: { accent: '#123456' } }, { flagStings: { enabled: true } }]);
  expect(setup.theme.colors).toEqual({});
});

test('settings that go on air with the look stay in the set-up of its league', async () => {
  await publishLook(editor, { kind: 'airAndLeague', entry }, null);
  expect(setup).toMatchObject({
    theme: { colors: { accent: '#123456' } },
    sceneConfig: { grid: { style: 'lanes' }, flagStings: { enabled: true } },
  });
});
