/*
 * Offers the operator registration or sign-in in a single dialog once a delay has passed and no
 * tour is open. The hook decides when the offer is due, and its finish function is what ends it,
 * whether the account step succeeded or was skipped. Within the dialog, the mode picks the account
 * call, the labels and the password hint, while the typed values survive a change of mode.
 */
import { useEffect, useState } from 'react';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { trackOnboarding } from '../../../core/windows/trackUsage.ts';
import './account.css';
import './accountTexts.ts';
import { type AccountMessage, isUsableEmail, register, signIn } from '../../../core/account/accountSteps.ts';
import { SocialsRow } from './SocialsRow.tsx';
import { useFirstRun } from './useFirstRun.ts';

/** Long enough to see the window first. */
const DELAY_MS = 4000;

interface Props {
  delayMs?: number;
  /** A guided tour runs or is offered: one thing at a time. */
  isTourOpen?: boolean;
}

/** Offers an account, once. */
export function FirstRunSignIn({ delayMs = DELAY_MS, isTourOpen = false }: Props) {
  const [isDue, finish] = useFirstRun(delayMs);
  // A tour only hides the offer: finish isn't called, so the dialog can still appear when the tour
  // ends.
  return isDue && !isTourOpen ? <SignInDialog onClose={finish} /> : null;
}

type Mode = 'register' | 'signIn';

function SignInDialog({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const [mode, setMode] = useState<Mode>('register');
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [wantsNews, setWantsNews] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [message, setMessage] = useState<AccountMessage | null>(null);
  // The empty dependency list ties this to the mounting of the dialog, so a change of mode isn't
  // counted as another showing.
  useEffect(() => trackOnboarding('first_run_sign_in', 'dialog', 'shown'), []);

  // Both ways out pass through here, so the outcome is recorded before onClose removes the dialog.
  const close = (outcome: 'done' | 'skipped') => {
    trackOnboarding('first_run_sign_in', 'dialog', outcome);
    onClose();
  };
  const canSend = isUsableEmail(email) && password !== '' && !isBusy;
  const send = async () => {
    // Enter in the password field calls send directly, past the disabled button, so the check has
    // to stand here as well. It also stops a second request while one is running.
    if (!canSend) return;
    setBusy(true);
    setMessage(null);
    const result = await (mode === 'register' ? register : signIn)(getBridge(), { email, password });
    setBusy(false);
    // Only a fresh registration subscribes to the news, even if the box was ticked before
    // switching to sign-in. The call isn't awaited and its failure is swallowed, so it can't hold
    // up or spoil the account step.
    if (result.registered && wantsNews) {
      void getBridge()
        .subscribeMarketing?.(email.trim())
        .catch(() => {});
    }
    if (result.done) {
      close('done');
      return;
    }
    // An unfinished step can move the dialog to the other mode: a refused registration whose
    // result has next set to 'signIn', for example, shows its message above the sign-in button.
    // The message must stay here, since it explains the change.
    setMessage(result.message);
    if (result.next) setMode(result.next);
  };
  const actions = {
    register: t('control.settings.account.register.action'),
    signIn: t('control.settings.account.signIn.action'),
  };
  const other = mode === 'register' ? 'signIn' : 'register';
  return (
    <Dialog
      title={actions[mode]}
      onClose={() => !isBusy && close('skipped')}
      staysOpen
      actions={
        <>
          <Button kind="quiet" disabled={isBusy} onClick={() => close('skipped')}>
            {t('control.firstRun.dismiss')}
          </Button>
          <Button kind="primary" disabled={!canSend} onClick={send}>
            {isBusy && mode === 'signIn' ? t('control.settings.account.signIn.busy') : actions[mode]}
          </Button>
        </>
      }
    >
      <p>{t('control.firstRun.body')}</p>
      <div className="acc-form">
        <TextField
          wide
          type="email"
          autoComplete="email"
          disabled={isBusy}
          placeholder={t('control.settings.account.emailPlaceholder')}
          label={t('control.settings.account.emailAria')}
          value={email}
          onChange={setEmail}
        />
        <TextField
          wide
          type="password"
          autoComplete={mode === 'register' ? 'new-password' : 'current-password'}
          disabled={isBusy}
          placeholder={t('control.settings.account.passwordPlaceholder')}
          label={t('control.settings.account.passwordAria')}
          value={password}
          onChange={setPassword}
          onKeyDown={(event) => {
            if (event.key === 'Enter') void send();
          }}
        />
        {mode === 'register' && (
          <Check checked={wantsNews} disabled={isBusy} onChange={setWantsNews}>
            {t('control.settings.account.register.newsletter')}
          </Check>
        )}
        {message && (
          <p role={message.isSuccess ? 'status' : 'alert'} className={message.isSuccess ? '' : 'acc-failed'}>
            {message.key ? t(message.key) : message.text}
          </p>
        )}
      </div>
      <p className="acc-other">
        {t(mode === 'register' ? 'control.firstRun.existingAccount' : 'control.firstRun.needAccount')}
        <Button
          size="s"
          disabled={isBusy}
          onClick={() => {
            // When the operator switches by himself, the old message no longer fits and is
            // cleared; email and password remain.
            setMode(other);
            setMessage(null);
          }}
        >
          {actions[other]}
        </Button>
      </p>
      <SocialsRow />
    </Dialog>
  );
}
