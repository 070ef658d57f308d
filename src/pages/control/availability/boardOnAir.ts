// Boards that wait for the end of the race: whether it is their turn.
import { isCueHeld } from '#common/domain/control/cues.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { AvailabilityContext } from './availabilityContext.ts';
import { notAvailableReason, raceStateBlockReason } from './blockReasons.ts';

/** Switched on, and it has come up: by itself, for a finished session, or because the operator holds it there. */
export function isBoardUp(key: string, context: AvailabilityContext | null, config: SceneConfig): boolean {
  if (!isOverlayOn(config, key) || notAvailableReason(key, context, config)) return false;
  if (!context || (key !== 'results' && key !== 'podium')) return true;
  const isPicked = key === 'results' ? context.resultsFromSession : context.podiumFromSession;
  if (isPicked || isCueHeld(config, key, context.cueSessionUid)) return true;
  // A cue that showed it for a moment doesn't keep it up.
  return raceStateBlockReason(key, context, { ...config, overlayCues: {} }) === null;
}
