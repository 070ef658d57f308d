/*
 * Sends feedback through a faked `request` and checks both what goes out and what the caller is
 * told. Answers of the backend are made by `answer`, a lost network by `fail`.
 */
import { expect, test } from 'vitest';
import { sendFeedback } from './feedback.ts';

const backend = { baseUrl: 'https://backend.example', publishableKey: 'key', configured: true };
/**
 * The blanks around the words and the Windows line break are there to be cleaned: " One\r\ntwo "
 * has to leave as "One\ntwo".
 */
const praise = { kind: 'feedback', category: 'praise', message: ' One\r\ntwo ', contactOk: true };

test('carries the words and who runs what, and nothing that is not asked for', async () => {
  const sent: [string, object][] = [];
  const request: typeof fetch = async (url, init) => {
    sent.push([String(url), JSON.parse(String(init?.body))]);
    return Response.json({ linked: true });
  };
  const answer = await sendFeedback(
    { backend, appVersion: '1.2.3', request },
    { ...praise, path: '/home/me' },
  );
  // `linked` is taken over from the backend's reply.
  expect(answer).toEqual({ ok: true, linked: true });
  const system = `${process.platform} ${process.arch}`;
  const words = { kind: 'feedback', category: 'praise', message: 'One\ntwo', contactOk: true };
  // Compared as a whole, so the additional `path` would fail the test if it were sent along.
  expect(sent).toEqual([
    [
      'https://backend.example/functions/v1/feedback-submit',
      { ...words, version: '1.2.3', system, locale: expect.any(String) },
    ],
  ]);
});

// The first three rows must be turned down before anything is sent: a request would throw and give
// "offline" instead of "invalid".
test.each<[string, unknown, () => Response, object]>([
  ['nothing said', { category: '', message: ' \r\n' }, fail, { reason: 'invalid' }],
  ['an unknown category', { ...praise, category: 'rant' }, fail, { reason: 'invalid' }],
  ['too many words', { message: 'x'.repeat(2001) }, fail, { reason: 'invalid' }],
  ['refused words', praise, () => answer(413), { reason: 'invalid' }],
  ['too often', praise, () => answer(429, '30'), { reason: 'rate_limited', retryAfterMs: 30_000 }],
  ['too often, until who knows when', praise, () => answer(429), { reason: 'rate_limited' }],
  ['a broken backend', praise, () => answer(500), { reason: 'unavailable' }],
  ['no network', praise, fail, { reason: 'offline' }],
])('says why it did not arrive: %s', async (_, feedback, respond, expected) => {
  // Being async, this turns the throw of `fail` into a rejection, as `fetch` does without a
  // network.
  const options = { backend, appVersion: '1', request: async () => respond() };
  expect(await sendFeedback(options, feedback)).toEqual({ ok: false, ...expected });
});

test('says so without a backend', async () => {
  const options = {
    backend: { ...backend, configured: false },
    appVersion: '1',
    request: fail,
  };
  expect(await sendFeedback(options, praise)).toEqual({ ok: false, reason: 'unavailable' });
});

/**
 * The header counts in seconds: "30" is expected back as 30,000 milliseconds. Without it the
 * answer names no time.
 */
function answer(status: number, retryAfter?: string): Response {
  return new Response(null, { status, ...(retryAfter && { headers: { 'retry-after': retryAfter } }) });
}

function fail(): never {
  throw new TypeError('fetch failed');
}
