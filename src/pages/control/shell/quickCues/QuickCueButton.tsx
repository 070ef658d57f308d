/*
 * Turns a cue item into a lamp key: the item's flags become class names, and its state decides
 * whether a press runs the action or explains what is in the way. The parent supplies the caution
 * state and any extra controls, which stand beside the key in one group.
 */
import type { ReactNode } from 'react';
import { CueKey } from '../../../core/ui/Lamp.tsx';
import type { QuickCueItem } from './quickCueOverlayItem.ts';

interface Props {
  item: QuickCueItem;
  isCaution: boolean;
  /** Small controls that belong to it. */
  trailing?: ReactNode;
}

export function QuickCueButton({ item, isCaution, trailing }: Props) {
  const { label, hint, lamp, isDisabled = false, disabledReason, onBlockedClick, onClick } = item;
  // Caution outranks readiness: with both set, the key gets 'flash' and not 'ready-flash'.
  const isFlashing = item.flashUnderCaution === true && isCaution;
  const calls = isFlashing || item.flashReady === true;
  const className = [
    'qcs-btn',
    item.isLive && 'live',
    item.isLive && lamp === 'ready' && 'standby',
    item.isBlocked && 'blocked',
    item.isWaiting && 'waiting',
    item.isHidden && 'lh',
    isFlashing && 'flash',
    !isFlashing && item.flashReady && 'ready-flash',
    item.compact && 'compact',
  ]
    .filter(Boolean)
    .join(' ');
  // A key that calls for attention, or has onBlockedClick, stays pressable though its item is
  // disabled. With the handler, the press goes there; without it, a calling key runs its normal
  // onClick.
  const button = (
    <CueKey
      state={lamp}
      label={label}
      flash={calls}
      className={className}
      disabled={isDisabled && !calls && !onBlockedClick}
      title={isDisabled ? disabledReason : hint}
      onClick={({ currentTarget }) =>
        isDisabled && onBlockedClick ? onBlockedClick(currentTarget) : onClick(currentTarget)
      }
    />
  );
  // Always in its group: a key that is pressed must stay the same element when controls come.
  return (
    <span className="qcs-cue-group">
      {button}
      {trailing}
    </span>
  );
}
