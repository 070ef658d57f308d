// What other web sites and other machines can do to a running broadcast: watch at most.
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { globSync, readFileSync } from 'node:fs';
import { Agent, createServer, request } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket as Socket } from 'ws';
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import type { SessionPayload, TopicEnvelope } from '#common/domain/live/payloads.ts';
import { lanAddress } from './lib/lanAddress.ts';
import { openBrowser } from './lib/openBrowser.ts';
import { type RunningSystem, startSystem } from './lib/startSystem.ts';

/**
 * All tests share this one service, its state and its log. Each test therefore compares against
 * what it read at its own start, and an announcement made in one test is still there in the next.
 */
let system: RunningSystem;
let browser: Browser;
/** A page of another site. */
const site = createServer((_request, response) => {
  response.setHeader('content-type', 'text/html');
  response.end('<!doctype html><body>');
});

beforeAll(async () => {
  // Port 0 lets the system choose a free port, which the tests read from `site.address()` later
  // on, so nothing may ask for it before this wait is over.
  await once(site.listen(0, '127.0.0.1'), 'listening');
  // Listening on all interfaces is what lets the test from another machine's address get through
  // to the service at all.
  system = await startSystem({ env: { QOR_BIND: '0.0.0.0' } });
  // A name that an attacker owns, and lets lead to this machine.
  browser = await openBrowser(['--host-resolver-rules=MAP evil.example 127.0.0.1']);
});
afterAll(async () => {
  // If the set-up failed half-way, these were never assigned; the optional calls keep that first
  // error from being hidden by a second one.
  await browser?.close();
  await system?.stop();
  site.close();
});

/** What all pages see now, from the address that a source in OBS uses. */
async function readSession(): Promise<SessionPayload> {
  // Each call opens a socket of its own, so the answer is the state at that moment and not
  // something kept from an earlier call. The first message after subscribing is taken for the
  // session, which is why only one topic is asked for.
  const socket = new Socket(`ws://127.0.0.1:${system.port}/ws?src=obs-overlay`);
  await once(socket, 'open');
  socket.send(encodeFrame({ kind: 'subscribe', topics: ['session'] }));
  const [data] = await once(socket, 'message');
  socket.terminate();
  return (decodeFrame(data) as TopicEnvelope).payload as SessionPayload;
}

async function readShow() {
  // Only these three are compared before and after, so other parts of the session may move on
  // during a test without failing it.
  const { theme, sceneConfig, announcement } = await readSession();
  return { theme, sceneConfig, announcement };
}

/** All from one desk: words of another would wait until viewers have read these. */
const announce = (text: string) => [...encodeFrame({ kind: 'setAnnouncement', text, by: 'desk' })];

/** Opens a socket in the page and says one thing; false when it isn't let in. */
function sayFrom(page: Page, url: string, frame: number[]): Promise<boolean> {
  // Arguments reach the page as serialised values. That is why the frame travels as a plain list
  // of numbers and becomes a `Uint8Array` again in there.
  return page.evaluate(
    ([url, frame]) =>
      new Promise<boolean>((done) => {
        const socket = new WebSocket(url);
        socket.onerror = () => done(false);
        socket.onopen = () => {
          socket.send(new Uint8Array(frame));
          // Silence counts as let in only if the socket is still open after half a second, so one
          // that is accepted and then closed gives false. Whichever handler calls `done` first
          // decides; later calls change nothing.
          setTimeout(() => done(socket.readyState === socket.OPEN), 500);
        };
        // The answer to nothing: any frame proves that ours was read before.
        socket.onmessage = () => done(true);
      }),
    [url, frame] as const,
  );
}

/** Tries all that a page can do to another site; returns what it got. */
function attack(page: Page, origin: string) {
  // The function runs inside the page and sees none of this module's variables, so the origin has
  // to be handed over and the helpers defined within.
  return page.evaluate(async (origin) => {
    const load = (tag: 'img' | 'script' | 'video', path: string) =>
      new Promise<string | null>((done) => {
        const element = document.createElement(tag);
        // Images and scripts report `load`, a video reports `loadeddata`; one handler on both
        // serves all three tags.
        element.onload = element.onloadeddata = () => done(path);
        element.onerror = () => done(null);
        element.src = origin + path;
        document.body.append(element);
      });
    // Gives the path only for a readable success. A `no-cors` answer is opaque and never `ok`, so
    // it yields null even if the service carried the request out. That case shows only in the
    // responses and the log that the tests look at.
    const read = (path: string, init?: RequestInit) =>
      fetch(origin + path, init).then(
        async (response) => (response.ok ? path : null),
        () => null,
      );
    // The word "stolen" is the marker: the tests search the service's output for it afterwards.
    const body = JSON.stringify({ message: 'stolen', source: 'attack' });
    const frame = document.createElement('iframe');
    frame.name = 'frame';
    document.body.append(frame);
    const form = document.createElement('form');
    // The answer goes to the named iframe, since otherwise submitting would navigate the page away
    // and end the script.
    Object.assign(form, { method: 'post', enctype: 'text/plain', target: 'frame' });
    form.action = `${origin}/api/page-error`;
    // A `text/plain` form sends name, "=" and value in a row. These two halves make
    // `{"message":"stolen","x":"="}`, which is valid JSON although no script set a content type.
    const field = Object.assign(document.createElement('input'), {
      name: '{"message":"stolen","x":"',
      value: '"}',
    });
    form.append(field);
    document.body.append(form);
    form.submit();
    // Neither the form nor the beacon gives this script an answer to inspect, so they add nothing
    // to the returned list; a string beacon goes out as plain text, without a preflight.
    navigator.sendBeacon(`${origin}/api/page-error`, body);
    const got = await Promise.all([
      read('/api/health'),
      read('/api/page-error', { method: 'POST', body, mode: 'no-cors' }),
      read('/api/page-error', { method: 'POST', body, headers: { 'content-type': 'application/json' } }),
      load('img', '/flags/de.svg'),
      load('img', '/api/director/live'),
      load('script', '/api/health'),
      load('video', '/assets/bumper/a.webm'),
    ]);
    return got.filter(Boolean);
  }, origin);
}

test('another web site can read and command nothing, by whatever name it calls this machine', async () => {
  const before = await readShow();
  const { port } = system;
  const page = await browser.newPage();
  /** All that this machine answered, but for a refusal. */
  const answered: string[] = [];
  // Listening on the context rather than in the page also catches what the page's scripts can't
  // see: opaque answers, the iframe and navigations.
  page.context().on('response', (response) => {
    // The port alone tells the service from the foreign site, because the host name differs from
    // case to case.
    const isOurs = URL.parse(response.url())?.port === String(port);
    if (isOurs && response.status() !== 403) answered.push(`${response.status()} ${response.url()}`);
  });
  const foreign = `http://evil.example:${(site.address() as AddressInfo).port}/`;
  // In the third case page and service share one origin, so the browser hides no answers from the
  // script. There the refusal has to come from the service itself.
  for (const [from, name] of [
    [foreign, '127.0.0.1'],
    [foreign, 'localhost'],
    // The name led to the attacker while the page was loaded, and leads here now.
    [`http://evil.example:${port}/`, 'evil.example'],
  ] as const) {
    await page.goto(from);
    const origin = `http://${name}:${port}`;
    expect(await attack(page, origin), name).toEqual([]);
    for (const path of ['/ws?src=obs-program', '/bridge']) {
      expect(await sayFrom(page, `ws://${name}:${port}${path}`, announce('stolen')), name + path).toBe(false);
    }
    // Here the whole tab is led to the service, as by a link. `void` keeps the page from trying to
    // return the result of the navigation.
    await page.evaluate((origin) => void location.assign(`${origin}/api/health`), origin);
    await page.waitForURL(`${origin}/api/health`);
    expect(await page.innerText('body')).toBe('Forbidden');
  }
  expect(answered).toEqual([]);
  expect(await readShow()).toEqual(before);
  expect(system.output).not.toContain('stolen');
  await page.context().close();
});

test('no spreadsheet leads the service to its own commands', async () => {
  const { port, url } = system;
  // `URLSearchParams` encodes the "#" as `%23`; left bare, it would begin a fragment, and the
  // number would never be sent.
  const command = `http://127.0.0.1:${port}/api/director/chat-send?${new URLSearchParams({ line: '!dq #15' })}`;
  let visits = 0;
  const sheet = createServer((_request, response) => {
    visits += 1;
    // The supposed sheet answers every request with a redirect to the service's own command
    // address.
    response.writeHead(302, { location: command }).end();
  });
  await once(sheet.listen(0, '127.0.0.1'), 'listening');
  const post = async (path: string, body: object) => {
    const headers = { 'content-type': 'application/json' };
    const answer = await fetch(`${url}api/editor/${path}`, {
      ...{ method: 'POST', headers, body: JSON.stringify(body) },
    });
    return answer.json();
  };
  // The command is reached once by the redirect and once directly, as the address of the feed.
  for (const address of [`http://127.0.0.1:${(sheet.address() as AddressInfo).port}/exec`, command]) {
    const feed = { kind: 'sheet', url: address, tab: 'Drivers', pollSec: 60 };
    // Both addresses must be accepted as settings, so what the test is about happens when the feed
    // is fetched.
    expect(await post('data-feeds', { type: 'set', collectionId: 'cd-a', feed })).toMatchObject({ ok: true });
    await post('data-feeds', { type: 'refresh', collectionId: 'cd-a' });
  }
  sheet.close();
  // Without a visit to the sheet, the empty list of penalties below would prove nothing about the
  // redirect.
  expect(visits).toBeGreaterThan(0);
  expect((await readSession()).raceControl?.penalties ?? []).toEqual([]);
});

// Skipped where `lanAddress` is empty, as there is no address then that would stand for another
// machine.
test.runIf(lanAddress)('another machine watches; with the access key it also changes things', async () => {
  const { port, profileDir } = system;
  const origin = `http://${lanAddress}:${port}`;
  const { lanAccessKey } = JSON.parse(readFileSync(join(profileDir, 'settings.json'), 'utf8'));
  const post = (headers = {}) =>
    fetch(`${origin}/api/page-error`, { method: 'POST', headers, body: '{"message":"hello"}' });
  // The same report is sent twice, and the header alone makes the difference between 403 and 200.
  expect([(await post()).status, (await post({ 'x-qor-key': lanAccessKey })).status]).toEqual([403, 200]);

  const page = await browser.newPage();
  for (const [query, offer] of [
    ['', '#'],
    [`?key=${lanAccessKey}`, 'Double-click'],
  ]) {
    await page.goto(`${origin}/${query}#/live-timing`);
    await page.locator(`.lt-row[title^="${offer}"]`).first().waitFor();
  }
  // The last visit carried the key, and the tab keeps it. Unless it is cleared, the first case
  // below would already be allowed to change things.
  await page.evaluate(() => sessionStorage.clear());

  // The order matters: the last case has no key in its address and passes only because the one
  // before it left the key in the tab.
  for (const [query, changes] of [
    ['', false],
    ['?key=wrong', false],
    [`?key=${lanAccessKey}`, true],
    // The tab keeps the key.
    ['', true],
  ] as const) {
    // The wait begins before the page is opened, as the socket may be there before `goto` returns.
    const opened = page.waitForEvent('websocket');
    await page.goto(`${origin}/${query}#/program`);
    const socket = await opened;
    const { payload } = await socket.waitForEvent('framereceived');
    expect(decodeFrame(payload as Buffer)).toHaveProperty('topic');
    const text = `From <${query}>`;
    // True in all four cases: a tab without the key is let in to watch, and its command just has
    // no effect. The frame that comes back shows that the command was read, so the session can be
    // asked for right away.
    expect(await sayFrom(page, socket.url(), announce(text))).toBe(true);
    const { announcement, obsSources } = await readSession();
    expect(announcement === text, query).toBe(changes);
    // A missing count becomes `NaN`, which is not greater than 0, so this fails as well when the
    // source isn't listed.
    expect(Number(obsSources?.program), 'viewers see it in any case').toBeGreaterThan(0);
  }

  // What fails in OBS there is in the log here.
  await page.evaluate(() => void setTimeout(() => Promise.reject(new Error('a graphic failed'))));
  // The error is thrown from a timer, after `evaluate` has returned, so it stays an unhandled
  // rejection of the page instead of failing the call here. Its report arrives some time later,
  // hence the polling.
  await expect.poll(() => system.output).toContain('a graphic failed');

  // A web site that is open there, too, has neither the key nor a look.
  await page.goto(`http://evil.example:${(site.address() as AddressInfo).port}/`);
  expect(await attack(page, origin)).toEqual([]);
  expect(await sayFrom(page, `ws://${lanAddress}:${port}/ws`, announce('stolen'))).toBe(false);
  expect(system.output).not.toContain('stolen');
  await page.context().close();
});

/** Every route that the service has, as its code names them. One that ends in "/" goes on with a name. */
const routes = globSync('src/{common,service}/**/*.ts', { exclude: (name) => name.endsWith('.test.ts') })
  .flatMap((file) => [...readFileSync(file, 'utf8').matchAll(/['`](\/(?:api|assets)\/[^'`$]*)/g)])
  .map(([, path = '']) => (path.endsWith('/') ? `${path}:any` : path));

test('100,000 senseless requests: each is answered, and nothing has changed', async () => {
  const before = await readShow();
  const { port } = system;
  const agent = new Agent({ keepAlive: true, maxSockets: 64 });
  // Picks evenly from the list, so an entry that stands there twice comes up twice as often, as
  // GET does below with 2 in 7.
  const any = <T>(items: readonly T[]) => items[Math.floor(Math.random() * items.length)] as T;
  const noise = (most: number) => randomBytes(Math.floor(Math.random() * most));
  const words = ['', '..', '%', '%00', '%2e%2e%2f', '-1', '1e999', 'null', '__proto__', 'a'.repeat(300)];
  // Half of the time a listed word, otherwise up to 11 random bytes. As base64url these hold no
  // character that `request` would refuse in a path.
  const word = () => any([any(words), noise(12).toString('base64url')]);
  const bodies = ['', '{', 'null', '[]', '{}', '{"id":{}}', '{"message":1}', '{"__proto__":{"x":1}}'];
  const statuses = new Map<number, string>();

  function ask(path: string): Promise<void> {
    const method = any(['GET', 'GET', 'POST', 'DELETE', 'HEAD', 'PUT', 'OPTIONS']);
    // Each placeholder gets a word of its own, with any pattern in brackets after it, and so does
    // a "*": `/assets/:any/:any` may become `/assets/../null`.
    const filled = path.replace(/:\w+(\(.*?\))?|\*/g, word);
    const query = any(['', `?${word()}=${word()}&id=${word()}`]);
    const body =
      method === 'GET' || method === 'HEAD' ? Buffer.of() : any([Buffer.from(any(bodies)), noise(200)]);
    const extra = any([{}, { range: `bytes=${word()}-` }, { 'content-type': 'application/json' }]);
    const headers = { ...extra, ...(body.length > 0 && { 'content-length': body.length }) };
    return new Promise((done, fail) => {
      const sent = request({ port, host: '127.0.0.1', agent, method, path: filled + query, headers });
      // A connection that breaks off rejects, and that fails the whole test: every request has to
      // get an answer.
      sent.on('error', fail).on('response', (response) => {
        // Keeps the latest request for each status, so that a 500 is reported together with the
        // request that led to it.
        statuses.set(response.statusCode ?? 0, `${method} ${filled}${query}`);
        // The body must be drained even though nobody reads it; otherwise `end` never comes and
        // the agent doesn't get its socket back.
        response.resume().on('end', done).on('error', fail);
      });
      sent.end(body);
    });
  }
  const paths = ['/', '/:any', '/api/:any', '/assets/:any/:any', '/ws', '/bridge', ...routes];
  let left = 100_000;
  async function keepAsking() {
    // All 64 loops count down the same number. Nothing is awaited between the check and the
    // decrement, so exactly 100,000 requests go out, and `left` ends at -64.
    while (left-- > 0) await ask(any(paths));
  }
  await Promise.all(Array.from({ length: 64 }, keepAsking));
  agent.destroy();

  // Bytes that are no requests at all.
  for (let count = 0; count < 200; count++) {
    const socket = connect(port, '127.0.0.1').on('error', () => {});
    socket.end(
      Buffer.concat([Buffer.from(any(['', 'GET / HTTP/1.1\r\n', 'POST /ws HTTP/1.1\r\n'])), noise(500)]),
    );
    // Unread data would hold back the end of the socket, so it is drained. Waiting for `close`
    // also means that each of these connections has to be let go before the next one opens.
    await once(socket.resume(), 'close');
  }
  expect(statuses.get(500)).toBeUndefined();
  expect(await readShow()).toEqual(before);
  expect(system.output).not.toContain('a request failed');
}, 120_000);
