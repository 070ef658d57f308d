import { createContext } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

/** A configuration in place of the one on air, for previews. */
export const SceneConfigOverrideContext = createContext<SceneConfig | null>(null);
