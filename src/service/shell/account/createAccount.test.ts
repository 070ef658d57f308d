import { randomBytes } from 'node:crypto';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { type HostedStandIn, startHostedStandIn } from '../../../../tests/lib/hostedStandIn.ts';
import { openSecretBox } from '../../settings/secretBox.ts';
import { type AccountOptions, createAccount } from './createAccount.ts';

const undo: (() => Promise<unknown>)[] = [];
afterEach(async () => {
  for (const step of undo.splice(0).reverse()) await step();
});

const quiet = { debug() {}, info() {}, warn() {}, error() {} } as unknown as AccountOptions['log'];
const HOUR_MS = 3_600_000;

async function machine(standIn: HostedStandIn, { hasKeyStore = true } = {}) {
  const folder = await mkdtemp(join(tmpdir(), 'account-'));
  undo.push(() => rm(folder, { recursive: true }));
  const key = randomBytes(32).toString('base64');
  // Throwing here plays a machine without a key store. Otherwise the key stays the same for the
  // whole test, and a later `start` can read what an earlier one wrote.
  const secretBox = await openSecretBox(folder, quiet, async () => {
    if (!hasKeyStore) throw new Error('none');
    return { getPassword: async () => key, setPassword: async () => {}, deletePassword: async () => true };
  });
  const world = { now: Date.now(), url: standIn.url, request: fetch as typeof fetch };
  const file = join(folder, 'session.bin');
  const start = () =>
    createAccount({
      settings: { get: () => ({ machineId: 'this', firstRunLoginSeen: false }), update() {} },
      backend: () => ({ baseUrl: world.url, publishableKey: 'key', configured: world.url !== '' }),
      secretBox,
      file,
      log: quiet,
      appVersion: '1',
      // Passed through a function because the account takes `request` only once, when it is
      // created. Handing over `world.request` itself would make later changes to it go unnoticed.
      request: (...args) => world.request(...args),
      now: () => world.now,
    });
  return { world, file, start };
}

async function backend(...args: Parameters<typeof startHostedStandIn>) {
  const standIn = await startHostedStandIn(...args);
  undo.push(standIn.stop);
  return standIn;
}

test('who signs in stays so over a restart, with nothing readable on disk, until he signs out', async () => {
  const { start, file } = await machine(await backend());
  const account = await start();
  expect(account.session()).toMatchObject({ loggedIn: false, firstRunPending: true });
  expect(await account.login('a@b.c', 'wrong')).toMatchObject({ ok: false, code: 'invalid_credentials' });
  expect(await account.login('a@b.c', 'right')).toEqual({ ok: true, loggedIn: true });
  const token = await account.getAccessToken();

  const again = await start();
  expect(again.session()).toMatchObject({ loggedIn: true, firstRunPending: false, email: 'a@b.c' });
  expect(await again.getAccessToken()).toBe(token);
  // The base64 has to come off first, or plain text beneath it would pass the check below. With
  // latin1 each byte becomes one character, so binary content can be searched as well.
  const onDisk = Buffer.from(await readFile(file, 'utf8'), 'base64').toString('latin1');
  for (const secret of ['a@b.c', String(token).slice(0, 20)]) expect(onDisk).not.toContain(secret);

  expect(await again.logout(false)).toEqual({ ok: true });
  expect((await start()).session().loggedIn).toBe(false);
});

test('without a key store a session ends with the program, and the earlier one does not come back', async () => {
  const { start } = await machine(await backend(), { hasKeyStore: false });
  const account = await start();
  await account.login('a@b.c', 'right');
  // The session works in memory, but could not be written, and the account says so.
  expect(account.session()).toMatchObject({ loggedIn: true, endsWithProgram: true });
  expect((await start()).session().loggedIn).toBe(false);
});

test('a token near its end is renewed once for all who ask', async () => {
  const { start, world } = await machine(await backend());
  const account = await start();
  await account.login('a@b.c', 'right');
  const old = await account.getAccessToken();
  // Of a token that lasts an hour 59 seconds are left, one fewer than a token must have to be
  // handed out. It is still valid, yet has to be renewed.
  world.now += HOUR_MS - 59_000;
  // Both ask before the renewal is over, so the second has to join the first one's wait.
  const [one, other] = await Promise.all([account.getAccessToken(), account.getAccessToken()]);
  expect(one).toBeTruthy();
  expect(one).not.toBe(old);
  expect(other).toBe(one);
  // A fresh account reads the file, so this shows that the renewed token was stored too.
  expect(await (await start()).getAccessToken()).toBe(one);
});

// The flag says whether the session outlives the failed renewal. Only the last row has both a
// refusing status and a code of the backend's own. The hotel's 403 carries HTML, which leaves the
// code empty.
test.each<[string, boolean, () => Promise<Response>]>([
  ['a lost network', true, () => Promise.reject(new TypeError('fetch failed'))],
  ['a broken backend', true, async () => Response.json({ msg: 'oops' }, { status: 500 })],
  ['the sign-in page of a hotel', true, async () => new Response('<html>', { status: 403 })],
  [
    'the backend that ended the session',
    false,
    async () => Response.json({ error_code: 'refresh_token_not_found' }, { status: 400 }),
  ],
])('a token is not renewed by %s: stays signed in: %s', async (_, isSignedIn, answer) => {
  const { start, world } = await machine(await backend());
  const account = await start();
  await account.login('a@b.c', 'right');
  let changes = 0;
  account.onChange(() => void changes++);
  world.now += HOUR_MS;
  world.request = answer;
  expect(await account.getAccessToken()).toBeNull();
  expect(account.session().loggedIn).toBe(isSignedIn);
  // Listeners hear of a session that ended, but not of a renewal that merely failed.
  expect(changes).toBe(isSignedIn ? 0 : 1);
  // Signing out everywhere needs a usable token. While the session stands, another renewal is
  // tried and fails, hence OFFLINE; once it is gone there is nothing to renew.
  expect(await account.logout(true)).toEqual({ ok: false, code: isSignedIn ? 'OFFLINE' : 'NOT_SIGNED_IN' });
});

test('who signs out while a token is being renewed stays signed out', async () => {
  const { start, world } = await machine(await backend());
  const account = await start();
  await account.login('a@b.c', 'right');
  world.now += HOUR_MS;
  // Not awaited, so the sign-out comes while the renewal is still on its way. Its answer then
  // finds another state than it started from and is dropped.
  const token = account.getAccessToken();
  await account.logout(false);
  expect(await token).toBeNull();
  expect((await start()).session().loggedIn).toBe(false);
});

test('another backend never sees the token', async () => {
  const { start, world } = await machine(await backend());
  const account = await start();
  await account.login('a@b.c', 'right');
  // The session remembers the address it came from. Under another one it counts as none, so no
  // request is made with it.
  world.url = 'https://elsewhere.example';
  expect(await account.getAccessToken()).toBeNull();
  // An empty address means not configured, and then nobody is asked to sign in on a first run.
  world.url = '';
  expect(account.session()).toMatchObject({ loggedIn: false, firstRunPending: false, unavailable: true });
  expect(await account.login('a@b.c', 'right')).toMatchObject({ loggedIn: false, code: 'NOT_CONFIGURED' });
});

test('a new password needs the code from the e-mail', async () => {
  const asked: object[] = [];
  const standIn = await backend({}, ({ path, method, body }) => {
    asked.push({ path, method, body });
    if (path === '/auth/v1/recover') return {};
    // Reached by the request that checks the code. The refusal's code and message must come
    // through to the caller unchanged.
    if (body.token !== '123456')
      return { status: 403, body: { error_code: 'weak_password', msg: 'Too short' } };
    const user = { id: 'me', email: 'a@b.c' };
    return { body: { access_token: 'proof', refresh_token: 'more', expires_in: 3600, user } };
  });
  const { start, world } = await machine(standIn);
  const account = await start();
  expect(await account.sendPasswordResetCode('a@b.c')).toEqual({ ok: true });
  expect(await account.completePasswordReset('a@b.c', '1', 'new')).toEqual({
    ok: false,
    code: 'weak_password',
    message: 'Too short',
  });
  let changed: unknown;
  world.request = async (url, init) => {
    if (!String(url).endsWith('/user')) return fetch(url, init);
    changed = [new Headers(init?.headers).get('authorization'), JSON.parse(String(init?.body))];
    return Response.json({ id: 'me' });
  };
  expect(await account.completePasswordReset('a@b.c', '123456', 'new')).toEqual({ ok: true });
  // The token that the e-mailed code earned must authorize the change.
  expect(changed).toEqual(['Bearer proof', { password: 'new' }]);
  // That token serves this one change and is not kept as a session.
  expect(account.session().loggedIn).toBe(false);
});
