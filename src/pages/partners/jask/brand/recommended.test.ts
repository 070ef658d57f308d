/*
 * Runs the recommendations against a scene held in memory, through the real setters, and checks
 * three things: that applying leaves nothing to change, that a second run writes nothing, and that
 * the fuel warnings are kept within their limits.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { studioPlaces } from '#common/domain/scene/studioPlaces.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { createSceneSetters } from '../../../core/scene/sceneSetters.ts';
import { applyRecommended, fuelWarnings, recommended, recommendedSettings } from './recommended.ts';

function show(scene: ScenePatch = {}) {
  let config: SceneConfig = mergeSceneConfig(newProfileScene, scene);
  let theme: { themeId: string; customThemeId: string } = defaultThemeState;
  const written: string[] = [];
  const setters = createSceneSetters({
    read: () => config,
    subscribe: () => () => {},
    change(patch) {
      // Notes the top-level keys of each scene patch. The theme goes through `setThemeId` and so
      // never shows up here.
      written.push(...Object.keys(patch));
      config = mergeSceneConfig(config, patch);
      return true;
    },
  });
  return {
    written,
    // A function, because each change replaces the object; a plain property would stay at the
    // first one.
    config: () => config,
    changes(fuel = recommended.fuel as { warn: number; critical: number }) {
      const items = Object.entries(recommendedSettings({ theme, config }, fuel));
      return items.flatMap(([id, changes]) => (changes ? [id] : []));
    },
    apply(fuel = recommended.fuel as { warn: number; critical: number }) {
      const setThemeId = (themeId: string) => {
        theme = { themeId, customThemeId: '' };
      };
      applyRecommended({ theme, config }, fuel, { setters, setThemeId });
    },
  };
}

test('once applied, everything is as recommended, whatever the operator had set', () => {
  const odd = show({
    overlayThemes: { leaderboard: 'zeb' },
    layout: {
      leaderboard: { x: 12, scaleX: 0.5, scaleY: 0.6 },
      'driver-card': { ax: 900, ay: 100, scaleX: 2, opacity: 0.5 },
    },
    leaderboard: { classOnly: 3, top3PerClass: true },
  });
  expect(odd.changes()).toHaveLength(11);
  odd.apply();
  expect(odd.changes()).toEqual([]);
  const { layout, leaderboard } = odd.config();
  // The odd scales of 0.5 and 0.6 go back to 1, while the operator's own x of 12 stays.
  expect(layout.leaderboard).toEqual({ x: 12, y: 0, scale: 1, scaleX: 1, scaleY: 1 });
  // The place is replaced by the studio's and the stretch of 2 undone; the opacity is no part of
  // the recommendation and survives.
  expect(layout['driver-card']).toEqual({ ...studioPlaces['driver-card'], scaleX: 1, opacity: 0.5 });
  expect(leaderboard).toMatchObject({ cycleBottom: true, top3PerClass: false, classOnly: null });
});

test('only what differs is written', () => {
  const ready = show();
  ready.apply();
  // Emptied in place, since the setters go on pushing to this same array.
  ready.written.length = 0;
  ready.apply();
  expect(ready.written).toEqual([]);
  const fuel = { warn: 30, critical: 8 };
  expect(ready.changes(fuel)).toEqual(['fuelPct']);
  ready.apply(fuel);
  // One differing item touches one key of the scene, although the whole recommendation was
  // applied.
  expect(ready.written).toEqual(['strategy']);
  expect(ready.config().strategy.fuel).toMatchObject({ warnPct: 30, criticalPct: 8 });
});

// The first number wins: a higher second one is lowered to it, 40 to 20. The outer limits are 90
// for the first and 1 for the second.
test.each([
  [
    { warn: 20, critical: 40 },
    { warn: 20, critical: 20 },
  ],
  [
    { warn: 100, critical: 0 },
    { warn: 90, critical: 1 },
  ],
])('the fuel warnings %j are kept as %j', (typed, kept) => expect(fuelWarnings(typed)).toEqual(kept));
