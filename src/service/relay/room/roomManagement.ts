// What the operator has the backend do with the room and its guests, and what follows from it here.
import type { RelayAnswer, RelayManageAction, RelayStatus } from '#common/domain/bridge/relay.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { HostedBackend } from '../../league/hosted/contracts.ts';
import { textOf } from '../../league/hosted/fields.ts';
import type { GuestBook } from './guestBook.ts';
import { describeFailure } from './roomLease.ts';

export interface RoomManagementOptions {
  hosted: Pick<HostedBackend, 'call'>;
  status(): RelayStatus;
  /**
   * Called with an empty patch too, when an invite changed but no field of the status did.
   */
  emit(patch: Partial<RelayStatus>): void;
  /** Tells later whether the room of now has closed since. */
  watch(): () => boolean;
  linkTo(code: string, version: number): string;
  guests: Pick<GuestBook, 'noteInvite' | 'dropInvite'>;
  dismiss(guestId: string): void;
  readmit(guestId: string): void;
  /** What the public list of rooms tells of this one; null when its race is nothing for that list. */
  listing(): Readonly<Record<string, string>> | null;
}

export function createRoomManagement(options: RoomManagementOptions) {
  const { hosted, status, emit, guests } = options;

  // grants is split off here, so it stays out of the call to the backend; follow() gets it back
  // for the guest book.
  async function manage({ grants, ...request }: RelayManageAction): Promise<RelayAnswer<Fields>> {
    const { roomId } = status();
    // Taken before the call, so that a room closed while the backend answers is noticed and its
    // reply changes nothing here.
    const hasClosed = options.watch();
    // He changes nothing more, however long the backend takes.
    if (takesRights(request)) options.dismiss(textOf(request.guestId));
    // roomId comes last, so nothing in the request can replace it. Without a room there is no
    // call, and the null reply ends as 'no open room'.
    const reply = roomId ? await hosted.call('relay-manage', { ...request, roomId }) : null;
    if (!reply || hasClosed() || (!reply.ok && reply.error === 'NOT_SIGNED_IN')) {
      return { ok: false, error: 'no open room' };
    }
    if (!reply.ok) return { ok: false, error: describeFailure(reply) };
    follow({ ...request, grants }, reply.body);
    return { ok: true, data: reply.body };
  }

  function follow(request: RelayManageAction, reply: Fields) {
    const { accessMode, guestId, role } = request;
    switch (request.action) {
      case 'inviteCreate':
        guests.noteInvite(request, reply.invite_id);
        emit({});
        break;
      case 'inviteRevoke':
        guests.dropInvite(request.inviteId);
        emit({});
        break;
      case 'rotateCode': {
        const roomCode = textOf(reply.room_code);
        // A missing version gives NaN, so the present one counts up: 3 becomes 4. The link is
        // built from the same pair, and without a new code none of the three changes.
        const codeVersion = Number(reply.code_version) || status().codeVersion + 1;
        if (roomCode) emit({ roomCode, codeVersion, viewerLink: options.linkTo(roomCode, codeVersion) });
        break;
      }
      case 'setAccessMode':
        if (textOf(accessMode)) emit({ accessMode: textOf(accessMode) });
        break;
      case 'setCaps':
        // The ceiling is taken from the reply, not from what was asked for.
        if (typeof reply.rate_ceiling_hz === 'number') emit({ rateCeilingHz: reply.rate_ceiling_hz });
        break;
      case 'setRole':
        // Counterpart of takesRights(): a demotion dismisses before the call, a promotion readmits
        // only after the backend has agreed.
        if (role !== 'viewer') options.readmit(textOf(guestId));
        break;
    }
  }

  const listing = (publicName: string | null) => ({
    ...options.listing(),
    ...(publicName && { displayName: publicName }),
  });

  // No name keeps the present one, while a blank one becomes null: ' Cup ' is stored as 'Cup', ' '
  // as null. The status changes only after the backend has accepted.
  async function setPublicListed(on: boolean, name?: string): Promise<RelayAnswer<Fields>> {
    const publicName = name === undefined ? status().publicName : name.trim() || null;
    const answer = await manage({ action: 'setPublicListed', on, ...listing(publicName) });
    if (answer.ok) emit({ publicListed: on, publicName });
    return answer;
  }

  return {
    manage,
    setPublicListed,
    /** The list follows the race. */
    async refreshListing(): Promise<void> {
      const { publicListed, publicName } = status();
      if (!publicListed) return;
      // The program can have started again with another race.
      if (!options.listing()) return void (await setPublicListed(false));
      const fields = listing(publicName);
      // An empty listing with no public name leaves nothing to send.
      if (Object.keys(fields).length === 0) return;
      await manage({ action: 'setPublicListed', on: true, ...fields });
    },
  };
}

function takesRights({ action, role }: RelayManageAction): boolean {
  return action === 'kick' || (action === 'setRole' && role === 'viewer');
}
