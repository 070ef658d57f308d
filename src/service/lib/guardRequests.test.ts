/*
 * Checks which redirects `guardRequests` follows and what it sends along with them. `follow` plays
 * the servers through an injected `send` and a made-up address table and notes each request, so
 * its cases need no network. The last test uses real servers on loopback and no injected parts.
 */
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { guardRequests, OWN_REQUEST } from './guardRequests.ts';

/**
 * Port 0 lets the system pick a free port, which is known only once the server listens.
 */
async function serve(answer: RequestListener): Promise<string> {
  const server = createServer(answer).listen(0, '127.0.0.1');
  await new Promise((resolve) => server.once('listening', resolve));
  onTestFinished(() => void server.close());
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

/**
 * A host missing here counts as its own address, which suits the literal ones below.
 */
const hosts: Record<string, string[]> = {
  'sheet.example': ['93.184.216.34'],
  'content.example': ['93.184.216.35'],
  'inside.example': ['93.184.216.36', '192.168.1.20'],
};

/** What a server at https://sheet.example is answered with when it leads on to `location`. */
async function follow(location: string, status = 302, init: RequestInit = {}) {
  // The first request gets the redirect and a later one the rows, so the count tells whether it
  // was followed. A rejection comes back as its message in `text`.
  const asked: { url: string; method: string; body: unknown; headers: Headers }[] = [];
  const request = guardRequests({
    async send(url, { method = 'GET', body, headers } = {}) {
      asked.push({ url: String(url), method, body, headers: new Headers(headers) });
      return asked.length === 1
        ? new Response(null, { status, headers: { location } })
        : new Response('rows');
    },
    addressesOf: async (host) => hosts[host] ?? [host],
  });
  const text = await request('https://sheet.example/exec', init).then(
    (response) => response.text(),
    (error: Error) => error.message,
  );
  return { text, asked };
}

// One private address among several is enough for a refusal. The plain http case has a public
// address but would leave https.
test.each([
  'http://127.0.0.1:7878/api/director/live',
  'http://localhost:7878/',
  'https://[::1]/',
  'https://192.168.1.1/',
  'https://inside.example/',
  'http://content.example/',
  'file:///etc/hosts',
])('no answer leads the service to %s', async (location) => {
  const { text, asked } = await follow(location);
  expect([text, asked.length]).toEqual(['redirect refused', 1]);
});

test('a spreadsheet answers from another server, which gets neither its form nor its secrets', async () => {
  const init = {
    method: 'POST',
    body: '{}',
    headers: { Authorization: 'x', 'Content-Type': 'application/json' },
  };
  // After the 302 to another host, the POST is a GET without the body or the caller's headers. The
  // 307 below stays on its host and keeps method, body and authorization.
  const { text, asked } = await follow('https://content.example/echo', 302, init);
  expect(text).toBe('rows');
  expect(asked[1]).toMatchObject({ url: 'https://content.example/echo', method: 'GET', body: undefined });
  expect([...(asked[1]?.headers.keys() ?? [])]).toEqual([OWN_REQUEST]);
  const kept = await follow('/elsewhere', 307, init);
  expect(kept.asked[1]).toMatchObject({ url: 'https://sheet.example/elsewhere', method: 'POST', body: '{}' });
  expect(kept.asked[1]?.headers.get('authorization')).toBe('x');
});

test('real servers: one leads on within itself, but not to its neighbour', async () => {
  let visits = 0;
  const neighbour = await serve((_, response) => {
    visits += 1;
    response.end();
  });
  // `/in` leads to `/here` on the same server, `/out` to the neighbour, which differs only by its
  // port and must count no visit.
  const server = await serve(({ url, headers }, response) => {
    if (url === '/here') response.end(headers[OWN_REQUEST]);
    else response.writeHead(302, { location: url === '/out' ? neighbour : '/here' }).end();
  });
  const request = guardRequests();
  expect(await (await request(`${server}/in`)).text()).toBe('1');
  await expect(request(`${server}/out`)).rejects.toThrow('redirect refused');
  expect(visits).toBe(0);
});
