import { expect, onTestFinished, test } from 'vitest';
import type { ReportBridge } from '#common/domain/bridge/reports.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { startHostedStandIn } from '../../../../tests/lib/hostedStandIn.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { BridgeCaller, BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createHostedBackend } from '../hosted/createHostedBackend.ts';
import { stewardsPart } from './stewardsPart.ts';

const caller = {} as BridgeCaller;
/**
 * Its `subsessionId` equals the `subSessionId` of the latest state below, which is how the round
 * is found.
 */
const event = { id: 'tonight', subsessionId: 9, status: 'scheduled' };
/**
 * Cars 0 to 5 carry the numbers 1 to 6. Cars 0 and 1 share driver 7, which shows that a driver is
 * named once, and car 5 has no driver who could be reported.
 */
const field = [7, 7, 12, 30, 41, 0].map((custId, carIdx) => ({ carIdx, custId, carNumber: `${carIdx + 1}` }));

/**
 * The defaults describe a night on which a report goes through; each option takes away one
 * condition for it.
 */
async function open({ demo = false, shows = false, official = true, events = [event] as unknown[] } = {}) {
  const decision = { custId: 7, kind: 'penalty', published: true, publicSummary: '5 s' };
  const reports = [{ id: 'r', eventId: 'tonight', state: 'decided', decision }];
  const backend = await startHostedStandIn({
    'league-conduct': ({ action }) =>
      action === 'reportCreate'
        ? { body: { ok: true, report: { id: 'r' } } }
        : { body: { ok: true, reports } },
  });
  onTestFinished(backend.stop);
  const { config } = emptyChampionshipStore();
  // Without `mode` the season is linked but not official, which has to count as no league.
  const cloudSeason = { leagueId: 'l', seasonId: 's', ...(official && { mode: 'official' }) };
  const part = await stewardsPart({
    hosted: createHostedBackend({
      account: { getAccessToken: async () => 'token' },
      backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
      appVersion: '1',
      mock: false,
    }),
    links: { seasons: { state: () => ({ liveEvents: events }) } },
    settings: {
      getChampionship: () => ({ config: { ...config, cloudSeason } }),
      getActiveChampionshipId: () => 'cup',
    },
    simulator: { mockModes: { demo } },
  } as unknown as RoomDeps);
  /** Incidents that every window calls reported from now on. */
  const noted: unknown[] = [];
  // Filled by the `register` call below, so it must stay a `let` that is read only after that.
  let calls = {} as Handlers<ReportBridge>;
  const bridge = { register: (handlers: Handlers<ReportBridge>) => (calls = handlers) };
  part.register?.(
    bridge as unknown as BridgeServer,
    {
      ...(shows && { forwardDirector: async () => true }),
      hub: {
        meta: {},
        publisher: {
          latestState: () => ({ subSessionId: 9, cars: field }),
          raceLists: { noteReport: (id: unknown) => noted.push(id) },
        },
      },
    } as unknown as AppRuntime,
  );
  const send = (report: object) => calls.stewardReportSend?.(caller, report as never);
  return { calls, send, noted, asked: backend.asked };
}

// Case one keeps the first four cars, whose drivers 7, 7, 12 and 30 become three, and 3725.4 s
// reads 1:02:05. In case two only 2 and 5 are usable indexes, car 5 has no driver, and lap 1001 is
// out of range. Case three drops lap 0 and cuts the note at 900 letters. In case four the field's
// order puts car 2 first: its 0 falls back to driver 12, while car 3 keeps the 99 that was sent.
test.each([
  [
    { carIdxs: [0, 1, 2, 3, 4], lap: 12, sessionTime: 3725.4, note: ' Contact ' },
    {
      cars: [7, 12, 30],
      lap: 12,
      timeInSession: '1:02:05',
      description: 'Contact (#1 vs #2 vs #3 vs #4, lap 12, from the broadcast)',
    },
  ],
  [
    { carIdxs: [2, 5, -1, 1.5, '3'], lap: 1001, sessionTime: 'x', note: '  ' },
    { cars: [12], description: 'Incident from the broadcast: #3.' },
  ],
  [
    { carIdxs: [2], lap: 0, sessionTime: 61, note: 'x'.repeat(1000) },
    { cars: [12], timeInSession: '1:01', description: `${'x'.repeat(900)} (#3, from the broadcast)` },
  ],
  [
    // Another driver has taken over since.
    { carIdxs: [3, 2], custIds: [99, 0], sessionKind: 'qualifying', lap: 2, sessionTime: 61 },
    {
      cars: [12, 99],
      lap: 2,
      timeInSession: '1:01',
      description: 'Incident from the broadcast: #3 vs #4, lap 2, qualifying.',
    },
  ],
])('tells the stewards what happened, to whom and when (%#)', async (report, told) => {
  const { send, noted, asked } = await open();
  expect(await send({ ...report, incidentId: 5 })).toEqual({ ok: true, reportId: 'r' });
  expect(noted).toEqual([5]);
  // An exact match: a lap or time that couldn't be used must be absent from the request, not sent
  // as null.
  expect(asked[0]?.body).toEqual({ action: 'reportCreate', leagueId: 'l', eventId: 'tonight', ...told });
});

test.each([
  ['receiver', { shows: true }, [0]],
  ['noLeague', { official: false }, [0]],
  ['noRound', { events: [] }, [0]],
  ['noCars', {}, [5]],
  // The race is made up, the league isn't.
  ['noRound', { demo: true }, [0]],
])('sends nothing and says why: %s', async (reason, night, carIdxs) => {
  // The backend would accept the report in each of these cases, so the reason can only come from
  // the part's own checks.
  const { send, noted, asked } = await open(night);
  expect(await send({ incidentId: 5, carIdxs, sessionTime: 1 })).toEqual({ ok: false, reason });
  expect([...asked, ...noted]).toEqual([]);
});

test('brings back what the stewards have decided about the round', async () => {
  const { calls } = await open();
  expect(await calls.stewardDecisions?.(caller)).toMatchObject({
    ok: true,
    decisions: [{ reportId: 'r', custId: 7, publicSummary: '5 s' }],
  });
  const other = await open({ official: false });
  expect(await other.calls.stewardDecisions?.(caller)).toEqual({ ok: false, reason: 'noLeague' });
});
