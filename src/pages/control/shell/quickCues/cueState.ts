// What viewers see of an overlay, as the operator's lamps tell it.
import { isCalledUp } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { LivePicture } from '#common/domain/scene/visibility.ts';
import type { LampState } from '../../../core/ui/Lamp.tsx';
import type { BlockReason, HeldReason } from '../../availability/reasons.ts';

export type OverlayLamp = Extract<LampState, 'off' | 'air' | 'hidden' | 'warn' | 'wait' | 'ready'>;

export interface CueState {
  readonly lamp: OverlayLamp;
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
  /** Those that the operator has called up and that don't show yet. */
  readonly waiting: ReadonlySet<string>;
  /** What the operator has called a graphic of his own. */
  readonly ownNameOf?: (key: string) => string | undefined;
}

export function cueState(key: string, facts: CueFacts): CueState {
  const { config } = facts;
  const isOn = isCalledUp(config, key);
  return {
    lamp: overlayLamp(key, isOn, facts),
    isOn,
    block: facts.blockOf(key),
    held: isOn ? facts.heldOf(key) : null,
  };
}

/** "warn": the operator has called it up and it can't show; "wait": it was on before it had nothing to show. */
export function overlayLamp(key: string, isOn: boolean, facts: CueFacts): OverlayLamp {
  if (!isOn) return 'off';
  // No reason to be off air counts against what the pages on air say.
  if (facts.seen.has(key)) return 'air';
  if (facts.config.layout[key]?.hidden) return 'hidden';
  // A race that runs has its grid behind it; other moments may still come.
  const isOver = facts.heldOf(key)?.reason === 'gridRaceStarted';
  const block = facts.blockOf(key);
  // The finish will bring it up, with nobody's help.
  const comesByItself = block?.reason === 'afterFinish' && !facts.waiting.has(key);
  if (isOver || (block && !comesByItself)) return facts.waiting.has(key) ? 'warn' : 'wait';
  return 'ready';
}
