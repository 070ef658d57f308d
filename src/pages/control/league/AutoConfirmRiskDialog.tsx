/*
 * Explains what automatic confirmation means before it is switched on, and asks whether results
 * should go to Discord as well. That choice lives here until the operator confirms, when it is
 * handed to the parent with the yes. The parent runs the call and closes the dialog.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import './leagueDeskTexts.ts';

interface Props {
  leagueName: string;
  busy: boolean;
  onCancel: () => void;
  /** `posts`: results also go to the league's Discord. */
  onConfirm: (posts: boolean) => void;
}

export function AutoConfirmRiskDialog({ leagueName, busy, onCancel, onConfirm }: Props) {
  const t = useTranslate();
  // Starts as a no each time the dialog is mounted, so an earlier yes has to be given again.
  const [posts, setPosts] = useState(false);
  // The name is an empty string while unknown, which `??` would let through.
  const league = leagueName || t('control.champ.autoConfirm.thisLeague');
  // Serves the button and the closing of the dialog alike. During the call both do nothing, so the
  // dialog stays until the parent takes it away.
  const cancel = () => {
    if (!busy) onCancel();
  };
  return (
    <Dialog
      wide
      title={t('control.champ.autoConfirm.risk.title', { league })}
      onClose={cancel}
      actions={
        <>
          <Button kind="quiet" autoFocus onClick={cancel}>
            {t('control.champ.autoConfirm.cancel')}
          </Button>
          <Button kind="primary" busy={busy} onClick={() => onConfirm(posts)}>
            {t(busy ? 'control.champ.autoConfirm.busy' : 'control.champ.autoConfirm.risk.confirm')}
          </Button>
        </>
      }
    >
      <p>{t('control.champ.autoConfirm.risk.lead')}</p>
      <ul className="lac-risks">
        <li>{t('control.champ.autoConfirm.risk.li1')}</li>
        <li>
          {t('control.champ.autoConfirm.risk.li2.before')}{' '}
          <b>{t('control.champ.autoConfirm.risk.li2.bold')}</b>{' '}
          {t('control.champ.autoConfirm.risk.li2.after')}
        </li>
        <li>
          {t('control.champ.autoConfirm.risk.li3.before')}{' '}
          <b>{t('control.champ.autoConfirm.risk.li3.bold')}</b>{' '}
          {t('control.champ.autoConfirm.risk.li3.after')}
        </li>
      </ul>
      <p>{t('control.champ.autoConfirm.risk.still')}</p>
      <p>{t('control.champ.autoConfirm.risk.onePc')}</p>
      <Check checked={posts} disabled={busy} onChange={setPosts}>
        {t('control.champ.autoConfirm.risk.discord')}
      </Check>
    </Dialog>
  );
}
