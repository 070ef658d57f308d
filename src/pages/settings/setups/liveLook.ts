// What the show looks like now, how a set-up keeps it, and how it comes back.
import isEqual from 'fast-deep-equal';
import { isLayoutStorageKey } from '#common/domain/layoutStorage.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { withoutLive, withoutPaths } from '#common/domain/scene/liveOnly.ts';
import { normaliseSceneConfig, scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { sceneInLook } from '#common/domain/scene/sceneInLook.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { canonicalJson } from '#common/lib/canonicalJson.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { releasedHolds } from '../../core/scene/sequencePile.ts';
import type { LeagueData } from './leagueData.ts';

export interface LiveLook {
  readonly theme: ThemeState;
  readonly sceneConfig: SceneConfig;
}

/** What belongs to the operator and his windows: a set-up may be old, or come from another machine. */
const OWN_WINDOWS = [
  ...['clipHotkey', 'hotkeyBindings', 'layoutLocked', 'navExtra', 'navHidden'],
  ...['quickCueLiveOnly', 'quickToggles', 'updateMode'],
] as const;

/** What a set-up decides on. */
const ofSetup = (config: SceneConfig | ScenePatch) => withoutPaths(withoutLive(config), OWN_WINDOWS);

/** Null until the service has told it. */
export function liveLook(): LiveLook | null {
  return lookIn(getOverlayHubClient().lastPayload('session'));
}

function lookIn(session: SessionPayload | null): LiveLook | null {
  const { theme, sceneConfig } = session ?? {};
  return theme && sceneConfig ? { theme, sceneConfig } : null;
}

/** The look as a set-up keeps it, with the arrangement of this window. */
export function keptLook({
  theme,
  sceneConfig,
}: LiveLook): Pick<SeriesProfile, 'theme' | 'sceneConfig' | 'localStorage'> {
  const layout = Object.entries(localStorage).filter(([key]) => isLayoutStorageKey(key));
  return {
    theme,
    sceneConfig: normaliseSceneConfig(withoutLive(sceneConfig)),
    localStorage: Object.fromEntries(layout),
  };
}

/**
 * A short text that is the same as long as nothing was changed that a set-up keeps. Graphics come and go all through a
 * show: whether they are on doesn't count.
 */
export function fingerprint({ theme, sceneConfig }: LiveLook, data: LeagueData): string {
  const { fromLeague, fromSheet, fromYazrek } = sceneConfig.leagueSchedule;
  // After each race the league marks a round as done: that is no change of the operator's.
  const calendar = fromLeague || fromSheet || fromYazrek ? ['leagueSchedule'] : [];
  const { features: _on, ...scene } = withoutPaths(ofSetup(sceneConfig), calendar);
  const { controlMode: _ownWindows, ...look } = theme;
  const text = canonicalJson([look, scene, data]);
  let high = 0x811c9dc5;
  let low = 0x01000193;
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    high = Math.imul(high ^ code, 0x01000193);
    low = Math.imul(low ^ code, 0x85ebca6b) ^ (low >>> 15);
  }
  return `${text.length}-${(high >>> 0).toString(36)}-${(low >>> 0).toString(36)}`;
}

/** Long enough for a busy machine. What differs then is what the service doesn't take. */
const SHOWN_WITHIN_MS = 3000;

/**
 * Puts the look on air and waits until the service shows it. Null when it could not be sent. `includeArming`: graphics
 * are switched on and off as they were when the set-up was saved.
 */
export async function applyLook(
  profile: SeriesProfile,
  { includeArming }: { includeArming: boolean },
): Promise<LiveLook | null> {
  const client = getOverlayHubClient();
  const before = liveLook();
  if (!before) return null;
  // The operator's own windows stay dark or light.
  const theme = { ...profile.theme, controlMode: before.theme.controlMode };
  // The theme brings its own choices of style and places: the set-up's must win over them.
  const themed = sceneInLook(before.sceneConfig, before.theme.themeId, theme);
  const isSent =
    client.setTheme({ ...(before.theme.numberFontId && { numberFontId: '' }), ...theme }) &&
    client.setSceneConfig(patchToSetup(themed, profile, includeArming));
  if (!isSent) return null;
  if (includeArming) forgetSequences(before);
  for (const [key, text] of Object.entries(profile.localStorage)) {
    if (!isLayoutStorageKey(key) || localStorage.getItem(key) === text) continue;
    localStorage.setItem(key, text);
    // The browser tells only the other windows.
    dispatchEvent(new StorageEvent('storage', { key, newValue: text }));
  }
  const isShown = (look: LiveLook) =>
    isEqual({ ...look.theme, ...theme }, look.theme) &&
    Object.keys(patchToSetup(look.sceneConfig, profile, includeArming)).length === 0;
  return waitForLook(isShown);
}

/** The picture is another one now: the end of a sequence that was on would bring back the one before it. */
function forgetSequences({ sceneConfig }: LiveLook): void {
  const client = getOverlayHubClient();
  const active = client.lastPayload('session')?.activeSequences ?? [];
  for (const { id } of active) client.setSequenceState(id, null);
  // Nothing else would let go what they held.
  const commands = active.flatMap(({ frame }) => frame.commands);
  if (commands.length > 0) client.setSceneConfig(releasedHolds(sceneConfig, commands));
}

/** The change that turns the configuration into the set-up's. What only the running show or the operator's windows have stays as it is. */
export function patchToSetup(
  live: SceneConfig,
  profile: Pick<SeriesProfile, 'sceneConfig'>,
  includeArming: boolean,
): ScenePatch {
  const { features, ...from } = ofSetup(live);
  const { features: armed, ...to } = ofSetup(profile.sceneConfig);
  const gone = Object.keys(from).filter((key) => !Object.hasOwn(to, key));
  const switched = Object.entries(armed ?? {}).filter(([key, on]) => (features?.[key] === true) !== on);
  return {
    ...Object.fromEntries(gone.map((key) => [key, null])),
    ...scenePatchTo(from, to),
    ...(includeArming && switched.length > 0 && { features: Object.fromEntries(switched) }),
  };
}

/** Answers what the service shows once it is as it should be, or after a while whatever it shows then. */
export function waitForLook(isShown: (look: LiveLook) => boolean): Promise<LiveLook | null> {
  const client = getOverlayHubClient();
  return new Promise((resolve) => {
    const settle = (look: LiveLook | null) => {
      clearTimeout(late);
      // The first call may come while it is still joining.
      queueMicrotask(() => leave());
      resolve(look);
    };
    const late = setTimeout(() => settle(client.isOpen() ? liveLook() : null), SHOWN_WITHIN_MS);
    const leave = client.on('session', (session) => {
      const look = lookIn(session);
      if (look && isShown(look)) settle(look);
    });
  });
}

/** The show looks as before, but what is changed in its look from now on is this one's. */
export async function goOnInLook(customThemeId: string): Promise<void> {
  if (!getOverlayHubClient().setTheme({ customThemeId })) return;
  await waitForLook(({ theme }) => theme.customThemeId === customThemeId);
}
