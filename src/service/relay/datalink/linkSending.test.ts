/*
 * Takes one share through a restart on a real TCP port, with a hand-made room and runtime around
 * it. A foreign server holds the port first, so the resumed share has to wait; once that server
 * closes, the share must come up with its stored code. Ending it by hand must then lead to a new
 * code.
 */
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { afterEach, expect, test, vi } from 'vitest';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createLinkSending } from './linkSending.ts';

/** No fonts or graphics of the operator's own. */
const none = { list: () => [] };
afterEach(() => vi.useRealTimers());

test('a share whose port is held at a restart goes on with its code once the port is free', async () => {
  // Port 0 lets the system pick a free one, so the test doesn't depend on what else runs on the
  // machine.
  const other = createServer().listen(0, '0.0.0.0');
  await once(other, 'listening');
  const { port } = other.address() as AddressInfo;
  const sender = { name: 'Sim room', role: 'live', code: 'ABCD-EFGH' };
  let stored: { dataLink: { sender: typeof sender | null } } = { dataLink: { sender } };
  const sending = createLinkSending(
    {
      appVersion: '1',
      settings: {
        ...{
          received: { graphics: none, fonts: none },
          graphics: { published: none },
          fonts: none,
          bundles: none,
        },
        // Reads the variable at each call, so the code sees its own updates, such as the share
        // forgotten by stop.
        get: () => ({ machineId: 'm', ...stored }),
        update: (next: typeof stored) => {
          stored = { ...stored, ...next };
        },
      },
      secretBox: { available: () => true, encrypt: btoa, decrypt: atob },
      folders: {},
      linkEnv: { port, discovery: false, firewall: false },
      links: {},
      usage: { feature() {} },
      log: { error() {}, warn() {}, info() {} },
    } as unknown as RoomDeps,
    () => {},
  );
  const runtime = {
    hub: {
      meta: {},
      onShowcaller() {},
      publisher: {
        latestState: () => null,
        raceControlBlock: () => null,
        raceLists: { lists: {} },
        snapshot: () => undefined,
      },
    },
    telemetry: { status: 'connected', getSnapshot: () => null },
  };
  // Faked before resume, which sets the retry timer. Only timeouts are replaced; the sockets keep
  // working.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await sending.resume(runtime as unknown as AppRuntime);
  expect(sending.status()).toMatchObject({ active: false, isWaiting: true, port });
  await expect(sending.start({ name: 'Sim room', role: 'live' })).rejects.toThrow('EADDRINUSE');

  other.close();
  await once(other, 'close');
  // Just the wait between two tries: the retry fires here, and its opening then runs with real
  // timers.
  vi.advanceTimersByTime(5000);
  vi.useRealTimers();
  await vi.waitFor(() => expect(sending.status()).toMatchObject({ active: true, code: sender.code }));
  expect(sending.status()).not.toHaveProperty('isWaiting');
  await sending.stop();
  expect((await sending.start({ name: 'Sim room', role: 'live' })).code, 'ended by hand').not.toBe(
    sender.code,
  );
  await sending.stop();
});
