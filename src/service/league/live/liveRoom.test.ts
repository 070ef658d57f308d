/*
 * Plays a race night with the real relay room, backend client and livePart against a local server,
 * and checks what the league's page was sent. openRaceNight builds the runtime, a championship
 * with an official season, and the two parts on one shared links object. Each call of second moves
 * the mock race and the faked clock by a second and then runs everySecond, while the requests take
 * real time. So the test polls until the expected request turns up rather than counting seconds.
 */
import { randomUUID } from 'node:crypto';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { LeagueBridge } from '#common/domain/bridge/league.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { refusal } from '../../../../tests/lib/hostedStandIn.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { startRelayStandIn } from '../../../../tests/lib/relayStandIn.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { foldersIn } from '../../lib/folders.ts';
import { relayRoom } from '../../relay/room/relayRoom.ts';
import type { BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createHostedBackend } from '../hosted/createHostedBackend.ts';
import { livePart } from './livePart.ts';

const MINUTE_MS = 60_000;

/** A real race of a league's season, and a backend that is slow to find it in the calendar. */
async function openRaceNight() {
  // setTimeout is left real, so that the delay in request and the pauses of the test run out
  // without the clock being moved.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  // Heartbeats are refused and a token lasts one minute, so a room does not outlive the two
  // minutes skipped later. Each opening gets a new roomId, which tells the rooms apart.
  const backend = await startRelayStandIn({
    'league-live': () => ({ body: { match: true, eventId: 'e', label: 'Round 3' } }),
    'relay-open': () => ({
      body: {
        roomId: randomUUID(),
        roomCode: randomUUID(),
        accessToken: 'host',
        refreshToken: 'again',
        expiresAt: new Date(Date.now() + MINUTE_MS).toISOString(),
      },
    }),
    'relay-heartbeat': () => refusal(503, 'DOWN'),
  });
  onTestFinished(backend.stop);

  const { runtime, mock } = await openRuntime({ race: { start: 'green' } });
  const { settings, telemetry } = runtime;
  const { config, rounds } = emptyChampionshipStore();
  // The mock runs on first and its cars then become the entries, so the championship knows the
  // drivers of this race.
  mock.advance(30);
  const entries = (telemetry.getSnapshot()?.cars ?? []).map(({ custId, driverName, carNumber }) => ({
    custId,
    displayName: driverName,
    carNumber,
    team: '',
  }));
  const cloudSeason = { mode: 'official', leagueId: 'l', seasonId: 's' };
  settings.saveChampionshipById(settings.createChampionship('Cup'), {
    config: {
      ...config,
      points: { ...config.points, positionPoints: [10, 6, 4], leadALapPoints: 1 },
      entries,
      cloudSeason,
    },
    rounds,
  });
  runtime.refreshChampionship();
  // Publisher and opener both want a room here. As adoptOpenRoom is off, the publisher may use the
  // opener's room only because ownsOpenRoom says whose it is.
  settings.update({
    leagueLive: { enabled: true, adoptOpenRoom: false, publicName: 'Cup night' },
    liveRoom: { autoOpen: true },
  });

  const slow = { ms: 300 };
  const account = { getAccessToken: async () => 'token', session: () => ({ loggedIn: true }) };
  const deps = {
    env: { relayEnabled: true, timingPageUrl: 'https://timing.example/' },
    simulator: { mockModes: { full: false, demo: false } },
    folders: foldersIn(tempFolder()),
    ...{ account, settings, links: {}, log: { info() {}, warn() {} } },
    usage: { feature() {}, noteServiceFailure() {} },
    hosted: createHostedBackend({
      backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
      async request(url, init) {
        // League requests are held back and room requests are not, so the opener can have its room
        // before the match is answered.
        if (String(url).endsWith('/league-live')) await new Promise((done) => setTimeout(done, slow.ms));
        return fetch(url, init);
      },
      account,
      appVersion: '1',
      mock: false,
    }),
  } as unknown as RoomDeps;
  const calls: Handlers<LeagueBridge> = {};
  const register = (slice: object) => void Object.assign(calls, slice);
  const room = relayRoom(deps);
  const part = livePart(deps);
  part.services?.start?.(runtime);
  for (const { register: offer } of [room, part]) {
    offer?.({ register, publish() {} } as unknown as BridgeServer, runtime);
  }
  onTestFinished(() => void deps.links.relay?.close());
  // With any other status everySecond would call checkStale instead of tick.
  vi.spyOn(telemetry, 'status', 'get').mockReturnValue('connected');
  return {
    slow,
    status: () => deps.links.relay?.status(),
    /** One of the clock's; `isThere`: the simulator runs. */
    second(isThere: boolean, shown: Partial<SimState> = {}) {
      mock.advance(1);
      vi.advanceTimersByTime(1000);
      const state = telemetry.getSnapshot();
      // null stands for a simulator that is gone; shown overrides single fields, such as those of
      // a replay.
      part.everySecond?.(isThere && state ? { ...state, ...shown } : null);
    },
    leaderOnAir: () =>
      runtime.hub.publisher
        .snapshot('championship')
        ?.payload.standings?.drivers.find(({ projectedRank }) => projectedRank === 1),
    /** The last that was asked of the league's page, and for which room. */
    asked: (action: string) =>
      backend.asked.findLast(({ name, body }) => name === 'league-live' && body.action === action)?.body,
  };
}

test('the public follows a race though the league answers late and the room is replaced', async () => {
  const night = await openRaceNight();
  const until = (isSo: () => void, isThere = true) =>
    vi.waitFor(
      () => {
        night.second(isThere);
        isSo();
      },
      { timeout: 10_000, interval: 50 },
    );
  await until(() => expect(night.asked('provisional')).toMatchObject({ basis: 'live' }));
  const first = night.status();
  expect(first).toMatchObject({ state: 'open', publicListed: true, publicName: 'Cup night' });
  expect(night.asked('provisional')).toMatchObject({ roomId: first?.roomId, rows: { length: 26 } });

  // What was sent some seconds ago may have had another leader.
  await until(() => {
    const { rows } = night.asked('provisional') as { rows: object[] };
    // 11 is 10 for first place and 1 for leading a lap.
    expect(rows[0]).toMatchObject({ name: night.leaderOnAir()?.displayName, points: 11 });
  });

  // Without the delay the answers fit into the 20 ms pauses below, so a wrong tag would have been
  // noted by the time of the check.
  night.slow.ms = 0;
  const replay = { ...emptySimState().replay, state: 'playing' } as const;
  for (let second = 0; second < 5; second += 1) {
    night.second(true, { replay, sessionKind: 'qualifying' });
    await new Promise((done) => setTimeout(done, 20));
  }
  expect(night.asked('tag')).toMatchObject({ sessionKind: 'race' });

  // Past the token's minute, so the room gets replaced; the publisher then has to tag the new one
  // and post there.
  vi.advanceTimersByTime(2 * MINUTE_MS);
  await until(() => expect(night.status()?.roomId).not.toBe(first?.roomId));
  await until(() => expect(night.asked('provisional')?.roomId).toBe(night.status()?.roomId));
  expect(night.asked('tag')?.roomId).toBe(night.status()?.roomId);

  // No state gives a disconnected snapshot: the room is untagged first and closed after that.
  await until(() => expect(night.asked('untag')).toBeDefined(), false);
  await until(() => expect(night.status()?.state).toBe('closed'), false);
});
