import { useEffect } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { preRaceSession } from '../../core/scene/sceneMoment.ts';
import { useSceneControls, useSceneValue } from '../../core/scene/useSceneConfig.ts';

/** Brings up the race information before each race, once, when the operator wants that. */
export function useRaceInfoAutoShow(): void {
  const session = useTopic('session', preRaceSession) ?? null;
  const isWanted = useSceneValue(mayShowBeforeRace);
  const firedFor = useSceneValue(autoFiredFor);
  const { setters } = useSceneControls();
  useEffect(() => {
    if (isWanted && session !== null && session !== firedFor)
      setters.setRaceInfo({ active: true, autoFiredFor: session });
  }, [isWanted, session, firedFor, setters]);
}

function mayShowBeforeRace(config: SceneConfig): boolean {
  return config.raceInfo.autoAtPreRace && isOverlayOn(config, 'race-info') && !config.grid.active;
}

function autoFiredFor({ raceInfo }: SceneConfig): string {
  return raceInfo.autoFiredFor;
}
