import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { AvailabilityContext } from './availabilityContext.ts';
import { notAvailableReason } from './blockReasons.ts';

/** Switched on, and it has come up: by itself, for a finished session, or because the operator holds it there. */
export function isBoardUp(key: string, context: AvailabilityContext | null, config: SceneConfig): boolean {
  return isOverlayOn(config, key) && notAvailableReason(key, context, config) === null;
}
