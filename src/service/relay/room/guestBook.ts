// Who the guests are and what each may do. The operator and the backend's list decide it, never what a guest's page says
// of him.
import equal from 'fast-deep-equal';
import type { RelayControlRole, RelayGuestInfo, StewardGrants } from '#common/domain/bridge/relay.ts';
import { capabilityBuckets, usualStewardGrants } from '#common/domain/remote.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { textOf } from '../../league/hosted/fields.ts';
import type { Log } from '../../lib/log.ts';
import { isKindDenied } from '../protocol/remoteRights.ts';
import type { PresentGuest } from './contracts.ts';
import type { GuestNotes } from './roomMemory.ts';

interface Steward {
  label: string;
  grants: StewardGrants;
}

/** What the operator gave with an invitation that nobody has followed yet. */
interface StewardInvite extends Steward {
  id: string;
}

const NAMELESS_STEWARD = 'Steward';

export type GuestBook = ReturnType<typeof createGuestBook>;

export function createGuestBook(log: Pick<Log, 'info'>) {
  const roles = new Map<string, RelayControlRole>();
  const capabilities = new Map<string, readonly string[]>();
  const stewards = new Map<string, Steward>();
  const knownOthers = new Set<string>();
  /** As they were invited: their pages could tell another name. */
  const names = new Map<string, string>();
  /** Their pages may go on calling themselves controllers, or come back as such. */
  const removed = new Set<string>();
  let invites: StewardInvite[] = [];
  /** Somebody was invited who may not do everything: it could be anybody who isn't listed yet. */
  let hasLimitedGuests = false;

  function forgetStewards() {
    for (const notes of [stewards, knownOthers, names]) notes.clear();
    invites = [];
  }

  function grantsOnArrival(guestId: string, label: string, inviteId: unknown): StewardGrants {
    const own = invites.filter((one) =>
      typeof inviteId === 'string' ? one.id === inviteId : one.label === label,
    );
    const [first] = own;
    // Of several namesakes nobody can tell who is who.
    if (!first || own.some(({ grants }) => !equal(grants, first.grants))) return usualStewardGrants;
    invites = invites.filter((one) => one !== first);
    log.info(`[relay] steward ${guestId} joined with its invite's grants ${JSON.stringify(first.grants)}`);
    return first.grants;
  }

  return {
    forgetStewards,
    reset() {
      forgetStewards();
      for (const notes of [roles, capabilities, removed]) notes.clear();
      hasLimitedGuests = false;
    },

    /** What the operator decided: the backend doesn't know it. */
    notes: (): GuestNotes => ({
      roles: Object.fromEntries(roles),
      stewards: Object.fromEntries(stewards),
      invites,
      removed: [...removed],
      hasLimitedGuests,
    }),
    restore(notes: GuestNotes) {
      for (const [guestId, role] of Object.entries(notes.roles)) roles.set(guestId, role);
      for (const [guestId, steward] of Object.entries(notes.stewards)) stewards.set(guestId, steward);
      for (const guestId of notes.removed) removed.add(guestId);
      invites = [...notes.invites];
      hasLimitedGuests = notes.hasLimitedGuests;
    },

    stewardIds: () => [...stewards.keys()],
    steward: (guestId: string) => stewards.get(guestId) ?? null,
    nameOf: (guestId: string) => names.get(guestId),
    capabilitiesOf: (guestId: string) => capabilities.get(guestId),
    /** The backend hasn't said yet who it is. */
    isUnlisted: (guestId: string) => !stewards.has(guestId) && !knownOthers.has(guestId),
    /** Nothing is carried out for him before the backend has said who he is. */
    mustWait: (guestId: string) => hasLimitedGuests && !knownOthers.has(guestId),
    isDenied(guestId: string, steward: boolean, kind: string): boolean {
      const role = steward ? undefined : roles.get(guestId);
      return isKindDenied({ steward, role, capabilities: capabilities.get(guestId) }, kind);
    },

    noteInvite(request: Readonly<Record<string, unknown>>, inviteId: unknown) {
      const { steward, role, label, grants } = request;
      const isLimited = Array.isArray(request.capabilities) && request.capabilities.length > 0;
      if (steward === true || (role === 'controller' && isLimited)) hasLimitedGuests = true;
      if (steward !== true || !isRecord(grants) || typeof inviteId !== 'string') return;
      if (invites.some(({ id }) => id === inviteId)) return;
      const name = textOf(label).trim() || NAMELESS_STEWARD;
      invites.push({ id: inviteId, label: name, grants: readStewardGrants(grants) });
    },
    dropInvite(inviteId: unknown) {
      invites = invites.filter(({ id }) => id !== inviteId);
    },

    /** He was sent away, or may only watch, until the operator lets him take part again. */
    remove(guestId: string) {
      removed.add(guestId);
      for (const notes of [roles, capabilities, stewards, knownOthers]) notes.delete(guestId);
    },
    readmit: (guestId: string) => void removed.delete(guestId),
    isRemoved: (guestId: string) => removed.has(guestId),

    /** Answers who is no steward any more. */
    takeList(listed: readonly unknown[]): string[] {
      const before = [...stewards.keys()];
      const now = new Set<string>();
      knownOthers.clear();
      capabilities.clear();
      for (const guest of listed) {
        if (!isRecord(guest) || typeof guest.guest_id !== 'string' || removed.has(guest.guest_id)) continue;
        const guestId = guest.guest_id;
        const name = textOf(guest.label).trim();
        if (name) names.set(guestId, name);
        const limits = Array.isArray(guest.capabilities) ? guest.capabilities : [];
        // Limited to what nobody knows here, he may do nothing.
        if (limits.length > 0) capabilities.set(guestId, limits.filter(isControllerBucket));
        if (limits.length > 0 || guest.steward === true) hasLimitedGuests = true;
        if (guest.steward !== true) {
          knownOthers.add(guestId);
          continue;
        }
        now.add(guestId);
        const label = name || NAMELESS_STEWARD;
        const grants = stewards.get(guestId)?.grants ?? grantsOnArrival(guestId, label, guest.invite_id);
        stewards.set(guestId, { label, grants });
      }
      const gone = before.filter((guestId) => !now.has(guestId));
      for (const guestId of gone) stewards.delete(guestId);
      return gone;
    },

    /** False when nothing changes. Null: full control. */
    setRole(guestId: string, role: RelayControlRole | null): boolean {
      if ((roles.get(guestId) ?? null) === role) return false;
      if (role) roles.set(guestId, role);
      else roles.delete(guestId);
      return true;
    },
    setGrants(guestId: string, grants: StewardGrants): boolean {
      const steward = stewards.get(guestId);
      if (steward) stewards.set(guestId, { ...steward, grants });
      return steward !== undefined;
    },

    /** Those who are here, then the stewards who aren't. */
    describe(presence: readonly PresentGuest[]): RelayGuestInfo[] {
      const here = new Set(presence.map(({ guestId }) => guestId));
      const stewardInfo = ({ grants }: Steward) =>
        ({ controlRole: 'steward', steward: true, grants: { ...grants } }) as const;
      const controllerInfo = (guestId: string) => {
        const controlRole = roles.get(guestId);
        const limits = capabilities.get(guestId);
        return { ...(controlRole && { controlRole }), ...(limits && { capabilities: [...limits] }) };
      };
      const present = presence.map(({ guestId, label, role }): RelayGuestInfo => {
        const steward = stewards.get(guestId);
        return {
          guestId,
          label,
          role,
          ...(steward ? stewardInfo(steward) : role === 'controller' && controllerInfo(guestId)),
          connection: 'connected',
        };
      });
      const absent = [...stewards].flatMap(([guestId, steward]): RelayGuestInfo[] => {
        const { label } = steward;
        return here.has(guestId)
          ? []
          : [{ guestId, label, role: 'controller', ...stewardInfo(steward), connection: 'reconnecting' }];
      });
      return [...present, ...absent];
    },
  };
}

/** What is missing is as by default. */
export function readStewardGrants(value: unknown): StewardGrants {
  const given = isRecord(value) ? value : {};
  const grants = Object.entries(usualStewardGrants).map(([name, usual]) => [
    name,
    typeof given[name] === 'boolean' ? given[name] : usual,
  ]);
  return Object.fromEntries(grants) as unknown as StewardGrants;
}

/** What makes a steward comes with his invitation alone. */
function isControllerBucket(bucket: unknown): bucket is string {
  return typeof bucket === 'string' && bucket !== 'steward' && Object.hasOwn(capabilityBuckets, bucket);
}
