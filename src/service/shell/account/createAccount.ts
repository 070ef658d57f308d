/*
 * Keeps one session in memory and in a file, and builds on it what the operator can do with his
 * account. `keep` is where the session changes after the start: signing in, renewing and signing
 * out all go through it. Reading goes through `current`, which hides a session that belongs to
 * another backend. Requests to the sign-in service run through `ask`, whose replies are turned
 * into short codes for the pages.
 */
import { hostname } from 'node:os';
import type { AccountSession, LoginAnswer } from '#common/domain/bridge/account.ts';
import type { Settings } from '#common/domain/settings.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { Log } from '../../lib/log.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import { type AuthReply, type AuthRequest, askAuth, readSession } from './authClient.ts';
import { type BackendConfig, backendHeaders } from './backend.ts';
import type { HostedAccount } from './contracts.ts';
import { type StoredSession, sessionFile } from './sessionFile.ts';

export interface AccountOptions {
  settings: {
    get(): Pick<Settings, 'machineId' | 'firstRunLoginSeen'>;
    update(patch: Partial<Settings>): void;
  };
  /** Asked again for each request. */
  backend(): BackendConfig;
  secretBox: SecretBox;
  file: string;
  appVersion: string;
  log: Log;
  request?: typeof fetch;
  now?: () => number;
}

type Answer = { ok: boolean; code?: string; message?: string };

/** The account with what only its owner may do. Nothing here rejects. */
export interface OwnAccount extends HostedAccount {
  /** What he may do with looks and graphics; null when signed out, or without such a mark. */
  role(): string | null;
  markFirstRunLoginSeen(): void;
  login(email: string, password: string): Promise<LoginAnswer>;
  register(email: string, password: string): Promise<Answer & { needsConfirmation: boolean }>;
  sendPasswordResetCode(email: string): Promise<Answer>;
  completePasswordReset(email: string, code: string, newPassword: string): Promise<Answer>;
  logout(allDevices: boolean): Promise<Answer>;
  subscribeMarketing(email: string): Promise<{ ok: boolean }>;
}

/** How long a token that is handed out can be used at least. */
const USABLE_MS = 60_000;
const MAX_LABEL = 60;
const NOT_CONFIGURED = {
  ok: false,
  code: 'NOT_CONFIGURED',
  message: 'No account service is set up for this installation.',
};

/**
 * Waits for the stored session before it answers, so that `session()` is right from the first
 * call.
 */
export async function createAccount(options: AccountOptions): Promise<OwnAccount> {
  const { settings, backend, secretBox, appVersion, log, request = fetch, now = Date.now } = options;
  const file = sessionFile(options.file, secretBox, log);
  const changes = listeners<void>();
  let stored = await file.read();
  // Whether the file holds what memory holds. True at the start, since the session was just read
  // from there; afterwards each write decides.
  let isKept = true;
  // The renewal under way, shared by all who ask meanwhile; null when there is none.
  let refreshing: Promise<void> | null = null;

  // Compares addresses at each call, because the settings can change while the program runs. A
  // session of another backend stays stored but counts as signed out, so its token is not sent to
  // the wrong place. It counts again once the old address is back.
  const current = () => (stored?.baseUrl === backend().baseUrl ? stored : null);
  const ask = (path: string, content?: AuthRequest) =>
    askAuth({ backend: backend(), appVersion, request }, path, content);

  // Compares before it replaces, and replaces before it waits for the file, so that whoever asks
  // during the write already sees the new state. Listeners are called after the write, and only
  // when the user or his role differs: a plain renewal is silent.
  async function keep(session: StoredSession | null) {
    const isSomebodyElse = session?.userId !== stored?.userId || session?.role !== stored?.role;
    stored = session;
    isKept = await file.write(session);
    if (isSomebodyElse) changes.emit();
  }

  // Ends in one of three ways: a new session is kept, a refusal signs out, and anything else, such
  // as a lost network, leaves the session as it was for a later try.
  async function refresh(session: StoredSession) {
    const reply = await ask('token?grant_type=refresh_token', {
      body: { refresh_token: session.refreshToken },
    });
    // Meanwhile the operator signed out, or in as somebody else.
    if (stored !== session) return;
    const renewed = reply.ok && readSession(reply.body, now());
    if (renewed) return keep({ ...renewed, baseUrl: session.baseUrl });
    if (!reply.ok && isRefusal(reply)) {
      log.info('[account] signed out: the backend ended the session', { code: reply.code });
      await keep(null);
    }
  }

  // Hands out the token as it is while at least 60 seconds are left; with 59 it renews first. A
  // renewal that failed gives null, even if the old token would last a few seconds more.
  async function getAccessToken(): Promise<string | null> {
    const isUsable = (session: StoredSession) => session.expiresAt - now() >= USABLE_MS;
    const session = current();
    if (session && !isUsable(session)) {
      // Two renewals at once would both spend the same refresh token. Clearing the field in
      // `finally` lets the next caller try again, whatever came of this one.
      refreshing ??= refresh(session).finally(() => {
        refreshing = null;
      });
      await refreshing;
    }
    // Read anew, since the wait may have replaced the session or ended it.
    const latest = current();
    return latest && isUsable(latest) ? latest.accessToken : null;
  }

  return {
    getAccessToken,
    machineIdentity: () => ({
      machineId: settings.get().machineId,
      machineLabel: hostname().slice(0, MAX_LABEL),
    }),
    // An expired token still counts as signed in: without a network the operator keeps his
    // account, though `getAccessToken` gives null.
    session(): AccountSession {
      const session = current();
      const { configured } = backend();
      return {
        loggedIn: session !== null,
        firstRunPending: !session && configured && !settings.get().firstRunLoginSeen,
        email: session?.email ?? null,
        userId: session?.userId ?? null,
        ...(!configured && { unavailable: true }),
        ...(session && !isKept && { endsWithProgram: true }),
      };
    },
    onChange: changes.subscribe,
    role: () => current()?.role ?? null,
    markFirstRunLoginSeen: () => settings.update({ firstRunLoginSeen: true }),

    async login(email, password) {
      // The address is taken before the wait, so a change of settings meanwhile cannot tie the
      // session to another backend.
      const { baseUrl, configured } = backend();
      if (!configured) return { ...NOT_CONFIGURED, loggedIn: false };
      const reply = await ask('token?grant_type=password', { body: { email, password } });
      if (!reply.ok) return { ...failure(reply), loggedIn: false };
      const session = readSession(reply.body, now());
      if (!session) return { ok: false, loggedIn: false, code: 'BAD_RESPONSE' };
      await keep({ ...session, baseUrl });
      return { ok: true, loggedIn: true };
    },

    // Does not sign in, even when the backend answers with a session at once. A success without a
    // session means that the address has yet to be confirmed.
    async register(email, password) {
      if (!backend().configured) return { ...NOT_CONFIGURED, needsConfirmation: false };
      const reply = await ask('signup', { body: { email, password } });
      if (!reply.ok) return { ...failure(reply), needsConfirmation: false };
      return { ok: true, needsConfirmation: readSession(reply.body, now()) === null };
    },

    async sendPasswordResetCode(email) {
      if (!backend().configured) return NOT_CONFIGURED;
      const reply = await ask('recover', { body: { email } });
      return reply.ok ? { ok: true } : failure(reply);
    },

    // Takes two requests: the code from the e-mail earns a token, and that token authorizes the
    // new password. It is used only here, so whoever was signed in before stays so.
    async completePasswordReset(email, code, newPassword) {
      if (!backend().configured) return NOT_CONFIGURED;
      const proof = await ask('verify', { body: { type: 'recovery', email, token: code } });
      if (!proof.ok) return failure(proof);
      const session = readSession(proof.body, now());
      if (!session) return { ok: false, code: 'BAD_RESPONSE' };
      const { accessToken } = session;
      const reply = await ask('user', { method: 'PUT', body: { password: newPassword }, accessToken });
      return reply.ok ? { ok: true } : failure(reply);
    },

    // For all devices the backend has to agree first; if it does not, the session here stays too,
    // and the operator can try again. For this machine alone the session ends regardless.
    async logout(allDevices) {
      if (allDevices) {
        const accessToken = await getAccessToken();
        // A session that is still there means that its renewal failed.
        if (!accessToken) return { ok: false, code: current() ? 'OFFLINE' : 'NOT_SIGNED_IN' };
        const reply = await ask('logout?scope=global', { accessToken });
        if (!reply.ok) {
          const isRejected = reply.status !== null && reply.status >= 400 && reply.status < 500;
          return { ok: false, code: isRejected ? 'REJECTED' : 'OFFLINE' };
        }
      } else {
        const session = current();
        // Nobody waits for it: on this machine the session ends in any case.
        if (session) void ask('logout?scope=local', { accessToken: session.accessToken });
      }
      // Also removes a stored session of another backend, which `current` does not show.
      await keep(null);
      return { ok: true };
    },

    async subscribeMarketing(email) {
      const { baseUrl, publishableKey, configured } = backend();
      if (!configured) return { ok: false };
      const headers = { 'content-type': 'application/json', apikey: publishableKey };
      // Does not go through `ask`, which reaches only paths below the sign-in service. The second
      // handler turns a lost network or a timeout into a plain "not ok".
      return request(`${baseUrl}/functions/v1/newsletter-subscribe`, {
        method: 'POST',
        headers: backendHeaders(appVersion, headers),
        body: JSON.stringify({ email }),
        signal: AbortSignal.timeout(10_000),
      }).then(
        ({ ok }) => ({ ok }),
        () => ({ ok: false }),
      );
    },
  };
}

/** What the pages say of these is in the operator's language, the backend's message only in English. */
const KNOWN_REFUSALS: readonly string[] = ['invalid_credentials', 'otp_expired'];

type Failure = Extract<AuthReply, { ok: false }>;

/** A broken backend, or a network's own sign-in page, ends no session. */
function isRefusal({ status, code }: Failure): boolean {
  // Both are needed: a 403 with an HTML page has no code, and a 500 is no verdict on the session
  // even with one.
  return (status === 400 || status === 403) && code !== '';
}

/**
 * Too many requests come first, then whatever looks like no working backend. The rest keeps the
 * backend's code, or the status as text, such as "404", when there is none.
 */
function failure({ status, code, message }: Failure): Answer {
  if (status === 429) return { ok: false, code: 'RATE_LIMITED' };
  if (status === null || status >= 500) return { ok: false, code: 'OFFLINE' };
  const says = !KNOWN_REFUSALS.includes(code) && message;
  return { ok: false, code: code || String(status), ...(says && { message: says }) };
}
