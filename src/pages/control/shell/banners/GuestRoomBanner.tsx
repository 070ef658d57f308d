/*
 * Warns the operator in two cases that the relay status reports as stranded: guests are waiting,
 * or they hold an old link. Waiting guests get a banner whose main button depends on whether the
 * account is signed in; an old link gets one with the new link to copy. Only the second can be
 * dismissed here, and the dismissal lasts no longer than the component.
 */
import { useState } from 'react';
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import { useAccountSession } from '../../../core/account/useAccountSession.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import { openControlPage } from '../../../core/windows/controlNavigation.ts';
import './bannerTexts.ts';

/** Guests can't see the race, and only the operator can help them. */
export function GuestRoomBanner() {
  const t = useTranslate();
  const { relayGetStatus, onRelayStatus, relayClose } = getBridge();
  const [status] = useBridgeStatus<RelayStatus>(relayGetStatus, onRelayStatus);
  // Holds the link whose banner was dismissed, not a plain flag.
  const [closed, setClosed] = useState('');
  // The room belongs to the account: nothing opens it before he is signed in again.
  const isSignedOut = useAccountSession()?.loggedIn === false;
  // Only a session known to be signed out leads to the sign-in button; while the session is
  // unknown, the room button is shown. Closing the room doesn't hide the banner by itself: it goes
  // when the status stops saying 'waiting'.
  if (status?.stranded === 'waiting') {
    return (
      <Banner
        lane
        alert
        level="warn"
        fact={t('control.cp.guests.waiting')}
        actions={
          <>
            {isSignedOut ? (
              <Button size="s" onClick={() => openControlPage('settings', 'account')}>
                {t('control.cp.guests.signIn')}
              </Button>
            ) : (
              <Button size="s" onClick={() => openControlPage('cloud')}>
                {t('control.cp.guests.showRoom')}
              </Button>
            )}
            <Button kind="quiet" size="s" onClick={() => void relayClose?.().catch(() => {})}>
              {t('control.cp.guests.leaveClosed')}
            </Button>
          </>
        }
      >
        {t(isSignedOut ? 'control.cp.guests.signedOutBody' : 'control.cp.guests.waitingBody')}
      </Banner>
    );
  }
  // Dismissing the banner for link A keeps it away while the status still carries A; when the
  // status brings link B, the comparison fails and the banner returns, since guests need the newer
  // link.
  if (status?.stranded !== 'oldLink' || status.viewerLink === closed) return null;
  const { viewerLink } = status;
  return (
    <Banner
      lane
      alert
      level="warn"
      fact={t('control.cp.guests.oldLink')}
      actions={
        <>
          <CopyButton
            text={viewerLink}
            words={[t('control.cp.guests.copyLink'), t('control.cp.guests.copied')]}
          />
          <Button
            kind="quiet"
            size="s"
            icon="x"
            label={t('control.cp.staleBanner.close')}
            onClick={() => setClosed(viewerLink)}
          />
        </>
      }
    />
  );
}
