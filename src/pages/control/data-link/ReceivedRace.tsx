/*
 * Shows how a receiving link stands, offers a new connection while it is down, and leads back to
 * this machine's own race. The status comes in as a prop from the panel's subscription, so nothing
 * about the link is stored here. The way back is shown in every link state and calls the bridge
 * itself, after a confirmation.
 */
import { useState } from 'react';
import type { DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { LinkRow } from '../../core/ui/LinkRow.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { useSeenOverlays } from '../monitor/obsSources.ts';
import { ConnectForm } from './ConnectForm.tsx';

/** The race here is another machine's: how the link stands, and the way back, which needs nothing of that machine. */
export function ReceivedRace({ link }: { link: DataLinkReceiverStatus }) {
  const t = useTranslate();
  const { state, senderName: sender, refused, versionMismatch } = link;
  const isUp = state === 'connected';
  // A refusal code picks its own text and goes before the general note about a lost link. The row
  // shows this reason only while the link isn't up.
  const reason = refused ? t(`control.dataLink.refused.${refused}`) : t('control.dataLink.lost.note');
  return (
    <section className="dl-part">
      <LinkRow
        icon="plug-connected"
        failed={!isUp && state !== 'connecting'}
        fact={t(isUp ? 'control.dataLink.shows' : 'control.dataLink.lost', { sender })}
        note={isUp ? t('control.dataLink.shows.note') : reason}
      >
        <WayBack sender={sender} />
      </LinkRow>
      {isUp && versionMismatch && <Message>{t('control.dataLink.version', { sender })}</Message>}
      {!isUp && <ConnectForm lost={link} />}
    </section>
  );
}

function WayBack({ sender }: { sender: string }) {
  const t = useTranslate();
  const onAir = useSeenOverlays().size;
  const [isAsking, setAsking] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  // Only a failure resets the dialog: it closes, the message appears beside the button, and
  // leaving can be tried again. After a success it stays open and busy until this component goes
  // away.
  const leave = async () => {
    setBusy(true);
    try {
      await getBridge().dataLinkDisconnect?.();
    } catch {
      setFailed(true);
      setAsking(false);
      setBusy(false);
    }
  };
  return (
    <>
      {hasFailed && <Message>{t('control.dataLink.failed')}</Message>}
      <Button onClick={() => setAsking(true)}>{t('control.dataLink.back')}</Button>
      {isAsking && (
        <ConfirmDialog
          title={t('control.dataLink.back.ask', { sender })}
          text={t('control.dataLink.back.body')}
          confirmWords={t('control.dataLink.back.yes')}
          onAir={onAir}
          busy={isBusy}
          onConfirm={() => void leave()}
          onCancel={() => setAsking(false)}
        />
      )}
    </>
  );
}
