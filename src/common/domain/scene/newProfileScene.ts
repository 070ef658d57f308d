import type { ScenePatch } from './sceneConfig.ts';

/** What a new profile begins with; an older one goes on as it was. Graphics come and go softly. */
export const newProfileScene = { defaultTransition: { mode: 'fade', ms: 200 } } satisfies ScenePatch;
