/*
 * Explains beside a key why its overlay shows nothing, and offers a fix, a way to ignore the
 * reason, and a way to close. The texts come from explainBlock for the block handed in; the parent
 * decides when the popover is there and takes it away in onClose. Listeners on the whole document
 * close it too, because the focus may never enter it.
 */
import { useEffect, useEffectEvent } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Float } from '../../../core/ui/Float.tsx';
import { floatExits } from '../../../core/ui/floatExits.ts';
import {
  focusOverlayOnOpen,
  hasControlPage,
  openControlPage,
} from '../../../core/windows/controlNavigation.ts';
import { dismissReason } from '../../availability/availabilityMarks.ts';
import { type BlockReason, explainBlock } from '../../availability/reasons.ts';
import { FixButton } from '../../board/FixButton.tsx';
import '../shellTexts.ts';

interface Props {
  overlayKey: string;
  label: string;
  block: BlockReason;
  anchor: HTMLElement;
  onClose: () => void;
}

/** At the key of an overlay that is on and shows nothing: why, and what helps. */
export function CueBlockPopover({ overlayKey, label, block, anchor, onClose }: Props) {
  const t = useTranslate();
  const { reason, fix } = explainBlock(t, block);
  const { leave, onKeyDown } = floatExits(anchor, onClose);
  useLeftAlone(anchor, onClose);
  // The overlay is noted before the page is opened, so that the page can find it when it comes up.
  // The popover closes only if the page did open; otherwise the explanation stays.
  const openSettings = () => {
    focusOverlayOnOpen(overlayKey);
    if (openControlPage('overlays')) onClose();
  };
  return (
    <Float anchor={anchor} gap={6} onClose={onClose} className="qcs-why" role="status" onKeyDown={onKeyDown}>
      <b>{t('control.qcs.why', { label })}</b>
      <p>{reason}</p>
      <p>{fix}</p>
      <div className="qcs-why-foot">
        <FixButton
          overlayKey={overlayKey}
          label={label}
          block={block}
          size="s"
          onOpenSettings={hasControlPage('overlays') ? openSettings : undefined}
          onClose={onClose}
        />
        <Button
          kind="quiet"
          size="s"
          title={t('control.air.ignore.title')}
          onClick={() => {
            // Marks just this reason for this overlay as dismissed, then leaves the same way as
            // the close button.
            dismissReason(overlayKey, block.reason);
            leave();
          }}
        >
          {t('control.air.ignore')}
        </Button>
        <Button kind="quiet" size="s" onClick={leave}>
          {t('control.air.why.close')}
        </Button>
      </div>
    </Float>
  );
}

/** It never takes the focus by itself: it leaves with Escape at its key, and once the operator goes on elsewhere by keys. */
function useLeftAlone(anchor: HTMLElement, onClose: () => void): void {
  // Calls the latest onClose without being a dependency: a parent that passes a new function at
  // each render doesn't make the effect subscribe again.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    const onFocus = ({ target }: FocusEvent) => {
      // Focus on the key or inside the popover doesn't close it. The popover is found by its
      // class, so 'qcs-why' must stay the same here and on the Float.
      const isOwn = target instanceof Element && (anchor.contains(target) || target.closest('.qcs-why'));
      if (!isOwn) close();
    };
    // Listens on the document, since Escape may be pressed while the focus is still on the key,
    // outside the popover.
    const onKeyDown = ({ key }: KeyboardEvent) => {
      if (key === 'Escape') close();
    };
    document.addEventListener('focusin', onFocus);
    document.addEventListener('keydown', onKeyDown);
    return () => {
      document.removeEventListener('focusin', onFocus);
      document.removeEventListener('keydown', onKeyDown);
    };
  }, [anchor]);
}
