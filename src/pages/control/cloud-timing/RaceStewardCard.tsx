/*
 * Invites a race steward with one button. Such a steward needs the remote race admin switch, so a
 * submit with the switch off first asks the operator; with it on, the invitation goes out at once.
 * Both ways end in invite, which makes the invitation through the shared list, and the newest one
 * that still holds is then shown below with its QR code and link.
 */
import { useState } from 'react';
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { MOST_STEWARDS, raceStewardGrants } from './guestRights.ts';
import { InviteQrCode } from './InviteQrCode.tsx';
import { uniqueLabel } from './inviteLink.ts';
import type { Invites } from './useInvites.ts';
import { useRemoteRaceAdmin } from './useRemoteRaceAdmin.ts';
import { useRoomForControllers } from './useRoomForControllers.ts';

interface Props {
  status: RelayStatus;
  invites: Invites;
  /**
   * Counted by the caller and held against MOST_STEWARDS here.
   */
  seatsTaken: number;
}

/** In one step: a steward who chats, writes to viewers by way of the operator, and gives penalties in the simulator. */
export function RaceStewardCard({ status, invites, seatsTaken }: Props) {
  const t = useTranslate();
  const [name, setName] = useKeptState('cloud.steward-name', '');
  const [isAsking, setAsking] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const raceAdmin = useRemoteRaceAdmin();
  // Only a definite 'no' brings the message up; before the session topic has a value there is
  // none.
  const isNoAdmin = useTopic('session', (session) => session.raceAdmin === 'no') ?? false;
  const hasPlace = useRoomForControllers(status);
  const isFull = seatsTaken >= MOST_STEWARDS;
  // Searches from the end of the list, so when the last race steward is revoked the one before him
  // is shown again.
  const latest = invites.list.findLast(({ raceSteward, revoked }) => raceSteward && !revoked);

  const invite = async () => {
    setAsking(false);
    setBusy(true);
    // The switch is set and awaited before the invitation exists, so that the steward does not get
    // a link ahead of it. It is left alone if already on.
    if (!raceAdmin.on) await raceAdmin.set(true);
    // Names of guests count as well as those of invitations, revoked ones included, so that two
    // people in the lists do not end up with the same label.
    const taken = [...invites.list, ...status.guests].map(({ label }) => label ?? '');
    // A name of blanks alone counts as none and gives the default label, which uniqueLabel then
    // sets apart from the ones taken.
    const wanted = name.trim() || t('control.cloudTiming.raceSteward.defaultLabel');
    const isSent = await invites.create({
      role: 'controller',
      steward: true,
      grants: raceStewardGrants,
      label: uniqueLabel(wanted, taken),
    });
    // Stays in the field if the invitation could not be made.
    if (isSent) setName('');
    setBusy(false);
  };

  // Two limits can disable the button, the seats for stewards and the places for controllers. Only
  // one is given as the reason, and full seats come first.
  return (
    <form
      className="ctp-invite"
      data-testid="ctp-race-steward"
      onSubmit={(event) => {
        event.preventDefault();
        // Guards against a second invitation while the first one is still being made.
        if (isBusy) return;
        if (raceAdmin.on) void invite();
        else setAsking(true);
      }}
    >
      <h4>{t('control.cloudTiming.raceSteward.head')}</h4>
      <p className="set-field-hint">{t('control.cloudTiming.raceSteward.hint')}</p>
      {isNoAdmin && <Message>{t('control.cloudTiming.raceSteward.notAdmin')}</Message>}
      <div className="ctp-line">
        <TextField
          wide
          label={t('control.cloudTiming.raceSteward.nameAria')}
          placeholder={t('control.cloudTiming.raceSteward.namePlaceholder')}
          maxLength={80}
          value={name}
          onChange={setName}
        />
        <Button type="submit" busy={isBusy} disabled={isFull || !hasPlace}>
          {t('control.cloudTiming.raceSteward.button')}
        </Button>
      </div>
      {isFull && (
        <p className="set-field-hint">
          {t('control.cloudTiming.raceSteward.seatsFull', { max: MOST_STEWARDS })}
        </p>
      )}
      {!isFull && !hasPlace && <p className="set-field-hint">{t('control.cloudTiming.full')}</p>}
      {!raceAdmin.on && <p className="set-field-hint">{t('control.cloudTiming.raceSteward.switchNote')}</p>}
      {latest && (
        <div className="ctp-latest">
          <InviteQrCode value={latest.link} />
          <span>
            <small>{t('control.cloudTiming.role.raceSteward')}</small>
            <b>{latest.label}</b>
            <CopyButton
              text={latest.link}
              words={[t('control.cloudTiming.copyInviteLink'), t('control.cloudTiming.copied')]}
            />
          </span>
        </div>
      )}
      {isAsking && (
        <ConfirmDialog
          title={t('control.cloudTiming.raceSteward.confirm')}
          text={t('control.cloudTiming.raceSteward.confirmText')}
          confirmWords={t('control.cloudTiming.raceSteward.confirmYes')}
          onConfirm={() => void invite()}
          onCancel={() => setAsking(false)}
        />
      )}
    </form>
  );
}
