// Follows who comes and goes, listens to those who may ask for something, and tells stewards what they may do.
import type {
  RelayControlRole,
  RelayDone,
  RelayGuestInfo,
  StewardGrants,
} from '#common/domain/bridge/relay.ts';
import type { Log } from '../../lib/log.ts';
import type { PresentGuest } from './contracts.ts';
import type { GuestBook } from './guestBook.ts';
import type { createGuestConnection } from './guestConnection.ts';
import type { StewardChatDesk } from './stewardChat.ts';

export interface GuestDoorOptions {
  guests: GuestBook;
  chat: StewardChatDesk;
  connection: ReturnType<typeof createGuestConnection>;
  /** Null when the room has closed meanwhile, or the backend doesn't tell. */
  listGuests(): Promise<readonly unknown[] | null>;
  /** For guests who take part. */
  places(): number;
  onChange(): void;
  /** Nothing is left of what was noted of his commands. */
  onLeft(guestId: string): void;
  log: Pick<Log, 'info' | 'warn'>;
}

export function createGuestDoor(options: GuestDoorOptions) {
  const { guests, chat, connection, onChange, log } = options;
  /** As the guests' pages tell it. */
  let announced: readonly PresentGuest[] = [];
  let isAsking = false;

  const present = (): PresentGuest[] =>
    announced.map(({ guestId, label, role }) => ({
      guestId,
      label: guests.nameOf(guestId) ?? label,
      role: guests.isRemoved(guestId) ? 'viewer' : role,
    }));
  const controllers = () => present().filter(({ role }) => role === 'controller');

  function hangUp(guestId: string) {
    if (!connection.isAttached(guestId, 'cmd')) return;
    connection.detach(guestId, 'cmd');
    options.onLeft(guestId);
  }

  /** A steward is heard on his own channel alone, and when all places are taken only whom the backend knows. */
  function listenToControllers() {
    for (const { guestId } of controllers()) {
      const isFull = connection.attachedTo('cmd').length >= options.places();
      if (guests.steward(guestId) || (isFull && guests.isUnlisted(guestId))) continue;
      void connection.attach(guestId, 'cmd');
    }
  }

  function tellRights(guestId: string) {
    const steward = guests.steward(guestId);
    if (!steward) return;
    const capabilities = guests.capabilitiesOf(guestId);
    connection.tell(guestId, 'guest-event', {
      kind: 'roleUpdate',
      epoch: chat.get().epoch,
      steward: true,
      grants: steward.grants,
      ...(capabilities?.length && { capabilities }),
    });
  }

  function welcome(guestId: string) {
    tellRights(guestId);
    connection.tell(guestId, 'guest-event', chat.history());
  }

  /** Asks the backend who is a steward, and what the others were invited for. */
  async function refresh(): Promise<void> {
    if (isAsking) return;
    isAsking = true;
    try {
      const listed = await options.listGuests();
      if (!listed) return;
      for (const guestId of guests.takeList(listed)) connection.detach(guestId, 'scmd');
      for (const guestId of guests.stewardIds()) hangUp(guestId);
      listenToControllers();
      onChange();
      for (const guestId of guests.stewardIds()) {
        // He may have been sent away while another one was let in.
        if (!guests.steward(guestId) || connection.isAttached(guestId, 'scmd')) continue;
        if (await connection.attach(guestId, 'scmd')) welcome(guestId);
        else log.warn(`[relay] steward ${guestId} scmd attach failed — will retry next reconcile`);
      }
    } finally {
      isAsking = false;
    }
  }

  const hasUnlisted = () => controllers().some(({ guestId }) => guests.isUnlisted(guestId));

  return {
    present,
    refresh,
    tellRights,
    describe: (): RelayGuestInfo[] => guests.describe(present()),
    labelOf(guestId: string): string {
      const guest = guests.steward(guestId) ?? present().find((one) => one.guestId === guestId);
      return guest?.label.trim() ?? '';
    },
    /** Somebody is here, or expected, whose rights can change. */
    needsRefresh: () => guests.stewardIds().length > 0 || hasUnlisted(),

    /** Answers who has come. */
    follow(given: readonly PresentGuest[]): PresentGuest[] {
      const before = new Set(announced.map(({ guestId }) => guestId));
      announced = withoutTwins(given);
      const here = new Set(announced.map(({ guestId }) => guestId));
      for (const guestId of connection.attachedTo('cmd')) if (!here.has(guestId)) hangUp(guestId);
      listenToControllers();
      if (hasUnlisted()) void refresh();
      const joined = present().filter(({ guestId }) => !before.has(guestId));
      for (const { guestId } of joined) if (connection.isAttached(guestId, 'scmd')) welcome(guestId);
      return joined;
    },

    /** He is to go, or to watch only. */
    dismiss(guestId: string) {
      guests.remove(guestId);
      hangUp(guestId);
      connection.detach(guestId, 'scmd');
      onChange();
    },
    readmit(guestId: string) {
      guests.readmit(guestId);
      listenToControllers();
      onChange();
    },

    /** Null: full control. */
    setRole(guestId: string, role: RelayControlRole | null) {
      if (guests.steward(guestId)) {
        log.info(`[relay] guest ${guestId} role change refused (steward identity is server-bound)`);
        return;
      }
      if (!connection.isAttached(guestId, 'cmd') || !guests.setRole(guestId, role)) return;
      log.info(`[relay] guest ${guestId} role → ${role ?? 'full'}`);
      onChange();
    },
    setGrants(epoch: string, guestId: string, grants: StewardGrants): RelayDone {
      if (chat.isStale(epoch)) return { ok: false, error: 'stale_epoch' };
      if (!guests.setGrants(guestId, grants)) return { ok: false, error: 'unknown steward' };
      tellRights(guestId);
      onChange();
      log.info(`[relay] steward ${guestId} grants → ${JSON.stringify(grants)}`);
      return { ok: true };
    },
    close() {
      announced = [];
    },
  };
}

/** Who is here on two pages counts once. */
function withoutTwins(given: readonly PresentGuest[]): PresentGuest[] {
  const guests = new Map<string, PresentGuest>();
  for (const guest of given) {
    if (guests.get(guest.guestId)?.role !== 'controller') guests.set(guest.guestId, guest);
  }
  return [...guests.values()];
}
