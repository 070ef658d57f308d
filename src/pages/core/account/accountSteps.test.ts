/*
 * Runs the sign-in and registration steps against a fake bridge and checks what the operator is
 * told. The fake records its calls, so the tests can also prove which requests were made, in which
 * order and with which address.
 */
import { expect, test } from 'vitest';
import type { AccountBridge } from '#common/domain/bridge/account.ts';
import { isUsableEmail, register, signIn } from './accountSteps.ts';

/**
 * The spaces are deliberate: the recorded calls below show the address without them.
 */
const credentials = { email: ' a@b.de ', password: 'x' };

function account(answers: { login?: object; register?: object }) {
  const asked: string[] = [];
  const answer = (name: 'login' | 'register') => async (email: string) => {
    asked.push(`${name} ${email}`);
    // Refusal is the default; a test names only the fields in which its answer differs.
    return { ok: false, loggedIn: false, needsConfirmation: false, ...answers[name] };
  };
  const bridge = { login: answer('login'), register: answer('register') } as Pick<
    AccountBridge,
    'login' | 'register'
  >;
  return { bridge, asked };
}
const key = (name: string) => `control.settings.account.msg.${name}`;

// The length is taken after trimming and must exceed three: "  a@b " shrinks to three characters
// and fails, while "a@b." has four and passes.
test.each([
  ['a@b', false],
  ['a@b.', true],
  ['  a@b ', false],
  ['abcd', false],
])('%j can be an address: %s', (email, usable) => expect(isUsableEmail(email)).toBe(usable));

test('the operator reads why he is not signed in', async () => {
  const result = async (login: object) => signIn(account({ login }).bridge, credentials);
  expect(await result({ loggedIn: true })).toEqual({ done: true });
  expect(await result({ code: 'RATE_LIMITED', message: 'x' })).toMatchObject({
    message: { key: key('tooManyAttempts') },
  });
  expect(await result({ message: 'Wrong password' })).toMatchObject({ message: { text: 'Wrong password' } });
  // A rejected call has to end in a message as well, not in an exception.
  expect(await signIn({ login: () => Promise.reject(new Error('offline')) }, credentials)).toMatchObject({
    message: { key: key('signInFailed') },
  });
});

test('a new account signs in at once, unless it has to be confirmed first', async () => {
  const unconfirmed = account({ register: { ok: true, needsConfirmation: true } });
  expect(await register(unconfirmed.bridge, credentials)).toMatchObject({
    done: false,
    next: 'signIn',
    message: { key: key('confirmEmail'), isSuccess: true },
  });
  // No login may follow here, since the account still waits for its confirmation.
  expect(unconfirmed.asked).toEqual(['register a@b.de']);

  const ready = account({ register: { ok: true }, login: { ok: true } });
  expect(await register(ready.bridge, credentials)).toEqual({ done: true, registered: true });
  expect(ready.asked).toEqual(['register a@b.de', 'login a@b.de']);
  // Registration succeeds but the login is refused by default, so the form is sent on to sign in
  // by hand.
  expect(await register(account({ register: { ok: true } }).bridge, credentials)).toMatchObject({
    next: 'signIn',
    message: { key: key('registered') },
  });
  expect(await register(account({}).bridge, credentials)).toMatchObject({
    message: { key: key('registerFailed') },
  });
});
