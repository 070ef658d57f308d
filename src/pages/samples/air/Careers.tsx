/*
 * Draws the career card once for each look, with a different car in focus each time. Every card
 * gets its own copy of the surrounding scene config and live data through the override contexts,
 * since CareerCard takes no props.
 */
import { use } from 'react';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { demoDriverProfiles } from '../../core/drivers/headshot.ts';
import { demoCars } from '../../core/live/demoField.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { CareerCard } from '../../overlays/graphics/career/CareerCard.tsx';

/**
 * Each look is laid over the surrounding careerCard settings, so what it leaves out stays as it
 * was there. 'dossier' occurs twice, which is why the keys come from the index.
 */
const looks = [
  { style: 'dossier', showPhoto: true },
  { style: 'ledger', block: 'form' },
  { style: 'frame', showCar: false },
  { style: 'victory-lane' },
  { style: 'dossier', block: 'form', formCount: 5, showPhoto: true },
] as const;

/**
 * The demo session with driver profiles added, built once and shared by the cards.
 */
const session = {
  ...demoTopicPayload.session,
  driverProfiles: demoDriverProfiles(demoCars.map(({ custId }) => custId)),
};

/** The career card in its styles, each with another driver. */
export function Careers() {
  const config = use(SceneConfigOverrideContext) ?? defaultSceneConfig;
  const data = use(LiveDataOverrideContext);
  // The index serves as the carIdx in focus, from 0 to 4, and not as a place in the standings.
  // Session and director come from the demo payload whatever data are chosen; if there are no
  // override data, the value stays empty and neither is added.
  return looks.map((look, focusedCarIdx) => (
    <SceneConfigOverrideContext
      key={focusedCarIdx}
      value={{ ...config, careerCard: { ...config.careerCard, ...look } }}
    >
      <LiveDataOverrideContext
        value={data && { ...data, session, director: { ...demoTopicPayload.director, focusedCarIdx } }}
      >
        <div className="kit-career">
          <CareerCard />
        </div>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  ));
}
