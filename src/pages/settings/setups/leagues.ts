// The leagues that are kept apart on this machine. Each has a set-up, and a scope for its championships and tables.
import { defaultDataScope, leagueSlug } from '#common/domain/dataScope.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { LoadedSetup, SeriesProfile, SetupLeague } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { withLookOfItsOwn } from '#common/domain/themes/withLookOfItsOwn.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { storeTyped } from '../../core/ui/typing.ts';
import { announceChange } from '../../core/windows/leagueChanges.ts';
import { inTurn } from './inTurn.ts';
import { activateLeagueScope, applyLeagueData, withLeagueData } from './leagueData.ts';
import { goOnInLook, type LiveLook, liveLook, waitForLook } from './liveLook.ts';
import { markLoaded, readLiveState, stashLiveLeagueData } from './liveState.ts';
import { newShowScene } from './newShow.ts';
import { readSetups } from './readSetups.ts';
import { refreshProfileLook } from './refreshProfileLook.ts';
import { freeSetupName, giveSetupName, idsBoundTo, saveLiveAs } from './setups.ts';

export interface LeagueEntry {
  readonly league: SetupLeague;
  readonly profileName: string;
  /** What the set-up keeps of its look. */
  readonly theme: ThemeState;
  /** Of the simulator, ascending. */
  readonly seriesIds: readonly number[];
  readonly weekendLeagueIds: readonly number[];
}

export interface LeagueSnapshot {
  /** By name. */
  readonly entries: readonly LeagueEntry[];
  /** The league that the show belongs to. */
  readonly liveId: string | null;
  readonly activeScope: string;
  /** The names of set-ups that belong to no league. */
  readonly looseSetups: readonly string[];
}

export const noLeagues: LeagueSnapshot = {
  entries: [],
  liveId: null,
  activeScope: defaultDataScope,
  looseSetups: [],
};

type Bindings = Readonly<Record<string, string>>;

export async function loadLeagueSnapshot(): Promise<LeagueSnapshot> {
  const bridge = getBridge();
  const [profiles, series = {}, weekendLeagues = {}, loaded, activeScope = defaultDataScope] =
    await Promise.all([
      readSetups(),
      bridge.getSeriesBindings?.(),
      bridge.getLeagueBindings?.(),
      bridge.getLoadedSetup?.(),
      bridge.activeDataScope?.(),
    ]);
  const entries = leagueEntriesFromProfiles(profiles, series, weekendLeagues);
  return {
    entries,
    liveId: liveLeagueId(entries, profiles, activeScope, loaded),
    activeScope,
    looseSetups: profiles.flatMap(({ name, league }) => (league ? [] : name)),
  };
}

export function leagueEntriesFromProfiles(
  profiles: readonly SeriesProfile[],
  series: Bindings,
  weekendLeagues: Bindings,
): LeagueEntry[] {
  const idsOf = (name: string, bindings: Bindings) =>
    idsBoundTo(name, bindings)
      .map(Number)
      .filter((id) => id > 0);
  const byLeague = new Map<string, LeagueEntry>();
  for (const { name, league, theme } of [...profiles].sort((a, b) => a.name.localeCompare(b.name))) {
    const known = league && byLeague.get(league.id);
    // Of several set-ups of one league that of its name stands for it.
    if (!league || (known && (known.profileName === known.league.name || name !== league.name))) continue;
    byLeague.set(league.id, {
      league,
      profileName: name,
      theme,
      seriesIds: idsOf(name, series),
      weekendLeagueIds: idsOf(name, weekendLeagues),
    });
  }
  return [...byLeague.values()].sort((a, b) => a.league.name.localeCompare(b.league.name));
}

/** A set-up without a league may be up over the data of the last one: then the show belongs to none. */
function liveLeagueId(
  entries: readonly LeagueEntry[],
  profiles: readonly SeriesProfile[],
  scope: string,
  loaded: LoadedSetup | null | undefined,
): string | null {
  const setup = loaded && profiles.find(({ name }) => name === loaded.name);
  if (setup) return setup.league?.dataScope === scope ? setup.league.id : null;
  return entries.find(({ league }) => league.dataScope === scope)?.league.id ?? null;
}

export type LeagueAdded =
  { ok: true; entryId: string } | { ok: false; error: 'name' | 'gone' | 'copy_failed' | 'not_switched' };

/** The new league isn't live yet. `withData`: it starts with the tables and drivers of the copied one. */
export function addLeague(
  snapshot: LeagueSnapshot,
  {
    name: asked,
    copyOf = null,
    withData = false,
  }: { name: string; copyOf?: LeagueEntry | null; withData?: boolean },
): Promise<LeagueAdded> {
  return inTurn(async () => {
    const bridge = getBridge();
    const name = asked.trim();
    if (name === '') return { ok: false, error: 'name' };
    // The copied one may be live, and further than its set-up.
    if (withData) await stashLiveLeagueData();
    const profiles = await readSetups();
    const id = leagueSlug(name, await takenIds(snapshot, profiles));
    const source = copyOf && profiles.find((profile) => profile.name === copyOf.profileName);
    if (copyOf && !source) return { ok: false, error: 'gone' };
    let copied: SeriesProfile | null = null;
    if (source && copyOf && withData) {
      const answer = await bridge.dataScopeCopy?.(copyOf.league.dataScope, id);
      if (!answer?.ok) return { ok: false, error: 'copy_failed' };
      copied = withChampionshipsOf(source, answer.championshipIds);
    }
    const look: SeriesProfile = copied ??
      source ?? {
        name,
        savedAt: '',
        theme: defaultThemeState,
        sceneConfig: newShowScene(),
        localStorage: {},
      };
    const cloudLeagueId = source && withData ? source.league?.cloudLeagueId : null;
    await bridge.saveSeriesProfile?.({
      ...(withData ? look : withLeagueData(look, {})),
      name: freeSetupName(name, profiles),
      savedAt: new Date().toISOString(),
      theme: { ...withLookOfItsOwn(look.theme), brand: { ...look.theme.brand, leagueName: name } },
      league: { id, name, dataScope: id, ...(cloudLeagueId !== undefined && { cloudLeagueId }) },
    });
    announceChange('leagues');
    return { ok: true, entryId: id };
  });
}

/**
 * A saved set-up becomes a league of its own, with its look, its drivers and a copy of its championship: where that lies,
 * others may show it, too. When it is live, the show goes on as this league.
 */
export function leagueOfSetup(snapshot: LeagueSnapshot, name: string): Promise<LeagueAdded> {
  return inTurn(async () => {
    const bridge = getBridge();
    // It may be live, and further than it was saved.
    await storeTyped();
    await stashLiveLeagueData();
    const profiles = await readSetups();
    const setup = profiles.find((profile) => profile.name === name && !profile.league);
    if (!setup) return { ok: false, error: 'gone' };
    const id = leagueSlug(name, await takenIds(snapshot, profiles));
    const { activeChampionshipId } = setup;
    const { state, loaded } = await readLiveState();
    const isLive = loaded?.name === name && state !== 'partial';
    const from = isLive
      ? await bridge.activeDataScope?.()
      : activeChampionshipId && (await bridge.dataScopeOfChampionship?.(activeChampionshipId));
    const copied = from ? await bridge.dataScopeCopy?.(from, id) : null;
    if (copied && !copied.ok) return { ok: false, error: 'copy_failed' };
    const copies = copied?.championshipIds ?? {};
    const { customThemeId } = setup.theme;
    const isShared = profiles.some((one) => one.name !== name && one.theme.customThemeId === customThemeId);
    const made = {
      ...withChampionshipsOf(setup, copies),
      ...(isShared && { theme: withLookOfItsOwn(setup.theme) }),
      league: { id, name, dataScope: id },
    };
    // A league that the show can't go over to would miss what is entered from now on.
    if (isLive && !(await activateLeagueScope(made))) return { ok: false, error: 'not_switched' };
    await bridge.saveSeriesProfile?.(made);
    if (isLive) {
      const sharedLook = isShared && customThemeId !== '' ? customThemeId : null;
      await goOnAs(made, copies, { isSaved: state === 'saved', sharedLook });
    }
    announceChange('leagues');
    return { ok: true, entryId: id };
  });
}

type Copies = Readonly<Record<string, string>>;

/** What is entered from now on is this league's. The look stays as it is on air, whether the set-up has it or not. */
async function goOnAs(
  made: SeriesProfile,
  copies: Copies,
  { isSaved, sharedLook }: { isSaved: boolean; sharedLook: string | null },
): Promise<void> {
  await applyLeagueData(made, { clearAbsent: true });
  const shownIn = (look: LiveLook | null) => look?.sceneConfig.championshipOverlay.enduranceChampionshipId;
  const enduranceChampionshipId = copies[shownIn(liveLook()) ?? ''];
  if (enduranceChampionshipId) {
    getOverlayHubClient().setSceneConfig({ championshipOverlay: { enduranceChampionshipId } });
    await waitForLook((look) => shownIn(look) === enduranceChampionshipId);
  }
  const { customThemeId } = made.theme;
  if (liveLook()?.theme.customThemeId === sharedLook) await goOnInLook(customThemeId);
  const look = liveLook();
  if (isSaved && look) await markLoaded(made.name, look);
}

/** The set-up with the copies in place of its championships. */
function withChampionshipsOf(
  { activeChampionshipId = '', sceneConfig, ...setup }: SeriesProfile,
  copies: Copies,
): SeriesProfile {
  const { championshipOverlay: overlay } = sceneConfig;
  const enduranceChampionshipId = copies[overlay.enduranceChampionshipId] ?? overlay.enduranceChampionshipId;
  const active = copies[activeChampionshipId];
  return {
    ...setup,
    ...(active && { activeChampionshipId: active }),
    sceneConfig: { ...sceneConfig, championshipOverlay: { ...overlay, enduranceChampionshipId } },
  };
}

/** Makes a league of what is live now: its championships and tables stay where they are. */
export function nameFirstLeague(
  snapshot: LeagueSnapshot,
  asked: string,
): Promise<{ ok: true } | { ok: false; error: 'name' | 'no_session' }> {
  return inTurn(async () => {
    const bridge = getBridge();
    const name = asked.trim();
    if (name === '') return { ok: false, error: 'name' };
    const [profiles, loaded, hosted] = await Promise.all([
      readSetups(),
      bridge.getLoadedSetup?.(),
      bridge.getProfilesSettings?.(),
    ]);
    const league: SetupLeague = {
      id: leagueSlug(name, await takenIds(snapshot, profiles)),
      name,
      dataScope: (await bridge.activeDataScope?.()) ?? defaultDataScope,
      ...(hosted && { cloudLeagueId: hosted.leagueId }),
    };
    const setupName = loaded?.name === name ? name : freeSetupName(name, profiles);
    if (!(await saveLiveAs(setupName, league))) return { ok: false, error: 'no_session' };
    announceChange('leagues');
    return { ok: true };
  });
}

/** Keeps what is live now in the set-up of the live league. */
export function saveLiveLeagueLook({ entries, liveId }: LeagueSnapshot): Promise<boolean> {
  return inTurn(async () => {
    const loaded = await getBridge().getLoadedSetup?.();
    const live = entries.find(({ league }) => league.id === liveId);
    // While its loading is cut off, half of the look is that of another league.
    if (!live || loaded?.baseline === '') return false;
    const own = (await readSetups()).find(
      ({ name, league }) => name === loaded?.name && league?.id === live.league.id,
    );
    return saveLiveAs(own?.name ?? live.profileName);
  });
}

export type LeagueBrand = Partial<
  Record<'leagueName' | 'leagueShortName' | 'season' | 'teamColor', string | undefined>
>;
const brandFields = ['leagueName', 'leagueShortName', 'season', 'teamColor'] as const;

/** Not for the live league: what is changed there is changed on air. All its set-ups know its new name. */
export function editLeague(
  entry: LeagueEntry,
  liveId: string | null,
  asked: string,
  brandTexts: LeagueBrand,
): Promise<{ ok: true } | { ok: false; error: 'live' | 'name' | 'gone' }> {
  return inTurn(async () => {
    const bridge = getBridge();
    const name = asked.trim();
    if (entry.league.id === liveId) return { ok: false, error: 'live' };
    if (name === '') return { ok: false, error: 'name' };
    const profile = await bridge.getSeriesProfile?.(entry.profileName);
    if (!profile?.league) return { ok: false, error: 'gone' };
    const { id, name: before } = profile.league;
    const brand = { ...profile.theme.brand };
    for (const field of brandFields) {
      const text = brandTexts[field]?.trim();
      if (text) brand[field] = text;
      else delete brand[field];
    }
    const changed = { ...profile, theme: { ...profile.theme, brand } };
    for (const setup of await readSetups()) {
      if (setup.league?.id !== id) continue;
      const own = setup.name === profile.name ? changed : setup;
      await bridge.saveSeriesProfile?.({ ...own, league: { ...setup.league, name } });
    }
    // The set-up that has the league's name goes on having it.
    if (profile.name === before && name !== before) await giveSetupName(before, name);
    announceChange('leagues');
    return { ok: true };
  });
}

/** Gives a look to a league that isn't live: its set-up keeps it. `changes`: what the look brings to the scenes. */
export function publishToLeague(
  { profileName, league }: LeagueEntry,
  theme: ThemeState,
  changes?: ScenePatch,
): Promise<{ ok: true } | { ok: false; error: 'gone' }> {
  return inTurn(async () => {
    const bridge = getBridge();
    const profile = await bridge.getSeriesProfile?.(profileName);
    // Another league may have taken the name since.
    if (profile?.league?.id !== league.id) return { ok: false, error: 'gone' };
    await bridge.saveSeriesProfile?.(refreshProfileLook(profile, theme, changes));
    announceChange('leagues');
    return { ok: true };
  });
}

async function takenIds(snapshot: LeagueSnapshot, profiles: readonly SeriesProfile[]): Promise<Set<string>> {
  const scopes = (await getBridge().dataScopeList?.()) ?? [];
  const leagues = [
    ...snapshot.entries.map(({ league }) => league),
    ...profiles.flatMap(({ league }) => league ?? []),
  ];
  return new Set([defaultDataScope, ...scopes, ...leagues.flatMap(({ id, dataScope }) => [id, dataScope])]);
}
