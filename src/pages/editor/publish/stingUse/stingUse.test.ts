/*
 * Checks for each sting kind that, after the patch from armingOf, switching on the overlay's
 * feature is all that is still needed for isMomentOn.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { STING_KINDS } from '#common/domain/stings.ts';
import { stingOverlayOf } from '../../../logic/stings/stingPlay.ts';
import { armingOf, isMomentOn } from './stingUse.ts';

test.each(STING_KINDS)('whoever switches on the sting of "%s" in the editor has it play', (moment) => {
  // The switches are set to off explicitly, so the result doesn't hang on the defaults.
  const off = mergeSceneConfig(defaultSceneConfig, {
    features: { stings: false, 'flag-stings': false },
    popups: { stings: false, flagStings: false },
    stings: { enabled: false },
    flagStings: { enabled: false, moments: { [moment]: { enabled: false } } },
  });
  const armed = mergeSceneConfig(off, armingOf([moment]));
  const features = { [stingOverlayOf(moment)]: true };
  // In order: all off, armed with the overlay still off, armed with the overlay on.
  expect(
    [off, armed, mergeSceneConfig(armed, { features })].map((scene) => isMomentOn(scene, moment)),
  ).toEqual([false, false, true]);
});
