// One overlay as a key of the quick cues: what it shows, and what a press does.
import { customCommandId } from '#common/domain/control/commands.ts';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SceneControls } from '../../../core/scene/useSceneConfig.ts';
import type { LampState } from '../../../core/ui/Lamp.tsx';
import { trackOverlayToggled, trackUsage } from '../../../core/windows/trackUsage.ts';
import { clearMarks, setWaitingMark } from '../../availability/availabilityMarks.ts';
import { type BlockReason, explainBlock, heldReasonKey } from '../../availability/reasons.ts';
import { tipWithKey } from '../../director/hotkeys/bindings.ts';
import { type CueFacts, cueState } from './cueState.ts';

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
  readonly actions: Pick<SceneControls['actions'], 'setFeatureManual'>;
  readonly setters: Pick<SceneControls['setters'], 'setRaceInfo'>;
  /** Tells at the key why the overlay doesn't show yet; null takes it away. */
  readonly explain: (key: string | null, button?: HTMLElement) => void;
}

export function quickCueOverlayItem(key: string, label: string, tools: CueTools): QuickCueItem {
  const { t, facts } = tools;
  const { lamp, isOn, block, held } = cueState(key, facts);
  /** On air, or ready to come up by itself. */
  const isLive = lamp === 'air' || lamp === 'ready';
  const isHidden = lamp === 'hidden';
  const isWaiting = lamp === 'wait';
  const hint = () => {
    if (isHidden) return t('control.layoutHidden.title', { label });
    if (isOn && !isLive && block) {
      const { reason, fix } = explainBlock(t, block);
      return `${reason} ${fix}`;
    }
    if (lamp === 'ready' && held) return t(heldReasonKey(held), { sec: facts.config.battles.closenessSec });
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
      if (isWaiting) cueAgain(key, button, tools);
      else if (key === 'race-info') switchRaceInfo(isLive, button, tools);
      else switchOverlay(key, button, tools);
    },
  };
}

/** The command that does the same as the key. */
function toggleCommandId(key: string): string {
  if (key === 'race-info') return 'overlays.raceInfoTakeover';
  const graphic = graphicIdOfKey(key);
  return graphic === null ? `overlay.toggle.${key}` : customCommandId('toggle', graphic);
}

function cueAgain(key: string, button: HTMLElement, { explain }: CueTools): void {
  setWaitingMark(key);
  explain(key, button);
}

/** Called up with a reason not to show, it says so at once. */
function explainWhenBlocked(key: string, button: HTMLElement, tools: CueTools): void {
  if (tools.facts.blockOf(key)) cueAgain(key, button, tools);
  else tools.explain(null);
}

function switchRaceInfo(isLive: boolean, button: HTMLElement, tools: CueTools): void {
  const { facts, actions, setters } = tools;
  if (isLive) {
    setters.setRaceInfo({ active: false });
  } else {
    const wasOff = !isOverlayOn(facts.config, 'race-info');
    if (wasOff) actions.setFeatureManual('race-info', true);
    setters.setRaceInfo({ active: true });
    if (wasOff) explainWhenBlocked('race-info', button, tools);
    else tools.explain(null);
  }
  trackUsage('scene_armed', { scene: 'race-info', armed: !isLive });
}

function switchOverlay(key: string, button: HTMLElement, tools: CueTools): void {
  const enabled = !isOverlayOn(tools.facts.config, key);
  if (!tools.actions.setFeatureManual(key, enabled)) return;
  if (enabled) {
    explainWhenBlocked(key, button, tools);
  } else {
    clearMarks(key);
    tools.explain(null);
  }
  trackOverlayToggled(key, enabled, 'quick-cue');
}
