/*
 * Runs the bridge server behind a real HTTP server on the loopback address and talks to it both
 * through the pages' own client and through bare sockets. The start function builds this set-up,
 * hands out tokens and keeps the raw connections, so that a test can cut them. The tests cover
 * calls and events, entry by token, strangers that try to stay, refused origins, and the return of
 * a page after a lost connection.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import { type AddressInfo, createConnection } from 'node:net';
import type { Duplex } from 'node:stream';
import { setTimeout } from 'node:timers/promises';
import { expect, onTestFinished, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import type { AppBridge } from '#common/domain/bridge/app.ts';
import type { QorRally } from '#common/domain/bridge/rally.ts';
import type { QorLocalCam } from '#common/domain/bridge/video.ts';
import type { WindowKind } from '#common/domain/bridge/windowInit.ts';
import { bridgeClient } from '../../../pages/core/bridge/bridgeClient.ts';
import { buildBridges } from '../../../pages/core/bridge/getBridge.ts';
import { createLog } from '../../lib/log.ts';
import { NO_CAPABILITIES } from '../host/chromiumHost.ts';
import { bridgeServer } from './server.ts';

/**
 * allowRequest stands for the guard on origins and lets everything in unless a test passes
 * another.
 */
async function start(allowRequest = () => true) {
  const bridge = bridgeServer({
    appVersion: '1.2.3',
    capabilities: NO_CAPABILITIES,
    allowRequest,
    log: createLog(),
  });
  // Every raw connection that asks for an upgrade, also those that are turned away later.
  const lines = new Set<Duplex>();
  const server = createServer().on('upgrade', (request, socket, head) => {
    lines.add(socket);
    // The bridge leaves other paths alone, so the socket has to be ended here.
    if (!bridge.upgrade(request, socket, head)) socket.destroy();
  });
  // Port 0 lets the system pick a free one; it is read back for the URL below.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const tokens: string[] = [];
  onTestFinished(async () => {
    // Refused pages don't try again.
    for (const token of tokens) bridge.dismiss(token);
    // Gives the close codes time to reach the pages before the sockets are cut; a page that saw
    // only a broken line would try to connect again.
    await setTimeout(50);
    bridge.close();
    server.close();
  });
  const url = `ws://127.0.0.1:${(server.address() as AddressInfo).port}/bridge`;
  const admit = (key: string, kind: WindowKind) => {
    // No test here needs the window itself, so asking for it fails.
    const window = () => Promise.reject(new Error('no window'));
    const init = bridge.admit({ key, kind, window }, key);
    tokens.push(init.token);
    return init;
  };
  /** What the window's page sees. */
  const openPage = (key: string, kind: WindowKind) => {
    const init = admit(key, kind);
    // The page's bridges are built from init.operations, so a handler has to be registered before
    // its page is opened.
    return buildBridges(init.operations, bridgeClient(url, init.token));
  };
  // Destroys the TCP connections without a closing handshake, as a network failure would.
  const cutLines = () => lines.forEach((line) => void line.destroy());
  return { bridge, url, admit, openPage, lines, cutLines };
}

/**
 * Call it before the step that closes the socket: once() hears only events that come after it.
 */
const closeCode = async (socket: WebSocket) => (await once(socket, 'close'))[0];

test('carries calls, failures and events between a page and the service', async () => {
  const { bridge, openPage } = await start();
  // onCall order matters here: all three slices are registered before any page opens, since admit
  // lists the operations at that moment.
  bridge.register<AppBridge>(
    {
      getAppVersion: ({ key }) => `asked by ${key}`,
      track: () => Promise.reject(new Error('no consent')),
    },
    { events: ['onTourStart'] },
  );
  bridge.register<QorRally>({ get: () => ({ revision: 7 }) as never }, { bridge: 'qorRally' });
  bridge.register<QorLocalCam>({ send: () => {} }, { bridge: 'qorLocalCam' });

  const control = openPage('control', 'control');
  const help = openPage('help', 'help');
  const capture = openPage('capture', 'capture');

  await expect(control.qor.getAppVersion?.()).resolves.toBe('asked by control');
  await expect(control.qor.track?.('x', {})).rejects.toThrow('no consent');
  await expect(control.qorRally.get?.()).resolves.toEqual({ revision: 7 });
  expect(control.qor.getSimulator, 'without a handler the page has no such operation').toBeUndefined();
  // The camera's slice is registered, but mayUse leaves it to windows of the kind "capture", and
  // those get nothing else.
  expect(control.qorLocalCam).toEqual({});
  expect(Object.keys(capture.qor)).toEqual([]);
  await capture.qorLocalCam.send?.({});

  const heard: unknown[] = [];
  const stop = control.qor.onTourStart?.((tour) => heard.push(['control', tour]));
  help.qor.onTourStart?.((tour) => heard.push(['help', tour]));
  // Serves as a fence. Frames on one socket arrive in order, so once these calls are answered the
  // service has also handled the subscriptions sent before them.
  await Promise.all([control, help].map(({ qor }) => qor.getAppVersion?.()));
  expect(bridge.publish('onTourStart', { chapter: 'hub' }, 'control')).toBe(true);
  bridge.publish('onTourStart', {});
  // Three in all: the first event goes to control alone, the second to both windows.
  await vi.waitFor(() => expect(heard).toHaveLength(3));
  // The two pages have separate sockets, so the order between them is not fixed.
  expect(heard).toEqual(
    expect.arrayContaining([
      ['control', { chapter: 'hub' }],
      ['control', {}],
      ['help', {}],
    ]),
  );
  stop?.();
  // The same fence again: the answer shows that the unsubscription has arrived.
  await control.qor.getAppVersion?.();
  expect(bridge.publish('onTourStart', {}, 'control'), 'nobody listens there any more').toBe(false);
  bridge.publish('onTourStart', {});
  // An entry turns into text such as "help,[object Object]", so its first word tells the window.
  await vi.waitFor(() => expect(heard.filter((entry) => String(entry).startsWith('help'))).toHaveLength(2));
  // Four means that only help heard the last event; a fifth entry would be control's.
  expect(heard).toHaveLength(4);
});

test('lets in only a window that shows the token it was given', async () => {
  const { bridge, url, admit } = await start();
  bridge.register<AppBridge>({ getAppVersion: () => '1.2.3' });
  const { token } = admit('control', 'control');
  const connect = async (...tokens: string[]) => {
    const socket = new WebSocket(url, tokens);
    await once(socket, 'open');
    return socket;
  };
  const call = { id: 1, op: 'getAppVersion', args: [] };

  // A wrong token, none, and the right one with another beside it. The last fails because the
  // header is looked up whole, as one key.
  for (const wrong of [['guess'], [], [token, 'guess']]) {
    expect(await closeCode(await connect(...wrong)), String(wrong)).toBe(4001);
  }

  const first = await connect(token);
  first.send(JSON.stringify(call));
  expect(JSON.parse(String((await once(first, 'message'))[0]))).toEqual({ id: 1, value: '1.2.3' });
  // Listening starts before the second connection opens, which is what closes the first.
  const replaced = closeCode(first);
  const second = await connect(token);
  // The token stays valid after this: only the older socket goes, and the newer takes its seat.
  expect(await replaced, 'the page was loaded again').toBe(4002);

  const dismissed = closeCode(second);
  bridge.dismiss(token);
  expect(await dismissed).toBe(4001);
  // dismiss has deleted the token, so the same one now counts as unknown.
  expect(await closeCode(await connect(token)), 'after the window has closed').toBe(4001);
});

test('nobody without a token can hold a line or hand over a message', async () => {
  const { url, lines } = await start();
  const { port, pathname } = new URL(url);
  const socket = createConnection(Number(port), '127.0.0.1');
  socket.on('error', () => {});
  // The handshake is written by hand so that this end can ignore the closing message, which a
  // WebSocket client would answer. It names no token.
  socket.write(
    `GET ${pathname} HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n` +
      `Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ${'A'.repeat(22)}==\r\n\r\n`,
  );
  // Data proves that the service took the upgrade, so `lines` is not empty when it is checked
  // below.
  await once(socket, 'data');
  // The head of a message of 16 MB, which never ends; the answer to "go" never comes.
  socket.write(Buffer.from([0x82, 0xff, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0]));
  // The limit of 3000 ms leaves room for the 1000 ms after which turnAway cuts a socket that has
  // not gone.
  await vi.waitFor(() => expect([...lines].every((line) => line.destroyed)).toBe(true), 3000);
});

test('refuses pages of other origins before any token', async () => {
  const { url } = await start(() => false);
  // The error listener is needed, as an error event without one would be thrown.
  const [, response] = await once(
    new WebSocket(url).on('error', () => {}),
    'unexpected-response',
  );
  // The request has no token either. A 403 instead of an opened socket with close code 4001 shows
  // that the guard decides first.
  expect(response.statusCode).toBe(403);
});

test('a page comes back after a lost connection and repeats nothing that was under way', async () => {
  const { bridge, url, admit, cutLines } = await start();
  const asked: unknown[] = [];
  const startTour = (_caller: unknown, chapter: unknown) => {
    asked.push(chapter);
    // Never settles, so the call is sure to be under way when the line is cut.
    return new Promise<void>(() => {});
  };
  bridge.register<AppBridge>({ getAppVersion: () => '1.2.3', startTour }, { events: ['onTourStart'] });
  const { token, operations } = admit('control', 'control');
  const { qor } = buildBridges(operations, bridgeClient(url, token));
  const chapters: unknown[] = [];
  qor.onTourStart?.((tour) => chapters.push(tour));
  const underWay = qor.startTour?.('hub');
  // Cutting the line earlier could lose the call before the handler had run.
  await vi.waitFor(() => expect(asked).toEqual(['hub']));

  // Attached before the cut, so that the rejection finds a handler waiting.
  const broken = expect(underWay).rejects.toThrow('lost');
  cutLines();
  await broken;
  // Made after the loss, this call goes out over a new connection with the same token.
  await expect(qor.getAppVersion?.()).resolves.toBe('1.2.3');
  // Still one entry: the client gave the lost call up and did not send it again.
  expect(asked).toEqual(['hub']);
  // The server starts each connection with an empty set of heard events, so true means that the
  // page has subscribed anew.
  expect(bridge.publish('onTourStart', {}), 'its listeners come back with it').toBe(true);
  await vi.waitFor(() => expect(chapters).toEqual([{}]));
});
