/*
 * Creates and revokes invitations through manageRoom and keeps those made here in component state.
 * What is stored is a function that builds the link, not the link itself, so each render derives
 * it from the room's present address. The list changes only after the room has agreed; a refusal
 * has been told by then and leaves it alone.
 */
import { useState } from 'react';
import type { StewardGrants } from '#common/domain/bridge/relay.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { hasAllCapabilities } from './guestRights.ts';
import { buildInviteLink } from './inviteLink.ts';
import { manageRoom } from './manageRoom.ts';

export interface Invite {
  readonly inviteId: string;
  readonly label: string;
  readonly role: 'viewer' | 'controller';
  readonly steward: boolean;
  readonly raceSteward?: true;
  readonly link: string;
  readonly revoked: boolean;
}
/** The room's own link can change: a new code ends the old one. */
type Made = Omit<Invite, 'link'> & { readonly linkTo: (viewerLink: string) => string };

export interface InviteRequest {
  readonly role: Invite['role'];
  readonly label: string;
  readonly capabilities?: readonly string[];
  readonly steward?: boolean;
  /** Of a race steward. */
  readonly grants?: StewardGrants;
}

export interface Invites {
  readonly list: readonly Invite[];
  /** False when there is none: the room refused. */
  create(request: InviteRequest): Promise<boolean>;
  revoke(inviteId: string): Promise<void>;
}

/** The invitations of this panel, as long as it is shown: the room keeps them, but tells their links only once. */
export function useInvites(viewerLink: string): Invites {
  const t = useTranslate();
  const [list, setList] = useState<readonly Made[]>([]);
  return {
    list: list.map(({ linkTo, ...invite }) => ({ ...invite, link: linkTo(viewerLink) })),
    async create({ role, label, capabilities = [], steward = false, grants }) {
      const name = label.trim();
      // The full set is sent without capabilities, which stands for no limits. An empty list is
      // left out in the same way, so a caller must stop an empty choice before it gets here.
      const isLimited = role === 'controller' && capabilities.length > 0 && !hasAllCapabilities(capabilities);
      const answer = await manageRoom(t, {
        action: 'inviteCreate',
        role,
        requestId: randomUuid(),
        ...(name && { label: name }),
        ...(isLimited && { capabilities }),
        ...(steward && { steward }),
        ...(grants && { grants }),
      });
      // A refusal is null and leaves both undefined, so it ends in the same false as an answer
      // without token or id.
      const { inviteToken, invite_id: inviteId } = answer ?? {};
      if (typeof inviteToken !== 'string' || typeof inviteId !== 'string') return false;
      const usual = steward
        ? 'control.cloudTiming.defaultLabel.controllerSteward'
        : `control.cloudTiming.role.${role}`;
      const invite: Made = {
        inviteId,
        role,
        steward,
        revoked: false,
        ...(grants && { raceSteward: true }),
        label: name || t(usual),
        // Takes the typed name and not the label: an invitation without a name is listed under a
        // usual label, but its link carries no name.
        linkTo: (link) => buildInviteLink(link, inviteToken, name),
      };
      setList((known) => [...known, invite]);
      return true;
    },
    async revoke(inviteId) {
      if (!(await manageRoom(t, { action: 'inviteRevoke', inviteId }))) return;
      // The revoked one stays in the list, marked. The update works on the latest list, so an
      // invitation added during the wait isn't lost.
      setList((known) =>
        known.map((invite) => (invite.inviteId === inviteId ? { ...invite, revoked: true } : invite)),
      );
    },
  };
}
