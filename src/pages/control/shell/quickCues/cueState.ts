// What viewers see of an overlay, as the operator's lamps tell it.
import { findOverlay } from '../../../../common/domain/overlays/lookup.ts';
import { isOverlayOn } from '../../../../common/domain/scene/features.ts';
import type { SceneConfig } from '../../../../common/domain/scene/sceneConfig.ts';
import { type LivePicture, notOnAirReason } from '../../../../common/domain/scene/visibility.ts';
import type { LampState } from '../../../core/ui/Lamp.tsx';
import type { BlockKind, BlockReason, HeldReason } from '../../availability/reasons.ts';

export interface CueState {
  readonly lamp: LampState;
  /** Switched on, whether viewers see it or not. */
  readonly isOn: boolean;
  readonly block: BlockReason | null;
  readonly held: HeldReason | null;
}

export interface CueFacts {
  readonly config: SceneConfig;
  readonly blockOf: (key: string) => BlockReason | null;
  readonly heldOf: (key: string) => HeldReason | null;
  readonly picture: LivePicture;
}

/** Only the operator can change these; the others pass with the race. */
const finalKinds: ReadonlySet<BlockKind> = new Set(['off', 'setup', 'theme']);

export function cueState(key: string, { config, blockOf, heldOf, picture }: CueFacts): CueState {
  const isOn = key === 'race-info' ? config.raceInfo.active : isOverlayOn(config, key);
  const block = blockOf(key);
  const held = isOn ? heldOf(key) : null;
  const lamp = (): LampState => {
    if (!isOn) return 'off';
    if (config.layout[key]?.hidden) return 'hidden';
    if (block) return finalKinds.has(block.kind) ? 'warn' : 'wait';
    // Seen for seconds in hours: shown as on air, it would keep half the desk red.
    const isPopup = findOverlay(key)?.popup !== undefined;
    const isKeptOff = notOnAirReason(config, key, picture) !== null;
    return isPopup || held || isKeptOff ? 'ready' : 'air';
  };
  return { lamp: lamp(), isOn, block, held };
}
