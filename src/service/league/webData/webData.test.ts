/*
 * Checks how questions to the simulator's web data are limited, shared and repeated, and how the
 * replies are read. Most of the client tests go through clientThat, which replaces the backend,
 * the clock and the file server and records each path that is asked. Counting those paths shows
 * whether an answer came from a request or from memory. The grid reader and the driver lookup are
 * tested on their own, with answers and waits that the test releases itself.
 */
import { expect, test } from 'vitest';
import type { HostedReply } from '../hosted/contracts.ts';
import type { SimDataClient, SimDataResult } from './contracts.ts';
import { createDriverContextResolver } from './driverContextResolver.ts';
import { createGridInvertReader } from './gridInvertReader.ts';
import { readLapChart } from './readReplies.ts';
import { createSimDataClient } from './simDataClient.ts';

const MINUTE = 60_000;

/**
 * The answer function sees each path after it was recorded, so it can decide by asked.length.
 * Files are keyed by their full address.
 */
function clientThat(
  answer: (path: string) => HostedReply<unknown> | Promise<HostedReply<unknown>>,
  files: Readonly<Record<string, unknown>> = {},
) {
  const asked: string[] = [];
  // Starts exactly on a full minute, so the time left in a minute can be worked out from what a
  // test adds.
  const clock = { now: 100 * MINUTE };
  const failures: string[] = [];
  const client = createSimDataClient({
    hosted: {
      async ask(_name, body) {
        const { path } = body as { path: string };
        asked.push(path);
        return answer(path);
      },
    },
    account: { getAccessToken: async () => 'token' },
    noteServiceFailure: (area) => failures.push(area),
    info() {},
    now: () => clock.now,
    // An address that isn't listed answers 500, which is how a test makes one file of a list
    // unreadable.
    request: async (url) =>
      String(url) in files ? Response.json(files[String(url)]) : new Response('', { status: 500 }),
  });
  return { client, asked, clock, failures };
}

const body = (value: unknown): HostedReply<unknown> => ({ ok: true, body: value });
const refused = (status: number, retryAfterMs?: number): HostedReply<unknown> => ({
  ok: false,
  error: String(status),
  status,
  ...(retryAfterMs && { retryAfterMs }),
});

test('a burst of questions waits for the next minute, league questions for their own', async () => {
  const { client, asked, clock } = clientThat(() => body({ stats: [], roster: [] }));
  // Twenty seconds into the minute leaves the 40 000 ms that the refusals report.
  clock.now += 20_000;
  const background = await Promise.all(
    Array.from({ length: 40 }, (_, id) => client.getCareer(id, { background: true })),
  );
  // Background questions end at 30, though the minute has room for 60; the other 30 remain for the
  // foreground questions below.
  expect(background.filter(({ ok }) => ok)).toHaveLength(30);
  expect(background.at(-1)).toEqual({ ok: false, reason: 'rate-limited', retryAfterMs: 40_000 });

  const answers = await Promise.all(Array.from({ length: 40 }, (_, id) => client.getCareer(id)));
  expect(answers.filter(({ ok }) => ok)).toHaveLength(30);
  expect(asked).toHaveLength(60);
  // The general budget is used up by now, so this passes only because league paths are counted
  // apart.
  expect(await client.getLeagueRoster(5)).toMatchObject({ ok: true });

  // 20 000 + 39 999 is one millisecond short of the full minute, so the refusal asks for a wait of
  // 1.
  clock.now += 39_999;
  expect(await client.getCareer(1)).toEqual({ ok: false, reason: 'rate-limited', retryAfterMs: 1 });
  clock.now += 1;
  expect(await client.getCareer(1)).toMatchObject({ ok: true });
});

test('pages that open together share their question, and a later one asks anew', async () => {
  const { client, asked } = clientThat(() => body({ seasons: [{ season_id: 3, active: true }] }));
  const answers = await Promise.all(Array.from({ length: 30 }, () => client.getLeagueSeason(5)));
  expect(answers.every(({ ok }) => ok)).toBe(true);
  expect(asked).toHaveLength(1);
  // The shared request has ended and the season isn't stored by the client, so the same question
  // goes out again.
  await client.getLeagueSeason(5);
  expect(asked).toHaveLength(2);
});

test('after "too many requests" nothing is asked for as long as the service says', async () => {
  const { client, asked, clock, failures } = clientThat((path) =>
    path.includes('league') ? refused(429) : refused(429, 30_000),
  );
  const general = { ok: false, reason: 'rate-limited', retryAfterMs: 30_000 };
  expect(await client.getResults(1)).toEqual(general);
  // The same refusal again, but this time from the pause and without a request.
  expect(await client.getResults(1)).toEqual(general);
  // This 429 names no waiting time, and the pause is then a whole minute.
  expect(await client.getLeagueRoster(1)).toMatchObject({ retryAfterMs: MINUTE });
  // Three questions made two requests, one general and one for the league, and each noted one
  // failure.
  expect([asked.length, failures.length]).toEqual([2, 2]);
  clock.now += 30_000;
  await client.getResults(1);
  expect(asked).toHaveLength(3);
});

test('official results come from the race, with places from 1 and times in seconds', async () => {
  // Places in the reply count from 0, so 0 and 4 are expected as 1 and 5. The lap time comes in
  // ten-thousandths of a second: 923456 is 92.3456 s.
  const row = { cust_id: 7, display_name: 'Ann', finish_position: 0, starting_position: 4 };
  const { client } = clientThat(() =>
    body({
      subsession_id: 9,
      session_results: [
        { simsession_type_name: 'Lone Qualifying', results: [] },
        { simsession_name: 'RACE', results: [{ ...row, best_lap_time: 923456, champ_points: 88 }] },
        { simsession_name: 'Warmup', results: [] },
      ],
    }),
  );
  expect(await client.getResults(9)).toMatchObject({
    ok: true,
    data: { rows: [{ custId: 7, finishPos: 1, startPos: 5, bestLapSec: 92.3456, champPoints: 88 }] },
  });
});

test('of a list in several files what can be read counts, and it says that some is missing', async () => {
  const lap = (custId: number, lap: number, pos: number) => ({
    cust_id: custId,
    lap_number: lap,
    lap_position: pos,
  });
  const info = { base_download_url: 'https://files.test/', chunk_file_names: ['a', 'lost', 'b'] };
  // Lap 2 of driver 7 comes before lap 1, so the chart has to sort. The null row and driver 8,
  // whose only position is 0, must both be absent from the result.
  const files = {
    'https://files.test/a': [lap(7, 2, 1), lap(8, 1, 0), null],
    'https://files.test/b': [lap(7, 1, 3)],
  };
  const { client } = clientThat(() => body({ chunk_info: info }), files);
  expect(await client.getLapChart(9)).toMatchObject({
    data: {
      drivers: [
        {
          custId: 7,
          laps: [
            { lap: 1, pos: 3 },
            { lap: 2, pos: 1 },
          ],
        },
      ],
      complete: false,
    },
  });
});

test('drivers who share a car have one line in the lap chart', () => {
  // The id is the length of the name, 3 for Ada and 5 for Berit, so the id shows whose data was
  // kept.
  const lap = (lap: number, name: string) => ({
    cust_id: name.length,
    display_name: name,
    car_number: '07',
    lap_number: lap,
    lap_position: lap,
  });
  // Berit drove lap 4, the last one, so the shared line carries that name and id although Ada has
  // lap 3.
  const chart = readLapChart([lap(1, 'Ada'), lap(3, 'Ada'), lap(4, 'Berit'), lap(2, 'Berit')]);
  expect(chart.map((car) => [car.name, car.custId, car.laps.map((one) => one.lap)])).toEqual([
    ['Berit', 5, [1, 2, 3, 4]],
  ]);
});

test('logos are loaded once for all who ask, and again after a failure', async () => {
  const { client, asked } = clientThat(() =>
    asked.length === 1 ? refused(500) : body({ 4: { logo: 'four.png' }, 5: { series_id: 5, logo: null } }),
  );
  // Both wait for the first load and share its failure.
  expect(await Promise.all([client.getSeriesLogoUrl(4), client.getSeriesLogoUrl(5)])).toEqual([
    { ok: false, reason: 'error' },
    { ok: false, reason: 'error' },
  ]);
  // One new load serves both. Entry 4 has no series_id and is found by its key, while 5 is listed
  // without a logo.
  expect(await Promise.all([client.getSeriesLogoUrl(4), client.getSeriesLogoUrl(5)])).toEqual([
    { ok: true, data: expect.stringMatching(/^https:.*\/four\.png$/) },
    { ok: false, reason: 'not-found' },
  ]);
  expect(asked).toHaveLength(2);
});

test('the grid of a heat event is asked for once, and its answer counts for that event alone', async () => {
  const applied: unknown[] = [];
  // Collects the resolve functions, so the test decides when and in which order the questions are
  // answered.
  const answers: ((answer: SimDataResult<{ heat: number; feature: number }>) => void)[] = [];
  const clock = { now: 0 };
  const observe = createGridInvertReader({
    fetch: () => new Promise((resolve) => answers.push(resolve)),
    apply: (value) => applied.push(value),
    info() {},
    now: () => clock.now,
  });
  const answer = async (index: number, heat: number) => {
    answers[index]?.({ ok: true, data: { heat, feature: 0 } });
    // Gives the reader's promise callbacks two turns to run before anything is expected.
    await Promise.resolve();
    await Promise.resolve();
  };
  observe(1, false);
  expect(answers).toHaveLength(0);
  observe(1, true);
  // Event 2 takes over while the question for event 1 is open, so the answer that follows must be
  // dropped.
  observe(2, true);
  await answer(0, 6);
  expect(applied).toEqual([]);
  observe(2, true);
  await answer(1, 8);
  // Even ten minutes later event 2 isn't asked for again. Event 3 comes without the flag, so no
  // question follows and null is applied.
  clock.now += 10 * MINUTE;
  observe(2, true);
  observe(3, false);
  expect(answers).toHaveLength(2);
  expect(applied).toEqual([{ subSessionId: 2, heat: 8, feature: 0 }, null]);
});

test('drivers are looked up one by one, the focused one next, and none is lost while the network is away', async () => {
  const asked: number[] = [];
  const waits: number[] = [];
  let isOnline = false;
  const answer = async <T>(data: T): Promise<SimDataResult<T>> =>
    isOnline ? { ok: true, data } : { ok: false, reason: 'network' };
  const client: Pick<SimDataClient, 'backgroundRetryAfterMs' | 'getRecentRaces' | 'getCareer'> = {
    backgroundRetryAfterMs: () => 0,
    getRecentRaces(custId) {
      asked.push(custId);
      return answer([{ finish_position: 2, oldi_rating: 1500, newi_rating: 1540 }]);
    },
    getCareer: () => answer([{ category: 'Oval', starts: 0, wins: 0, poles: 0, avgFinish: 0 }]),
  };
  const resolver = createDriverContextResolver({
    client,
    onUpdate() {},
    throttleMs: 0,
    // The first wait brings the network back, so exactly one lookup fails.
    async wait(ms) {
      waits.push(ms);
      isOnline = true;
    },
  });
  resolver.noteField([{ custId: 1 }, { custId: 2 }, { custId: 0 }, { custId: 3 }], 3);
  await resolver.whenIdle();
  // Driver 3 has the focus and goes first, fails while offline and is asked again before 1 and 2.
  // The id 0 is never looked up.
  expect(asked).toEqual([3, 3, 1, 2]);
  expect(waits).toEqual([30_000]);
  // The delta is 1540 - 1500 = 40, and a category with no starts is left out of the career.
  expect(resolver.snapshot()[3]).toMatchObject({ recentForm: [{ finish: 2, irDelta: 40 }], career: [] });
});
