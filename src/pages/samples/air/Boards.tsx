/*
 * Draws the results board in two styles and then the podium, each inside its own scene config. The
 * surrounding config, or the default one, is the base, and each board gets a changed copy of it.
 */
import { use } from 'react';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { Podium } from '../../overlays/timing/podium/Podium.tsx';
import { Results } from '../../overlays/timing/results/Results.tsx';

/**
 * 'classic' occurs twice, so the style can't serve as the key and the index does. The style is
 * written to the results settings only; for Podium it changes nothing in the podium settings.
 */
const looks = [
  { style: 'classic', Board: Results },
  { style: 'cards', Board: Results },
  { style: 'classic', Board: Podium },
] as const;

/** Boards that take the whole picture, small. */
export function Boards() {
  const config = use(SceneConfigOverrideContext) ?? defaultSceneConfig;
  // Both features are switched on and autoAtFinish is switched off for each board, whatever the
  // surrounding config says.
  return looks.map(({ style, Board }, index) => (
    <SceneConfigOverrideContext
      key={index}
      value={{
        ...config,
        features: { ...config.features, results: true, podium: true },
        results: { ...config.results, autoAtFinish: false, style },
        podium: { ...config.podium, autoAtFinish: false },
      }}
    >
      <div className="kit-board">
        <Board />
      </div>
    </SceneConfigOverrideContext>
  ));
}
