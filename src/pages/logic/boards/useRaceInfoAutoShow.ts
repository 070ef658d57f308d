/*
 * Watches the session before a race and writes to the scene to bring the race information up, then
 * takes it off when that session gives way to null. The key of the session it fired for is kept in
 * the scene, where both steps read it. The first uses it to fire once per session, the second to
 * recognise what it brought up itself.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { preRaceSession } from '#common/race/sceneMoment.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/** Brings up the race information before each race, once, when the operator wants that; the start takes it off. */
export function useRaceInfoAutoShow(): void {
  const session = useTopic('session', preRaceSession) ?? null;
  const isWanted = useSceneValue(mayShowBeforeRace);
  const firedFor = useSceneValue(autoFiredFor);
  const { change } = useSceneStore();
  useEffect(() => {
    // Storing the key along with `active` keeps the effect from firing again when the operator
    // takes the information off early.
    if (isWanted && session !== null && session !== firedFor)
      change({ raceInfo: { active: true, autoFiredFor: session } });
  }, [isWanted, session, firedFor, change]);

  const isUp = useSceneValue((config) => config.raceInfo.active);
  const before = useRef(session);
  // An effect event reads the latest scene values without making them dependencies, so only a
  // change of session runs the check.
  const follow = useEffectEvent(() => {
    const hasStarted = before.current !== null && session === null;
    // Information that is up without having been fired for this session stays.
    if (hasStarted && isWanted && isUp && before.current === firedFor)
      change({ raceInfo: { active: false } });
    // Has to come after the comparison, which needs the session of the previous run.
    before.current = session;
  });
  useEffect(() => follow(), [session]);
}

function mayShowBeforeRace(config: SceneConfig): boolean {
  // While the grid is active nothing fires; once it goes, the effect can still fire for the same
  // session.
  return config.raceInfo.autoAtPreRace && isOverlayOn(config, 'race-info') && !config.grid.active;
}

function autoFiredFor({ raceInfo }: SceneConfig): string {
  return raceInfo.autoFiredFor;
}
