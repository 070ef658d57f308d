/*
 * Lists the guests of the open room and lets the operator change what each may do. GuestsBlock
 * sorts them and works out once whether another controller fits in; each GuestRow then picks its
 * tools by role. Promoting, demoting and removing go through manageRoom, while a controller's
 * preset goes straight to the bridge and is followed by a fresh read of the status. Stewards get a
 * warning about their seat in place of the rights.
 */
import type { RelayControlRole, RelayGuestInfo } from '#common/domain/bridge/relay.ts';
import { usualStewardGrants } from '#common/domain/remote.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { capabilityChips, cloudTimingPresets, stewardSeatWarning } from './guestRights.ts';
import { manageRoom } from './manageRoom.ts';
import type { RoomProps } from './roomProps.ts';
import { useRemoteRaceAdmin } from './useRemoteRaceAdmin.ts';
import { useRoomForControllers } from './useRoomForControllers.ts';

/** Who is in the room, and what each may do. */
export function GuestsBlock({ status, onStatus }: RoomProps) {
  const t = useTranslate();
  const hasPlace = useRoomForControllers(status);
  // Hundreds may watch; those who take part stand above them.
  const guests = status.guests.toSorted((a, b) => Number(a.role === 'viewer') - Number(b.role === 'viewer'));
  // The sorted list is a copy, so the one within status keeps its order. The sort is stable and
  // knows just two ranks, viewer 1 and the others 0: viewer A, controller B, viewer C become B, A,
  // C.
  return (
    <PanelBlock
      id="ctp.guests"
      title={t('control.cloudTiming.guests.title')}
      summary={guests.length > 0 ? guests.length : t('control.cloudTiming.guests.none')}
      defaultOpen
    >
      {guests.length === 0 && <p className="set-field-hint">{t('control.cloudTiming.guests.noneHint')}</p>}
      <ul className="ctp-rows">
        {guests.map((guest) => (
          <GuestRow key={guest.guestId} guest={guest} hasPlace={hasPlace} onStatus={onStatus} />
        ))}
      </ul>
    </PanelBlock>
  );
}

interface RowProps extends Pick<RoomProps, 'onStatus'> {
  guest: RelayGuestInfo;
  /** For one more who takes part. */
  hasPlace: boolean;
}

function GuestRow({ guest, hasPlace, onStatus }: RowProps) {
  const t = useTranslate();
  const { guestId, role, steward = false } = guest;
  // A steward's invitation is made with the role controller too, so the role alone does not tell
  // them apart. Without the second test stewards would get the preset choice and the button to
  // demote.
  const isController = role === 'controller' && !steward;
  const manage = (request: { action: string; role?: string }) => void manageRoom(t, { ...request, guestId });
  return (
    <li>
      <Badge>{t(`control.cloudTiming.role.${steward ? 'steward' : role}`)}</Badge>
      <GuestName guest={guest} />
      {steward && <SeatWarning guest={guest} />}
      {isController && <ControllerRights guest={guest} onStatus={onStatus} />}
      <span className="ctp-tools">
        {role === 'viewer' && (
          <Button
            size="s"
            disabled={!hasPlace}
            title={hasPlace ? undefined : t('control.cloudTiming.full')}
            onClick={() => manage({ action: 'setRole', role: 'controller' })}
          >
            {t('control.cloudTiming.guests.promote')}
          </Button>
        )}
        {isController && (
          <Button size="s" onClick={() => manage({ action: 'setRole', role: 'viewer' })}>
            {t('control.cloudTiming.guests.demote')}
          </Button>
        )}
        <ConfirmButton
          size="s"
          kind="quiet"
          words={t('control.cloudTiming.guests.kick')}
          onConfirm={() => manage({ action: 'kick' })}
        />
      </span>
    </li>
  );
}

/**
 * An empty label counts as none, hence || and not ??. The first eight characters of the id then
 * stand in for it.
 */
export function GuestName({ guest: { guestId, label, connection } }: { guest: RelayGuestInfo }) {
  const t = useTranslate();
  return (
    <>
      <b className="ui-cut">{label || guestId.slice(0, 8)}</b>
      {connection === 'reconnecting' && (
        <span className="ctp-away">{t('control.cloudTiming.role.reconnecting')}</span>
      )}
    </>
  );
}

function SeatWarning({ guest: { grants = usualStewardGrants } }: { guest: RelayGuestInfo }) {
  const t = useTranslate();
  const adminStatus = useTopic('session', ({ raceAdmin }) => raceAdmin) ?? 'unknown';
  const { on } = useRemoteRaceAdmin();
  // The seat matters only to a steward who was granted race admin; a guest without grants of his
  // own is judged by the usual ones.
  const warning = grants.raceAdmin ? stewardSeatWarning(adminStatus, on) : null;
  if (!warning) return null;
  return (
    <span data-testid="ctp-seat-warn">
      <Badge tone="warn">{t(`control.cloudTiming.seat.${warning}`)}</Badge>
    </span>
  );
}

/** His invitation says what he may do, or the operator does. */
function ControllerRights({ guest, onStatus }: { guest: RelayGuestInfo } & Pick<RoomProps, 'onStatus'>) {
  const t = useTranslate();
  const { guestId, capabilities, controlRole } = guest;
  // An empty list is truthy as well: whoever was invited with capabilities, even none, gets chips
  // here and never the choice below.
  if (capabilities)
    return (
      <span className="ctp-chips" title={t('control.cloudTiming.guests.capsTitle')}>
        {capabilities.map((id) => {
          // An id without a text of its own is shown as it is, so no right goes unseen.
          const key = capabilityChips[id];
          return <Badge key={id}>{key ? t(key) : id}</Badge>;
        })}
      </span>
    );
  // The choice for full rights has the value '' since an option needs a string, and the bridge
  // gets null for it. A failed call is swallowed, but the status is read again either way, so the
  // choice falls back to the role that really holds.
  const change = async (role: string) => {
    const { relaySetGuestRole, relayGetStatus } = getBridge();
    await relaySetGuestRole?.(guestId, (role || null) as RelayControlRole | null).catch(() => {});
    await relayGetStatus?.().then(onStatus, () => {});
  };
  return (
    <Select
      size="s"
      label={t('control.cloudTiming.guests.roleTitle')}
      title={t('control.cloudTiming.guests.roleTitle')}
      value={controlRole ?? ''}
      options={[
        { value: '', label: t('control.cloudTiming.preset.full') },
        ...cloudTimingPresets.map(({ role, labelKey }) => ({ value: role, label: t(labelKey) })),
      ]}
      onChange={(role) => void change(role)}
    />
  );
}
