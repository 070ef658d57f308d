// What viewers see of an overlay, as the operator's lamps tell it.
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { LivePicture } from '#common/domain/scene/visibility.ts';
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
  /** The overlays that viewers see. */
  readonly seen: ReadonlySet<string>;
}

/** Only the operator can change these; the others pass with the race. */
const finalKinds: ReadonlySet<BlockKind> = new Set(['off', 'setup', 'theme']);

export function cueState(key: string, { config, blockOf, heldOf, seen }: CueFacts): CueState {
  const isOn = key === 'race-info' ? config.raceInfo.active : isOverlayOn(config, key);
  const block = blockOf(key);
  const held = isOn ? heldOf(key) : null;
  const lamp = (): LampState => {
    if (!isOn) return 'off';
    // No reason to be off air counts against what the pages on air say.
    if (seen.has(key)) return 'air';
    if (config.layout[key]?.hidden) return 'hidden';
    if (block) return finalKinds.has(block.kind) ? 'warn' : 'wait';
    return 'ready';
  };
  return { lamp: lamp(), isOn, block, held };
}
