/*
 * Puts real HTTP requests to an overlay server on the loopback address and checks who gets a page,
 * a route's answer or a refusal. `openServer` makes a new folder and server per call and returns
 * the port, a request helper and the list that gathers log lines, so tests share neither files nor
 * log. Two small routes beside the built-in ones show what becomes of parameters, bodies and a
 * failing handler. The guard blocks here, though the server's own default is off.
 */
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { expect, onTestFinished, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import type { Route } from '../contracts.ts';
import { bodyErrorStatus, MAX_JSON_BYTES, readJsonBody, sendFailure, sendJson } from '../http.ts';
import { createOverlayServer, type ServerOptions } from './server.ts';

/**
 * Answers with the length of the body, not the body, so that one at the size limit doesn't come
 * back in full.
 */
const echo: Route = {
  method: 'POST',
  path: '/api/echo/:name',
  async handle({ request, response, params }) {
    const body = await readJsonBody(request);
    if (body.ok) sendJson(response, 200, { ok: true, ...params, length: String(body.value).length });
    else sendFailure(response, bodyErrorStatus[body.error], body.error);
  },
};
const broken: Route = {
  method: 'GET',
  path: '/api/broken',
  handle: () => Promise.reject(new Error('no')),
};

async function openServer(options: Partial<ServerOptions> = {}) {
  // One level below the temporary folder: "secret.txt" then lies outside the served pages, but a
  // single ".." away.
  const rendererDir = join(tempFolder(), 'pages');
  mkdirSync(join(rendererDir, 'built'), { recursive: true });
  writeFileSync(join(rendererDir, 'index.html'), '<!doctype html>');
  writeFileSync(join(rendererDir, 'built', 'main page.js'), 'run()');
  writeFileSync(join(rendererDir, '..', 'secret.txt'), 'secret');
  const lines: string[] = [];
  const note = (line: string) => void lines.push(line);
  const server = createOverlayServer({
    rendererDir,
    guardMode: 'block',
    routes: () => [[echo], [broken]],
    status: () => ({ telemetry: 'connected' }),
    log: { debug: note, info: note, warn: note, error: note },
    ...options,
  });
  // Port 0 lets the system pick a free one, so the port is known only after "listening".
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  // `close` alone would wait for connections that are kept alive.
  onTestFinished(() => void server.close().closeAllConnections());
  const { port } = server.address() as AddressInfo;

  /** Sends the path as it stands; `fetch` would tidy it up. */
  async function ask(path: string, { method = 'GET', body = '', headers = {} } = {}) {
    const sent = request({ port, host: '127.0.0.1', path, method, headers }).end(body);
    const [response] = await once(sent, 'response');
    return { status: response.statusCode, headers: response.headers, body: await text(response) };
  }
  return { port, ask, lines };
}

test('serves the page shell for every unknown address, under a strict policy', async () => {
  const { port, ask } = await openServer();
  for (const path of ['/', '/overlay/leaderboard?x=1', '/built']) {
    const page = await ask(path);
    expect(page).toMatchObject({ status: 200, body: '<!doctype html>' });
    expect(page.headers['cache-control']).toBe('no-store');
    // The text runs to the semicolon, so a further address in this directive would fail the test.
    expect(page.headers['content-security-policy']).toContain(
      `connect-src 'self' ws://localhost:${port} ws://127.0.0.1:${port} http://localhost:${port} http://127.0.0.1:${port}; `,
    );
  }
  const script = await ask('/built/main%20page.js');
  expect(script).toMatchObject({ status: 200, body: 'run()' });
  expect(script.headers['content-type']).toContain('text/javascript');
  expect(script.headers['content-security-policy']).toBeUndefined();
});

// `URL.parse` folds "/.." into "/", which is served with 200 above. The 403 therefore depends on
// the address as it was sent, not on the parsed one.
test.each(['/../secret.txt', '/built/../../secret.txt', '/%2e%2e/secret.txt', '/..%2fsecret.txt', '/..'])(
  'keeps %s to itself',
  async (path) =>
    expect(await (await openServer()).ask(path)).toMatchObject({ status: 403, body: 'Forbidden' }),
);

test('finds routes by method and path, and survives a broken one', async () => {
  const { ask, lines } = await openServer();
  expect(JSON.parse((await ask('/api/health')).body)).toEqual({ telemetry: 'connected', mayChange: true });
  expect(await ask('/api/health', { method: 'POST' })).toMatchObject({
    status: 405,
    body: '{"ok":false,"error":"method_not_allowed"}',
  });
  expect(await ask('/api/heath')).toMatchObject({ status: 404, body: '{"ok":false,"error":"not_found"}' });
  expect(await ask('/api/broken?key=secret')).toMatchObject({ status: 500 });
  // The 405 and the 404 before it log nothing; only the rejection caught around `answer` does.
  expect(lines).toHaveLength(1);
  expect(await ask('/api/echo/a%20b', { method: 'POST', body: '"hello"' })).toMatchObject({
    status: 200,
    body: '{"ok":true,"name":"a b","length":5}',
  });
});

test('reads JSON bodies up to the limit', async () => {
  const { ask } = await openServer();
  const send = async (body: string) => JSON.parse((await ask('/api/echo/x', { method: 'POST', body })).body);
  // The two quotes count as well: with them the body has exactly `MAX_JSON_BYTES` bytes.
  const full = JSON.stringify('x'.repeat(MAX_JSON_BYTES - 2));
  expect(await send(full)).toMatchObject({ ok: true, length: MAX_JSON_BYTES - 2 });
  // One space more is still valid JSON, so only the size can be the reason.
  expect(await send(`${full} `)).toEqual({ ok: false, error: 'too_large' });
  expect(await send('{')).toEqual({ ok: false, error: 'invalid_json' });
});

test('turns away other sites, and upgrades that nobody takes', async () => {
  const { port, ask } = await openServer();
  const from = (headers: object) => ask('/api/health', { headers });
  expect(await from({ 'sec-fetch-site': 'cross-site' })).toMatchObject({ status: 403 });
  expect(await from({ host: 'evil.example' })).toMatchObject({ status: 403 });
  expect(await from({ origin: `http://127.0.0.1:${port}` })).toMatchObject({ status: 200 });

  // No listener writes to this socket, so the server finds `bytesWritten` unchanged after
  // `setImmediate` and destroys it.
  const socket = connect(port, '127.0.0.1');
  socket.write(
    `GET /nobody HTTP/1.1\r\nHost: localhost:${port}\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n`,
  );
  // Without `resume` nobody would read the socket, and its end might never be noticed.
  await once(socket.resume(), 'close');
});

test('errors of pages come into the log, but no flood of them', async () => {
  const { ask, lines } = await openServer();
  const body = JSON.stringify({
    message: 'scene ticker: no cars',
    source: 'program-scene',
    stack: 'at Ticker',
  });
  expect((await ask('/api/page-error', { method: 'POST', body })).status).toBe(200);
  expect(lines).toEqual(['[page] scene ticker: no cars']);
  // With the one above that makes 131 errors, of which at least 11 must go unlogged.
  for (let sent = 0; sent < 130; sent++) await ask('/api/page-error', { method: 'POST', body });
  expect(lines.length).toBeLessThanOrEqual(120);
  expect((await ask('/api/page-error', { method: 'POST', body: 'no' })).status).toBe(400);
});
