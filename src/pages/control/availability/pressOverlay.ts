// What a press on a graphic's key does, wherever the key stands.
import type { SceneControls } from '../../core/scene/useSceneConfig.ts';
import { trackOverlayToggled } from '../../core/windows/trackUsage.ts';
import { clearMarks, setWaitingMark } from './availabilityMarks.ts';
import { checkCovers } from './coverCheck.ts';

export interface PressedOverlay {
  readonly key: string;
  readonly isOn: boolean;
  /** It was on before it had nothing to show. */
  readonly isWaiting: boolean;
  readonly isBlocked: boolean;
}

export interface PressTools {
  readonly setFeatureManual: SceneControls['actions']['setFeatureManual'];
  /** Tells at the key why the graphic doesn't show yet; null takes it away. */
  readonly explain: (key: string | null) => void;
  readonly from: 'board' | 'quick-cue';
}

/**
 * Puts the graphic on air or takes it off. One that waits stays on, and says why it doesn't show. Returns whether it was
 * switched on.
 */
export function pressOverlay(
  overlay: PressedOverlay,
  { setFeatureManual, explain, from }: PressTools,
): boolean {
  const { key, isOn, isWaiting } = overlay;
  // One whose moment is over has nothing to wait for.
  if (isWaiting && overlay.isBlocked) {
    explainCue(key, explain);
    return false;
  }
  // The window itself tells of what couldn't be sent.
  if (!setFeatureManual(key, !isOn)) return false;
  checkCovers(key, !isOn);
  if (isOn) clearMarks(key);
  if (!isOn && overlay.isBlocked) explainCue(key, explain);
  else explain(null);
  trackOverlayToggled(key, !isOn, from);
  return !isOn;
}

/** The operator has called it up, and hears why it can't show. */
export function explainCue(key: string, explain: PressTools['explain']): void {
  setWaitingMark(key);
  explain(key);
}
