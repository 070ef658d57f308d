import { useEffect, useState } from 'react';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { useAutoSteward } from './useAutoSteward.ts';

const SENT_MS = 1500;

/** The announcement that race control has prepared for the newest penalty. */
export function AutoStewardSection() {
  const t = useTranslate();
  const offer = useAutoSteward();
  const [text, setText] = useState(offer?.text ?? '');
  const [isSent, setSent] = useBriefState(false, SENT_MS);
  const key = offer?.key;
  const prepared = offer?.text ?? '';
  // Only another announcement takes the operator's words away, not a better wording of this one.
  useEffect(() => setText(prepared), [key]);

  const send = () => {
    if (!getOverlayHubClient().setAnnouncement(text.trim())) return;
    setSent(true);
    offer?.done();
  };
  const sentWords = `${t('control.raceadmin.autostew.send')} ✓`;
  return (
    <PanelBlock
      id="ra.announcement"
      title={t('control.raceadmin.autostew.title')}
      waits={offer !== null}
      summary={offer ? '' : t(isSent ? 'control.raceadmin.autostew.sent' : 'control.raceadmin.autostew.none')}
      className="ra-foot"
    >
      {offer ? (
        <>
          <p className="ra-why">{offer.reason}</p>
          <TextArea
            label={t('control.raceadmin.autostew.title')}
            rows={2}
            maxLength={1024}
            value={text}
            onChange={setText}
          />
          <div className="ra-send">
            <Button kind="quiet" onClick={offer.done}>
              {t('control.raceadmin.autostew.dismiss')}
            </Button>
            <Button size="l" disabled={!text.trim()} onClick={send}>
              {t('control.raceadmin.autostew.send')}
            </Button>
          </div>
        </>
      ) : (
        <p className="ra-why" role="status">
          {isSent ? sentWords : t('control.raceadmin.autostew.none')}
        </p>
      )}
    </PanelBlock>
  );
}
