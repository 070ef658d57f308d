/*
 * Keeps which account step is running and the message the last one ended in. `onDone` is called
 * after a failed step as well as after a successful one.
 */
import { useState } from 'react';
import { messageOf } from '#common/lib/messageOf.ts';
import type { AccountMessage } from '../../core/account/accountSteps.ts';

export type AccountAction = 'signIn' | 'register' | 'reset' | 'signOut';

/** One step at a time; each ends in one message. */
export function useAccountAction(onDone: () => unknown) {
  const [busy, setBusy] = useState<AccountAction | null>(null);
  const [message, setMessage] = useState<AccountMessage | null>(null);
  return {
    busy,
    message,
    async run(action: AccountAction, step: () => Promise<AccountMessage>) {
      setMessage(null);
      setBusy(action);
      // A rejection becomes a message like any other, so the lines below still run and `busy` is
      // not left set.
      const said = await step().catch(
        (error: unknown): AccountMessage => ({
          text: messageOf(error),
        }),
      );
      setMessage(said);
      setBusy(null);
      onDone();
    },
  };
}
