import type { ThemeState } from '../themes/state.ts';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import type { SceneConfig, ScenePatch } from './sceneConfig.ts';
import { leaveStudioPlaces, studioTheme } from './studioPlaces.ts';
import { sceneVariantPatch } from './styleVariants.ts';
import { towerInside } from './towerWidth.ts';

/**
 * What the service makes of the configuration when a theme comes after the look `from`: it has the theme's choices of style,
 * and another look its own places.
 */
export function sceneInLook(
  config: SceneConfig,
  from: string,
  { themeId, sceneVariants }: Pick<ThemeState, 'themeId'> & Partial<Pick<ThemeState, 'sceneVariants'>>,
): SceneConfig {
  const styled = sceneVariants ? mergeSceneConfig(config, sceneVariantPatch(sceneVariants)) : config;
  const isOtherLook = themeId !== from && themeId !== studioTheme;
  return isOtherLook ? mergeSceneConfig(styled, { layout: layoutInLook(styled, from, themeId) }) : styled;
}

function layoutInLook({ layout, leaderboard }: SceneConfig, from: string, to: string): ScenePatch['layout'] {
  const left = leaveStudioPlaces(layout, from);
  const tower = towerInside(left.leaderboard ?? layout.leaderboard, to, leaderboard.roadStyle);
  return { ...left, leaderboard: tower };
}
