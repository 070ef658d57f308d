/*
 * Checks how the scoring client asks and how it fails, without a network: a function passed as
 * `request` plays the server. One table runs through bad answers and compares the error's fields
 * and message, with special care for the key not showing up in them. The other tests cover a
 * server that stalls and the exact address, headers and field names of a good request.
 */
import { expect, test } from 'vitest';
import { createYazrekClient } from './yazrekClient.ts';

/**
 * One case below quotes just its last six characters, the shortest piece that the client
 * withholds.
 */
const apiKey = 'sk-live-0123456789';
/**
 * The answer is a function so that it is made inside the running test. A rejected promise built
 * along with the table would count as unhandled before its case runs.
 */
const clientFor = (answer: () => Response | Promise<Response>, timeoutMs = 1000) =>
  createYazrekClient({
    apiKey,
    baseUrl: 'https://scores.example/v1//',
    appVersion: '1.2 beta',
    timeoutMs,
    // The abort signal is ignored here, so a timeout has to come from the client itself.
    request: async () => answer(),
  });
const json = (body: unknown, init?: ResponseInit) => Response.json(body, init);

// Columns: title, answer, fields expected on the error, and the message after its "GET" prefix.
test.each<[string, () => Response | Promise<Response>, object, string]>([
  [
    'a redirect isn’t followed',
    () => new Response(null, { status: 302, headers: { location: 'https://elsewhere.example' } }),
    { status: 302, code: 'server' },
    'refused to follow a redirect',
  ],
  [
    'too many requests',
    () => json({ Message: 'slow down' }, { status: 429, headers: { 'retry-after': '30' } }),
    { status: 429, code: 'rateLimit', retryAfterMs: 30_000 },
    'HTTP 429 - slow down',
  ],
  [
    'an answer that quotes the key',
    () => json({ Message: `bad key ${apiKey}` }, { status: 401 }),
    { code: 'auth' },
    'HTTP 401 - bad key ***',
  ],
  [
    'an answer that quotes a part of it',
    () => json({ Message: 'bad key …456789' }, { status: 401 }),
    { code: 'auth' },
    'HTTP 401 - (withheld - the response quoted the API key)',
  ],
  [
    'no connection, and the key in the reason',
    () => Promise.reject(new TypeError('failed', { cause: new Error(`no route with ${apiKey}`) })),
    { status: 0, code: 'network' },
    'Error: no route with ***',
  ],
  [
    'a page in place of data',
    () => new Response('<html>'),
    { code: 'badBody' },
    'response body was not JSON',
  ],
  ['a list', () => json([]), { code: 'badBody' }, 'response JSON was not an object'],
])('%s', async (_, answer, fields, message) => {
  await expect(clientFor(answer).getOrganizations()).rejects.toMatchObject({
    ...fields,
    message: `GET /organizations: ${message}`,
  });
});

test('a server that holds back its answer, or the end of it, is left after the time', async () => {
  // The stream sends one brace and never closes: the headers arrive, but reading the body doesn't
  // end.
  const halfAnAnswer = () =>
    new Response(new ReadableStream({ start: (body) => body.enqueue(Buffer.from('{')) }));
  for (const answer of [() => new Promise<Response>(() => {}), halfAnAnswer])
    await expect(clientFor(answer, 30).getSeason('a/b', 'current')).rejects.toMatchObject({
      status: 0,
      code: 'network',
      message: 'GET /series/a%2Fb/seasons/current: timed out after 30ms',
    });
});

test('asks for standings with the key in the header, and reads fields however they are written', async () => {
  const asked: [string, RequestInit | undefined][] = [];
  const client = createYazrekClient({
    apiKey,
    baseUrl: 'https://scores.example/v1/',
    appVersion: '1.2 beta',
    async request(url, init) {
      asked.push([String(url), init]);
      return json({ Standings: { DriverStandings: [{ Results: [] }] } });
    },
  });
  // An empty list of championships fails before anything is sent, which the next line confirms.
  await expect(client.getStandings('s', 'current', [])).rejects.toThrow('at least one championship');
  expect(asked).toEqual([]);
  expect(await client.getStandings('s', 'current', ['Car', 'Driver'], ['Overall'])).toEqual({
    standings: { driverStandings: [{ results: [] }] },
  });
  const [[url, init] = []] = asked;
  // The slash at the end of the base address isn't doubled, and the bar between championships is
  // encoded as %7C.
  expect(url).toBe('https://scores.example/v1/series/s/seasons/current/standings/Car%7CDriver?Level=Overall');
  expect(init?.headers).toMatchObject({ 'x-api-key': apiKey, 'user-agent': 'QOR-Broadcast/1.2beta' });

  // No `request` is given, yet nothing goes out: the address is checked before the call.
  const unsafe = createYazrekClient({ apiKey, baseUrl: 'http://scores.example', appVersion: '1' });
  await expect(unsafe.getOrganizations()).rejects.toThrow('not https');
});
