import { expect, onTestFinished, test } from 'vitest';
import { joinRelayRoom } from '../../../../tests/lib/relayGuest.ts';
import { startRelayStandIn } from '../../../../tests/lib/relayStandIn.ts';
import type { PresentGuest } from '../room/contracts.ts';
import { createTransport } from './createTransport.ts';
import { createViewerPublisher } from './createViewerPublisher.ts';

const ROOM = 'r1';
const log = { info() {}, warn() {} };

/**
 * Vitest runs these cleanups in reverse order of registration: guests leave first, then the
 * transport closes, and the backend stops last.
 */
async function start() {
  const backend = await startRelayStandIn();
  onTestFinished(backend.stop);
  const options = { baseUrl: backend.url, publishableKey: 'key', log };
  return { backend, options };
}

async function connect() {
  const { backend, options } = await start();
  const transport = createTransport(options);
  onTestFinished(transport.close);
  const heard: unknown[][] = [];
  let present: readonly PresentGuest[] = [];
  await transport.connect(ROOM, 'token', {
    presence: (guests) => {
      present = guests;
    },
    command: (guestId, payload, channel) => void heard.push([guestId, channel, payload]),
    control: (payload) => void heard.push(['control', payload]),
  });
  const join = async (guestId: string, more: { role?: 'controller'; steward?: boolean } = {}) => {
    const guest = await joinRelayRoom({ url: backend.url, roomId: ROOM, guestId, ...more });
    onTestFinished(guest.leave);
    return guest;
  };
  // `present` is handed out as a function because each presence message replaces the list; a plain
  // value would stay at the first one.
  return { backend, options, transport, heard, present: () => present.map(({ guestId }) => guestId), join };
}

test('each guest is heard on his own channel, once, and answered there', async () => {
  const { backend, transport, heard, present, join } = await connect();
  const [anna, ben] = [await join('anna', { role: 'controller' }), await join('ben', { steward: true })];
  await expect.poll(present).toEqual(['anna', 'ben']);
  // Both calls share one join, so one listener is bound. With two, Anna's command would be heard
  // twice and the length below would be 3.
  await Promise.all([transport.attach('anna', 'cmd'), transport.attach('anna', 'cmd')]);
  await transport.attach('ben', 'scmd');
  const asked = [await anna.ask({ kind: 'theme' }), await ben.ask({ kind: 'stewardChat' })];
  await expect.poll(() => heard).toHaveLength(2);
  expect(heard).toMatchObject([
    ['anna', 'cmd', { cmdId: asked[0] }],
    ['ben', 'scmd', { cmdId: asked[1] }],
  ]);
  // Both go through the one channel `ack:anna`: the first call starts its join and the second
  // waits for the same promise, which keeps their order.
  await Promise.all([
    transport.tell('anna', 'ack', { cmdId: 'x' }),
    transport.tell('anna', 'guest-event', { kind: 'chat' }),
  ]);
  await expect.poll(() => anna.told).toEqual([{ cmdId: 'x' }, { kind: 'chat' }]);
  expect(ben.told).toEqual([]);

  await transport.detach('anna', 'cmd');
  await anna.ask({ kind: 'theme' });
  // Anna's two commands and Ben's one make 3. Waiting until the backend has seen the third makes
  // sure that it passed while nobody listened, not after the next attach.
  await expect.poll(() => backend.said.filter(({ event }) => event === 'cmd')).toHaveLength(3);
  await transport.attach('anna', 'cmd');
  // Let in again before he was quite sent away.
  void transport.detach('anna', 'cmd');
  // `detach` has already noted the leaving channel when it returns its promise, so this join waits
  // for the leave to end before it subscribes anew.
  await transport.attach('anna', 'cmd');
  const last = await anna.ask({ kind: 'theme' });
  await expect.poll(() => heard.at(-1)).toMatchObject(['anna', 'cmd', { cmdId: last }]);
  // Two from the beginning and the last one; what Anna asked while detached never shows up.
  expect(heard).toHaveLength(3);
});

test('what a lost connection swallows counts as failed, and a closed room ends whoever still waits', async () => {
  const { backend, options, transport } = await connect();
  await transport.send('state', { seq: 1 });
  backend.dropSockets();
  // A send can fail in two ways here: the channel is already known to be lost, or the loss rejects
  // a message still waiting for its answer. Polling covers the moment before the client notices.
  await expect
    .poll(() =>
      transport.send('state', { seq: 2 }).then(
        () => 'sent',
        () => 'failed',
      ),
    )
    .toBe('failed');
  await transport.close();
  // After `close()` there is no connection, so sending does nothing instead of failing.
  await expect(transport.send('state', { seq: 3 })).resolves.toBeUndefined();
  // Who counted as heard now would never be listened to.
  await expect(transport.attach('anna', 'cmd')).rejects.toThrow('not connected');

  // At every stage of its way in.
  for (const ms of [1, 5, 10, 20, 40]) {
    // A closed transport stays closed, so each round needs a new one.
    const late = createTransport(options);
    let hasFailed = false;
    const connecting = late
      .connect(ROOM, 'token', { presence() {}, command() {}, control() {} })
      .catch(() => {
        hasFailed = true;
      });
    await new Promise((resolve) => setTimeout(resolve, ms));
    await late.close();
    // Also shows that `connect` settles when it is cut off, rather than waiting forever.
    await connecting;
    // Only the earliest close is sure to come before the connection stands; in later rounds it may
    // already have succeeded.
    if (ms === 1) expect(hasFailed).toBe(true);
  }
  await expect.poll(() => backend.connections()).toBe(0);
});

test('a closed room leaves no file, though one was still on its way and the list can not be read', async () => {
  const { backend, options } = await start();
  const viewers = createViewerPublisher(options);
  expect(() => viewers.open(ROOM, {})).toThrow('no token');
  viewers.open(ROOM, { token: 'write' });
  // The refused call throws before it replaces anything, so the token 'write' stays in use for the
  // writes and the deletion below.
  expect(() => viewers.open(ROOM, {})).toThrow('no token');
  await viewers.write('latest.json', { seq: 1 });
  for (let index = 0; index < 3; index++) await viewers.write(`history-x-${index}.json`, { index });
  expect(backend.objects.get(`viewer-board/room/${ROOM}/latest.json`)).toEqual({ seq: 1 });
  // Not awaited, so that `close()` begins while this request is still running.
  const late = viewers.write('history-manifest.json', {});
  await viewers.close();
  await late;
  // The history files are deleted too, by the names the publisher noted when it wrote them.
  expect([...backend.objects.keys()]).toEqual([]);
  await expect(viewers.write('latest.json', {})).rejects.toThrow('closed');
});
