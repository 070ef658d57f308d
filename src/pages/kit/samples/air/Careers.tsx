/*
 * Draws the same career card once for each look, by wrapping it in a scene config of its own
 * rather than passing props.
 */
import { use } from 'react';
import { defaultSceneConfig } from '../../../../common/domain/scene/sceneConfig.ts';
import { SceneConfigOverrideContext } from '../../../core/lib/contexts/SceneConfigOverrideContext.ts';
import { CareerCard } from '../../../overlays/graphics/kit/career/CareerCard.tsx';

/**
 * The style is also the React key below, so no two looks may share one.
 */
const looks = [
  { style: 'dossier' },
  { style: 'ledger', block: 'form', showPhoto: true },
  { style: 'frame', showCar: false, showNumberArt: true },
  { style: 'victory-lane', block: 'form', formCount: 5 },
] as const;

/** The career card in its styles. */
export function Careers() {
  const config = use(SceneConfigOverrideContext) ?? defaultSceneConfig;
  // The look is spread last and wins; what it doesn't name stays as the scene has it.
  return looks.map((look) => (
    <SceneConfigOverrideContext
      key={look.style}
      value={{ ...config, careerCard: { ...config.careerCard, ...look } }}
    >
      <div className="kit-career">
        <CareerCard />
      </div>
    </SceneConfigOverrideContext>
  ));
}
