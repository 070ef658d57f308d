import { defaultCameraRule } from '#common/domain/overlays/lookup.ts';
import type { CameraRule } from '#common/domain/overlays/registry.ts';
import { effectiveCameraRule } from '#common/domain/scene/cameraRules.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

export interface CameraRuleView {
  /** Empty: no camera hides the overlay. */
  readonly mode: '' | 'only' | 'hide';
  /** Parts of camera names, as they are typed: "cockpit, roll bar". */
  readonly matchText: string;
  /** The overlay's own rule counts, since the operator has set none. */
  readonly isDefault: boolean;
}

export function cameraRuleView(config: Pick<SceneConfig, 'cameraRules'>, overlayKey: string): CameraRuleView {
  const rule = effectiveCameraRule(config, overlayKey);
  if (!rule || rule.mode === 'off') {
    const usual = defaultCameraRule(overlayKey)?.match ?? ['cockpit'];
    return { mode: '', matchText: usual.join(', '), isDefault: false };
  }
  const isDefault = config.cameraRules[overlayKey] === undefined;
  return { mode: rule.mode, matchText: rule.match.join(', '), isDefault };
}

/** What to store; null where the overlay needs no rule to be free of one. */
export function cameraRuleFromForm(
  overlayKey: string,
  mode: CameraRuleView['mode'],
  matchText: string,
): CameraRule | null {
  if (mode === '') return defaultCameraRule(overlayKey) && { mode: 'off', match: [] };
  const match = matchText.split(',').map((part) => part.trim());
  return { mode, match: match.filter((part) => part !== '') };
}
