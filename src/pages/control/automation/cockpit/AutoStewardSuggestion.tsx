/*
 * Offers a prepared text with one button to send it and one to dismiss it, and tells the parent
 * when the sending was accepted.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import type { AutoStewardOffer } from '../../race-admin/useAutoSteward.ts';

interface Props {
  offer: AutoStewardOffer;
  onSent: () => void;
}

/** An announcement that race control has prepared. */
export function AutoStewardSuggestion({ offer, onSent }: Props) {
  const t = useTranslate();
  // The result of air decides: if it is false, onSent is not called and the parent shows no note
  // that the text was sent.
  const send = () => {
    if (offer.air(offer.text)) onSent();
  };
  return (
    <div className="ck-place ck-strip wait ck-ask" role="status" title={offer.reason}>
      <b>{t('control.cp.stew.label')}</b>
      <span className="ck-text">{offer.text}</span>
      <Button size="s" onClick={send}>
        {t('control.raceadmin.autostew.send')}
      </Button>
      <Button size="s" kind="quiet" icon="x" label={t('control.arc.feed.dismiss')} onClick={offer.dismiss} />
    </div>
  );
}
