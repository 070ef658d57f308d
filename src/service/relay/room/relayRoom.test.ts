import { expect, onTestFinished, test, vi } from 'vitest';
import type { RelayBridge } from '#common/domain/bridge/relay.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { joinRelayRoom } from '../../../../tests/lib/relayGuest.ts';
import { startRelayStandIn } from '../../../../tests/lib/relayStandIn.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { runDirectorAction } from '../../hub/server/director.ts';
import { createHostedBackend } from '../../league/hosted/createHostedBackend.ts';
import { foldersIn } from '../../lib/folders.ts';
import type { BridgeServer } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { relayRoom } from './relayRoom.ts';

/** The made-up race, the service around the room, and a backend with its channels. */
async function openDesk() {
  const backend = await startRelayStandIn();
  onTestFinished(backend.stop);
  const { runtime, mock } = await openRuntime({ race: { start: 'green' } });
  mock.advance(30);
  const links: RoomDeps['links'] = {};
  // Takes the place of the bridge: `register` merges the handlers into this object, and `desk`
  // calls them by name with null as the caller. A name without a handler gives undefined instead
  // of throwing.
  const calls: Record<string, (caller: null, ...args: unknown[]) => unknown> = {};
  const account = { getAccessToken: async () => 'token' };
  const config = { backendUrl: backend.url, backendKey: 'key' };
  const room = relayRoom({
    env: { ...config, relayEnabled: true, timingPageUrl: 'https://timing.example/' },
    simulator: { mockModes: { full: false, demo: true } },
    folders: foldersIn(tempFolder()),
    ...{ settings: runtime.settings, links, log: { info() {}, warn() {} } },
    usage: { feature() {}, noteServiceFailure() {} },
    hosted: createHostedBackend({
      backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
      account,
      appVersion: '1',
      mock: false,
    }),
  } as unknown as RoomDeps);
  const publish = vi.fn();
  const register = (slice: object) => void Object.assign(calls, slice);
  room.register?.({ register, publish } as unknown as BridgeServer, runtime);
  onTestFinished(() => void links.relay?.close());
  const desk = <K extends keyof RelayBridge>(name: K, ...args: unknown[]) =>
    Promise.resolve(calls[name]?.(null, ...args)) as ReturnType<
      Extract<RelayBridge[K], (...given: never[]) => unknown>
    >;
  return { backend, runtime, links, desk };
}

test('a guest steers the show from afar, also after the line was cut, and is gone with the room', async () => {
  const { backend, runtime, links, desk } = await openDesk();
  const status = await desk('relayOpen', { accessMode: 'invite', maxControllers: 2 });
  expect(status).toMatchObject({
    state: 'open',
    accessMode: 'invite',
    lastError: null,
    viewerLink: `https://timing.example/#room=${status.roomCode}&v=1`,
  });
  // `relayOpen` saves the options before it opens the room, so the settings must hold them too.
  expect(runtime.settings.get().relayOptions).toMatchObject({ accessMode: 'invite', maxControllers: 2 });
  const join = (guestId: string, more: object) =>
    joinRelayRoom({ url: backend.url, roomId: status.roomId, guestId, ...more });
  let anna = await join('anna', { role: 'controller' });
  onTestFinished(() => anna.leave());
  // Sends the command anew on each poll and looks for the answer under the `cmdId` of that try.
  const isHeard = async (command: Record<string, unknown>, answer: object) => {
    // Who has just come isn't listened to yet.
    await expect
      .poll(async () => {
        const cmdId = await anna.ask(command);
        await new Promise((resolve) => setTimeout(resolve, 100));
        return anna.told.find((told) => told.cmdId === cmdId);
      })
      .toMatchObject(answer);
  };
  const showBattle = { kind: 'overlay', action: 'show', key: 'battle' };
  await isHeard(showBattle, { status: 'accepted' });
  expect(runtime.hub.meta.sceneConfig.features.battle).toBe(true);

  await desk('relaySetGuestRole', 'anna', 'director');
  // What isn't a role must not give him everything.
  await desk('relaySetGuestRole', 'anna', 'owner');
  // Shows two things at once: 'director' does not cover overlays, and 'owner' left that role in
  // place. Had it ended as null, the overlay would be accepted as it was before.
  await isHeard(showBattle, { status: 'rejected', reason: 'not_authorized' });

  backend.dropSockets();
  await anna.leave();
  // The error has to be seen before its end is awaited. Polling for null alone could succeed
  // before the cut is even noticed.
  await expect.poll(() => links.relay?.status().lastError, { timeout: 10_000 }).toMatch(/^transport:/);
  await expect.poll(() => links.relay?.status().lastError, { timeout: 10_000 }).toBeNull();
  anna = await join('anna', { role: 'controller' });
  // An accepted camera command proves that she is heard again, so the refusal after it comes from
  // the role that outlasted the cut.
  await isHeard({ kind: 'cam', action: 'leader' }, { status: 'accepted' });
  await isHeard(showBattle, { status: 'rejected', reason: 'not_authorized' });

  // Stewards read what race control says, whichever window it came from.
  runtime.hub.applyStateMessage({ kind: 'setAnnouncement', text: 'Pits are open' });
  runDirectorAction(runtime, 'chat-send', { line: '/all Mind the rain' });
  // Must leave no entry: the list below holds just the announcement and the words after `/all`.
  runDirectorAction(runtime, 'chat-send', { line: '!yellow' });
  expect((await desk('relayStewardChat')).entries.map(({ raceControl }) => raceControl)).toEqual([
    { place: 'crawl', text: 'Pits are open' },
    { place: 'sim', text: 'Mind the rain' },
  ]);

  // The desk runs with `demo: true`, so this is refused before the room is asked.
  expect(await links.relay?.setPublicListed(true)).toEqual({ ok: false, error: 'the race is made up' });
  await links.relay?.close();
  // No polling is needed from here on, because `close` has been awaited: the guest is told and the
  // backend emptied by then.
  expect(anna.statuses.at(-1)).toMatchObject({ room: 'closed' });
  expect(backend.objects.size).toBe(0);
  expect(backend.asked.at(-1)).toMatchObject({ name: 'relay-close', body: { roomId: status.roomId } });
});
