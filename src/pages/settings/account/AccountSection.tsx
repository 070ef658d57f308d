/*
 * Signs the operator in, registers him or signs him out, depending on the session that the bridge
 * reports. One `useAccountAction` is created at the top and handed to both views, so they share
 * its busy state and its message even when the session changes and one view replaces the other.
 * Each step runs through `run` under a name and returns the message to show. The buttons compare
 * that name with `busy` to tell their own step from another one.
 */
import { type FormEvent, useState } from 'react';
import type { AccountSession } from '#common/domain/bridge/account.ts';
import { isUsableEmail, register, signIn } from '../../core/account/accountSteps.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { LinkRow } from '../../core/ui/LinkRow.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { AccountMessageLine } from './AccountMessageLine.tsx';
import { PasswordReset } from './PasswordReset.tsx';
import { useAccountAction } from './useAccountAction.ts';
import './accountTexts.ts';
import './account.css';

/** The operator's account on the league's backend. */
export function AccountSection() {
  const t = useTranslate();
  const { getSession, onAccountChanged, login } = getBridge();
  const [session, setSession] = useBridgeStatus<AccountSession>(getSession, onAccountChanged);
  // Reads the session anew; if that fails, the one shown so far stays.
  const account = useAccountAction(() => getSession?.().then(setSession, () => {}));
  // Comes before the test of the session, so that a missing bridge is named instead of leaving the
  // section blank.
  if (!login) return <Empty icon="user-off" fact={t('control.settings.account.noBridge')} />;
  if (!session) return null;
  if (session.unavailable) {
    return (
      <Empty icon="user-off" fact={t('control.settings.account.unavailable')}>
        {t('control.settings.account.unavailableBody')}
      </Empty>
    );
  }
  return (
    <div className="set-section acs">
      {session.loggedIn ? <SignedIn session={session} account={account} /> : <SignedOut account={account} />}
    </div>
  );
}

type Account = ReturnType<typeof useAccountAction>;

function SignedIn({ session, account }: { session: AccountSession; account: Account }) {
  const t = useTranslate();
  // Which question is open; the value is also part of the text keys of the dialog.
  const [asking, setAsking] = useState<'signOut' | 'signOutAll' | null>(null);
  // Both ways of signing out run under the name "signOut", so the first button shows the progress
  // for either, while the second is only disabled.
  const signOut = (isEverywhere: boolean) =>
    account.run('signOut', async () => {
      const answer = await getBridge().logout?.(isEverywhere);
      // Only signing out everywhere depends on the answer; the plain way reports success once the
      // call has returned.
      if (!isEverywhere) return { key: 'control.settings.account.msg.signedOut', isSuccess: true };
      if (answer?.ok) return { key: 'control.settings.account.msg.signedOutAll', isSuccess: true };
      if (answer?.code === 'NOT_SIGNED_IN')
        return { key: 'control.settings.account.msg.signOutAllNotSignedIn' };
      // Every other answer, including none at all, counts as failed.
      const isRejected = answer?.code === 'REJECTED';
      return {
        key: isRejected
          ? 'control.settings.account.msg.signedOutAllRejected'
          : 'control.settings.account.msg.signedOutAllFailed',
      };
    });
  return (
    <>
      <LinkRow
        icon="user-circle"
        fact={t('control.settings.account.signedInAs', { email: session.email ?? '' })}
        note={t(
          session.endsWithProgram
            ? 'control.settings.account.endsWithProgram'
            : 'control.settings.account.staysSignedIn',
        )}
      >
        <Button busy={account.busy === 'signOut'} onClick={() => setAsking('signOut')}>
          {t('control.settings.account.signOut.action')}
        </Button>
        <Button kind="quiet" disabled={account.busy !== null} onClick={() => setAsking('signOutAll')}>
          {t('control.settings.account.signOutAll.action')}
        </Button>
      </LinkRow>
      <AccountMessageLine message={account.message} />
      {asking && (
        <ConfirmDialog
          title={t(`control.settings.account.${asking}.confirm`)}
          text={t(`control.settings.account.${asking}.body`)}
          confirmWords={t('control.settings.account.signOut.action')}
          onCancel={() => setAsking(null)}
          onConfirm={() => {
            // The dialog closes before the step starts, so it can't be confirmed a second time
            // while the step runs.
            setAsking(null);
            void signOut(asking === 'signOutAll');
          }}
        />
      )}
    </>
  );
}

function SignedOut({ account }: { account: Account }) {
  const t = useTranslate();
  // The mode is also the name of the running step and part of the submit button's text key, so a
  // new mode needs a text of its own.
  const [mode, setMode] = useState<'signIn' | 'register'>('signIn');
  // Kept here and not in the reset form, which gets the address that was already typed.
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [wantsNews, setWantsNews] = useState(false);
  const [isResetting, setResetting] = useState(false);
  const { busy, message, run } = account;
  const isBusy = busy !== null;
  // The password only has to be non-empty here; no rule about its strength is applied on this
  // side.
  const canSend = isUsableEmail(email) && password !== '' && !isBusy;

  const send = (event: FormEvent) => {
    event.preventDefault();
    // Guards the submit itself: during the form's own step the button is passed as busy, not as
    // disabled.
    if (!canSend) return;
    void run(mode, async () => {
      const result = await (mode === 'register' ? register : signIn)(getBridge(), { email, password });
      // Asks for `registered` and not for `done`: an account can have been created although the
      // step as a whole isn't finished.
      if (result.registered && wantsNews) {
        // Not awaited, and a failure is swallowed, so the newsletter can neither delay nor spoil
        // the registration. Where the bridge lacks the method, the optional call skips the `catch`
        // as well.
        void getBridge()
          .subscribeMarketing?.(email.trim())
          .catch(() => {});
      }
      if (!result.done) {
        // The result can name the mode to go on with. Email and password stay in their fields, so
        // the operator needn't type them again.
        if (result.next) setMode(result.next);
        return result.message;
      }
      // Cleared only after success; after a failed attempt the password can be corrected.
      setPassword('');
      return { key: 'control.settings.account.msg.signedIn', isSuccess: true };
    });
  };
  return (
    <>
      <p className="set-field-hint">{t('control.settings.account.intro')}</p>
      <Segments
        label={t('control.settings.account.mode')}
        value={mode}
        disabled={isBusy}
        choices={[
          { value: 'signIn', label: t('control.settings.account.signIn.action') },
          { value: 'register', label: t('control.settings.account.register.action') },
        ]}
        onChange={setMode}
      />
      <form className="acs-form" onSubmit={send}>
        <TextField
          wide
          type="email"
          autoComplete="email"
          label={t('control.settings.account.emailAria')}
          placeholder={t('control.settings.account.emailPlaceholder')}
          disabled={isBusy}
          value={email}
          onChange={setEmail}
        />
        <TextField
          wide
          type="password"
          autoComplete={mode === 'register' ? 'new-password' : 'current-password'}
          label={t('control.settings.account.passwordAria')}
          placeholder={t('control.settings.account.passwordPlaceholder')}
          disabled={isBusy}
          value={password}
          onChange={setPassword}
        />
        {mode === 'register' && (
          <Check checked={wantsNews} disabled={isBusy} onChange={setWantsNews}>
            {t('control.settings.account.register.newsletter')}
          </Check>
        )}
        <Button type="submit" kind="primary" busy={busy === mode} disabled={!canSend && busy !== mode}>
          {t(`control.settings.account.${mode}.action`)}
        </Button>
        {mode === 'signIn' && (
          <Button kind="quiet" disabled={isBusy} onClick={() => setResetting(!isResetting)}>
            {t('control.settings.account.reset.open')}
          </Button>
        )}
      </form>
      {mode === 'signIn' && isResetting && (
        <PasswordReset email={email} account={account} onDone={() => setResetting(false)} />
      )}
      <AccountMessageLine message={message} />
    </>
  );
}
