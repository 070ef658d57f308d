import { defaultCameraRule } from '../overlays/lookup.ts';
import type { CameraRule } from '../overlays/registry.ts';
import type { SceneConfig } from './sceneConfig.ts';

/** A camera group whose lower-cased name holds one of these is on board a car. */
export const onboardCameraHints = ['cockpit', 'roll bar', 'gyro', 'nose', 'gearbox', 'susp'] as const;

/** Shows a driver's overlay only while the picture comes from on board. */
export const onboardOnlyRule: CameraRule = { mode: 'only', match: onboardCameraHints };

/** The operator's rule, else the overlay's own; null when no camera hides it. */
export function effectiveCameraRule(
  config: Pick<SceneConfig, 'cameraRules'>,
  key: string,
): CameraRule | null {
  const rule = config.cameraRules[key] ?? defaultCameraRule(key);
  return rule?.mode === 'off' ? null : rule;
}

/** Whether the rules take the overlay off for the live camera group. An unknown group hides nothing. */
export function isHiddenByCamera(
  config: Pick<SceneConfig, 'cameraRules'>,
  key: string,
  cameraGroup: string | null | undefined,
): boolean {
  const rule = cameraGroup ? effectiveCameraRule(config, key) : null;
  if (!rule || !cameraGroup) return false;
  const name = cameraGroup.toLowerCase();
  const matches = rule.match.some((part) => name.includes(part.toLowerCase()));
  return rule.mode === 'only' ? !matches : matches;
}
