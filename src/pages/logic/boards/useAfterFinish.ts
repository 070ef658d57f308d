import equal from 'fast-deep-equal';
import { isCooldown } from '#common/race/raceStates.ts';
import { useFrameCue } from '../../core/frame/useOverlayCue.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useSettled } from '../../core/timers/useSettled.ts';

/**
 * Whether the board has its moment: the operator calls it up, wants it at all times, or the race is over. `byBest`: it
 * ranks best laps, so it also follows other sessions.
 */
export function useAfterFinish(board: 'results' | 'podium', byBest = false): boolean {
  const { auto, holdMs } = useSceneValue(
    (config) => ({
      auto: config[board].autoAtFinish,
      holdMs: board === 'results' ? config.results.autoAtFinishHoldMs : 0,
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
