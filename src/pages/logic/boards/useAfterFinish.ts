import equal from 'fast-deep-equal';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isCooldown } from '#common/race/raceStates.ts';
import { useFrameCue } from '../../core/frame/useOverlayCue.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useSettled } from '../../core/timers/useSettled.ts';

/** Both take the whole picture: three classes, one after the other, have their time on the podium before the results. */
const PODIUM_FIRST_MS = 20_000;

/**
 * Whether the board has its moment: the operator calls it up, wants it at all times, or the race is over. `byBest`: it
 * ranks best laps, so it also follows other sessions.
 */
export function useAfterFinish(board: 'results' | 'podium', byBest = false): boolean {
  const { auto, holdMs } = useSceneValue(
    (config) => ({
      auto: config[board].autoAtFinish,
      holdMs: board === 'results' ? resultsHoldMs(config) : 0,
    }),
    equal,
  );
  const cue = useFrameCue();
  const isFinished =
    useTopic(
      'session',
      ({ racePhase, sessionKind }) => isCooldown(racePhase) && (sessionKind === 'race' || byBest),
    ) === true;
  const hasWaited = useSettled(isFinished, holdMs);
  return !auto || cue.on || (isFinished && hasWaited);
}

function resultsHoldMs(config: SceneConfig): number {
  const podiumComes = isOverlayOn(config, 'podium') && config.podium.autoAtFinish;
  return config.results.autoAtFinishHoldMs || (podiumComes ? PODIUM_FIRST_MS : 0);
}
