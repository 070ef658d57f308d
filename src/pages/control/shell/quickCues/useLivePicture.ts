import type { LivePicture } from '#common/domain/scene/visibility.ts';
import { isCooldown } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { useCameraGroupName } from '../../../core/cameras/cameraGroups.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

/** What of the picture decides whether a graphic shows. */
export function useLivePicture(): Required<LivePicture> {
  const cameraGroup = useCameraGroupName();
  const replay = useTopic('director', (director) => director.replay.state !== 'live') ?? false;
  const raceOver =
    useTopic('session', ({ sessionKind, racePhase }) => sessionKind === 'race' && isCooldown(racePhase)) ??
    false;
  const session = useTopic('session', sessionKey) ?? null;
  return { cameraGroup, replay, raceOver, session };
}
