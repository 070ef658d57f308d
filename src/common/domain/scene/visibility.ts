import { isCueHeld } from '../control/cues.ts';
import { findOverlay, hiddenInReplay, isFullStage, staysInTakeover } from '../overlays/lookup.ts';
import { isHiddenByCamera } from './cameraRules.ts';
import { isOverlayOn } from './features.ts';
import type { SceneConfig } from './sceneConfig.ts';

/** What the picture shows now. */
export interface LivePicture {
  /** Name of the live camera group. */
  readonly cameraGroup?: string | null;
  readonly replay?: boolean;
  /** The race is over: results and podium come up by themselves. */
  readonly raceOver?: boolean;
  /** The key of the session: what was called up in another one is no longer up. */
  readonly session?: string | null;
  /** Which overlay each one gives way to, as the pages on air tell. */
  readonly covered?: Readonly<Record<string, string>>;
  /** The overlays that OBS shows one by one; null while viewers get the program, or nothing. */
  readonly sources?: readonly string[] | null;
}

/** The camera or a replay takes the overlay off. */
export function isKilled(config: Pick<SceneConfig, 'cameraRules'>, key: string, live: LivePicture): boolean {
  return isHiddenByCamera(config, key, live.cameraGroup) || (live.replay === true && hiddenInReplay.has(key));
}

/** Another overlay that is up keeps this one off. */
export function isSuppressed(config: SceneConfig, key: string, live: LivePicture = {}): boolean {
  return suppressorOf(config, key, live) !== null;
}

export function hasHideRule({ autoHideRules }: Pick<SceneConfig, 'autoHideRules'>, key: string): boolean {
  return autoHideRules.some(({ enabled, hide }) => enabled && hide.includes(key));
}

/** Whether the overlay stays up while another one takes the whole picture. */
export function staysUnderTakeover(config: Pick<SceneConfig, 'takeoverKeepUp'>, key: string): boolean {
  const entry = findOverlay(key);
  return (
    staysInTakeover.has(key) ||
    config.takeoverKeepUp.includes(key) ||
    (entry !== undefined && isFullStage(entry))
  );
}

export type NotOnAirReason =
  | { reason: 'kill' | 'off' | 'hidden' | 'replay' | 'noSource' }
  /** "turns": its turn comes by itself; "nextDriver": with the next one in the picture. */
  | { reason: 'autoHide' | 'takeover' | 'turns' | 'nextDriver'; by: string }
  | { reason: 'camera'; camera: string };

/** Why the overlay isn't on air; null when nothing keeps it off. */
export function notOnAirReason(
  config: SceneConfig,
  key: string,
  live: LivePicture = {},
): NotOnAirReason | null {
  if (config.overlaysHidden) return { reason: 'kill' };
  if (!isOverlayOn(config, key)) return { reason: 'off' };
  if (config.layout[key]?.hidden) return { reason: 'hidden' };
  const suppressor = suppressorOf(config, key, live);
  if (suppressor !== null) return { reason: 'autoHide', by: suppressor };
  const cover = live.covered?.[key];
  if (cover !== undefined) return { reason: 'takeover', by: cover };
  if (live.cameraGroup && isHiddenByCamera(config, key, live.cameraGroup)) {
    return { reason: 'camera', camera: live.cameraGroup };
  }
  if (live.replay && hiddenInReplay.has(key)) return { reason: 'replay' };
  return live.sources && !live.sources.includes(key) ? { reason: 'noSource' } : null;
}

function suppressorOf(config: SceneConfig, key: string, live: LivePicture): string | null {
  const isUp = (other: string) => isOverlayOn(config, other) && isSceneUp(config, other, live);
  const rule = config.autoHideRules.find(
    ({ enabled, when, hide }) => enabled && when !== key && hide.includes(key) && isUp(when),
  );
  return rule?.when ?? null;
}

/** A switched-on one may still wait for its moment. */
function isSceneUp(config: SceneConfig, key: string, live: LivePicture): boolean {
  if (key === 'grid') return config.grid.active;
  if (key === 'race-info') return config.raceInfo.active;
  if (key === 'results' || key === 'podium') {
    const { autoAtFinish, sourcePick } = config[key];
    const chosen = sourcePick !== null || (key === 'results' && config.results.sessionLatch !== null);
    return !autoAtFinish || live.raceOver === true || chosen || isCueHeld(config, key, live.session);
  }
  return true;
}
