/*
 * Runs the functions and components for set-ups and leagues against a service that is held in
 * memory. Bridge calls read and write `service`, while the mocked client applies changes of theme
 * and scene to it at once and reports them back as a session 5 ms later. A test therefore makes a
 * change, waits with `settled`, and compares `service` or the page with what it expects.
 * `beforeEach` builds all this anew, `broken` makes chosen calls reject, and `tellAlso` adds
 * fields to the reports. Tests that use browser storage clear it themselves.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { leagueSlug } from '#common/domain/dataScope.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { withoutLive } from '#common/domain/scene/liveOnly.ts';
import { mergeSceneConfig, normaliseSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneInLook } from '#common/domain/scene/sceneInLook.ts';
import { studioTheme, studioTower } from '#common/domain/scene/studioPlaces.ts';
import type { ClassLook, LoadedSetup, SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, getBridge, replaceBridges } from '../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { LeaguePanel } from '../../editor/hub/pages/leagues/LeaguePanel.tsx';
import { LeagueSwitcher } from '../../editor/hub/pages/leagues/LeagueSwitcher.tsx';
import {
  addLeague,
  editLeague,
  type LeagueEntry,
  leagueOfSetup,
  loadLeagueSnapshot,
  nameFirstLeague,
  publishToLeague,
} from './leagues.ts';
import { readLiveState } from './liveState.ts';
import { startShow } from './newShow.ts';
import { SeriesProfilesSettings } from './SeriesProfilesSettings.tsx';
import { SetupWatcher } from './SetupWatcher.tsx';
import { duplicateSetup, loadSetup, removeSetup, renameSetup, saveSetupAs } from './setups.ts';
import { TonightSwitch } from './TonightSwitch.tsx';

/** What the service keeps, and what is live. */
interface Service {
  /**
   * By name, so saving under a name that exists replaces that set-up.
   */
  profiles: Record<string, SeriesProfile>;
  /**
   * Null while no set-up is loaded; an empty `baseline` in it means that a loading hasn't ended.
   */
  loaded: LoadedSetup | null;
  scope: string;
  roster: string;
  leagueId: number;
  championship: string;
  classes: ClassLook;
  /**
   * Series id to the name of a set-up. A binding that is taken away stays as an empty string.
   */
  series: Record<string, string>;
  theme: typeof defaultThemeState;
  scene: SceneConfig;
}
let service: Service;
/** Calls that fail from now on. */
let broken: Set<keyof QorBridge>;
/**
 * Spread last into what `tell` sends. A test that injects a session itself sets this too, or the
 * delayed reports would go out without its series.
 */
let tellAlso: Partial<SessionPayload>;

beforeEach(() => {
  // Only the outer object is new for each test. Theme and scene are the shared defaults
  // themselves, so a test has to replace them and not write into them.
  service = {
    ...{
      profiles: {},
      loaded: null,
      scope: 'default',
      roster: '',
      leagueId: 0,
      championship: '',
      classes: { names: {}, colors: {} },
      series: {},
    },
    theme: defaultThemeState,
    scene: newProfileScene,
  };
  broken = new Set();
  const client = getOverlayHubClient();
  tellAlso = {};
  // Reads `service` when it runs and not when it was scheduled: after two quick changes, both
  // reports carry the latest state.
  const tell = () => {
    const { theme, scene: sceneConfig } = service;
    client.injectPayload('session', { theme, sceneConfig, ...tellAlso } as SessionPayload);
  };
  // Gives the page a session with a theme and a scene before the test begins.
  tell();
  vi.spyOn(client, 'isOpen').mockReturnValue(true);
  vi.spyOn(client, 'setTheme').mockImplementation((theme) => {
    // The id from before the change is needed below, where `sceneInLook` gets the old id together
    // with the new theme.
    const { themeId } = service.theme;
    // Merges the top level only: a `brand` that is sent replaces the whole brand, while `{
    // themeId: 'zeb' }` leaves the colours alone.
    service.theme = { ...service.theme, ...theme };
    service.scene = sceneInLook(service.scene, themeId, service.theme);
    setTimeout(tell, 5);
    return true;
  });
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) => {
    service.scene = mergeSceneConfig(service.scene, patch);
    // The answer takes its time.
    setTimeout(tell, 5);
    return true;
  });
  const bridge: Partial<QorBridge> = {
    listSeriesProfiles: async () => Object.values(service.profiles),
    getSeriesProfile: async (name) => service.profiles[name] ?? null,
    async saveSeriesProfile(profile) {
      // Stored scenes are normalised, so a set-up that is read back need not equal, field by
      // field, what was handed in.
      const sceneConfig = normaliseSceneConfig(profile.sceneConfig);
      // Makes new objects in place of changing the old ones: a profile that a test has picked up
      // before, such as `old` or `saved`, still shows the earlier state.
      service.profiles = { ...service.profiles, [profile.name]: { ...profile, sceneConfig } };
    },
    async deleteSeriesProfile(name) {
      const { [name]: _gone, ...others } = service.profiles;
      service.profiles = others;
    },
    getSeriesBindings: async () => service.series,
    async setSeriesBinding(id, name) {
      service.series = { ...service.series, [id]: name ?? '' };
    },
    getLeagueBindings: async () => ({}),
    getLoadedSetup: async () => service.loaded,
    async setLoadedSetup(setup) {
      service.loaded = setup;
    },
    activeDataScope: async () => service.scope,
    dataScopeList: async () => ['default'],
    // Only "gt3" has a known place, the scope "default"; other championships are found nowhere.
    dataScopeOfChampionship: async (id) => (id === 'gt3' ? 'default' : null),
    // A copied scope has its championship under another id, which is why the tests below expect
    // "gt3-copy" in a league made of a set-up.
    dataScopeCopy: async (_, scope) => ({ ok: true, scope, championshipIds: { gt3: 'gt3-copy' } }),
    // For "gt3" the answer is "default", else the scope that is live.
    dataScopeWithoutLeague: async (id) => (id === 'gt3' ? 'default' : service.scope),
    async setActiveDataScope(scope) {
      service.scope = scope;
      return { ok: true, scope };
    },
    // An empty roster is answered as null, so the callers meet the case of no list at all.
    getRosterCsv: async () => service.roster || null,
    async setRosterCsv(text) {
      service.roster = text;
      return 1;
    },
    getLeagueId: async () => service.leagueId,
    async setLeagueId(id) {
      service.leagueId = id;
    },
    getClassLook: async () => service.classes,
    async setClassLook(classes) {
      service.classes = classes;
    },
    getActiveChampionshipId: async () => service.championship,
    listChampionships: async () => ['gt3', 'gt3-copy'].map((id) => ({ id, name: 'GT3' })),
    async selectChampionship(id) {
      service.championship = id;
    },
    async createChampionship(name) {
      // The name serves as the id, so a championship that was created can be told from "gt3" and
      // from its copy.
      service.championship = name;
      return name;
    },
  };
  // Wraps each call so that `broken` is looked up when it is made: a test can let calls fail
  // halfway and work again later. They fail by rejecting, not by throwing.
  const calls = Object.entries(bridge).map(([name, call]) => [
    name,
    (...args: never[]) =>
      broken.has(name as keyof QorBridge)
        ? Promise.reject(new Error('the disk is away'))
        : (call as (...given: never[]) => unknown)(...args),
  ]);
  replaceBridges({ ...buildBridges([], null), qor: Object.fromEntries(calls) });
});
afterEach(() => {
  vi.restoreAllMocks();
  replaceBridges(null);
});

/**
 * Takes effect in `service` at once, but the page hears of it only with the report: `settled` has
 * to follow before the live state is read.
 */
const change = (patch: Record<string, unknown>) => getOverlayHubClient().setSceneConfig(patch);
/**
 * 10 ms, longer than the 5 ms that a report takes.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 10));
/**
 * What a league has on air: the records of set-ups, series and what is loaded are left out, and so
 * is what `withoutLive` takes from the scene. The clone keeps later changes out of the comparison.
 */
const live = () => {
  const { scene, loaded: _loaded, profiles: _profiles, series: _series, ...league } = service;
  return structuredClone({ ...league, scene: withoutLive(scene) });
};

/** One league with a roster and cameras, another without. */
async function twoLeagues() {
  service.roster = 'custId,displayName\n7,Ann\n';
  service.leagueId = 42;
  service.championship = 'gt3';
  change({ driverCams: { 7: { streamId: 'rig' } }, ticker: { columns: ['best'] }, language: 'de' });
  // The cameras and the language must have been reported before the league is made of what is
  // live.
  await settled();
  expect(await nameFirstLeague(await loadLeagueSnapshot(), 'Night Série')).toEqual({ ok: true });
  // The added league isn't switched to: "Night Série" is still live when this returns.
  expect(await addLeague(await loadLeagueSnapshot(), { name: 'Café Cup' })).toEqual({
    ok: true,
    entryId: 'cafe-cup',
  });
}

test('a renamed league has its new name in all its set-ups, and so has the one that was called like it', async () => {
  await twoLeagues();
  const { 'Café Cup': cafe } = service.profiles;
  // A second set-up of the same league, under a name that isn't the league's.
  if (cafe) service.profiles = { ...service.profiles, Sprint: { ...cafe, name: 'Sprint' } };
  service.series = { 12: 'Café Cup' };
  const { entries, liveId } = await loadLeagueSnapshot();
  const [entry] = entries;
  expect(entry && (await editLeague(entry, liveId, 'Copa Café', {}))).toEqual({ ok: true });
  // The order shows the steps: the set-up that was named like its league has moved to the end
  // under its new name, while "Sprint" keeps its name and place and changes only in its league.
  expect(Object.values(service.profiles).map(({ name, league }) => [name, league?.name])).toEqual([
    ['Night Série', 'Night Série'],
    ['Sprint', 'Copa Café'],
    ['Copa Café', 'Copa Café'],
  ]);
  expect(service.series).toEqual({ 12: 'Copa Café' });
});

test('leagues come back as they were left, with what was changed since they were saved', async () => {
  await twoLeagues();
  // Entered after the league was saved, so only what is live has Bob. He is lost unless loading
  // the other league puts the live data back first.
  service.roster += '8,Bob\n';
  service.classes = { names: { 4: 'Gold' }, colors: { 4: '#ffcc00' } };
  const night = live();
  expect(await loadSetup('Café Cup')).toBe(true);
  // The new league has no drivers, id or classes of its own: those of the one before must be
  // emptied and not left standing.
  expect(live()).toMatchObject({
    roster: '',
    leagueId: 0,
    scope: 'cafe-cup',
    classes: { names: {}, colors: {} },
  });
  // Cameras belong to the league before, the language to the operator: one goes and the other
  // stays.
  expect([service.scene.driverCams, service.scene.language]).toEqual([undefined, 'de']);
  expect(await readLiveState()).toMatchObject({ state: 'saved', loaded: { name: 'Café Cup' } });
  service.roster = 'custId\n9\n';
  expect(await loadSetup('Night Série')).toBe(true);
  // Everything is compared, Bob and the gold class included, though no test step saved them.
  expect(live()).toEqual(night);
  await loadSetup('Café Cup');
  // The same holds the other way round: the driver entered while "Café Cup" was live is in its
  // set-up.
  expect(service.roster).toBe('custId\n9\n');
});

test('a set-up from before there were leagues brings its championship, whichever league was live', async () => {
  service.championship = 'gt3';
  await saveSetupAs('Old');
  await twoLeagues();
  await loadSetup('Café Cup');
  // By now another league's scope is live, with a championship that "Old" knows nothing of.
  // Loading "Old" has to go back to where "gt3" is.
  service.championship = 'cup';
  await loadSetup('Old');
  expect([service.scope, service.championship]).toEqual(['default', 'gt3']);
});

test('a saved set-up becomes a league with its look, its drivers and its championship', async () => {
  service.championship = 'gt3';
  service.roster = 'custId\n7\n';
  await saveSetupAs('Old');
  await twoLeagues();
  // Loose are the set-ups without a league; those of the two leagues are not listed.
  expect((await loadLeagueSnapshot()).looseSetups).toEqual(['Old']);
  const old = service.profiles.Old;
  const added = await leagueOfSetup(await loadLeagueSnapshot(), 'Old');
  expect(added).toEqual({ ok: true, entryId: 'old' });
  const league = { id: 'old', name: 'Old', dataScope: 'old' };
  // Beside the league only the id of the championship differs: it points to the copy in the new
  // scope, no longer to the original.
  expect(service.profiles.Old).toEqual({ ...old, activeChampionshipId: 'gt3-copy', league });
  // The second attempt finds no loose set-up of that name, as "Old" has its league by now.
  expect(await leagueOfSetup(await loadLeagueSnapshot(), 'Old')).toEqual({ ok: false, error: 'gone' });
});

test('a league that is made of the live set-up is live: it gets what is entered from now on', async () => {
  service.championship = 'gt3';
  await twoLeagues();
  // Saving marks "Old" as what is live, and that makes this case differ from the one above.
  await saveSetupAs('Old');
  await leagueOfSetup(await loadLeagueSnapshot(), 'Old');
  expect(service).toMatchObject({ scope: 'old', championship: 'gt3-copy' });
  const snapshot = await loadLeagueSnapshot();
  expect(snapshot.liveId).toBe('old');
  // The championship has changed underneath, so the baseline must have been taken anew, or the
  // show would count as changed with nothing entered.
  expect((await readLiveState()).state).toBe('saved');
  service.roster = 'custId\n8\n';
  await loadSetup('Café Cup');
  await loadSetup('Old');
  // Driver 8 was typed in after the league was made, and comes back only if leaving for "Café Cup"
  // put him into "Old".
  expect(service.roster).toBe('custId\n8\n');
});

// The last entry of a row names the ids that copy and original may have in common, in the order of
// `ownOf`. An id that is shared without being listed fails.
test.each<[string, (original: LeagueEntry) => Promise<unknown>, string[]]>([
  ['a league with its data', (copyOf) => copiedLeague({ copyOf, withData: true }), []],
  ['only the look of a league', (copyOf) => copiedLeague({ copyOf }), []],
  [
    'a set-up that becomes a league of its own',
    async () => {
      await saveSetupAs('Copy');
      await leagueOfSetup(await loadLeagueSnapshot(), 'Copy');
      // "Copy" is live here, so the theme on air must take the new id as well.
      expect(service.theme.customThemeId).toBe(service.profiles.Copy?.theme.customThemeId);
    },
    [],
  ],
  [
    'a further set-up of the same league',
    ({ profileName }) => duplicateSetup(profileName, 'Copy'),
    ['championship', 'league', 'tables'],
  ],
  [
    'what is live, under a new name',
    async () => {
      await saveSetupAs('Copy');
      // Saved again, it stays where it is.
      await saveSetupAs('Copy');
      // A second saving under the same name must not give the look yet another id: live and stored
      // still agree.
      expect(service.theme.customThemeId).toBe(service.profiles.Copy?.theme.customThemeId);
      expect(await readLiveState()).toMatchObject({ state: 'saved', loaded: { name: 'Copy' } });
    },
    ['championship'],
  ],
  [
    'the next show in the same look',
    async () => {
      // The new show keeps the look, but gets a championship of its own, here with the id "Copy".
      await startShow('Copy', {});
      await saveSetupAs('Copy');
    },
    [],
  ],
])('what a copy shares with its original: %s', async (_, copy, shared) => {
  service.championship = 'gt3';
  service.theme = { ...defaultThemeState, customThemeId: 'night', colors: { accent: '#d01234' } };
  // Changes nothing by itself: it only has the theme that was written straight into `service`
  // reported to the page.
  getOverlayHubClient().setTheme({});
  await settled();
  await nameFirstLeague(await loadLeagueSnapshot(), 'Night');
  const [original] = (await loadLeagueSnapshot()).entries;
  if (!original) throw new Error('there is no league');
  await copy(original);
  const [one, other] = [original.profileName, 'Copy'].map((name) => service.profiles[name]);
  // Two set-ups with the same id here would work on the same thing, so a change for one would
  // reach the other.
  const ownOf = (setup: SeriesProfile | undefined): Record<string, string | undefined> => ({
    championship: setup?.activeChampionshipId,
    league: setup?.league?.id,
    look: setup?.theme.customThemeId,
    tables: setup?.league?.dataScope,
  });
  const copied = ownOf(other);
  expect(Object.entries(ownOf(one)).flatMap(([what, id]) => (copied[what] === id ? what : []))).toEqual(
    shared,
  );
  // The look is copied in full, even where its id is new.
  expect(other?.theme.colors).toEqual({ accent: '#d01234' });
  // The new id goes to the copy; the original must not lose its own.
  expect(one?.theme.customThemeId).toBe('night');
});

/**
 * The fixed name is the one under which the table's test looks for the result.
 */
async function copiedLeague(how: { copyOf: LeagueEntry; withData?: boolean }) {
  await addLeague(await loadLeagueSnapshot(), { name: 'Copy', ...how });
}

test('the live set-up stays what it is when the show can not go on as a league', async () => {
  service.championship = 'gt3';
  await saveSetupAs('Old');
  const before = structuredClone(service);
  // The service answers with a refusal here and does not reject, which is another path than the
  // one that `broken` takes.
  getBridge().setActiveDataScope = async () => ({ ok: false, error: 'disk_write_failed' });
  expect(await leagueOfSetup(await loadLeagueSnapshot(), 'Old')).toEqual({
    ok: false,
    error: 'not_switched',
  });
  // Nothing of the attempt may remain: neither a league in the stored set-up nor another mark of
  // what is loaded.
  expect(service).toEqual(before);
});

test('two leagues that differ in their names only are as they were saved once they are live', async () => {
  for (const name of ['Red', 'Blue']) {
    // The two set-ups have the same theme id and colours; only this name tells them apart.
    const brand = { ...defaultThemeState.brand, leagueName: name };
    await settled();
    expect(getOverlayHubClient().setTheme({ brand })).toBe(true);
    await settled();
    await saveSetupAs(name);
  }
  for (const name of ['Red', 'Blue']) {
    await loadSetup(name);
    // Reports that arrive after the loading must still fit the baseline, so the state is read once
    // they are through.
    await settled();
    expect(await readLiveState()).toMatchObject({ state: 'saved', loaded: { name } });
  }
});

test('a set-up keeps the size of its tower when it comes after a look that has the same', async () => {
  getOverlayHubClient().setTheme({ themeId: 'zeb' });
  // The size that the studio look has for its tower, set by hand in another look.
  change({ layout: { leaderboard: studioTower } });
  await settled();
  await saveSetupAs('Large');
  getOverlayHubClient().setTheme({ themeId: studioTheme });
  await settled();
  await loadSetup('Large');
  expect(service.theme.themeId).toBe('zeb');
  // Changing the theme runs the scene through `sceneInLook`, which could take the size for the
  // studio look's own. The loading has to end with the layout as it was saved.
  expect(service.scene.layout.leaderboard).toMatchObject(studioTower);
});

test('a league that is not live gets a look of its own, and viewers see nothing of it', async () => {
  await twoLeagues();
  const before = live();
  const { entries, liveId } = await loadLeagueSnapshot();
  const cup = entries.find(({ league }) => league.id !== liveId);
  if (!cup) throw new Error('there is no other league');
  // This brand has no league name, so the one in the set-up has to stay: "Café Cup" is expected
  // below.
  const look = { ...defaultThemeState, colors: { accent: '#123456' }, brand: { focusTeam: null } };
  expect(await publishToLeague(cup, look)).toEqual({ ok: true });
  expect(service.profiles[cup.profileName]).toMatchObject({
    ...{ league: cup.league, theme: { colors: { accent: '#123456' }, brand: { leagueName: 'Café Cup' } } },
  });
  expect(live()).toEqual(before);
  // Deleted behind the back of `cup`, which was read before: publishing must look again and not
  // bring the set-up back.
  delete service.profiles[cup.profileName];
  expect(await publishToLeague(cup, look)).toEqual({ ok: false, error: 'gone' });
});

test.each(['getRosterCsv', 'getLeagueId', 'getActiveChampionshipId', 'saveSeriesProfile'] as const)(
  'nothing is touched while %s fails',
  async (call) => {
    await twoLeagues();
    // Makes the live roster differ from the stored one, so a loading has something to put away
    // first.
    service.roster += '8,Bob\n';
    const before = structuredClone(service);
    broken.add(call);
    await expect(loadSetup('Café Cup')).rejects.toThrow('the disk is away');
    await expect(saveSetupAs('Night Série')).rejects.toThrow('the disk is away');
    // Three of the calls read and one stores. For nothing to change, all must be read and put away
    // before the first write to what is live.
    expect(service).toEqual(before);
  },
);

test('what is live after a loading that was cut off gets into no league', async () => {
  await twoLeagues();
  const night = live();
  // Fails in the middle: the scope has been switched by then, the roster has not been written.
  broken.add('setRosterCsv');
  await expect(loadSetup('Café Cup')).rejects.toThrow();
  broken.clear();
  // The drivers of one league with the championships of the other.
  expect(service).toMatchObject({ scope: 'cafe-cup', roster: night.roster });
  // The baseline is still the empty one from `markLoading`.
  expect((await readLiveState()).state).toBe('partial');
  expect(await loadSetup('Night Série')).toBe(true);
  // `stashLiveLeagueData` finds no owner while the baseline is empty, so the mixture went into
  // neither set-up and both come back whole.
  expect(live()).toEqual(night);
  await loadSetup('Café Cup');
  expect(service.roster).toBe('');
});

test('changes count as unsaved, graphics that come and go do not', async () => {
  // No set-up is loaded, but a show that is as a new installation starts has nothing to lose and
  // counts as saved.
  expect((await readLiveState()).state).toBe('saved');
  change({ ticker: { columns: ['best'] } });
  await settled();
  expect((await readLiveState()).state).toBe('loose');
  // The blanks around the name are dropped: it is "Show" below.
  await saveSetupAs(' Show ');
  // What is switched on air isn't part of the fingerprint; the roster, changed further down, is.
  change({ features: { ticker: true } });
  await settled();
  expect(await readLiveState()).toMatchObject({ state: 'saved', loaded: { name: 'Show' } });
  service.roster = 'custId\n9\n';
  expect((await readLiveState()).state).toBe('changed');
});

test('a set-up leaves the operator his keys, and the calendar of a league is no change of his', async () => {
  const round = { round: 1, date: '2026-05-01', completed: false };
  change({
    leagueSchedule: { fromSheet: true, rounds: [round] },
    hotkeyBindings: { jump: { code: 'KeyJ' } },
  });
  await settled();
  await saveSetupAs('Show');
  change({
    leagueSchedule: { rounds: [{ ...round, completed: true }] },
    hotkeyBindings: { jump: { code: 'KeyK' } },
    navHidden: ['clips'],
  });
  await settled();
  // Neither the round that was completed nor the keys and hidden pages count as changes.
  expect((await readLiveState()).state).toBe('saved');
  await loadSetup('Show');
  // The set-up was saved with KeyJ, but the operator's later KeyK stays.
  expect(service.scene).toMatchObject({ hotkeyBindings: { jump: { code: 'KeyK' } }, navHidden: ['clips'] });
});

test('the same set-up loaded again is as it was saved', async () => {
  service.roster = 'custId\n7\n';
  await saveSetupAs('Show');
  service.roster = 'custId\n9\n';
  await loadSetup('Show');
  // Driver 9 is given up. If the live roster were put away first, as when changing to another
  // league, it would overwrite the 7 that is to be loaded.
  expect(service.roster).toBe('custId\n7\n');
});

test('what is saved under a new name leaves the set-up alone that it was made from', async () => {
  service.roster = 'custId\n7\n';
  await saveSetupAs('Show');
  service.roster = 'custId\n9\n';
  // Driver 9 belongs to the new set-up alone; nothing may be put into "Show" on the way.
  await saveSetupAs('Another');
  await loadSetup('Show');
  expect(service.roster).toBe('custId\n7\n');
});

test('changes that are saved before the same set-up is loaded again take another name', async () => {
  service.roster = 'custId\n7\n';
  await saveSetupAs('Show');
  service.roster = 'custId\n9\n';
  change({ ticker: { columns: ['best'] } });
  await settled();
  const { host } = show(<SeriesProfilesSettings />);
  // Searches the whole document, as the dialog may lie outside `host`, and looks anew each time,
  // as a button can be replaced when the page is drawn again. Waiting for `false` also waits for
  // the button to exist.
  const press = async (name: string) => {
    const key = () => [...document.querySelectorAll('button')].find((one) => one.textContent === name);
    await expect.poll(() => key()?.disabled).toBe(false);
    key()?.click();
  };
  await press('Load');
  await press('Save, then load');
  await expect.poll(() => host.textContent).toContain('Before Show');
  await expect.poll(() => service.scene.ticker.columns).not.toEqual(['best']);
  const columnsOf = (name: string) => service.profiles[name]?.sceneConfig.ticker.columns;
  // The change is in the new set-up, while "Show" has what is on air again: saving went before
  // loading and to another name.
  expect([columnsOf('Before Show'), columnsOf('Show')]).toEqual([['best'], service.scene.ticker.columns]);
  expect(service.profiles['Before Show']?.roster?.csv).toBe('custId\n9\n');
  await expect.poll(() => service.roster).toBe('custId\n7\n');
});

test('another look is saved over a set-up only after a question', async () => {
  await saveSetupAs('Show');
  const themeOf = () => service.profiles.Show?.theme.themeId;
  const before = themeOf();
  // Only the look differs now, which is what `losesLook` compares by the theme id.
  getOverlayHubClient().setTheme({ themeId: 'norvane' });
  await settled();
  show(<SeriesProfilesSettings />);
  const press = async (name: string) => {
    const key = () =>
      [...document.querySelectorAll('.sp-row button, [role=dialog] button')].find(
        (one) => one.textContent === name,
      );
    await expect.poll(key).toBeTruthy();
    (key() as HTMLButtonElement).click();
  };
  await press('Save');
  await expect.poll(() => document.querySelector('[role=dialog]')?.textContent).toContain('another look');
  // While the question is open, nothing has been stored.
  expect(themeOf()).toBe(before);
  await press('Replace');
  await expect.poll(themeOf).toBe('norvane');
  change({ ticker: { columns: ['best'] } });
  // Reading the stored set-up for the comparison fails now, and so does storing. The click must
  // end in a message either way.
  broken = new Set(['getSeriesProfile', 'saveSeriesProfile']);
  await press('Save');
  await expect.poll(() => document.body.textContent).toContain('the disk is away');
});

test('who loads a set-up reads first which graphics that switches on air', async () => {
  // "custom:gone" stands for a graphic that no longer exists, though a set-up still switches it
  // on.
  change({ features: { leaderboard: true, relative: false, 'custom:gone': true } });
  await settled();
  await saveSetupAs('Show');
  change({ features: { leaderboard: false, relative: true, 'custom:gone': false } });
  await settled();
  show(<SeriesProfilesSettings />);
  const keys = () => [...document.querySelectorAll<HTMLElement>('.sp-row button, [role=dialog] button')];
  const press = (name: string) =>
    vi.waitFor(() => {
      // The row and the dialog both have a "Load". The last one in the document is the dialog's
      // while it is open, and the row's otherwise.
      const key = keys().findLast((one) => one.textContent === name && !one.hasAttribute('disabled'));
      expect(key).toBeTruthy();
      key?.click();
    });
  await press('Load');
  const question = () => document.querySelector('[role=dialog]')?.textContent ?? '';
  // Only the graphics that would change are named, with their titles: one list goes on air, one
  // off.
  await expect.poll(question).toMatch(/on air: Leaderboard\..*off air: Relative\./);
  await press('Cancel');
  await settled();
  expect(service.scene.features).toMatchObject({ leaderboard: false, relative: true });
  await press('Load');
  await expect.poll(question).not.toBe('');
  await press('Load');
  await expect.poll(() => service.scene.features).toMatchObject({ leaderboard: true, relative: false });
  // A graphic that is deleted comes on air for nobody: there is nothing to ask, once it is known which ones there are.
  change({ features: { 'custom:gone': false } });
  await settled();
  await press('Load');
  // Which graphics exist has not been reported yet, so the page can't rule the unknown one out and
  // asks.
  await expect.poll(question).not.toBe('');
  await press('Cancel');
  // An empty list settles it: the graphic is gone, and the next "Load" goes through with a single
  // press.
  getOverlayHubClient().injectPayload('graphics', { graphics: [] });
  change({ features: { 'custom:gone': false } });
  await settled();
  await press('Load');
  await expect.poll(() => service.scene.features).toMatchObject({ 'custom:gone': true });
});

test('a sequence that was on ends with the graphics of the set-up, and not where they stay as they are', async () => {
  await saveSetupAs('Cup');
  const commands = ['overlay.hold.battle'];
  const frame = { features: { leaderboard: true }, layout: {}, moves: [], commands, resting: [] };
  // Reported with the next change: from then on the page knows that the sequence is running.
  tellAlso = { activeSequences: [{ id: 'goodnight', frame }] };
  const end = vi.spyOn(getOverlayHubClient(), 'setSequenceState').mockReturnValue(true);
  change({ features: { battle: true }, overlayCues: { battle: { mode: 'hold', nonce: 1 } } });
  await settled();
  await loadSetup('Cup');
  // Loaded without further options, a set-up leaves on air what is on air, so the sequence runs on
  // and its cue stays.
  expect(end).not.toHaveBeenCalled();
  expect(service.scene.overlayCues).toHaveProperty('battle');
  // Now the graphics come from the set-up too. The sequence has to end, or it would go on holding
  // graphics over them.
  await loadSetup('Cup', { includeArming: true });
  // A state of null ends the sequence.
  expect(end.mock.calls).toEqual([['goodnight', null]]);
  expect(service.scene.overlayCues).toEqual({});
});

test('a series brings its set-up up by itself, but not over changes and not twice', async () => {
  localStorage.setItem('qor.series.autoApply', '1');
  await saveSetupAs('Sprint');
  change({ ticker: { columns: ['best'] } });
  await settled();
  await saveSetupAs('Night');
  const start = (seriesId: number) => {
    // Set before the session is injected, so that the reports that follow a loading name the same
    // series.
    tellAlso = { seriesId };
    const { theme, scene: sceneConfig } = service;
    const session = { theme, sceneConfig, seriesId } as SessionPayload;
    // Flushed, so that the watcher has seen this series before the next one starts.
    flushSync(() => getOverlayHubClient().injectPayload('session', session));
  };
  show(<SetupWatcher />);
  // It gets its set-up between two sessions.
  start(12);
  await settled();
  // Series 0 stands between two sessions: after it, 12 counts as starting again, this time with a
  // set-up.
  start(0);
  service.series = { 12: 'Sprint', 13: 'Night' };
  start(12);
  // A baseline that isn't empty shows that the loading has ended; the name alone is there from
  // `markLoading` on.
  await expect
    .poll(() => service.loaded)
    .toMatchObject({ name: 'Sprint', baseline: expect.stringMatching(/./) });
  expect(service.scene.ticker.columns).not.toEqual(['best']);

  // An unsaved change in "Sprint": the next series may not bring its set-up without asking.
  change({ ticker: { columns: ['last'] } });
  await settled();
  start(13);
  const dialog = () => document.querySelector('[role=dialog]');
  await expect.poll(() => dialog()?.textContent).toContain('Sprint has changes');
  expect(service.scene.ticker.columns).toEqual(['last']);
  // The series is over before anybody has answered.
  start(12);
  await expect.poll(dialog).toBeNull();
  await settled();
  expect(service.loaded?.name).toBe('Sprint');
  // Back in series 12, "Sprint" is loaded already and isn't loaded again, which would have undone
  // the change.
  expect(service.scene.ticker.columns).toEqual(['last']);
  // `afterEach` doesn't touch the storage, and the tests after this one would load by themselves.
  localStorage.removeItem('qor.series.autoApply');
  sessionStorage.clear();
});

test('a window that is loaded anew leaves the set-up that the operator has loaded since', async () => {
  localStorage.setItem('qor.series.autoApply', '1');
  await saveSetupAs('Sprint');
  await saveSetupAs('Night');
  service.series = { 12: 'Sprint', 13: 'Night' };
  const start = (seriesId: number) => {
    tellAlso = { seriesId };
    const { theme, scene: sceneConfig } = service;
    const session = { theme, sceneConfig, seriesId } as SessionPayload;
    flushSync(() => getOverlayHubClient().injectPayload('session', session));
  };
  const { update } = show(<SetupWatcher />);
  start(12);
  const loaded = () => service.loaded;
  await expect.poll(loaded).toMatchObject({ name: 'Sprint', baseline: expect.stringMatching(/./) });
  // Waits until the watcher has noted what it did. The note is what outlasts the new start below.
  await expect.poll(() => sessionStorage.length).toBe(1);
  await loadSetup('Night');
  // Taking the watcher away and showing it again stands for a window that is loaded anew: its
  // state is lost, the session storage is not.
  update(null);
  update(<SetupWatcher />);
  start(12);
  // Time enough to load the other one.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(loaded()?.name).toBe('Night');
  // The next series still brings its own.
  service.series = { 12: 'Sprint', 13: 'Sprint' };
  start(13);
  // The note holds for one series only: 13 is new and loads, though the operator chose "Night"
  // before.
  await expect.poll(loaded).toMatchObject({ name: 'Sprint', baseline: expect.stringMatching(/./) });
  localStorage.removeItem('qor.series.autoApply');
  sessionStorage.clear();
});

test('two windows that load at once leave one set-up whole', async () => {
  await twoLeagues();
  const night = live();
  // Started without waiting for the first. If their steps mixed, one league's roster could end up
  // in the other's scope; the one called last is live in the end.
  await Promise.all([loadSetup('Café Cup'), loadSetup('Night Série')]);
  expect(live()).toEqual(night);
});

test('a new name takes the series along, and takes no other set-up away', async () => {
  await saveSetupAs('A');
  await saveSetupAs('B');
  service.series = { 12: 'A' };
  // Refused are a name that another set-up has and one of blanks alone. Neither may change
  // anything.
  expect([await renameSetup('A', 'B'), await renameSetup('A', ' ')]).toEqual([false, false]);
  expect(await renameSetup('A', 'C')).toBe(true);
  expect([Object.keys(service.profiles).sort(), service.series]).toEqual([['B', 'C'], { 12: 'C' }]);
});

test('a set-up that was deleted comes back with its league and its series, unless its name is taken', async () => {
  await twoLeagues();
  service.series = { 12: 'Café Cup' };
  const before = structuredClone(service);
  // Answers the function that undoes the deletion, holding what is needed for it.
  const bringBack = await removeSetup('Café Cup');
  expect((await loadLeagueSnapshot()).entries.map(({ league }) => league.name)).toEqual(['Night Série']);
  // Series 12 is without a set-up until the undoing gives it back.
  service.series = {};
  expect(await bringBack()).toBe(true);
  // Compares the whole service, with the league, the binding and the mark of what is loaded.
  expect(service).toEqual(before);
  // Called again, it finds the name in use by the set-up that it has just brought back.
  expect(await bringBack()).toBe(false);
});

test('a set-up that comes back once another show has begun takes nothing of it', async () => {
  service.roster = 'custId\n7\n';
  await saveSetupAs('Show');
  await saveSetupAs('Next');
  await loadSetup('Show');
  service.series = { 12: 'Show', 13: 'Show' };
  const bringBack = await removeSetup('Show');
  // While "Show" is away, series 13 gets another set-up and 12 has none.
  service.series = { 13: 'Next' };
  // Another show has begun: it is in no set-up and has driver 9.
  service.loaded = null;
  service.roster = 'custId\n9\n';
  expect(await bringBack()).toBe(true);
  // Only the binding that is still free comes back; 13 keeps its newer choice.
  expect(service.series).toEqual({ 12: 'Show', 13: 'Next' });
  await loadSetup('Next');
  // If "Show" had come back marked as loaded, going to "Next" would have written driver 9 into it.
  expect(service.profiles.Show?.roster?.csv).toBe('custId\n7\n');
});

test('a league that comes back shares nothing with the one that was made of its show', async () => {
  await twoLeagues();
  await loadSetup('Night Série');
  const bringBack = await removeSetup('Night Série');
  // The deleted league's data was still live, so the new league is made of the same scope that the
  // old one had.
  await nameFirstLeague(await loadLeagueSnapshot(), 'Day Série');
  expect(await bringBack()).toBe(true);
  const leagues = Object.values(service.profiles).flatMap(({ league }) => league ?? []);
  const scopeOf = new Map(leagues.map(({ id, dataScope }) => [id, dataScope]));
  // One scope per league: with two leagues on the same scope, the set would be smaller than the
  // map.
  expect(new Set(scopeOf.values()).size).toBe(scopeOf.size);
});

test('a set-up takes the name of another one, which is live: what viewers see is kept nowhere then', async () => {
  await saveSetupAs('A');
  const saved = service.profiles.A;
  await saveSetupAs('B');
  expect(await renameSetup('A', 'B', { replace: true })).toBe(true);
  // "B" now holds what "A" held, under the new name, and "A" is gone.
  expect(service.profiles).toEqual({ B: { ...saved, name: 'B' } });
  // The show on air was that of the replaced "B". Still marked as "B", its drivers would be put
  // into a set-up that they don't belong to.
  expect(service.loaded).toBeNull();
});

test('a machine that shows another one’s race has no set-ups to load: only their look would get there', async () => {
  await twoLeagues();
  // A connected link in the session's health means that the race comes from another machine.
  const health = { link: { state: 'connected', senderName: 'Sim room' } } as SessionPayload['health'];
  const { theme, scene: sceneConfig } = service;
  getOverlayHubClient().injectPayload('session', { theme, sceneConfig, health } as SessionPayload);
  const { host, update } = show(
    <>
      <TonightSwitch />
      <SeriesProfilesSettings />
    </>,
  );
  await expect.poll(() => host.textContent).toMatch(/^Set on the other machine/);
  // A text stands there alone, with nothing to press or choose.
  expect(host.querySelector('button, select')).toBeNull();
  update(
    <>
      <LeaguePanel />
      <LeagueSwitcher />
    </>,
  );
  // Leagues can still be chosen here, but the panel for the live one is missing.
  await expect.poll(() => host.querySelector('.lg-switch select')).not.toBeNull();
  expect(host.querySelector('.lg-panel')).toBeNull();
  // A league can be added, but none takes the look that is on air.
  expect(host.querySelectorAll('.hub-link')).toHaveLength(1);
});

test('the series of another machine’s race brings up no set-up of this one', async () => {
  localStorage.setItem('qor.series.autoApply', '1');
  await saveSetupAs('Sprint');
  await saveSetupAs('Night');
  service.series = { 12: 'Sprint' };
  const health = { link: { state: 'connected', senderName: 'Sim room' } } as SessionPayload['health'];
  const start = (more: Partial<SessionPayload>) => {
    const { theme, scene: sceneConfig } = service;
    const session = { theme, sceneConfig, seriesId: 12, ...more } as SessionPayload;
    flushSync(() => getOverlayHubClient().injectPayload('session', session));
  };
  // The later reports need the link as well, or the page would take the race for its own after the
  // first of them.
  tellAlso = { seriesId: 12, health };
  start({ health });
  show(<SetupWatcher />);
  // Time enough to load it.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  // "Night" was saved last and stays, though series 12 belongs to "Sprint".
  expect(service.loaded?.name).toBe('Night');
  // The series is the same, only the link is gone: that alone has to bring up "Sprint".
  tellAlso = { seriesId: 12 };
  start({});
  await expect.poll(() => service.loaded?.name).toBe('Sprint');
  localStorage.removeItem('qor.series.autoApply');
  sessionStorage.clear();
});

test('the settings tell what a set-up left behind on its way to another machine', async () => {
  await saveSetupAs('Sprint');
  // These two calls are added for this test alone. The export leaves out 2 files, and the import
  // answers a text that `setupFileFault` knows as a file without a set-up.
  Object.assign(getBridge(), {
    exportSeriesProfileBundle: async (name: string) => ({ ok: true, name, assets: 3, skipped: 2 }),
    importSeriesProfileBundle: async () => ({ ok: false, error: 'not a setup file' }),
  } satisfies Partial<QorBridge>);
  const { host } = show(<SeriesProfilesSettings />);
  const press = async (words: string) => {
    const key = () => [...host.querySelectorAll('button')].find((button) => button.textContent === words);
    await expect.poll(() => key()?.disabled).toBe(false);
    key()?.click();
  };
  await press('Export');
  await expect.poll(() => host.textContent).toContain('Pictures and videos left out: 2.');
  await press('Import a file');
  await expect.poll(() => host.textContent).toContain('There is no set-up in this file.');
});

// A taken id gets a number: with "cafe-cup" in use, "Café Cup" becomes "cafe-cup-2", and the
// longer "gt-al0ceg" goes on as "gt-al0ceg-2". The name "日本 GT" differs from "韓国 GT" only in
// letters that the id can't show, yet their ids differ.
test.each([
  ['Café Cup!', [], 'cafe-cup'],
  ['Café Cup', ['cafe-cup'], 'cafe-cup-2'],
  ['Кубок', [], 'league-1hh6rx8'],
  ['日本 GT', [], 'gt-i8kq7c'],
  ['韓国 GT', ['gt-al0ceg'], 'gt-al0ceg-2'],
  ['Default', ['default'], 'default-14unowu'],
  // A league without Latin letters may have had the short id.
  ['League 2', [], 'league-2-1iv52yu'],
  [
    'An endless name of a league that never ends',
    ['an-endless-name-of-a-lea-1ryeqtx'],
    'an-endless-name-of-a-lea-1ryeqtx-2',
  ],
])('"%s" is known as %s %s', (name, taken, id) => {
  expect(leagueSlug(name, new Set(taken))).toBe(id);
});
