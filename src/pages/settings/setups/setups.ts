// Saves, loads and renames set-ups: a whole look with its league's data, under one name.
import type { SeriesProfile, SetupLeague } from '#common/domain/settings.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { withLookOfItsOwn } from '#common/domain/themes/withLookOfItsOwn.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { storeTyped } from '../../core/ui/typing.ts';
import { announceChange } from '../../core/windows/leagueChanges.ts';
import { inTurn } from './inTurn.ts';
import { activateLeagueScope, applyLeagueData, captureLeagueData } from './leagueData.ts';
import { applyLook, goOnInLook, keptLook, liveLook } from './liveLook.ts';
import { liveFingerprint, markLoaded, markLoading, stashLiveLeagueData } from './liveState.ts';
import { readSetups } from './readSetups.ts';

/**
 * Brings the set-up on air. What the league before it had of its own goes back into that league's set-up first; changes
 * of its look are the caller's to save. False, or a rejection, when it didn't get there: then `getLoadedSetup` tells
 * whether anything has changed.
 */
export function loadSetup(name: string, { includeArming = false } = {}): Promise<boolean> {
  return inTurn(async () => {
    const bridge = getBridge();
    if (!liveLook() || !(await bridge.getSeriesProfile?.(name))) return false;
    await storeTyped({ isLeaving: true });
    const before = (await bridge.getLoadedSetup?.()) ?? null;
    // Who loads the same one again wants it as it was saved.
    if (before?.name !== name) await stashLiveLeagueData();
    // It may have got newer data by that, from another set-up of its league.
    const profile = await bridge.getSeriesProfile?.(name);
    if (!profile) return false;
    await markLoading(name);
    if (!(await activateLeagueScope(profile))) {
      await bridge.setLoadedSetup?.(before);
      return false;
    }
    await applyLeagueData(profile, { clearAbsent: profile.league !== undefined });
    const look = await applyLook(profile, { includeArming });
    if (look) await markLoaded(name, look);
    announceChange('setup');
    return look !== null;
  });
}

/** Keeps what is live now under the name, in place of a set-up that has it. False before there is anything to keep. */
export function saveSetupAs(name: string): Promise<boolean> {
  return inTurn(() => saveLiveAs(name));
}

/** The same before the loaded set-up is loaded again: that one stays as it was saved, also its league's data. */
export function saveBeforeReload(name: string): Promise<boolean> {
  return inTurn(() => keepLive(name));
}

/** Only for changes that are in turn already. `league`: of the set-up; without it the set-up keeps its own. */
export async function saveLiveAs(name: string, league?: SetupLeague): Promise<boolean> {
  if (!liveLook() || name.trim() === '') return false;
  const bridge = getBridge();
  const loaded = await bridge.getLoadedSetup?.();
  const from = loaded ? await bridge.getSeriesProfile?.(loaded.name) : null;
  // Drivers belong to a league, whichever of its set-ups is up; without one they belong to the set-up that is saved.
  if (from?.league && from.name !== name.trim()) await stashLiveLeagueData();
  return keepLive(name, league);
}

async function keepLive(name: string, league?: SetupLeague): Promise<boolean> {
  const bridge = getBridge();
  const look = liveLook();
  const kept = name.trim();
  if (!look || kept === '' || !bridge.saveSeriesProfile) return false;
  const stored = await bridge.getSeriesProfile?.(kept);
  const ownLeague = league ?? stored?.league;
  const theme = await lookOfItsOwn(look.theme, kept);
  await bridge.saveSeriesProfile({
    ...keptLook({ ...look, theme }),
    ...(await captureLeagueData()),
    ...(ownLeague && { league: ownLeague }),
    name: kept,
    savedAt: new Date().toISOString(),
  });
  if (theme !== look.theme) await goOnInLook(theme.customThemeId);
  await markLoaded(kept, { ...look, theme });
  announceChange('setup');
  return true;
}

/** Under a new name the look of another set-up is a copy: what is changed in it from now on leaves that one alone. */
async function lookOfItsOwn(theme: ThemeState, name: string): Promise<ThemeState> {
  // One that can't be read hinders nobody from saving.
  const setups = theme.customThemeId ? await readSetups().catch(() => []) : [];
  const users = setups.filter((one) => one.theme.customThemeId === theme.customThemeId);
  return users.length > 0 && users.every((one) => one.name !== name) ? withLookOfItsOwn(theme) : theme;
}

/**
 * Takes the bindings along. False for a name that is blank, and for a set-up that is gone. A name that is taken is refused
 * too, unless the set-up that has it is to be replaced: then it is written over, so that none is missing at any moment.
 */
export function renameSetup(from: string, to: string, { replace = false } = {}): Promise<boolean> {
  return inTurn(async () => {
    const isDone = await giveSetupName(from, to.trim(), replace);
    if (isDone) announceChange('setup');
    return isDone;
  });
}

/** The same, only for changes that are in turn already. */
export async function giveSetupName(from: string, name: string, replace = false): Promise<boolean> {
  const bridge = getBridge();
  if (!(await copySetup(from, name, replace))) return false;
  const [series = {}, leagues = {}, loaded] = await Promise.all([
    bridge.getSeriesBindings?.(),
    bridge.getLeagueBindings?.(),
    bridge.getLoadedSetup?.(),
  ]);
  for (const id of idsBoundTo(from, series)) await bridge.setSeriesBinding?.(id, name);
  for (const id of idsBoundTo(from, leagues)) await bridge.setLeagueBinding?.(id, name);
  if (loaded?.name === from) await bridge.setLoadedSetup?.({ ...loaded, name });
  // What is live came from the one that is gone now, and is kept nowhere.
  else if (loaded?.name === name) await bridge.setLoadedSetup?.(null);
  // Last, since it takes along what still names it.
  await bridge.deleteSeriesProfile?.(from);
  return true;
}

/** An older set-up of the new name is replaced. */
export function duplicateSetup(from: string, to: string): Promise<boolean> {
  return inTurn(async () => {
    const profile = await getBridge().getSeriesProfile?.(from);
    const name = to.trim();
    if (!profile || name === '' || name === from) return false;
    await getBridge().saveSeriesProfile?.({
      ...profile,
      name,
      savedAt: new Date().toISOString(),
      theme: withLookOfItsOwn(profile.theme),
    });
    announceChange('setup');
    return true;
  });
}

async function copySetup(from: string, name: string, replace: boolean): Promise<boolean> {
  const bridge = getBridge();
  if (name === '' || name === from) return false;
  const [profile, all = []] = await Promise.all([
    bridge.getSeriesProfile?.(from),
    bridge.listSeriesProfiles?.(),
  ]);
  if (!profile || (!replace && all.some((other) => other.name === name))) return false;
  await bridge.saveSeriesProfile?.({ ...profile, name });
  return true;
}

/**
 * Gives the way back, which is false when another set-up has taken the name since. The championships and tables of a league
 * stay on disk, so it has them again.
 */
export function removeSetup(name: string): Promise<() => Promise<boolean>> {
  return inTurn(async () => {
    const bridge = getBridge();
    const [profile, series = {}, leagues = {}, loaded] = await Promise.all([
      bridge.getSeriesProfile?.(name),
      bridge.getSeriesBindings?.(),
      bridge.getLeagueBindings?.(),
      bridge.getLoadedSetup?.(),
    ]);
    const live = loaded?.name === name ? await liveFingerprint() : null;
    await bridge.deleteSeriesProfile?.(name);
    announceChange('setup');
    return () =>
      inTurn(async () => {
        if (!profile || (await bridge.getSeriesProfile?.(name))) return false;
        // A league that was made of the show since has its championships and tables now: it is a set-up of that one.
        const heir = (await readSetups()).find(
          ({ league }) => league && league.dataScope === profile.league?.dataScope,
        );
        await bridge.saveSeriesProfile?.(heir?.league ? { ...profile, league: heir.league } : profile);
        // Another set-up may have got them since.
        const [seriesNow = {}, leaguesNow = {}] = await Promise.all([
          bridge.getSeriesBindings?.(),
          bridge.getLeagueBindings?.(),
        ]);
        for (const id of idsBoundTo(name, series))
          if (!seriesNow[id]) await bridge.setSeriesBinding?.(id, name);
        for (const id of idsBoundTo(name, leagues))
          if (!leaguesNow[id]) await bridge.setLeagueBinding?.(id, name);
        // Else the drivers of a show that has begun since would get into this one.
        const isStillLive = live !== null && live === (await liveFingerprint());
        if (loaded && isStillLive && !(await bridge.getLoadedSetup?.()))
          await bridge.setLoadedSetup?.(loaded);
        announceChange('setup');
        return true;
      });
  });
}

export function idsBoundTo(name: string, bindings: Readonly<Record<string, string>>): string[] {
  return Object.keys(bindings)
    .filter((id) => bindings[id] === name)
    .sort((a, b) => Number(a) - Number(b));
}

/** The name, or the first of "name 2", "name 3" that is free. */
export function freeSetupName(name: string, taken: readonly Pick<SeriesProfile, 'name'>[]): string {
  const names = new Set(taken.map((one) => one.name));
  let free = name;
  for (let number = 2; names.has(free); number++) free = `${name} ${number}`;
  return free;
}
