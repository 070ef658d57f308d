import { onboardOnlyRule } from './cameraRules.ts';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { defaultSceneConfig } from './sceneConfig.ts';

/** What a new profile begins with; an older one goes on as it was. */
export const newProfileScene = mergeSceneConfig(defaultSceneConfig, {
  /** Graphics come and go softly. */
  defaultTransition: { mode: 'fade', ms: 200 },
  /** "On board" is no name for a camera beside the track. */
  cameraRules: { 'onboard-bug': onboardOnlyRule },
});
