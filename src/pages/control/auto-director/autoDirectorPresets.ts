// Ready ways to direct a race. Each changes what it names and leaves the rest as it is.
import equal from 'fast-deep-equal';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { IconName } from '../../core/ui/icons.ts';

/**
 * A preset holds no state of its own. Pressing it means merging its patch into the scene, and
 * whether it shows as chosen is worked out again from the scene by isPresetOn.
 */
export interface AutoDirectorPreset {
  /**
   * Has to be unique, because a preset is looked up by it and the first match wins.
   */
  readonly id: string;
  readonly icon: IconName;
  /**
   * Partial at every depth: a weight that is not named here keeps the value the operator gave it.
   * With leader at 2 and battle at 1, "exciting" gives battle 1.9 and frontRunning 0.6, and leader
   * stays at 2.
   */
  readonly patch: NonNullable<ScenePatch['autoDirector']>;
}

/**
 * "balanced" takes its engine values and camera situations from here, so it follows the defaults
 * when they change.
 */
const usual = defaultSceneConfig.autoDirector;

/**
 * Presets pile up when pressed in turn. After "crashes" and then "battles" the incident weight
 * goes from 3.2 to 1.6, but incidentCooldownMs stays at 1500 and dwellSec at 10, since "battles"
 * does not name them. "balanced" is the way back: it carries the whole default config and each
 * switch that another preset sets. A preset that sets a further field beside config needs that
 * field in "balanced" too, or its change would outlast the way back.
 */
export const autoDirectorPresets: readonly AutoDirectorPreset[] = [
  {
    id: 'balanced',
    icon: 'scale',
    patch: {
      config: usual.config,
      selectionScope: 'favour',
      favourWholeField: true,
      useIncidentCam: true,
      followFastestLap: true,
      includeClassLeaders: false,
      cameraPrefs: { situations: usual.cameraPrefs.situations },
    },
  },
  {
    id: 'exciting',
    icon: 'flame',
    patch: {
      config: {
        weights: { battle: 1.9, frontRunning: 0.6 },
        dwellSec: 10,
        minOnAirSec: 5,
        triggerCooldownMs: 0,
        battlePositionBias: 0.6,
        stickyMargin: 0.25,
        varietyPenalty: 0.25,
        varietyWindowSec: 22,
        overtakeTrigger: true,
        lateRace: { enabled: true, multiplier: 1.6 },
      },
      followFastestLap: true,
    },
  },
  {
    id: 'crashes',
    icon: 'car-crash',
    patch: {
      config: {
        weights: { incident: 3.2, leader: 0.9, frontRunning: 0.4 },
        incidentCooldownMs: 1500,
        incidentDecaySec: 14,
        triggerFreshMs: 6000,
        triggerMinConfidence: 0.35,
        dwellSec: 10,
      },
      useIncidentCam: true,
      cameraPrefs: { situations: { incident: { type: 'close', enabled: true, dwellSec: 20 } } },
    },
  },
  {
    id: 'myTeam',
    icon: 'heart',
    patch: {
      config: {
        selectionBias: 0.75,
        followRadio: true,
        releaseColdSec: 12,
        weights: { battle: 1.5 },
        lateRace: { enabled: true, multiplier: 1.5 },
      },
      selectionScope: 'favour',
      favourWholeField: true,
      followFastestLap: true,
    },
  },
  {
    id: 'battles',
    icon: 'swords',
    patch: {
      config: {
        weights: { battle: 2.2, leader: 0.6, classLeader: 0.5, frontRunning: 0.3, incident: 1.6, pit: 0.4 },
        battleCloseSec: 2.2,
        battleTriggerSec: 0.8,
        stickyMargin: 0.35,
        maxHoldSec: 45,
        varietyPenalty: 0.12,
        battlePositionBias: 0.4,
        overtakeTrigger: true,
      },
      cameraPrefs: { situations: { battle: { type: 'close', enabled: true, dwellSec: 12 } } },
    },
  },
  {
    id: 'leader',
    icon: 'trophy',
    patch: {
      config: {
        weights: { leader: 1.6, classLeader: 1, frontRunning: 0.9, battle: 1.2, pit: 0.8 },
        frontRunningTo: 6,
        battlePositionBias: 0.8,
        lateRace: { enabled: true, multiplier: 1.7 },
      },
    },
  },
  {
    id: 'multiClass',
    icon: 'layers-subtract',
    patch: {
      config: {
        weights: { classLeader: 1.1, battle: 1.5 },
        battlePositionBias: 0.3,
        varietyPenalty: 0.35,
        varietyWindowSec: 30,
        dwellSec: 11,
      },
      includeClassLeaders: true,
    },
  },
  {
    id: 'calm',
    icon: 'movie',
    patch: {
      config: {
        weights: { battle: 1.2, leader: 1.1 },
        dwellSec: 18,
        minOnAirSec: 9,
        triggerCooldownMs: 0,
        maxHoldSec: 45,
        varietyPenalty: 0.12,
        battleTriggerSec: 0.4,
        cautionDwellMult: 2,
        overtakeTrigger: false,
        lateRace: { enabled: false },
      },
      followFastestLap: false,
      cameraPrefs: {
        situations: {
          default: { type: 'mixedTv', enabled: true, dwellSec: 20 },
          leader: { type: 'mixedTv', enabled: true, dwellSec: 20 },
        },
      },
    },
  },
  {
    id: 'qualifying',
    icon: 'stopwatch',
    patch: {
      config: {
        weights: { battle: 0.6, leader: 0.8, frontRunning: 0.7, incident: 1.6 },
        dwellSec: 16,
        minOnAirSec: 6,
        triggerCooldownMs: 0,
        suppressBattlesInQualifying: true,
      },
      followFastestLap: true,
      cameraPrefs: { situations: { fastestLap: { type: 'startFinish', enabled: true, dwellSec: 14 } } },
    },
  },
];

/** Whether it would change nothing. */
export function isPresetOn(config: SceneConfig, { patch }: AutoDirectorPreset): boolean {
  // Merges the patch on trial and compares by content, as the merged object need not be the same
  // one. Only what the patch names can make a difference, so more than one preset may be on:
  // "crashes" and "myTeam" share no setting with different values, and pressing one after the
  // other leaves both lit. An operator who then changes a named value, such as the battle weight
  // of 1.5, turns that preset off.
  return equal(mergeSceneConfig(config, { autoDirector: patch }).autoDirector, config.autoDirector);
}
