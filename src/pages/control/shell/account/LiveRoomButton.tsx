/*
 * Shows one button whose form follows the live room's status, and a popover with the link while
 * the room is open. The status comes from the bridge, and the answers to the start and stop
 * requests are written into the same state, so the button changes without waiting for the next
 * update. LiveRoomButton picks the form; OpenRoom holds only the popover's own state.
 */
import { useState } from 'react';
import type { LiveRoomStatus } from '#common/domain/bridge/league.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import { Float } from '../../../core/ui/Float.tsx';
import { floatExits } from '../../../core/ui/floatExits.ts';
import { Message } from '../../../core/ui/Message.tsx';
import { roomErrorText, roomNoticeText } from '../../cloud-timing/roomWords.ts';
import './account.css';
import './accountTexts.ts';

/** Opens the room in which guests watch the timing, and shows its link. */
export function LiveRoomButton() {
  const t = useTranslate();
  const { liveRoomGetStatus, onLiveRoomStatus, liveRoomGoLive, liveRoomStop } = getBridge();
  const [status, setStatus] = useBridgeStatus(liveRoomGetStatus, onLiveRoomStatus);
  // Builds a click handler from a bridge call. If the bridge lacks the call, the click does
  // nothing; if the call is rejected, the last known status stays.
  const ask = (action: typeof liveRoomGoLive) => () => void action?.().then(setStatus, () => {});
  const goLive = ask(liveRoomGoLive);
  // Before the first status arrives the button counts as hidden, so it doesn't flash up and
  // vanish.
  switch (status?.button ?? 'hidden') {
    case 'hidden':
      return null;
    case 'live':
      // A missing status has already become 'hidden', so the check here only narrows the type.
      return status && <OpenRoom status={status} onStop={ask(liveRoomStop)} />;
    case 'opening':
      return <Button disabled>{t('control.liveRoom.opening')}</Button>;
    case 'error':
      return (
        <Button
          icon="alert-triangle"
          title={t('control.liveRoom.errorTitle', { error: roomErrorText(t, status?.error ?? '') })}
          onClick={goLive}
        >
          {t('control.liveRoom.retry')}
        </Button>
      );
    case 'flash':
      return (
        <Button className="cp-room-key flash" title={t('control.liveRoom.flashTitle')} onClick={goLive}>
          {t('control.liveRoom.goLive')}
        </Button>
      );
    default:
      return (
        <Button className="cp-room-key" title={t('control.liveRoom.goLiveTitle')} onClick={goLive}>
          {t('control.liveRoom.goLive')}
        </Button>
      );
  }
}

function OpenRoom({ status, onStop }: { status: LiveRoomStatus; onStop: () => void }) {
  const t = useTranslate();
  const { link = '', leagueName, autoOpened, error } = status;
  // An error can accompany a room that is still open. It then becomes a notice in the popover and
  // a warning icon on the button, not the retry button of the 'error' case.
  const cut = error && roomNoticeText(t, error);
  // One value serves as both the open flag and the position: null means closed, otherwise it is
  // the button that the popover hangs on.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const { leave, onKeyDown } = floatExits(anchor, () => setAnchor(null));
  return (
    <>
      <Button
        icon={cut ? 'alert-triangle' : undefined}
        title={cut || undefined}
        iconEnd="chevron-down"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        {leagueName
          ? t('control.liveRoom.liveLeague', { league: leagueName })
          : t(cut ? 'control.liveRoom.menu' : 'control.liveRoom.live')}
      </Button>
      {anchor && (
        <Float
          anchor={anchor}
          placement="bottom-end"
          className="cp-room"
          role="dialog"
          aria-label={t('control.liveRoom.menu')}
          onClose={() => setAnchor(null)}
          onKeyDown={onKeyDown}
        >
          {cut && <Message>{cut}</Message>}
          <b>{t('control.liveRoom.link')}</b>
          <code className="ui-code cp-room-link">{link}</code>
          <span className="cp-room-keys">
            <CopyButton
              text={link}
              words={[t('control.liveRoom.copy'), t('control.liveRoom.copied')]}
              autoFocus
            />
            <a className="ui-btn" href={link} target="_blank" rel="noreferrer">
              {t('control.liveRoom.openPage')}
            </a>
            <Button
              kind="warn"
              onClick={() => {
                // Leave the popover first. Once a status other than 'live' comes back, this whole
                // component is replaced, and the button it hangs on goes too.
                leave();
                onStop();
              }}
            >
              {t('control.liveRoom.close')}
            </Button>
          </span>
          {autoOpened && <p>{t('control.liveRoom.autoOpened')}</p>}
          <p>
            {leagueName
              ? t('control.liveRoom.leagueNote', { league: leagueName })
              : t('control.liveRoom.leagueHint')}
          </p>
        </Float>
      )}
    </>
  );
}
