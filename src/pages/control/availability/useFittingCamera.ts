import { effectiveCameraRule, isHiddenByCamera } from '#common/domain/scene/cameraRules.ts';
import { useCameraGroupName, useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/** The camera to cut to for an overlay that the live one hides, where only some show it; null when there is none. */
export function useFittingCamera(key: string): string | null {
  const live = useCameraGroupName();
  const groups = useCameraGroups();
  return useSceneValue((config) => {
    const rule = effectiveCameraRule(config, key);
    if (rule?.mode !== 'only' || !isHiddenByCamera(config, key, live)) return null;
    // The rule names the best one first.
    const fitting = rule.match.flatMap((part) =>
      groups.filter(({ name }) => name.toLowerCase().includes(part.toLowerCase())),
    );
    return fitting[0]?.name ?? null;
  });
}
