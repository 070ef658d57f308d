import { use } from 'react';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { Results } from '../../overlays/timing/results/Results.tsx';

const looks = [{ style: 'classic' }, { style: 'cards' }] as const;

/** Boards that take the whole picture, small. */
export function Boards() {
  const config = use(SceneConfigOverrideContext) ?? defaultSceneConfig;
  return looks.map((look) => (
    <SceneConfigOverrideContext
      key={look.style}
      value={{
        ...config,
        features: { ...config.features, results: true },
        results: { ...config.results, autoAtFinish: false, ...look },
      }}
    >
      <div className="kit-board">
        <Results />
      </div>
    </SceneConfigOverrideContext>
  ));
}
