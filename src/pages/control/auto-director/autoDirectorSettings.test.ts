/*
 * Checks the presets against the real default scene, and the position bands against the validator
 * that judges them. Presets are applied by merging their patch, so these tests also depend on the
 * merge going down to single weights.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { validatePositionBands } from '../../logic/race/positionBands.ts';
import { autoDirectorPresets, isPresetOn } from './autoDirectorPresets.ts';
import { bandSets, nextBand, readLastPlace } from './positionBandSets.ts';

test('a preset shows as chosen, changes only what it names, and "balanced" takes it back', () => {
  // Differs from the defaults in a field that "exciting" leaves alone and in a weight that it
  // overwrites, so both outcomes show.
  const own = mergeSceneConfig(defaultSceneConfig, {
    autoDirector: { selectionScope: 'constrain', config: { weights: { leader: 2, battle: 1 } } },
  });
  const lit = autoDirectorPresets.map((preset) => {
    const config = mergeSceneConfig(defaultSceneConfig, { autoDirector: preset.patch });
    // On top of the defaults each preset must light itself alone. One whose values all equal the
    // defaults would light up beside "balanced" and fail here.
    return autoDirectorPresets.flatMap((one) => (isPresetOn(config, one) ? one.id : []));
  });
  expect(lit).toEqual(autoDirectorPresets.map(({ id }) => [id]));

  const press = (config: typeof own, wanted: string) =>
    mergeSceneConfig(config, { autoDirector: autoDirectorPresets.find(({ id }) => id === wanted)?.patch });
  const exciting = press(own, 'exciting').autoDirector;
  expect(exciting.config.weights).toMatchObject({ leader: 2, battle: 1.9, frontRunning: 0.6 });
  expect(exciting.selectionScope).toBe('constrain');
  expect(press(press(own, 'crashes'), 'balanced').autoDirector).toEqual(defaultSceneConfig.autoDirector);
});

test('bands that are offered are good ones', () => {
  for (const bands of Object.values(bandSets)) {
    expect(validatePositionBands({ basis: 'class', bands: [...bands] })).toEqual([]);
  }
  // The last band ends at 10, so the next starts at 11 and takes five places. The rest of 0.2 is
  // below the usual share of 0.25 and is used up.
  expect(nextBand(bandSets.top10, 0.2)).toEqual({ from: 11, to: 15, share: 0.2 });
  expect([nextBand(bandSets.fmb, 0.2), nextBand(bandSets.top10, 0)]).toEqual([null, null]);
  expect(['12', '0', '', 'x', '900'].map(readLastPlace)).toEqual([12, 1, null, null, 64]);
});
