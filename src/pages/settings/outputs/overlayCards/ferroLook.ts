// How the graphics of this theme are meant to stand, and what the settings beside them are then.

import { isFullStage } from '#common/domain/overlays/lookup.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { overlayNameFormat } from '#common/domain/scene/features.ts';
import { layout } from '#common/domain/scene/layout.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';

const THEME = 'ferro-signal';

/** Its tower turns its pages below the first three. */
const tower = {
  cycleBottom: true,
  cycleTopRows: 3,
  cyclePageMs: 8000,
  maxRows: 15,
  focusedClassOnly: false,
  top3PerClass: false,
} as const;
const GAP_DECIMALS = 3;
const DENSITY = 'compact';
/** Their names are set so large that first names don't fit. */
const surnameOverlays = ['leaderboard', 'battle', 'fastest-lap', 'hot-lap-cards'];

export type TowerSetting = keyof typeof tower;
export type FerroChange =
  | {
      readonly kind: 'leaderboard';
      readonly from: Pick<SceneConfig['leaderboard'], TowerSetting>;
      readonly to: typeof tower;
    }
  | { readonly kind: 'gapDecimals'; readonly from: number; readonly to: number }
  | { readonly kind: 'names'; readonly keys: readonly string[] }
  | { readonly kind: 'champDensity'; readonly from: string };

/** The graphics that this theme draws in its own way and that have a place in the picture. */
export function ferroOverlays(
  config: Pick<SceneConfig, 'overlayThemes'>,
  sessionTheme: string,
): readonly string[] {
  return overlayRegistry
    .filter((entry) => entry.looks?.includes(THEME) && !isFullStage(entry))
    .filter(({ key }) => (config.overlayThemes[key] || sessionTheme) === THEME)
    .map(({ key }) => key);
}

export function standsAsInFerro({ layout: boxes }: Pick<SceneConfig, 'layout'>, key: string): boolean {
  const usual = JSON.stringify(Object.entries(layout.fallback[key] ?? {}).sort());
  const placed = Object.entries(boxes[key] ?? {}).filter(
    ([name, value]) => name !== 'hidden' && value !== undefined,
  );
  return JSON.stringify(placed.sort()) === usual;
}

/** What else changes when these overlays are put in their places. */
export function ferroLookChanges(config: SceneConfig, keys: readonly string[]): readonly FerroChange[] {
  const { leaderboard, gapIntervalDecimals, championshipOverlay } = config;
  const settings = Object.keys(tower) as TowerSetting[];
  const named = surnameOverlays.filter(
    (key) => keys.includes(key) && overlayNameFormat(config, key) !== 'surname',
  );
  const changes: FerroChange[] = [];
  if (keys.includes('leaderboard') && settings.some((name) => leaderboard[name] !== tower[name])) {
    changes.push({ kind: 'leaderboard', from: leaderboard, to: tower });
  }
  if (gapIntervalDecimals !== GAP_DECIMALS) {
    changes.push({ kind: 'gapDecimals', from: gapIntervalDecimals, to: GAP_DECIMALS });
  }
  if (named.length > 0) changes.push({ kind: 'names', keys: named });
  if (keys.includes('championship-standings') && championshipOverlay.density !== DENSITY) {
    changes.push({ kind: 'champDensity', from: championshipOverlay.density });
  }
  return changes;
}

/** Brings the overlays and those changes up at once; what the layout hides stays hidden. */
export function ferroLookPatch(
  config: Pick<SceneConfig, 'layout'>,
  keys: readonly string[],
  changes: readonly FerroChange[],
): ScenePatch {
  const boxOf = (key: string) => {
    const box = config.layout[key];
    return box?.hidden ? layout.of.diff(box, { ...layout.fallback[key], hidden: true }) : null;
  };
  const boxes = Object.fromEntries(keys.map((key) => [key, boxOf(key)]));
  return Object.assign({ layout: boxes }, ...changes.map(patchOf));
}

function patchOf(change: FerroChange): ScenePatch {
  switch (change.kind) {
    case 'leaderboard':
      return { leaderboard: change.to };
    case 'gapDecimals':
      return { gapIntervalDecimals: change.to };
    case 'names':
      return { overlayNameFormats: Object.fromEntries(change.keys.map((key) => [key, 'surname'])) };
    case 'champDensity':
      return { championshipOverlay: { density: DENSITY } };
  }
}
