import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { defaultSceneConfig } from './sceneConfig.ts';

/** What a new profile begins with; an older one goes on as it was. Graphics come and go softly. */
export const newProfileScene = mergeSceneConfig(defaultSceneConfig, {
  defaultTransition: { mode: 'fade', ms: 200 },
});
