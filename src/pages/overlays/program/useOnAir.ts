import equal from 'fast-deep-equal';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { isKilled } from '#common/domain/scene/visibility.ts';
import { useCameraGroupName } from '../../core/cameras/cameraGroups.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/** The overlays that are switched on, and those that the camera or a replay takes off. */
export function useOnAir(keys: readonly string[]) {
  const cameraGroup = useCameraGroupName();
  const replay = useTopic('director', (director) => director.replay.state !== 'live') ?? false;
  return useSceneValue(
    (config) => ({
      on: keys.filter((key) => isOverlayOn(config, key)),
      killed: keys.filter((key) => isKilled(config, key, { cameraGroup, replay })),
    }),
    equal,
  );
}
