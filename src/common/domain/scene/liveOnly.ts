/*
 * Removes values from a configuration by dotted path and leaves the input unaltered. The path list
 * is folded over the configuration, each result feeding the next removal, while a recursive helper
 * copies the records along a path and shares the branches beside it. A field that must not return
 * with a saved look has to be in the list, since nothing else here singles it out.
 */
import { isRecord } from '../../lib/isRecord.ts';
import type { SceneConfig, ScenePatch } from './sceneConfig.ts';

/** What belongs to the running show: fires, holds and session picks. No saved look may bring it back. */
export const LIVE_PATHS = [
  'autoDirector.armed',
  'autoRaceControl.armed',
  'boardTakeover.fire',
  'boardTakeover.held',
  'boardTakeover.previewFire',
  'customGraphicLive',
  'driverCard.sponsorVideo.fire',
  'driverSponsors.event',
  'grid.active',
  'grid.sourcePick',
  'gridIntro.active',
  'gridIntro.step',
  'leaderboard.popout.cleared',
  'leaderboard.popout.fire',
  'leaderboard.popout.held',
  'leaderboard.popout.previewFire',
  'manualStatus',
  'morvat.fire',
  'morvat.held',
  'ovalPylon.dock.fire',
  'ovalPylon.dock.held',
  'ovalPylon.raceRecapShow.fire',
  'ovalPylon.resultsPane.fire',
  'ovalPylon.rotation',
  'overlayCues',
  'overlaysHidden',
  'partnerImpressions',
  'partnerImpressionsSession',
  'podium.sourcePick',
  'qorPromo.fire',
  'qorPromo.held',
  'raceInfo.active',
  'raceInfo.autoFiredFor',
  'results.sessionLatch',
  'results.sourcePick',
  'results.step',
  'sequenceFire',
  'stings.fire',
  'stings.previewFire',
  'zebSafetyCar.deployed',
  'zebSafetyCar.green',
] as const;

/** The configuration as presets, series profiles and drafts store it. */
export function withoutLive(config: SceneConfig | ScenePatch): ScenePatch {
  return withoutPaths(config, LIVE_PATHS);
}

/** Without the values at these paths ("section.key.key"). */
export function withoutPaths(config: SceneConfig | ScenePatch, paths: readonly string[]): ScenePatch {
  return paths.reduce<unknown>((left, path) => without(left, path.split('.')), config) as ScenePatch;
}

/**
 * Walks one key per call: for `leaderboard.popout.fire` it rebuilds `leaderboard`, then `popout`,
 * and drops `fire` there.
 */
function without(value: unknown, [key, ...rest]: readonly string[]): unknown {
  // A path that leads nowhere ends here with the value as it is, so no missing parents are created
  // in a partial patch.
  if (key === undefined || !isRecord(value) || !Object.hasOwn(value, key)) return value;
  const { [key]: item, ...others } = value;
  // Only the last key is dropped. A parent that loses its sole value stays behind as an empty
  // record.
  return rest.length ? { ...value, [key]: without(item, rest) } : others;
}
