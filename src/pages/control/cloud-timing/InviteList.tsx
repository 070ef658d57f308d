/*
 * Shows those invitations that the caller's isListed lets through, so that several blocks can draw
 * different parts of one shared list. Copying uses the link held in the invitation, and revoking
 * goes back through the shared Invites object.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import type { Invite, Invites } from './useInvites.ts';
import './cloudTimingTexts.ts';

interface Props {
  invites: Invites;
  isListed: (invite: Invite) => boolean;
}

/** Their links can be copied as long as the panel is shown. */
export function InviteList({ invites, isListed }: Props) {
  const t = useTranslate();
  const listed = invites.list.filter(isListed);
  if (listed.length === 0) return null;
  // A revoked invitation keeps its row and its name but loses the tools, as its link is of no more
  // use to anybody.
  return (
    <ul className="ctp-rows">
      {listed.map((invite) => (
        <li key={invite.inviteId} className={invite.revoked ? 'ctp-revoked' : ''}>
          <Badge>{t(`control.cloudTiming.role.${roleOf(invite)}`)}</Badge>
          <b className="ui-cut">{invite.label}</b>
          {!invite.revoked && (
            <span className="ctp-tools">
              <CopyButton
                size="s"
                text={invite.link}
                words={[t('control.cloudTiming.copyInviteLink'), t('control.cloudTiming.copied')]}
              />
              <ConfirmButton
                size="s"
                kind="quiet"
                words={t('control.cloudTiming.revoke')}
                onConfirm={() => void invites.revoke(invite.inviteId)}
              />
            </span>
          )}
        </li>
      ))}
    </ul>
  );
}

/**
 * The order counts: a race steward's invitation is made with steward set as well, so the narrower
 * case has to be asked first. A viewer's invitation falls through to its plain role.
 */
function roleOf({ role, steward, raceSteward }: Invite): string {
  if (raceSteward) return 'raceSteward';
  return steward ? 'controllerSteward' : role;
}
