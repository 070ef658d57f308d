import { withoutLive, withoutPaths } from './liveOnly.ts';
import { scenePatchTo } from './mergeSceneConfig.ts';
import { MAX_SAVED_PRESETS, type SavedPreset, presets as savedPresets } from './savedPresets.ts';
import type { SceneConfig, ScenePatch } from './sceneConfig.ts';

/** The name under which the built-in preset is applied; no saved one can take it. */
export const POSITIONED_PRESET = 'positioned';

/** A close-timing look with a narrow tower. Everything that it doesn't name stays as it is. */
export const positionedScenePreset = {
  leaderboard: {
    columns: ['pos', 'name', 'gap'],
    columnWidths: {
      class: 's',
      pos: 's',
      num: 's',
      int: 's',
      last: 's',
      best: 's',
      gained: 's',
      classpos: 's',
      gap: 's',
    },
    maxRows: 21,
    cyclePageMs: 3000,
    battleHighlight: true,
    battleThresholdSec: 1,
    fitNames: true,
    fitTeamNames: true,
  },
  gapIntervalDecimals: 3,
  battleCard: { headlineStat: 'speed', lapStat: 'splitsum' },
  ticker: { columns: ['pos', 'num', 'name', 'gap', 'last'] },
  trackMap: { showFocusName: true, focusNameScale: 1.8 },
  sponsors: { transition: 'cut' },
  flagBoard: { pacing: 'safety-car' },
  /** Race control is off and has its first settings; null = those. */
  autoRaceControl: {
    enabled: false,
    armed: false,
    mode: 'suggest',
    confirmEachFire: false,
    actionDelaySec: 0,
    config: {
      caution: null,
      pits: null,
      waveby: null,
      penalties: null,
      jumpStart: null,
      scheduler: null,
      rules: [],
      restart: null,
    },
  },
} as const satisfies ScenePatch;

/** The change that brings a preset up; none for an unknown name. */
export function presetPatch(config: SceneConfig, name: string): ScenePatch | undefined {
  if (name !== POSITIONED_PRESET) {
    const saved = config.presets.find((preset) => preset.name === name)?.config;
    return saved && scenePatchTo(lookOf(config), lookOf(saved as ScenePatch));
  }
  const { popout } = config.leaderboard;
  const fire = { column: 'last', nonce: (popout.fire?.nonce ?? 0) + 1 } as const;
  return {
    ...positionedScenePreset,
    leaderboard: { ...positionedScenePreset.leaderboard, popout: { ...popout, fire } },
  };
}

/** What belongs to tonight's field and race. An older look would hide another driver, or tell of another track. */
const OF_EVENT = [
  'autoDirector.selection',
  'excludedEntities',
  'leaderboard.classOnly',
  'norvanePitStrategy',
  'norvaneTrackIntro',
  'onesToWatch.manualCars',
  'ovalPylon.stageLaps',
  'positionChart.drivers',
  'raceInfo.overrides',
  'raceInfo.textsTrackId',
  'raceInfo.venue.locationText',
];

/** What the operator builds up over time. Looks only choose among it, so an older one must not take it back. */
const SHARED = [
  'boardTakeover.presets',
  'broadcastTeam.members',
  'cameraTriggers',
  'carRenderOverrides',
  'driverCams',
  'driverSponsors',
  'hotkeyBindings',
  'incidentDetection',
  'leagueSchedule',
  'media',
  'onAirOverrides',
  'ovalPylon.numberArt',
  'ovalPylon.sponsorLogo',
  'partners',
  'presets',
  'sequences',
  'sponsors.images',
  'spotlightFields',
  'stings.designs',
  'stings.takeoverPresets',
  'triggers',
];

/** What a preset holds. */
function lookOf(config: SceneConfig | ScenePatch): ScenePatch {
  return withoutPaths(withoutLive(config), [...OF_EVENT, ...SHARED]);
}

/**
 * The list of presets with the current look under this name, in place of an older one. None when the name is blank
 * or taken by the built-in preset, or the list is full.
 */
export function withSavedPreset(config: SceneConfig, name: string): readonly SavedPreset[] | undefined {
  const storedName = savedPresets.of.fields.name.parse(name);
  if (storedName === undefined || storedName === POSITIONED_PRESET) return undefined;
  const saved: SavedPreset = { name: storedName, config: lookOf(config) };
  const { presets } = config;
  if (presets.some((preset) => preset.name === saved.name)) {
    return presets.map((preset) => (preset.name === saved.name ? saved : preset));
  }
  return presets.length < MAX_SAVED_PRESETS ? [...presets, saved] : undefined;
}
