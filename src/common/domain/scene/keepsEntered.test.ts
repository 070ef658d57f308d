/*
 * Checks that a mistyped value, once corrected, leaves the configuration as it was before the
 * slip. Each case lays its entered values over the new-profile scene, merges the slip, then merges
 * the correction. Both writes are functions of the configuration at that moment, so the correction
 * builds on the slipped state and can't bring back anything the slip dropped.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { newProfileScene } from './newProfileScene.ts';
import { normaliseNorvanePitStrategy } from './norvane/pitStrategy.ts';
import type { SceneConfig, ScenePatch } from './sceneConfig.ts';

/**
 * Three of these stops lie beyond the slip to 24 laps; cutting stops by race length on storing
 * would lose laps 60, 120 and 200 for good.
 */
const stops = [5, 60, 120, 200].map((lap) => ({ lap, litres: 40, sec: 20 }));
/**
 * The figures are chosen so that each slip contradicts one of them: 96.5 litres at the start
 * against a tank of 11, 2.8 against a highest consumption of 0.3, 22 seconds against 2.
 */
const sheet = normaliseNorvanePitStrategy({
  ...{ laps: 240, tankL: 110, startFuelL: 96.5, burnMinL: 2.8, burnMaxL: 3 },
  ...{ pitDeltaMinSec: 22, pitDeltaMaxSec: 25, strategies: [{ name: 'Four stops', stops }] },
});
const fuelSheet = (part: object): ScenePatch => ({ norvanePitStrategy: { ...sheet, ...part } });
const fuelWarning =
  (warnPct: number) =>
  (now: SceneConfig): ScenePatch => ({
    strategy: { fuel: { ...now.strategy.fuel, warnPct } },
  });

/** Each field is written as its form writes it: beside all that is stored at that moment. */
const typed =
  (part: object) =>
  ({ norvanePitStrategy: now }: SceneConfig): ScenePatch => ({
    norvanePitStrategy: normaliseNorvanePitStrategy({ ...now, ...part }),
  });

type Write = (now: SceneConfig) => ScenePatch;

// A value that doesn't apply at the moment is left out where it is shown, never where it is stored.
test.each<[string, ScenePatch, slip: Write, mended: Write]>([
  ['the laps of a race with planned stops', fuelSheet({}), typed({ laps: 24 }), typed({ laps: 240 })],
  ['a tank below the fuel at the start', fuelSheet({}), typed({ tankL: 11 }), typed({ tankL: 110 })],
  ['a consumption below the best one', fuelSheet({}), typed({ burnMaxL: 0.3 }), typed({ burnMaxL: 3 })],
  ['the time of the pit lane', fuelSheet({}), typed({ pitDeltaMaxSec: 2 }), typed({ pitDeltaMaxSec: 25 })],
  ['a fuel warning below the critical one', {}, fuelWarning(2), fuelWarning(25)],
])('a slip in %s takes nothing away', (_, entered, slip, mended) => {
  // The slip has to show up in the stored record first; otherwise the last comparison would pass
  // without proving anything.
  const before = mergeSceneConfig(newProfileScene, entered);
  const slipped = mergeSceneConfig(before, slip(before));
  expect(slipped).not.toEqual(before);
  expect(mergeSceneConfig(slipped, mended(slipped))).toEqual(before);
});
