import { isCooldown } from '../../../../common/race/raceTests.ts';
import { useCameraGroupName } from '../../../core/lib/cameraGroups.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useHeldReasons, useNotAvailableReasons } from '../../availability/useReasons.ts';
import type { CueFacts } from './cueState.ts';

/** What `cueState` needs to judge these overlays. */
export function useCueFacts(keys: readonly string[]): CueFacts {
  const { config } = useSceneConfig();
  const blockOf = useNotAvailableReasons(keys);
  const heldOf = useHeldReasons(keys);
  const cameraGroup = useCameraGroupName();
  const replay = useTopic('director', (director) => director.replay.state !== 'live') ?? false;
  const raceOver =
    useTopic('session', ({ sessionKind, racePhase }) => sessionKind === 'race' && isCooldown(racePhase)) ??
    false;
  return { config, blockOf, heldOf, picture: { cameraGroup, replay, raceOver } };
}
