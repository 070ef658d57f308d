// One overlay as a key of the quick cues: what it shows, and what a press does.
import { customCommandId } from '#common/domain/control/commands.ts';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SceneControls } from '../../../core/scene/useSceneConfig.ts';
import type { LampState } from '../../../core/ui/Lamp.tsx';
import { trackUsage } from '../../../core/windows/trackUsage.ts';
import { explainCue, pressOverlay } from '../../availability/pressOverlay.ts';
import type { BlockReason } from '../../availability/reasons.ts';
import { tipWithKey } from '../../director/hotkeys/bindings.ts';
import { type CueFacts, cueState } from './cueState.ts';
import { whyNotSeen } from './whyNotSeen.ts';

export interface QuickCueItem {
  readonly id: string;
  readonly label: string;
  readonly hint: string;
  readonly lamp: LampState;
  readonly isLive?: boolean;
  readonly isBlocked?: boolean;
  readonly isWaiting?: boolean;
  readonly isHidden?: boolean;
  readonly isDisabled?: boolean;
  readonly disabledReason?: string;
  /** Calls the operator. */
  readonly flashUnderCaution?: boolean;
  readonly flashReady?: boolean;
  readonly compact?: boolean;
  readonly onClick: (button: HTMLElement) => void;
  /** In place of `onClick` while disabled. */
  readonly onBlockedClick?: (button: HTMLElement) => void;
  /** Why it doesn't show, for the controls beside it. */
  readonly block?: BlockReason | null;
  readonly overlayKey?: string;
}

export interface CueTools {
  readonly t: Translate;
  readonly facts: CueFacts;
  readonly actions: Pick<SceneControls['actions'], 'setFeatureManual' | 'setRaceInfoUp'>;
  /** Tells at the key why the overlay doesn't show yet; null takes it away. */
  readonly explain: (key: string | null, button?: HTMLElement) => void;
}

export function quickCueOverlayItem(key: string, label: string, tools: CueTools): QuickCueItem {
  const { t, facts } = tools;
  const { lamp, isOn, block } = cueState(key, facts);
  /** On air, or ready to come up by itself. */
  const isLive = lamp === 'air' || lamp === 'ready';
  const isHidden = lamp === 'hidden';
  const isWaiting = lamp === 'wait';
  const hint = () => {
    const why = whyNotSeen(t, { key, label, lamp }, facts);
    if (why !== null) return why;
    const tip = isLive ? t('control.qcs.pin.onAir', { label }) : t('control.qcs.pin.takeOnAir', { label });
    return tipWithKey(tip, facts.config, toggleCommandId(key));
  };
  return {
    id: `ov-${key}`,
    overlayKey: key,
    label,
    hint: hint(),
    lamp,
    isLive,
    isBlocked: lamp === 'warn',
    isWaiting,
    isHidden,
    block: isOn && !isLive ? block : null,
    onClick(button) {
      const explain = (why: string | null) => tools.explain(why, button);
      if (key === 'race-info' && !isWaiting) {
        switchRaceInfo(isOn, explain, tools);
        return;
      }
      const { setFeatureManual } = tools.actions;
      const pressed = { key, isOn: isOverlayOn(facts.config, key), isWaiting, isBlocked: block !== null };
      pressOverlay(pressed, { setFeatureManual, explain, from: 'quick-cue' });
    },
  };
}

/** The command that does the same as the key. */
function toggleCommandId(key: string): string {
  if (key === 'race-info') return 'overlays.raceInfoTakeover';
  const graphic = graphicIdOfKey(key);
  return graphic === null ? `overlay.toggle.${key}` : customCommandId('toggle', graphic);
}

function switchRaceInfo(
  isOn: boolean,
  explain: (key: string | null) => void,
  { facts, actions }: CueTools,
): void {
  // The window itself tells of what couldn't be sent.
  if (!actions.setRaceInfoUp(!isOn)) return;
  const wasOff = !isOverlayOn(facts.config, 'race-info');
  if (!isOn && wasOff && facts.blockOf('race-info')) explainCue('race-info', explain);
  else explain(null);
  trackUsage('scene_armed', { scene: 'race-info', armed: !isOn });
}
