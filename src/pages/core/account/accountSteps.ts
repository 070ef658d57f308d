// Signing in and registering, with what the operator is to read of it.
import type { AccountBridge } from '#common/domain/bridge/account.ts';

export interface Credentials {
  readonly email: string;
  readonly password: string;
}

export interface AccountMessage {
  /** A text of ours, or the service's own words. */
  readonly key?: string;
  readonly text?: string;
  readonly isSuccess?: true;
}

/** Signed in, or something to say; `next` when the form should now sign in. */
export type StepResult =
  | { readonly done: true; readonly registered?: true }
  | {
      /**
       * Done means signed in, not registered: a new account that still has to sign in is false
       * here, with registered set.
       */
      readonly done: false;
      readonly message: AccountMessage;
      readonly next?: 'signIn';
      readonly registered?: true;
    };

/**
 * Both calls are optional, because a bridge lacks what the service doesn't offer.
 */
type Account = Partial<Pick<AccountBridge, 'login' | 'register'>>;

/**
 * A text wins over the key; an empty one counts as missing, so the message is never blank.
 */
const message = (name: string, text?: string): AccountMessage =>
  text ? { text } : { key: `control.settings.account.msg.${name}` };

/**
 * Only a rough check before asking the service: more than three characters after trimming, with an
 * @ among them.
 */
export function isUsableEmail(email: string): boolean {
  const address = email.trim();
  return address.length > 3 && address.includes('@');
}

export async function signIn(account: Account, { email, password }: Credentials): Promise<StepResult> {
  // A missing login skips the whole chain, catch included, so it gives undefined just as a
  // rejected call does. Both end below as signInFailed.
  const answer = await account.login?.(email.trim(), password).catch(() => undefined);
  if (answer?.ok || answer?.loggedIn) return { done: true };
  // Known codes come before the general case, so our own text replaces whatever message the
  // service sent with them.
  if (answer?.code === 'RATE_LIMITED') return { done: false, message: message('tooManyAttempts') };
  if (answer?.code === 'OFFLINE') return { done: false, message: message('offline') };
  return { done: false, message: message('signInFailed', answer?.message) };
}

export async function register(account: Account, credentials: Credentials): Promise<StepResult> {
  const answer = await account
    .register?.(credentials.email.trim(), credentials.password)
    .catch(() => undefined);
  if (answer?.code === 'OFFLINE') return { done: false, message: message('offline') };
  if (!answer?.ok) return { done: false, message: message('registerFailed', answer?.message) };
  // Shared by both endings in which the account exists but nobody is signed in; it moves the form
  // on to signing in.
  const success = (name: string): StepResult => ({
    done: false,
    registered: true,
    next: 'signIn',
    message: { ...message(name), isSuccess: true },
  });
  if (answer.needsConfirmation) return success('confirmEmail');
  // The same credentials are used at once. If that fails, its reason is dropped and the operator
  // reads that the account was registered, because a failure message would hide that.
  const signedIn = await signIn(account, credentials);
  return signedIn.done ? { done: true, registered: true } : success('registered');
}
