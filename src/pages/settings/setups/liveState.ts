// Whether what is live now is kept in a set-up, and in which.

import { defaultDataScope } from '#common/domain/dataScope.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { LoadedSetup, SeriesProfile } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { captureLeagueData, type LeagueData, withLeagueData } from './leagueData.ts';
import { fingerprint, type LiveLook, liveLook } from './liveLook.ts';
import { readSetups } from './readSetups.ts';

/**
 * "saved": as it was loaded or saved last. "changed": the loaded set-up lacks the latest changes. "loose": no set-up has
 * it. "partial": the loading of a set-up was cut off, so the live data is a mixture.
 */
export type LiveState = 'saved' | 'changed' | 'loose' | 'partial';

export function liveStateOf(loaded: LoadedSetup | null, look: LiveLook | null, data: LeagueData): LiveState {
  if (!loaded) return look && fingerprint(look, data) !== untouched() ? 'loose' : 'saved';
  if (loaded.baseline === '') return 'partial';
  return !look || fingerprint(look, data) === loaded.baseline ? 'saved' : 'changed';
}

/** As a new installation starts: there is nothing to lose. */
const untouched = () => fingerprint({ theme: defaultThemeState, sceneConfig: newProfileScene }, {});

/** Rejects when it can't be found out. */
export async function readLiveState(): Promise<{ state: LiveState; loaded: LoadedSetup | null }> {
  const [loaded = null, data] = await Promise.all([getBridge().getLoadedSetup?.(), captureLeagueData()]);
  return { state: liveStateOf(loaded, liveLook(), data), loaded };
}

/** The same as long as the show that is live is. Null when it can't be found out. */
export async function liveFingerprint(): Promise<string | null> {
  const look = liveLook();
  const data = await captureLeagueData().catch(() => null);
  return look && data && fingerprint(look, data);
}

/** Saving would take the set-up its look: after another partner's evening it is still that one's. */
export async function losesLook(loaded: LoadedSetup | null): Promise<boolean> {
  const stored = loaded && (await getBridge().getSeriesProfile?.(loaded.name));
  const live = liveLook();
  return Boolean(stored && live && stored.theme.themeId !== live.theme.themeId);
}

/** Notes the set-up as loaded, with what is live now as its state. */
export async function markLoaded(name: string, look: LiveLook): Promise<void> {
  const baseline = fingerprint(look, await captureLeagueData());
  await getBridge().setLoadedSetup?.({ name, baseline, loadedAt: new Date().toISOString() });
}

/** From now until `markLoaded` the live data is a mixture, which must not get into any set-up by itself. */
export async function markLoading(name: string): Promise<void> {
  await getBridge().setLoadedSetup?.({ name, baseline: '', loadedAt: new Date().toISOString() });
}

/** Puts the live drivers, standings and championship back into the set-up that they belong to: all of that league. */
export async function stashLiveLeagueData(): Promise<void> {
  const owner = await ownerOfLiveData();
  if (!owner) return;
  const data = await captureLeagueData();
  const { league } = owner;
  const owners = league ? (await readSetups()).filter((one) => one.league?.id === league.id) : [owner];
  for (const one of owners) await getBridge().saveSeriesProfile?.(withLeagueData(one, data));
}

async function ownerOfLiveData(): Promise<SeriesProfile | null> {
  const bridge = getBridge();
  const loaded = await bridge.getLoadedSetup?.();
  if (loaded?.baseline === '') return null;
  const profile = loaded && (await bridge.getSeriesProfile?.(loaded.name));
  if (!profile) return null;
  const scope = (await bridge.activeDataScope?.()) ?? defaultDataScope;
  return !profile.league || profile.league.dataScope === scope ? profile : null;
}
