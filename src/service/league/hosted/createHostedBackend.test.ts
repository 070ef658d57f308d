/*
 * Runs createHostedBackend with a request function supplied by each test, so nothing goes over the
 * network. The tests check where the token is put, how answers and failures become replies, and
 * what happens when there is no token.
 */
import { expect, test } from 'vitest';
import { createHostedBackend } from './createHostedBackend.ts';

/**
 * The token and isSignedIn are set apart from each other, because a missing token means something
 * different for somebody who is still signed in.
 */
function backendThat(request: typeof fetch, token: string | null = 'secret', isSignedIn = false) {
  return createHostedBackend({
    account: { getAccessToken: async () => token },
    isSignedIn: () => isSignedIn,
    backend: () => ({ baseUrl: 'https://backend.test', publishableKey: 'key', configured: true }),
    appVersion: '1.2.3',
    mock: false,
    request,
  });
}

test('the token travels in the body, or in the header where the function wants it there', async () => {
  const asked: { url: unknown; authorization: string | null; body: unknown }[] = [];
  const hosted = backendThat(async (url, init) => {
    const body = JSON.parse(String(init?.body));
    asked.push({ url, authorization: new Headers(init?.headers).get('authorization'), body });
    return Response.json({ leagues: [] });
  });

  expect(await hosted.call('league-history', { leagueId: 'a' })).toEqual({ ok: true, body: { leagues: [] } });
  await hosted.call('league-results', { leagueId: 'a' }, { bearer: true });

  const url = 'https://backend.test/functions/v1/';
  expect(asked).toEqual([
    { url: `${url}league-history`, authorization: null, body: { leagueId: 'a', token: 'secret' } },
    { url: `${url}league-results`, authorization: 'Bearer secret', body: { leagueId: 'a' } },
  ]);
});

// Each row holds a title, what the request gives back or rejects with, and the fields expected in
// the reply besides ok: false.
test.each<[string, () => Response | Promise<Response>, object]>([
  [
    'a refusal with its reason',
    () => Response.json({ error: { code: 'FORBIDDEN', message: 'not yours' } }, { status: 403 }),
    { error: 'FORBIDDEN', message: 'not yours', status: 403 },
  ],
  [
    'a busy backend',
    () => new Response('slow down', { status: 429, headers: { 'retry-after': '7' } }),
    { error: '429', status: 429, retryAfterMs: 7000 },
  ],
  [
    'the page of a proxy',
    () => new Response('<html>Sign in to this network</html>'),
    { error: 'bad response', status: 200 },
  ],
  ['no network', () => Promise.reject(new TypeError('fetch failed')), { error: 'unreachable', status: null }],
  [
    'no answer in time',
    () => Promise.reject(new DOMException('too long', 'TimeoutError')),
    { error: 'timeout', status: null },
  ],
])('%s is a reply, not an exception', async (_, answer, reply) => {
  expect(await backendThat(async () => answer()).call('league-live', {})).toEqual({ ok: false, ...reply });
});

// The 204 has an empty text and the other answer the text 'null'. Both are read as null, which
// call turns into an empty record.
test('an answer without words is a yes', async () => {
  for (const answer of [new Response(null, { status: 204 }), Response.json(null)])
    expect(await backendThat(async () => answer).call('relay-manage', {})).toEqual({ ok: true, body: {} });
});

test('signed out, nothing is sent', async () => {
  // A request would throw here, and the backend would report that as 'unreachable'. Expecting
  // 'NOT_SIGNED_IN' therefore also shows that none was made.
  const hosted = backendThat(() => expect.unreachable(), null);
  expect(await hosted.call('league-live', {})).toEqual({ ok: false, error: 'NOT_SIGNED_IN', status: null });
});

test('who gets no new token from a backend that is away has not signed out', async () => {
  // No token but still signed in: the reply has to be 'unreachable', so that callers don't take
  // the operator for signed out.
  const hosted = backendThat(() => expect.unreachable(), null, true);
  expect(await hosted.call('league-live', {})).toMatchObject({ ok: false, error: 'unreachable' });
});
