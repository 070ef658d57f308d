/*
 * Lists the guests who hold a steward's seat, with the controls for inviting them, removing them
 * and changing their grants. The seats are filtered out of the relay status, so a change made here
 * shows when the next status brings it. Two switches stand above the single grants: the one for
 * remote race administration, shared through useRemoteRaceAdmin, and the one for the steward chat.
 * A seat sends its grants as a whole set together with the epoch of the steward chat.
 */
import type { RelayGuestInfo, RelayStatus, StewardGrants } from '#common/domain/bridge/relay.ts';
import { usualStewardGrants } from '#common/domain/remote.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { GuestName } from './GuestsBlock.tsx';
import { chiefStewardGrants } from './guestRights.ts';
import { InviteList } from './InviteList.tsx';
import { askRoom, manageRoom } from './manageRoom.ts';
import { OperatorFields } from './OperatorFields.tsx';
import { RaceStewardCard } from './RaceStewardCard.tsx';
import type { Invites } from './useInvites.ts';
import { useRemoteRaceAdmin } from './useRemoteRaceAdmin.ts';

/**
 * The order is that of the checkboxes in a seat: directAir is the fourth, and a test finds it by
 * that position. Each name is both a key of the grants and the end of a text key.
 */
const grantNames = ['chat', 'important', 'approvalMessage', 'directAir', 'raceAdmin'] as const;

/** The stewards of the race: their invitations, their seats, and how far their word goes. */
export function StewardsBlock({ status, invites }: { status: RelayStatus; invites: Invites }) {
  const t = useTranslate();
  // The same value is read again in each seat, so turning the switch here updates the warnings
  // there at once.
  const raceAdmin = useRemoteRaceAdmin();
  const seats = status.guests.filter(({ steward }) => steward);
  // The bridge speaks of muted and the switch of chat being on, so the value is turned round both
  // when it is shown and when it is sent.
  const { relaySetStewardChatMuted } = getBridge();
  return (
    <PanelBlock
      id="ctp.stewards"
      title={t('control.cloudTiming.stewards.title')}
      summary={seats.length > 0 ? seats.length : ''}
      defaultOpen
    >
      <RaceStewardCard status={status} invites={invites} seatsTaken={seats.length} />
      <InviteList invites={invites} isListed={({ raceSteward }) => raceSteward === true} />
      <ul className="ctp-rows">
        {seats.map((guest) => (
          <StewardSeat key={guest.guestId} guest={guest} />
        ))}
      </ul>
      <Line
        size="l"
        label={t('control.cloudTiming.stewards.raceAdmin')}
        hint={t('control.cloudTiming.stewards.raceAdminHint')}
      >
        <Toggle on={raceAdmin.on} onChange={(on) => void raceAdmin.set(on)} />
      </Line>
      <Line size="l" label={t('control.cloudTiming.stewards.chat')}>
        <Toggle
          on={!status.stewardChatMuted}
          onChange={(on) => void relaySetStewardChatMuted?.(!on).catch(() => {})}
        />
      </Line>
      <OperatorFields />
    </PanelBlock>
  );
}

function StewardSeat({ guest }: { guest: RelayGuestInfo }) {
  const t = useTranslate();
  const { relayStewardChat, onRelayStewardChat, relaySetStewardGrants } = getBridge();
  // The chat is read only for its epoch, which relaySetStewardGrants takes along with the guest.
  const [chat] = useBridgeStatus(relayStewardChat, onRelayStewardChat);
  const { on: isAllowed } = useRemoteRaceAdmin();
  // Until the session topic has a value the operator counts as admin. With a plain 'no' the badge
  // about the global switch stays away, since that switch is then not the only thing in the way.
  const isAdmin = useTopic('session', ({ raceAdmin }) => raceAdmin !== 'no') ?? true;
  // A guest that comes without grants is shown with the usual ones, and these are also the base
  // for the first change.
  const { guestId, grants = usualStewardGrants } = guest;
  // Takes the complete set, not a difference. A checkbox therefore spreads the present grants
  // first: with chat and approvalMessage on, ticking directAir sends all five, three of them true.
  // The chief steward button replaces the set whatever was ticked before.
  const give = (next: StewardGrants) =>
    void askRoom(t, relaySetStewardGrants?.(chat?.epoch ?? '', guestId, next));
  return (
    <li className="ctp-seat">
      <GuestName guest={guest} />
      {grants.raceAdmin && !isAllowed && isAdmin && (
        <span title={t('control.cloudTiming.grant.globalOffTitle')}>
          <Badge tone="warn">{t('control.cloudTiming.grant.globalOff')}</Badge>
        </span>
      )}
      <span className="ctp-tools">
        <Button
          size="s"
          title={t('control.cloudTiming.chiefStewardTitle')}
          onClick={() => give(chiefStewardGrants)}
        >
          {t('control.cloudTiming.chiefSteward')}
        </Button>
        <ConfirmButton
          size="s"
          kind="quiet"
          title={t('control.cloudTiming.removeStewardTitle')}
          words={t('control.cloudTiming.removeSteward')}
          onConfirm={() => void manageRoom(t, { action: 'kick', guestId })}
        />
      </span>
      <div className="ctp-checks">
        {grantNames.map((name) => (
          <Check key={name} checked={grants[name]} onChange={(on) => give({ ...grants, [name]: on })}>
            {t(`control.cloudTiming.grant.${name}`)}
          </Check>
        ))}
      </div>
    </li>
  );
}
