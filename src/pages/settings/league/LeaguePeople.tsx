/*
 * Lists the members of one league and, for those who may change it, offers a form that invites by
 * email and a button that removes a member who isn't the owner. The members, the busy flag and
 * `act` come in through `control`; the component itself holds just the typed address and the
 * member awaiting confirmation. Both changes go out through `act`, and nothing here edits the
 * list, so a change shows once `members` is handed down anew.
 */
import { useState } from 'react';
import type { LeagueMember } from '#common/domain/bridge/league.ts';
import { isUsableEmail } from '../../core/account/accountSteps.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Loading } from '../../core/ui/Empty.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import type { LeagueControl } from './useLeagueActions.ts';
import './leagueTexts.ts';

const INVITED_AS = 'manager';
/**
 * These roles have a translated name; any other role is shown as its raw word, so no text key is
 * built from an unknown one.
 */
const knownRoles: readonly string[] = ['owner', INVITED_AS];

/** Who runs the league with the operator. */
export function LeaguePeople({
  leagueId,
  control: { members, act, isBusy },
  canChange,
}: {
  leagueId: string;
  control: LeagueControl;
  canChange: boolean;
}) {
  const t = useTranslate();
  // The key carries the league's id, so an address typed for one league isn't offered in another.
  const [email, setEmail] = useKeptState(`league.invited.${leagueId}`, '');
  const [leaving, setLeaving] = useState<LeagueMember | null>(null);
  // Both state hooks stand above this return, so their order is the same before and after the
  // members arrive.
  if (!members) return <Loading />;
  // `||` passes over empty strings too: a member with an empty name and no address is listed by
  // `memberId`.
  const nameOf = ({ name, email: address, memberId }: LeagueMember) => name || address || memberId;
  return (
    <div className="lp-stack">
      <ul className="lp-people">
        {members.map((member) => (
          <li key={member.memberId}>
            <b>{nameOf(member)}</b>
            <span className="ui-faint">
              {knownRoles.includes(member.role)
                ? t(`control.settings.league.role.${member.role}`)
                : member.role}
            </span>
            {canChange && member.role !== 'owner' && (
              <Button
                kind="quiet"
                size="s"
                icon="x"
                className="lp-end"
                disabled={isBusy}
                label={`${t('control.settings.league.remove')}: ${nameOf(member)}`}
                onClick={() => setLeaving(member)}
              />
            )}
          </li>
        ))}
      </ul>
      {canChange && (
        <form
          className="lp-bar"
          onSubmit={async (event) => {
            event.preventDefault();
            // Repeats the button's condition, so the handler itself sends neither an unusable
            // address nor a second invitation during a running change.
            if (isBusy || !isUsableEmail(email)) return;
            const isInvited = await act({
              type: 'memberInvite',
              leagueId,
              email: email.trim(),
              role: INVITED_AS,
            });
            // After a failed invitation the address stays in the field for another try.
            if (isInvited) setEmail('');
          }}
        >
          <TextField
            type="email"
            label={t('control.settings.league.people.email')}
            placeholder={t('control.settings.league.people.email')}
            value={email}
            onChange={setEmail}
          />
          <Button type="submit" disabled={isBusy || !isUsableEmail(email)}>
            {t('control.settings.league.people.invite')}
          </Button>
        </form>
      )}
      {leaving && (
        <ConfirmDialog
          title={t('control.settings.league.confirm.removeMember', { name: nameOf(leaving) })}
          confirmWords={t('control.settings.league.remove')}
          onCancel={() => setLeaving(null)}
          onConfirm={() => {
            // Closing first takes the dialog away before the request starts. `leaving` still holds
            // the member on the next line, because setting state doesn't change the value this
            // render captured.
            setLeaving(null);
            void act({ type: 'memberRemove', leagueId, memberId: leaving.memberId });
          }}
        />
      )}
    </div>
  );
}
