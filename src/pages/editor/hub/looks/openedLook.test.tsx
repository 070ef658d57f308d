/*
 * Checks that OpenedLook follows the chosen league and keeps the looks apart. A stubbed fetch
 * stores drafts, a replaced bridge delivers two league set-ups, and an injected session plays what
 * is on air. The test then edits one league's look, switches to the other and back, and reads the
 * result from the text of a small page.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { chooseEditedLeague } from '../../../settings/setups/useLeagues.ts';
import { giveLeagueBrand } from '../../look/giveLeagueBrand.ts';
import { openLook } from '../../look/openLook.ts';
import { useLookChanges } from '../../publish/useLookChanges.ts';
import type { CustomTheme } from '../../state/look.ts';
import { OpenedLook } from './OpenedLook.tsx';

/**
 * The id serves as profile name, league id and data scope alike, and the accent colour is what
 * tells one league's look from the other's on the page.
 */
const setupOf = (id: string, accent: string): SeriesProfile => ({
  name: id,
  savedAt: '',
  localStorage: {},
  sceneConfig: newProfileScene,
  league: { id, name: id, dataScope: id },
  theme: { ...defaultThemeState, colors: { accent } },
});
const setups = [setupOf('cup', '#111111'), setupOf('gt', '#222222')];
/**
 * What the stubbed server has stored; it outlives a switch of league, so the first look can be
 * found again.
 */
let drafts: readonly CustomTheme[] = [];

beforeEach(() => {
  localStorage.clear();
  vi.stubGlobal('fetch', async (address: string, request?: RequestInit) => {
    // The word boundary lets "/draft" match but not "/drafts". A stored draft replaces the one
    // with the same id, so repeated saves of a look leave one entry.
    if (/\/draft\b/.test(address) && request?.body) {
      const look = JSON.parse(String(request.body)) as CustomTheme;
      drafts = [...drafts.filter(({ id }) => id !== look.id), look];
    }
    // Each request gets the same full answer, whether it reads or writes.
    return Response.json({ ok: true, drafts, themes: [], overlays: [] });
  });
  const session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  // A league name on air that neither set-up has: if it leaked into a league's look, the second
  // field of the page's text would no longer be empty.
  const brand = { focusTeam: null, leagueName: 'On air', leagueLogo: 'data:image/png;base64,AAAA' };
  getOverlayHubClient().injectPayload('session', { ...session, theme: { ...defaultThemeState, brand } });
  const calls = {
    // The list carries names and dates only; the theme has to be fetched by name through the call
    // below.
    listSeriesProfiles: async () => setups.map(({ name, savedAt }) => ({ name, savedAt })),
    getSeriesProfile: async (name: string) => setups.find((setup) => setup.name === name) ?? null,
    activeDataScope: async () => 'default',
  };
  replaceBridges({ ...buildBridges([], null), qor: calls });
});
afterEach(() => {
  replaceBridges(null);
  vi.restoreAllMocks();
});

test('each league that is chosen has a look of its own, without anything of the one on air, and finds it again', async () => {
  // Joins accent, league name, season and the ids of the changes with commas. join writes
  // undefined as nothing, so "#111111,," means no name, no season and no changes.
  function Page() {
    const { colors, brand } = useTheme().theme;
    return [colors.accent, brand.leagueName, brand.season, ...useLookChanges().map(({ id }) => id)].join();
  }
  const { host } = show(<OpenedLook>{(isOpen) => isOpen && <Page />}</OpenedLook>);
  // Opening a look is asynchronous, so the text is polled until it fits instead of being read
  // once.
  const shows = (text: string) => expect.poll(() => host.textContent).toBe(text);
  await shows('#111111,,');
  openLook().edit({ motionFeel: 'calm' });
  await shows('#111111,,,motionFeel');
  chooseEditedLeague('gt');
  await shows('#222222,,');
  // What is entered in the league's own dialog is in the look that waits for it.
  await giveLeagueBrand('cup', {}, { season: '2027 ' });
  chooseEditedLeague('cup');
  // The edit made before the switch is back, and the season entered while the other league was
  // open has joined it, without its trailing space.
  await shows('#111111,,2027,brand:season,motionFeel');
});
