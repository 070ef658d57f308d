/*
 * Asks the operator to confirm a clip while viewers would see it being made, and reports the
 * answer through two callbacks.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';

interface Props {
  onClip: (neverAgain: boolean) => void;
  onCancel: () => void;
}

export function OnAirQuestion({ onClip, onCancel }: Props) {
  const t = useTranslate();
  // Handed over with "clip now" alone: cancelling drops the tick, so the question comes again next
  // time.
  const [neverAgain, setNeverAgain] = useState(false);
  // Cancel takes the focus at first, so a hasty Enter makes no clip. Escape pressed on any control
  // inside bubbles up to this element.
  return (
    <div
      role="alertdialog"
      aria-label={t('control.clips.onAirConfirm')}
      className="clp-ask"
      onKeyDown={(event) => event.key === 'Escape' && onCancel()}
    >
      <p>{t('control.clips.onAirConfirm')}</p>
      <Check checked={neverAgain} onChange={setNeverAgain}>
        {t('control.clips.onAirDontAsk')}
      </Check>
      <div>
        <Button kind="quiet" size="s" autoFocus onClick={onCancel}>
          {t('control.clips.onAirCancel')}
        </Button>
        <Button size="s" onClick={() => onClip(neverAgain)}>
          {t('control.clips.onAirClipNow')}
        </Button>
      </div>
    </div>
  );
}
