/*
 * Shows the open room with its code and viewer link, and lets the operator close it or freeze
 * control. Both actions go through the bridge, and what is drawn comes from the status alone.
 */
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { LinkRow } from '../../core/ui/LinkRow.tsx';
import { LeagueLinkNote } from './LeagueLinkNote.tsx';
import type { RoomProps } from './roomProps.ts';

/** The open room, its link, and the brake: frozen, nobody but the operator changes the show. */
export function RoomBlock({ status, onStatus }: RoomProps) {
  const t = useTranslate();
  // Either may be missing from the bridge; its button then does nothing, as the optional call
  // skips the rest of the chain.
  const { relayClose, relaySetControlFrozen } = getBridge();
  const { viewerLink, controlFrozen, roomCode } = status;
  // Closing hands the returned status to onStatus, which lets the panel change to the form.
  // Freezing sends the opposite of the present flag and ignores the answer, so the button turns
  // only when a new status brings the changed flag. A failed call leaves both as they were.
  return (
    <section className="ctp-part">
      <LinkRow
        icon="cloud"
        fact={t('control.cloudTiming.state.live')}
        note={t('control.cloudTiming.code', { code: roomCode })}
      >
        <ConfirmButton
          words={t('control.cloudTiming.close')}
          onConfirm={() => void relayClose?.().then(onStatus, () => {})}
        />
      </LinkRow>
      <div className="ctp-link">
        <code className="ui-code">{viewerLink}</code>
        <CopyButton
          text={viewerLink}
          words={[t('control.cloudTiming.copy'), t('control.cloudTiming.copied')]}
        />
      </div>
      <LeagueLinkNote />
      <div className={`ctp-freeze ${controlFrozen ? 'on' : ''}`}>
        <span>{t(controlFrozen ? 'control.cloudTiming.frozen' : 'control.cloudTiming.unfrozen')}</span>
        <Button
          size="l"
          icon={controlFrozen ? 'player-play' : 'hand-stop'}
          on={controlFrozen}
          onClick={() => void relaySetControlFrozen?.(!controlFrozen).catch(() => {})}
        >
          {t(controlFrozen ? 'control.cloudTiming.unfreeze' : 'control.cloudTiming.freeze')}
        </Button>
      </div>
    </section>
  );
}
