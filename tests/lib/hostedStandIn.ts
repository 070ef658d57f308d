// The hosted backend on this machine: for tests, and for trying the system by hand with `QOR_BACKEND_URL` and any
// `QOR_BACKEND_KEY`.
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';
import type { Fields } from '#common/lib/isRecord.ts';

export interface StandInAnswer {
  /** 200 when absent. */
  status?: number;
  body?: unknown;
}

/** By the function's name. */
export type FunctionAnswers = Readonly<Record<string, (body: Fields) => StandInAnswer>>;

export interface StandInRequest {
  method: string;
  /** Without the query. */
  path: string;
  query: URLSearchParams;
  body: Fields;
  /** Without "Bearer"; empty when nobody is signed in. */
  token: string;
}

export interface HostedStandIn {
  /** Without a slash at its end. */
  readonly url: string;
  readonly server: Server;
  /** What the functions were asked, the newest last. */
  readonly asked: readonly { name: string; body: Fields; token: string }[];
  stop(): Promise<void>;
}

/**
 * What follows this prefix is the function's name, so "/functions/v1/invite" asks for "invite".
 */
const FUNCTIONS = '/functions/v1/';
const TOKEN_SEC = 3600;

/**
 * Signs anybody in whose password isn't "wrong". Functions without an answer don't exist; `others` answers further
 * paths.
 */
export async function startHostedStandIn(
  answers: FunctionAnswers = {},
  others: (request: StandInRequest) => StandInAnswer | undefined = () => undefined,
): Promise<HostedStandIn> {
  // The array handed out as `asked` is this one, so a test that holds it sees later calls without
  // fetching it again.
  const asked: { name: string; body: Fields; token: string }[] = [];
  const spentTokens = new Set<unknown>();

  // Functions come first, so `others` gets no path under that prefix. A call is noted before its
  // answer is looked up, which puts unknown functions into `asked` as well.
  function answer(request: StandInRequest): StandInAnswer {
    const { path, body, token } = request;
    if (path.startsWith(FUNCTIONS)) {
      const name = path.slice(FUNCTIONS.length);
      asked.push({ name, body, token });
      return answers[name]?.(body) ?? refusal(404, 'NOT_FOUND', `no function ${name}`);
    }
    // The account paths win over `others`, which sees what `account` leaves undefined; if it has
    // no answer either, the reply is a 404.
    return account(request) ?? others(request) ?? refusal(404, 'NOT_FOUND', `nothing at ${path}`);
  }

  // Keeps no list of users: the address travels inside the tokens and is read back from them.
  // Undefined means that the path isn't one of the four handled here.
  function account({ path, query, body, token }: StandInRequest): StandInAnswer | undefined {
    if (path === '/auth/v1/signup') return { body: session(String(body.email)) };
    if (path === '/auth/v1/user') {
      // Nothing compares the token's `exp` with the clock, so who it belongs to depends on its
      // address alone.
      const email = emailOf(token);
      return email ? { body: user(email) } : authRefusal('bad_jwt');
    }
    if (path === '/auth/v1/logout') return { status: 204 };
    if (path !== '/auth/v1/token') return undefined;
    // Whatever isn't a refresh counts as a sign-in with a password, also when `grant_type` is
    // absent.
    if (query.get('grant_type') !== 'refresh_token') {
      const isKnown = body.password !== 'wrong';
      return isKnown ? { body: session(String(body.email)) } : authRefusal('invalid_credentials');
    }
    const { refresh_token: old } = body;
    if (spentTokens.has(old)) return authRefusal('refresh_token_already_used');
    // Spent before it is read: a foreign token gets "refresh_token_not_found" at first and
    // "refresh_token_already_used" the second time. A good one brings a session with a new refresh
    // token, which the client has to use next.
    spentTokens.add(old);
    const email = emailOf(String(old));
    return email ? { body: session(email) } : authRefusal('refresh_token_not_found');
  }

  const server = createServer(async (request, response) => {
    const { pathname, searchParams } = new URL(request.url ?? '/', 'http://stand-in');
    // The body is read to its end before `answer` runs. One that is empty or isn't JSON becomes an
    // empty object instead of failing the request.
    const { status = 200, body } = answer({
      method: request.method ?? 'GET',
      path: decodeURIComponent(pathname),
      query: searchParams,
      body: (await json(request).catch(() => ({}))) as Fields,
      token: request.headers.authorization?.replace(/^Bearer /, '') ?? '',
    });
    response.writeHead(status, { 'content-type': 'application/json' });
    response.end(body === undefined ? undefined : JSON.stringify(body));
  }).listen(0, '127.0.0.1');
  // Port 0 lets the system choose a free port, and `address()` knows it once the server listens.
  await once(server, 'listening');

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    server,
    asked,
    async stop() {
      // `close` takes no new connections but waits for the open ones, so a kept-alive client would
      // hold up the stop. Ending them lets the "close" event come.
      server.close();
      server.closeAllConnections();
      await once(server, 'close');
    },
  };
}

/** As functions refuse. */
export function refusal(status: number, code: string, message = code): StandInAnswer {
  return { status, body: { error: { code, message } } };
}

/**
 * Accounts refuse in another shape than functions do: the code lies flat in the body, not under
 * `error`.
 */
function authRefusal(code: string): StandInAnswer {
  return { status: 400, body: { code: 400, error_code: code, msg: code } };
}

function session(email: string) {
  // One reading of the clock serves both `expires_at` and the token's `exp`, so the two can't
  // differ by a second.
  const expiresAt = Math.floor(Date.now() / 1000) + TOKEN_SEC;
  return {
    access_token: webToken({ sub: userId(email), email, role: 'authenticated', exp: expiresAt }),
    refresh_token: webToken({ email }),
    token_type: 'bearer',
    expires_in: TOKEN_SEC,
    expires_at: expiresAt,
    user: user(email),
  };
}

function user(email: string) {
  return {
    id: userId(email),
    aud: 'authenticated',
    role: 'authenticated',
    email,
    app_metadata: {},
    user_metadata: {},
  };
}

/**
 * Derived from the address, so signing in again gives the same id.
 */
const userId = (email: string) => `user-${email}`;

/** Nobody checks the signature; it makes every token another one. */
function webToken(claims: object): string {
  // The claims must stay in the middle, since `emailOf` reads the second part.
  const parts = [{ alg: 'HS256', typ: 'JWT' }, claims, randomUUID()];
  return parts.map((part) => Buffer.from(JSON.stringify(part)).toString('base64url')).join('.');
}

/** Empty for a token that isn't of this backend. */
function emailOf(token: string): string {
  // A token without a dot leaves an empty text, which `JSON.parse` throws on; claims without an
  // address end as empty too.
  try {
    return JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString()).email ?? '';
  } catch {
    return '';
  }
}
