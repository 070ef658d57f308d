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
import { loadLeagueSnapshot } from '../../../settings/setups/leagues.ts';
import { useEditedLeague, useLeagues } from '../../../settings/setups/useLeagues.ts';
import { createLookEditor } from '../../look/createLookEditor.ts';
import { InLook } from '../../look/InLook.tsx';
import { LookGround } from '../../look/LookGround.tsx';
import { leagueOfLook } from '../../look/leagueDrafts.ts';
import { LookContext } from '../../look/lookEditor.ts';
import { useLookChanges } from '../../publish/useLookChanges.ts';
import type { CustomTheme } from '../../state/look.ts';
import { useLookOfLeague } from './useLookOfLeague.ts';

/**
 * The accent tells the set-ups apart, so a test can see from which one a look was made.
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
let drafts: readonly CustomTheme[];

beforeEach(() => {
  localStorage.clear();
  drafts = [];
  vi.stubGlobal('fetch', async (address: string, request?: RequestInit) => {
    // Drafts that are sent are kept and come back with every answer. That is how the look of a
    // league can be found again after another was open.
    if (address.endsWith('/draft') && request?.body) drafts = [...drafts, JSON.parse(String(request.body))];
    return Response.json({ ok: true, drafts, themes: [], overlays: [] });
  });
  const session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  getOverlayHubClient().injectPayload('session', { ...session, theme: defaultThemeState });
  // The active data scope 'default' belongs to neither league, as theirs are 'cup' and 'gt'.
  const calls = {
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

test('each league that is chosen gets a look of its own, and finds it again', async () => {
  expect((await loadLeagueSnapshot()).entries).toHaveLength(2);
  // Studio puts the real setter in here while it renders, so it does nothing before show() has
  // run.
  let choose = (_id: string) => {};
  function Studio() {
    useLookOfLeague();
    [, choose] = useEditedLeague(useLeagues());
    return null;
  }
  const editor = createLookEditor();
  show(
    <LookContext value={editor}>
      <Studio />
    </LookContext>,
  );
  const openLeague = () => leagueOfLook(editor.draft);
  await expect.poll(openLeague).toBe('cup');
  expect(editor.draft.colors).toEqual({ accent: '#111111' });
  // This edit is the proof for the last line: a look made anew from the set-up of 'cup' would have
  // its accent but not the calm motion.
  editor.edit({ motionFeel: 'calm' });
  choose('gt');
  await expect.poll(openLeague).toBe('gt');
  expect(editor.draft.colors).toEqual({ accent: '#222222' });
  choose('cup');
  await expect.poll(openLeague).toBe('cup');
  expect(editor.draft.motionFeel).toBe('calm');
});

const brand = { focusTeam: null, leagueName: 'On air', leagueLogo: 'data:image/png;base64,AAAA' };
// The expected strings follow from join(), which writes null as nothing. Null, an empty name, an
// empty logo and one change give ',,,colour:accent'; in the other row the values of `brand` fill
// the same first three places.
test.each([
  ['a look for a league that is not live shows no logo of the one on air', true, ',,,colour:accent'],
  ['changes count on pages that wear the look, too', false, `${Object.values(brand)},colour:accent`],
])('%s', async (_, hasLeagues, shown) => {
  // Without the bridge calls there are no leagues to choose, so the look is expected to belong to
  // none.
  if (!hasLeagues) replaceBridges(null);
  const session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  getOverlayHubClient().injectPayload('session', { ...session, theme: { ...defaultThemeState, brand } });
  const editor = createLookEditor();
  function Page() {
    useLookOfLeague();
    const { leagueName, leagueLogo } = useTheme().theme.brand;
    // The leading null stands where `brand` has its focusTeam, so that both rows line up.
    return [null, leagueName, leagueLogo, ...useLookChanges().map(({ id }) => id)].join();
  }
  const { host } = show(
    <LookContext value={editor}>
      <LookGround>
        <InLook>
          <Page />
        </InLook>
      </LookGround>
    </LookContext>,
  );
  // The look of 'cup' must be open before the edit below, or the edit would land in the look that
  // it replaces.
  await expect.poll(() => leagueOfLook(editor.draft)).toBe(hasLeagues ? 'cup' : null);
  editor.edit({ colors: { accent: '#333333' } });
  await expect.poll(() => host.textContent).toBe(shown);
});
