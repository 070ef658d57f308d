/*
 * Resets a password in two requests to the bridge: the first has a code sent to the address, the
 * second hands in that code with the new password. Both run through the `account` object passed
 * in, so its `busy` locks the fields and buttons here, and the message each step returns is kept
 * there. Only the code and the password are local state.
 */
import { useState } from 'react';
import { isUsableEmail } from '../../core/account/accountSteps.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import type { useAccountAction } from './useAccountAction.ts';
import './accountTexts.ts';
import './account.css';

interface Props {
  email: string;
  account: ReturnType<typeof useAccountAction>;
  onDone: () => void;
}

/** A new password, for who can read the account's e-mail. */
export function PasswordReset({ email, account, onDone }: Props) {
  const t = useTranslate();
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  const isBusy = account.busy !== null;
  const hasEmail = isUsableEmail(email);
  // A bridge without this method gives undefined, which ends like a refusal without words: in the
  // general message. A refusal with words of its own shows those.
  const sendCode = () =>
    account.run('reset', async () => {
      const answer = await getBridge().sendPasswordResetCode?.(email.trim());
      if (answer?.ok) return { key: 'control.settings.account.msg.resetCodeSent', isSuccess: true };
      return answer?.message
        ? { text: answer.message }
        : { key: 'control.settings.account.msg.resetCodeNotSent' };
    });
  const finish = () =>
    account.run('reset', async () => {
      // Spaces around the address and the code are cut off, but the password goes as typed, since
      // a space can be part of it.
      const answer = await getBridge().completePasswordReset?.(email.trim(), code.trim(), password);
      if (!answer?.ok) {
        return answer?.message
          ? { text: answer.message }
          : { key: 'control.settings.account.msg.resetCodeFailed' };
      }
      // Reached only after a confirmed reset; a failed one leaves both fields filled for another
      // try.
      setCode('');
      setPassword('');
      // Runs before this step returns, so `run` stores the success message and clears `busy` after
      // it.
      onDone();
      return { key: 'control.settings.account.msg.resetDone', isSuccess: true };
    });
  return (
    <form
      className="acs-form"
      onSubmit={(event) => {
        event.preventDefault();
        // The same conditions as on the submit button, so that the request itself depends on them
        // too.
        if (hasEmail && code.trim() && password && !isBusy) void finish();
      }}
    >
      <p className="set-field-hint">{t('control.settings.account.reset.hint')}</p>
      <Button disabled={!hasEmail || isBusy} onClick={sendCode}>
        {t('control.settings.account.reset.sendCode')}
      </Button>
      <TextField
        wide
        autoComplete="one-time-code"
        label={t('control.settings.account.reset.code')}
        placeholder={t('control.settings.account.reset.code')}
        disabled={isBusy}
        value={code}
        onChange={setCode}
      />
      <TextField
        wide
        type="password"
        autoComplete="new-password"
        label={t('control.settings.account.reset.newPassword')}
        placeholder={t('control.settings.account.reset.newPassword')}
        disabled={isBusy}
        value={password}
        onChange={setPassword}
      />
      <Button type="submit" disabled={!hasEmail || !code.trim() || !password || isBusy}>
        {t('control.settings.account.reset.action')}
      </Button>
    </form>
  );
}
