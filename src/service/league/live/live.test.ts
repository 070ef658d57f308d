/*
 * Runs the publisher and the room opener tick by tick against a relay and a backend that are plain
 * objects, with a clock that the tests move by hand. fakeRelay notes what is asked of the room;
 * publisher wires a publisher to it and notes the requests and the statuses. Ticks are awaited, so
 * a step is finished before the next begins. Where the notes are emptied between checks, an
 * expected list holds just what came since.
 */
import { expect, test } from 'vitest';
import type { LeagueLiveStatus } from '#common/domain/bridge/league.ts';
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { LiveSimSnapshot, RelayRoom } from './contracts.ts';
import { createLeagueLivePublisher } from './leagueLivePublisher.ts';
import { createLiveRoomOpener } from './liveRoomOpener.ts';

const race: LiveSimSnapshot = {
  connected: true,
  subSessionId: 9,
  sessionNum: 2,
  sessionKind: 'race',
  iracingLeagueId: 5,
  trackId: 3,
  raceOver: false,
};
const away = { ...race, connected: false };
const log = { info() {}, warn() {} };

/** A relay that opens its room at once unless it is broken. */
function fakeRelay() {
  const calls: string[] = [];
  // Switches that a test can turn in mid-run; rooms counts the openings, so a second room gets
  // another id.
  const world = { broken: false, isListRefused: false, rooms: 0, attach: { ok: true as boolean, error: '' } };
  let status = {
    state: 'closed',
    roomId: '',
    accessMode: 'open',
    viewerLink: 'view',
    lastError: null,
    cut: null,
  } as RelayStatus;
  const relay: RelayRoom = {
    status: () => status,
    async open(openedWith) {
      calls.push('open');
      world.rooms += 1;
      status = world.broken
        ? { ...status, state: 'error', lastError: 'no line' }
        : { ...status, state: 'open', roomId: `room ${world.rooms}`, lastError: null, openedWith };
      return status;
    },
    async close() {
      calls.push('close');
      status = { ...status, state: 'closed', roomId: '' };
    },
    async setPublicListed(_on, name) {
      calls.push(`listed ${name}`);
      return world.isListRefused ? { ok: false, error: 'RATE_LIMITED' } : { ok: true, data: null };
    },
    async attachLeague(leagueId) {
      calls.push(`attach ${leagueId}`);
      const data = { attached: true, leagueName: 'Cup', liveName: 'cup' };
      return world.attach.ok ? { ok: true, data } : { ok: false, error: world.attach.error };
    },
  };
  // Changes the room without a call, as when the line fails by itself.
  const say = (notice: Partial<RelayStatus>) => {
    status = { ...status, ...notice };
  };
  return { relay, calls, world, say };
}

function publisher(relay: RelayRoom, adopt = false) {
  const asked: Fields[] = [];
  const shown: LeagueLiveStatus[] = [];
  // The clock starts far from 0, so the zeroed times of a new session are long due.
  const world = { clock: 1_000_000, match: true, fails: false, rows: [{ rank: 1 }] as unknown[] | null };
  const link = { leagueId: 'l', seasonId: 's', leagueName: 'Cup' };
  const live = createLeagueLivePublisher({
    enabled: () => true,
    // A copy of link as it is now: a leagueName that a test changes counts from the next tick on.
    officialLink: () => ({ ...link }),
    async call(body) {
      asked.push(body);
      return world.fails
        ? { ok: false, error: 'timeout' }
        : { ok: true, data: { match: world.match, eventId: 'e', label: 'Round 3' } };
    },
    relay: () => relay,
    adoptOpenRoom: () => adopt,
    publicName: () => ' Cup night ',
    provisional: () => world.rows as never,
    onStatus: (status) => shown.push(status),
    log,
    now: () => world.clock,
  });
  // Takes the requests out of asked as it reads them, and adds the basis where there is one, as in
  // "provisional live".
  const actions = () => asked.splice(0).map(({ action, basis = '' }) => `${action} ${basis}`.trim());
  return { live, world, link, shown, actions };
}

test("a league's race is public while it runs, and for a while after it", async () => {
  const { relay, calls } = fakeRelay();
  const { live, world, link, shown, actions } = publisher(relay);
  // Without a name yet, the session is matched and tagged by its ids all the same.
  link.leagueName = '';
  await live.tick({ ...race, sessionKind: 'practice' });
  expect([actions(), calls.splice(0)]).toEqual([
    ['match', 'tag'],
    ['open', 'listed Cup night'],
  ]);
  // The season is read while the service starts.
  link.leagueName = 'Cup';
  await live.tick({ ...race, sessionKind: 'practice' });
  expect(shown.at(-1)).toMatchObject({ pill: 'Publishing live timing: Cup Round 3, Practice' });

  await live.tick(race);
  // Still within the pace of live posts, so the second tick posts nothing. The tag is there
  // because practice became race.
  world.clock += 14_000;
  await live.tick(race);
  expect(actions()).toEqual(['tag', 'provisional live']);
  world.fails = true;
  // The failed post reaches the status through postError, and the next accepted one clears it.
  world.clock += 60_000;
  await live.tick(race);
  expect([actions(), live.getStatus()]).toEqual([['provisional live'], { state: 'error', error: 'timeout' }]);
  world.fails = false;
  world.clock += 60_000;
  await live.tick(race);
  expect([actions(), live.getStatus().state]).toEqual([['provisional live'], 'publishing']);
  const over = { ...race, raceOver: true };
  // No time has passed since the last post: the new basis alone brings this one out.
  await live.tick(over);
  expect(actions()).toEqual(['provisional awaiting_confirmation']);
  // An hour is more than the ten minutes of linger. The first tick untags and closes, the second
  // finds the session suppressed.
  world.clock += 3_600_000;
  await live.tick(over);
  await live.tick(over);
  expect([actions(), calls, live.getStatus()]).toEqual([['untag'], ['close'], { state: 'idle' }]);
});

test('a refused post is no error any more once there is nothing to post', async () => {
  const { live, world } = publisher(fakeRelay().relay);
  world.rows = null;
  await live.tick(race);
  world.rows = [{ rank: 1 }];
  world.fails = true;
  world.clock += 60_000;
  await live.tick(race);
  expect(live.getStatus().state).toBe('error');
  // fails is still on: the status recovers because no request is made, not because one succeeds.
  world.rows = null;
  world.clock += 60_000;
  await live.tick(race);
  expect(live.getStatus().state).toBe('publishing');
});

test('a room that the public list refused at first is shown in it later', async () => {
  const { relay, calls, world } = fakeRelay();
  const night = publisher(relay);
  world.isListRefused = true;
  await night.live.tick(race);
  expect(night.live.getStatus().state).toBe('publishing');
  world.isListRefused = false;
  // The refusal at 1,000,000 puts the next try at 1,030,000. The loop reaches that time, the list
  // accepts, and the remaining ticks up to 1,089,000 ask no more.
  for (let second = 0; second < 90; second += 1, night.world.clock += 1000) await night.live.tick(race);
  expect(calls).toEqual(['open', 'listed Cup night', 'listed Cup night']);
});

test.each([
  { cut: 'transport: 500', lastError: 'heartbeat: timeout', state: 'error' },
  { cut: null, lastError: 'relay reconnected after a token lapse', state: 'publishing' },
])('while the room says $lastError, the live timing is called "$state"', async ({ state, ...notice }) => {
  // Of the two, cut alone makes an error; lastError can hold a notice about a line that is back.
  const { relay, say } = fakeRelay();
  const { live } = publisher(relay);
  const opener = createLiveRoomOpener({
    ...{ relay: () => relay, autoOpen: () => false, joinBase: '', broadcastLeagueId: () => null },
    ...{ onStatus() {}, log },
  });
  await live.tick(race);
  say(notice);
  await live.tick(race);
  expect(live.getStatus().state).toBe(state);
  expect(opener.getStatus()).toMatchObject({ button: 'live', error: notice.cut });
});

test('a room that the operator closed or opened himself is left to him', async () => {
  const { relay, calls } = fakeRelay();
  const { live, actions } = publisher(relay);
  await live.tick(race);
  // Closed past the publisher. The next tick untags and gives the session up, and the one after it
  // must not open another room.
  await relay.close();
  await live.tick(race);
  await live.tick(race);
  expect([calls.filter((call) => call === 'open'), actions().at(-1)]).toEqual([['open'], 'untag']);
  await relay.open('key');
  // Another subsession is not suppressed, but the room that is open now was opened by hand and may
  // not be adopted.
  await live.tick({ ...race, subSessionId: 10 });
  expect(live.getStatus()).toEqual({ state: 'idle', manualRoom: true });
  const adopting = publisher(relay, true);
  await adopting.live.tick(race);
  // Emptied in place, as the relay goes on writing to this same array.
  calls.length = 0;
  await adopting.live.tick(away);
  expect([adopting.actions().at(-1), calls]).toEqual(['untag', []]);
});

test('silence and a backend that is gone end or hold the live timing, and each is asked in measure', async () => {
  const { relay, calls } = fakeRelay();
  const { live, world, actions } = publisher(relay);
  world.fails = true;
  // The ticks from 1,000,000 to 1,024,000 lie before the retry at 1,030,000, so match is asked
  // once.
  for (let second = 0; second < 25; second += 1, world.clock += 1000) await live.tick(race);
  expect([actions(), live.getStatus()]).toEqual([['match'], { state: 'error', error: 'timeout' }]);
  world.fails = false;
  world.clock += 30_000;
  await live.tick(race);
  await live.checkStale();
  expect(live.getStatus().state).toBe('publishing');
  world.clock += 30_000;
  await live.checkStale();
  expect([calls.at(-1), live.getStatus()]).toEqual(['close', { state: 'idle' }]);
});

test('a room opens by itself once a session, and closes with the simulator', async () => {
  const { relay, calls, world } = fakeRelay();
  let clock = 1_000_000;
  const opener = createLiveRoomOpener({
    relay: () => relay,
    autoOpen: () => true,
    joinBase: 'https://live/',
    log,
    onStatus() {},
    broadcastLeagueId: () => 'l',
    now: () => clock,
  });
  world.broken = true;
  await opener.tick(race);
  // A second short of the minute: no new try yet, hence a single open in the list.
  clock += 59_000;
  await opener.tick(race);
  expect([calls.splice(0), opener.getStatus()]).toMatchObject([
    ['open'],
    { button: 'error', error: 'no line' },
  ]);
  world.broken = false;
  clock += 1000;
  await opener.tick(race);
  expect([calls.splice(0), opener.getStatus()]).toMatchObject([
    ['open', 'attach l'],
    { button: 'live', link: 'https://live/cup', leagueName: 'Cup', autoOpened: true, error: null },
  ]);
  await opener.stop();
  // The same subsession as the stopped one, so the room stays closed.
  await opener.tick(race);
  expect(calls.splice(0)).toEqual(['close']);

  await opener.tick({ ...race, subSessionId: 10 });
  await opener.tick(away);
  expect(calls.splice(0)).toEqual(['open', 'attach l', 'close']);

  world.attach = { ok: false, error: 'FORBIDDEN: not yours' };
  // Opened by hand this time: the simulator going away does not close the room, and the refused
  // attach is not repeated.
  await opener.goLive();
  await opener.tick(race);
  await opener.tick(away);
  expect([calls, opener.getStatus().button]).toEqual([['open', 'attach l'], 'live']);
});

test('a room that opened with the session before a crash still closes with it, and not before the simulator is back', async () => {
  const { relay, calls } = fakeRelay();
  await relay.open('session');
  const opener = createLiveRoomOpener({
    relay: () => relay,
    autoOpen: () => true,
    joinBase: 'https://live/',
    log,
    onStatus() {},
    broadcastLeagueId: () => null,
  });
  // A simulator that is away on the first tick must not close the room found open. Once the race
  // has been seen, the opener owns the room and the next absence closes it.
  await opener.tick(away);
  await opener.tick(race);
  expect([calls, opener.ownsOpenRoom()]).toEqual([['open'], true]);
  await opener.tick(away);
  expect(calls).toEqual(['open', 'close']);
});
