/*
 * Checks the boards as guests receive them, in two settings. openBoard connects a runtime to a
 * backend run by the test, where guests join over the channel and are polled, as boards arrive in
 * their own time. openTimedBoard does without a backend and runs on fake timers, so that the pace
 * itself can be tested. In both, the room is a plain object from which the publishing reads guests
 * and status. The last test calls effectiveRateHz alone.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { SimState } from '#common/domain/live/simState.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { joinRelayRoom, type RelayGuest } from '../../../../tests/lib/relayGuest.ts';
import { type RelayStandIn, startRelayStandIn } from '../../../../tests/lib/relayStandIn.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { createRoomParts } from '../backend/createRoomParts.ts';
import { closedRelayStatus } from '../room/closedRelayStatus.ts';
import type { PresentGuest, RoomPublishing, RoomView } from '../room/contracts.ts';
import { createPublishing, effectiveRateHz } from './createPublishing.ts';

const ROOM = 'r1';

/** The least of a room that boards can be sent from. */
async function openBoard(runtime: AppRuntime, backend: RelayStandIn) {
  const parts = createRoomParts({
    runtime,
    backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
    rcTemplates: () => null,
    noteFeatureUsed() {},
    log: { info() {}, warn() {} },
  });
  const errors: unknown[] = [];
  const transport = parts.transport();
  const viewers = parts.viewers();
  // The publishing and the presence callback share this one object: emit writes into its status,
  // and new guests are put into its presence.
  const room: RoomView & { status: object; presence: readonly PresentGuest[] } = {
    status: {
      ...closedRelayStatus,
      state: 'open',
      accessMode: 'invite',
      rateCeilingHz: 20,
      rateAuthority: 'admin',
    },
    presence: [],
    transport,
    viewers,
    emit: (patch) => void Object.assign(room.status, patch),
    reconnect: (error) => void errors.push(error),
  };
  const publishing: RoomPublishing = parts.publishing(room);
  viewers.open(ROOM, { token: 'write' });
  await transport.connect(ROOM, 'token', {
    presence(guests) {
      // A newcomer has none of the earlier boards, so a growing number asks for a key frame.
      // Guests who leave change just the rate.
      if (guests.length > room.presence.length) publishing.forceKey();
      Object.assign(room, { presence: guests });
      publishing.restart();
    },
    command() {},
    control() {},
  });
  publishing.start();
  // The timers stop first, so that no board is sent into a closed channel. After a test that
  // closes by itself this runs a second time.
  const close = async () => {
    publishing.stop();
    await transport.close();
    await viewers.close();
  };
  onTestFinished(close);
  return { room, errors, close };
}

const crowd = (length: number) =>
  Array.from({ length }, (_, id) => ({ guestId: String(id), label: '', role: 'viewer' as const }));

/** Place, number, gap, interval and best lap of every car, and the flag: from the topics that the tower reads. */
function tower({ hub }: AppRuntime) {
  const { cars = [] } = hub.publisher.snapshot('standings', { unicast: true })?.payload ?? {};
  const { flag } = hub.publisher.snapshot('liveData', { unicast: true })?.payload ?? {};
  return { flag, cars: cars.map(line) };
}

function board({ header, rows }: RelayGuest) {
  // The map doesn't promise the order of the race, so the rows are sorted by place.
  const cars = [...rows.values()].sort((a, b) => Number(a.position) - Number(b.position));
  return { flag: header.flag, cars: cars.map(line) };
}

const line = (car: object) => {
  const { position, carNumber, className, gapToLeaderSec, intervalSec, bestLapTimeSec } = car as Record<
    string,
    unknown
  >;
  // join turns null and undefined into the same empty text, so a gap that one side leaves out
  // equals a null on the other.
  return [position, carNumber, className, gapToLeaderSec, intervalSec, bestLapTimeSec].join(' ');
};

test.each([26, 60])('with %i cars a guest sees the order, gaps and flag of the tower', async (cars) => {
  const backend = await startRelayStandIn();
  onTestFinished(backend.stop);
  const { runtime, mock } = await openRuntime({ race: { cars, event: 'endurance', start: 'green' } });
  mock.advance(30);
  const { errors, close } = await openBoard(runtime, backend);
  const guest = await joinRelayRoom({ url: backend.url, roomId: ROOM, guestId: 'first' });
  onTestFinished(guest.leave);
  for (let i = 0; i < 20; i++) {
    mock.advance(2);
    // Only the guest's side is read again on each try; the tower's is read once, after the race
    // has moved.
    await expect.poll(() => board(guest)).toEqual(tower(runtime));
  }
  expect(guest.rows.size).toBe(cars);

  const late = await joinRelayRoom({ url: backend.url, roomId: ROOM, guestId: 'late' });
  onTestFinished(late.leave);
  await expect.poll(() => board(late)).toEqual(tower(runtime));

  // The operator's own names, a flag tried on air, and a car that he hides.
  const leader = runtime.hub.publisher.latestState()?.cars.find(({ position }) => position === 1);
  runtime.hub.applyStateMessage({ kind: 'setClassName', classId: leader?.classId ?? 0, name: 'Renamed' });
  runtime.hub.applyStateMessage({ kind: 'setTestFlag', flag: 'red' });
  runtime.hub.setSceneConfig({ excludedEntities: { drivers: [leader?.carNumber], classes: [] } });
  await expect.poll(() => board(guest)).toEqual(tower(runtime));
  expect(board(late)).toEqual(board(guest));
  expect(guest.rows.size).toBe(cars - 1);
  expect(guest.header.flag).toBe('red');

  // Without waiting for stored files, finding none after close would prove nothing.
  await expect.poll(() => backend.objects.size).toBeGreaterThan(1);
  await close();
  expect([...backend.objects.keys()]).toEqual([]);
  expect(errors).toEqual([]);
});

test('a hold that ended with its session is over for controllers, too', async () => {
  const backend = await startRelayStandIn();
  onTestFinished(backend.stop);
  const { runtime, mock } = await openRuntime({ race: { cars: 8, start: 'qualifying' } });
  const { hub } = runtime;
  mock.advance(1);
  const current = () => sessionKey(hub.publisher.latestState() as SimState);
  const session = current();
  const hold = { mode: 'hold', nonce: 1, session } as const;
  hub.setSceneConfig({ features: { results: true }, overlayCues: { results: hold } });
  await openBoard(runtime, backend);
  const guest = await joinRelayRoom({ url: backend.url, roomId: ROOM, guestId: 'g', role: 'controller' });
  onTestFinished(guest.leave);
  const isHeld = () => (guest.statuses.at(-1)?.overlayHeld as { results: boolean } | undefined)?.results;
  // Changes the status, so that one is sent while the guest is there; what went out before it
  // joined doesn't come again by itself.
  hub.setTheme({ themeId: 'qor-mono' });
  await expect.poll(isHeld, { timeout: 5000 }).toBe(true);
  // Nothing in the scene config changes here: the new status comes with the key frame that another
  // session brings about.
  while (current() === session) mock.advance(10);
  await expect.poll(isHeld, { timeout: 5000 }).toBe(false);
});

/** A board whose time the test moves on. */
async function openTimedBoard(view: Partial<RoomView>) {
  const { runtime, mock } = await openRuntime({ race: { cars: 8, start: 'green' } });
  mock.advance(1);
  // Has to come before createPublishing, which takes Date.now when it is called and would keep the
  // real clock.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const room: RoomView = {
    status: { ...closedRelayStatus, state: 'open', rateCeilingHz: 10 },
    presence: [],
    transport: null,
    viewers: null,
    emit() {},
    reconnect() {},
    ...view,
  };
  const publishing = createPublishing(room, {
    runtime,
    trackOutline: () => null,
    rcTemplates: () => null,
    noteFeatureUsed() {},
    log: { warn() {} },
  });
  onTestFinished(publishing.stop);
  publishing.start();
  return publishing;
}

test('guests who come and go all the time hold up no board', async () => {
  // 40 / 101 is below the least rate, so boards come at 0.5 Hz. A restart every 1500 ms would put
  // off a wait of 2000 ms for ever if the wait began anew.
  const publishing = await openTimedBoard({ presence: crowd(100) });
  for (let i = 0; i < 20; i++) {
    vi.advanceTimersByTime(1500);
    publishing.restart();
  }
  // One each 2 s.
  expect(publishing.seq).toBeGreaterThanOrEqual(15);
});

test('controllers hear over a new connection what the lost one may have taken along', async () => {
  const send = vi.fn(async (_channel: string) => {});
  const publishing = await openTimedBoard({ transport: { send } as unknown as RoomView['transport'] });
  const statuses = () => send.mock.calls.filter(([channel]) => channel === 'status').length;
  // Longer than STATUS_MS, or the repeat below would wait for the pause to end.
  vi.advanceTimersByTime(5000);
  publishing.restart();
  expect(statuses()).toBe(1);
  publishing.repeatStatus();
  expect(statuses()).toBe(2);
});

// The budget is shared among the guests and the room's connection: 40 / 2 = 20 is cut to the
// ceiling of 10, 40 / 32 gives 1.25, and 40 / 501 is raised to 0.5. For admin the number of guests
// has no part in it, except that none at all, without viewers, means 0.
test.each([
  ['admin', 30, 5, 20],
  ['admin', 0.2, 5, 0.5],
  ['viewer_derived', 10, 1, 10],
  ['viewer_derived', 10, 31, 1.25],
  ['viewer_derived', 10, 500, 0.5],
  ['admin', 10, 0, 0],
] as const)(
  '%s, at most %d Hz and %i guests: %d boards a second',
  (rateAuthority, rateCeilingHz, guests, rate) => {
    const status = { ...closedRelayStatus, rateAuthority, rateCeilingHz };
    expect(effectiveRateHz({ status, presence: crowd(guests), viewers: null })).toBe(rate);
  },
);
