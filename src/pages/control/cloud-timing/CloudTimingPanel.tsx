/*
 * Decides from the relay status, the account session and the data link which view of the room the
 * operator gets. Without a relay bridge, or on a linked machine whose room is not open, a plain
 * explanation takes the place of the panel. Otherwise an open room shows its blocks and a closed
 * one the form that opens it. The status lives here: it is read and followed through the bridge,
 * and setStatus goes down as onStatus, so that a block can put in a newer status after its own
 * call.
 */
import { useState } from 'react';
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import { useAccountSession } from '../../core/account/useAccountSession.ts';
import { getBridge, hasBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { AutoRoomBlock } from './AutoRoomBlock.tsx';
import { GuestsBlock } from './GuestsBlock.tsx';
import { InviteBlock } from './InviteBlock.tsx';
import { OpenRoomForm } from './OpenRoomForm.tsx';
import { RoomBlock } from './RoomBlock.tsx';
import { RoomHealthBlock } from './RoomHealthBlock.tsx';
import { RoomRulesBlock } from './RoomRulesBlock.tsx';
import type { RoomProps } from './roomProps.ts';
import { roomErrorText, roomNoticeText } from './roomWords.ts';
import { StewardsBlock } from './StewardsBlock.tsx';
import { useInvites } from './useInvites.ts';
import './cloudTimingTexts.ts';
import './cloudTiming.css';

/** The room in which guests follow the race and help with the show: who may come in, and what each may do. */
export function CloudTimingPanel() {
  const t = useTranslate();
  const { relayGetStatus, onRelayStatus } = getBridge();
  const [status, setStatus] = useBridgeStatus<RelayStatus>(relayGetStatus, onRelayStatus);
  const session = useAccountSession();
  const isLinked = useDataLink() !== null;
  // The hooks stand above this return because React needs them in the same order at each render.
  if (!relayGetStatus) {
    const why = hasBridge() ? 'noPage' : 'noWindow';
    return (
      <Empty icon="cloud" fact={t(`control.cloudTiming.missing.${why}`)}>
        {hasBridge() && t('control.cloudTiming.missing.noPageHint')}
      </Empty>
    );
  }
  // Nothing is drawn until the first status is there, so the form to open a room does not flash up
  // beside a running one.
  if (!status) return null;
  const isOpen = status.state === 'open';
  if (isLinked && !isOpen) return <Empty icon="cloud" fact={t('control.cloudTiming.err.otherMachine')} />;
  // Only a plain false counts as signed out. While the session is still unknown, the form stays
  // usable and no banner appears.
  const isSignedOut = session?.loggedIn === false;
  return (
    <Panel id="cloud-timing" bodyClass="ctp">
      {isSignedOut && <SignedOut isOpen={isOpen} isUnavailable={session.unavailable === true} />}
      {status.lastError && (isOpen || !isSignedOut) && <RoomNotice message={status.lastError} />}
      {isOpen ? (
        // Invitations end with their room, which can give way to another one by itself.
        <OpenRoom key={status.roomId} status={status} onStatus={setStatus} />
      ) : (
        <OpenRoomForm status={status} onStatus={setStatus} canOpen={!isSignedOut} />
      )}
      <AutoRoomBlock />
    </Panel>
  );
}

function OpenRoom({ status, onStatus }: RoomProps) {
  // One list for both blocks that take it: an invitation made in one is at once known to the
  // other.
  const invites = useInvites(status.viewerLink);
  return (
    <>
      <RoomBlock status={status} onStatus={onStatus} />
      <GuestsBlock status={status} onStatus={onStatus} />
      <InviteBlock invites={invites} />
      <StewardsBlock status={status} invites={invites} />
      <RoomRulesBlock status={status} />
      <RoomHealthBlock status={status} />
    </>
  );
}

/** The room outlives the account's end for a while, but nobody can change it then. */
function SignedOut({ isOpen, isUnavailable }: { isOpen: boolean; isUnavailable: boolean }) {
  const t = useTranslate();
  // Where accounts are unavailable, a button to sign in would lead nowhere, so this case comes
  // first and has none.
  if (isUnavailable) return <Banner level="warn" fact={t('control.cloudTiming.noAccounts')} />;
  return (
    <Banner
      level="warn"
      fact={t('control.cloudTiming.signedOut')}
      actions={
        hasControlPage('settings', 'account') && (
          <Button size="s" onClick={() => openControlPage('settings', 'account')}>
            {t('control.cloudTiming.signIn')}
          </Button>
        )
      }
    >
      {t(isOpen ? 'control.cloudTiming.signedOut.open' : 'control.cloudTiming.signedOut.closed')}
    </Banner>
  );
}

/** The service keeps its last message; once it was read, it can go. */
function RoomNotice({ message }: { message: string }) {
  const t = useTranslate();
  // Holds the text that was hidden, not a yes or no: a different message shows again by itself.
  // When lastError empties, the notice is unmounted and forgets what was read.
  const [read, setRead] = useState<string | null>(null);
  if (message === read) return null;
  const notice = roomNoticeText(t, message);
  return (
    <Banner
      level={notice ? 'note' : 'warn'}
      fact={notice ?? roomErrorText(t, message)}
      actions={
        <Button size="s" kind="quiet" onClick={() => setRead(message)}>
          {t('control.cloudTiming.hide')}
        </Button>
      }
    />
  );
}
