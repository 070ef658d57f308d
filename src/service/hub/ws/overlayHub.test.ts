/*
 * Runs a whole hub and lets pages connect to it over real sockets, then compares what they receive
 * with what the hub holds in `meta`. Tests mostly subscribe first, cause a change through a page
 * or a method of the hub, and wait for the outcome, since messages take a moment to travel. Some
 * replace the `push` of a page's frames to see which topics came in one message. Time is faked
 * only where a test depends on long waits, and then only the timers concerned.
 */
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { LiveCustomData } from '#common/document/data/types.ts';
import { encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessageFields, HubMessageKind, StateMessage } from '#common/domain/live/hubMessages.ts';
import type { TopicChanges, TopicEnvelope } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { withChanges } from '#common/lib/changes.ts';
import { startHub, type TestPage } from '../../../../tests/lib/testHub.ts';
import type { RaceModelOptions } from '../../race/contracts.ts';
import { RaceModel } from '../../race/model/raceModel.ts';
import type { HubOptions } from '../contracts.ts';
import { takeToken } from './connection.ts';
import { parseHubMessage } from './messages.ts';

async function openHub(options?: Partial<HubOptions>) {
  const system = await startHub(options);
  // Must be called within a test: the hub stops when that test finishes, also when it has failed.
  onTestFinished(system.stop);
  return system;
}

const subscribe = (...topics: string[]) => ({ kind: 'subscribe', topics, configOnChange: true });

test('a page gets the present state of the topics that it asks for, at their present count', async () => {
  const { hub, connect } = await openHub();
  const page = await connect();
  // The unknown topic in the middle must neither be answered nor keep the one behind it from being
  // answered.
  page.say(subscribe('session', 'no-such-topic', 'leagueHistory'));
  const first = await page.read('session');
  await page.read('leagueHistory');
  expect(page.frames).toEqual([]);
  page.say({ kind: 'getSnapshot', topic: 'session' });
  // Asking again doesn't count as a change, so the number stays. The announcement below raises it
  // by exactly one.
  expect((await page.read('session')).seq).toBe(first.seq);
  hub.applyAnnouncement('Rain in five minutes');
  expect(await page.read('session')).toMatchObject({
    seq: first.seq + 1,
    payload: { announcement: 'Rain in five minutes' },
  });
});

test('a page that was on air before this service keeps its picture whole until the race is known, or is none', async () => {
  // `awaitRaceMs` is how long a source on air may be kept waiting for a race, and `source` says
  // what kind of page is asking.
  const open = async (awaitRaceMs: number, source: string) => {
    const { hub, connect } = await openHub({ awaitRaceMs });
    hub.start();
    const page = await connect(`src=${source}`);
    page.say(subscribe('session', 'standings'));
    return { hub, page };
  };
  const { hub, page } = await open(60_000, 'obs-program');
  // Long enough for an answer to arrive if one were sent.
  await sleep(100);
  expect(page.frames).toEqual([]);
  hub.pushState({ ...emptySimState(), trackName: 'Kestrel' });
  expect((await page.read('session')).payload.trackName).toBe('Kestrel');
  // The two ways to get an answer without a race: the wait of 100 ms runs out, or the page is the
  // application, which isn't made to wait.
  for (const [awaitRaceMs, source] of [
    [100, 'obs-program'],
    [60_000, 'app'],
  ] as const) {
    const { page } = await open(awaitRaceMs, source);
    expect((await page.read('standings')).payload.cars).toEqual([]);
  }
});

test('topics are built once for all who ask together, however often they do', async () => {
  const { hub, connect } = await openHub();
  const pages = await Promise.all([connect(), connect()]);
  // The spy is set after the pages have connected, so that it counts only what they ask for.
  const built = vi.spyOn(hub.publisher, 'snapshot');
  // 200 messages that name the topic twice each, so 400 requests. One build for each would be far
  // above the limit of 50.
  for (let at = 0; at < 100; at++) for (const page of pages) page.say(subscribe('regions', 'regions'));
  await Promise.all(pages.map((page) => page.read('regions')));
  expect(built.mock.calls.length).toBeLessThan(50);
});

test('what is due together reaches a page in one message; pages of an older version get it piece by piece', async () => {
  let together: RaceModelOptions['together'];
  const { hub, connect } = await openHub({
    createRaceModel(links) {
      // Takes hold of the function that the hub gives to its race model, so that the test can
      // decide itself what is due together.
      together = links.together;
      return new RaceModel({ ...links, log: () => {} });
    },
  });
  const told = async (wants: object) => {
    const page = await connect();
    page.say({ kind: 'subscribe', topics: ['regions', 'graphics', 'customData'], ...wants });
    // The first state of each topic must be read before `push` is replaced, because nothing is
    // kept in `frames` after that.
    for (const topic of ['regions', 'graphics', 'customData'] as const) await page.read(topic);
    const messages: string[][] = [];
    // A page adds all frames of one message in a single call, so each call gives one list of
    // topics. That makes the borders between messages visible.
    page.frames.push = (...frames) => messages.push(frames.map(({ topic }) => topic));
    return messages;
  };
  const pages = [await told({ changesOnly: true }), await told({ changesOnly: true }), await told({})];
  // Two topics change inside one call. Pages that asked for changes only get both in one message,
  // the third page gets two.
  together?.(() => {
    hub.publisher.setRegions({ regions: { topBar: { onAir: 'ticker', queue: [] } }, skips: [] });
    hub.setCustomData({ revision: 1, collections: [] });
  });
  const joined = [['regions', 'customData']];
  await vi.waitFor(() => expect(pages).toEqual([joined, joined, [['regions'], ['customData']]]));
});

test('a page that comes back learns of another race and its cars in one message', async () => {
  const { hub, connect } = await openHub({ awaitRaceMs: 60_000 });
  const page = await connect('src=obs-program');
  const messages: string[][] = [];
  page.frames.push = (...frames) => messages.push(frames.map(({ topic }) => topic));
  page.say({ ...subscribe('session', 'standings'), changesOnly: true });
  // Gives the hub time to take the subscription while no race is known yet. Otherwise the page
  // might ask only after the state has arrived.
  await sleep(100);
  hub.pushState({ ...emptySimState(), trackName: 'Kestrel' });
  // Much becomes known with the first cars.
  hub.setRuntimeMeta({ split: { split: 1, total: 2 } });
  // Exactly one message: neither the state nor the split that follows at once may bring a second.
  await vi.waitFor(() => expect(messages).toEqual([['session', 'standings']]));
});

test('theme and configuration go out only to pages that lack them', async () => {
  const { hub, connect } = await openHub();
  const [early, late, always] = await Promise.all([connect(), connect(), connect()]);
  // Tells whether theme and configuration are in the payload, in this order.
  const has = ({ payload }: { payload: object }) => ['theme' in payload, 'sceneConfig' in payload];
  early.say(subscribe('session'));
  // Without `configOnChange` this page gets both every time, as the checks on `always` show.
  always.say({ kind: 'subscribe', topics: ['session'] });
  expect(has(await early.read('session'))).toEqual([true, true]);
  expect(has(await always.read('session'))).toEqual([true, true]);

  // Changes something else in the session, so that it goes out although theme and configuration
  // are as before.
  hub.applyStateMessage({ kind: 'setSeriesName', seriesId: 1, name: 'Cup' });
  expect(has(await early.read('session'))).toEqual([false, false]);
  expect(has(await always.read('session'))).toEqual([true, true]);

  hub.setTheme({ themeId: 'kelp' });
  // Joins after the theme has changed. It needs both, while `early` lacks only the theme.
  late.say(subscribe('session'));
  expect(has(await early.read('session'))).toEqual([true, false]);
  expect(has(await late.read('session'))).toEqual([true, true]);
  hub.setSceneConfig({ features: { grid: true } });
  expect(has(await early.read('session'))).toEqual([false, true]);
  // From here on the two are even: `late` got the new theme with its first state.
  expect(has(await late.read('session'))).toEqual([false, true]);
});

test('knows the browser sources of OBS and what viewers see on them, and notices when they go', async () => {
  const counts: object[] = [];
  const usage = { sources: (now: object) => counts.push(now), ended() {}, feature() {} };
  const { hub, connect } = await openHub({ usage });
  const [program, tower, app] = await Promise.all(
    ['src=obs-program', 'src=obs-overlay&overlay=leaderboard', 'src=app&onair=1'].map(connect),
  );
  // A preview is no browser source of OBS. Neither its connection nor the `podium` that it reports
  // may show up below.
  const preview = await connect('src=preview');
  // A second source of the same overlay raises the count to 3, but the overlay is listed once. It
  // reports no size, so it adds none.
  const secondTower = await connect('src=obs-overlay&overlay=leaderboard');
  for (const page of [program, tower, app]) page?.say({ kind: 'reportViewport', width: 1920, height: 1080 });
  // Says that `leaderboard` is hidden by the grid. The tower shows it all the same, so only
  // `relative` remains covered.
  program?.say({
    kind: 'reportSeen',
    keys: ['status', 'custom:mine'],
    covered: { leaderboard: 'grid', relative: 'grid' },
  });
  tower?.say({ kind: 'reportSeen', keys: ['leaderboard'] });
  // The application isn't counted as a source, and what it shows counts only once there is an NDI
  // receiver, further down.
  app?.say({ kind: 'reportSeen', keys: ['ticker'] });
  preview.say({ kind: 'reportSeen', keys: ['podium'] });
  await vi.waitFor(() =>
    expect(hub.meta.obsSources).toEqual({
      count: 3,
      program: 1,
      programSizes: [{ width: 1920, height: 1080 }],
      overlays: ['leaderboard'],
      overlaySizes: [{ overlay: 'leaderboard', width: 1920, height: 1080 }],
      seen: ['custom:mine', 'leaderboard', 'status'],
      covered: { relative: 'grid' },
    }),
  );
  // Ends the connections without the closing handshake, as a crash would.
  program?.socket.terminate();
  tower?.socket.terminate();
  secondTower.socket.terminate();
  await vi.waitFor(() => expect(counts.at(-1)).toEqual({ program: 0, overlays: 0 }));
  expect(hub.meta.obsSources.seen).toEqual([]);
  // Puts in what another machine reports. It appears in `meta`, but doesn't make this machine show
  // graphics or be live.
  hub.mirrorMeta({ obsSources: { program: 1, programSizes: [], overlays: [], seen: ['grid'] } });
  expect(hub.meta.obsSources.seen, 'viewers of the linked machine').toEqual(['grid']);
  expect(hub.showsGraphics()).toBe(false);
  expect(hub.broadcastLive()).toBe(false);
  // With a receiver, the page opened with `onair=1` has viewers: its `ticker` is now seen and the
  // broadcast is live.
  hub.setNdiReceivers(1);
  expect(hub.meta.obsSources).toMatchObject({ seen: ['ticker'], ndiReceivers: 1 });
  expect(hub.broadcastLive()).toBe(true);
  app?.socket.terminate();
  // The receiver is still there, but nothing is left that it could show.
  await vi.waitFor(() => expect(hub.broadcastLive()).toBe(false));
});

test('viewers of linked machines count with its own', async () => {
  const own: unknown[] = [];
  // Gets only what the pages of this machine show. The end of the test relies on that.
  const { hub, connect } = await openHub({ onOwnSources: ({ seen }) => own.push(seen) });
  const program = await connect('src=obs-program');
  program.say({ kind: 'reportSeen', keys: ['ticker'] });
  await vi.waitFor(() => expect(own.at(-1)).toEqual(['ticker']));
  // Kept to prove that linking and unlinking leaves no trace.
  const before = hub.meta.obsSources;
  const size = { width: 1920, height: 1080 };
  const linked = { program: 1, programSizes: [size], overlays: ['grid'], seen: ['grid'] };
  // Neither record has a count, so each gives 1 program + 1 overlay = 2, and with the own source
  // that makes 5. `ticker` is covered on the linked machine but seen on this one, so only `status`
  // stays covered.
  hub.setLinkedSources([linked, { ...linked, covered: { ticker: 'grid', status: 'grid' } }]);
  expect(hub.meta.obsSources).toMatchObject({
    count: 5,
    program: 3,
    programSizes: [size],
    overlays: ['grid'],
    seen: ['ticker', 'grid'],
    covered: { status: 'grid' },
  });
  hub.setLinkedSources([]);
  expect(hub.meta.obsSources).toEqual(before);
  expect(own.at(-1), 'these are told to nobody').toEqual(['ticker']);
});

test('what pages set reaches the others and the settings; a receiver sends it on instead', async () => {
  const stored: object[] = [];
  const own = await openHub({
    onSeriesNamesChange: (names) => stored.push(names),
    onThemeChange: (theme) => stored.push(theme),
  });
  const page = await own.connect();
  page.say(subscribe('session'));
  page.say({ kind: 'setSeriesName', seriesId: 12, name: ' Cup ' });
  // A theme that doesn't exist falls back to the standard one, while the valid `logoScale` next to
  // it is kept.
  page.say({ kind: 'setTheme', theme: { themeId: 'no-such-theme', logoScale: 2 } });
  page.say({ kind: 'setCautionCause', cause: { carNumber: '7' } });
  // The cause was sent last and messages of one page are handled in order. Once it has arrived,
  // the name and the theme have been stored, and they can be checked without waiting.
  await vi.waitFor(() => expect(own.hub.meta.cautionCause).toEqual({ carNumber: '7' }));
  expect(stored).toEqual([
    { 12: 'Cup' },
    expect.objectContaining({ themeId: 'qor-broadcast', logoScale: 2 }),
  ]);

  const forwarded: StateMessage[] = [];
  // Giving `forwardClientMessage` is what makes this hub a receiver.
  const receiver = await openHub({ forwardClientMessage: (message) => forwarded.push(message) });
  const local = await receiver.connect();
  const announcement = { kind: 'setAnnouncement', text: 'Hello' };
  // The claim goes ahead of the announcement on the same connection, so it has been dealt with
  // when the announcement arrives. It is neither passed on nor taken.
  local.say({ kind: 'claimDesk', id: 'tab' });
  local.say(announcement);
  await vi.waitFor(() => expect(forwarded).toEqual([announcement]));
  expect(receiver.hub.meta).toMatchObject({ announcement: null, actingDesk: null });
});

test('another theme starts clean, and brings its own designs', async () => {
  const { hub } = await openHub();
  // Sets both what must go with the next theme, the styles, and what must stay, the colours.
  hub.setTheme({
    sceneStyles: { leaderboard: { row: { color: 'red' } } },
    slotStates: {},
    colors: { text: '#fff' },
  });
  // `grid.style` ends up in the scene configuration and not in the theme. The 7 is no record, so
  // `slotStates` comes out empty.
  hub.setTheme({ themeId: 'road', sceneVariants: { 'grid.style': 'cards', nonsense: 'x' }, slotStates: 7 });
  expect(hub.meta.theme).toMatchObject({
    themeId: 'road',
    sceneStyles: {},
    slotStates: {},
    colors: { text: '#fff' },
  });
  expect(hub.meta.sceneConfig.grid.style).toBe('cards');
});

test('an announcement goes after its time, unless another one has taken its place', async () => {
  const { hub } = await openHub();
  // Faked only after the hub is open, so that opening it runs on real time. `Date` goes along, so
  // that clock and timers agree.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  // Its time would be up at 1000. If that still cleared the announcement, the check at 2999 would
  // find none.
  hub.applyAnnouncement(' Safety car ', 1000);
  hub.applyAnnouncement('Green flag', 3000);
  vi.advanceTimersByTime(2999);
  expect(hub.meta.announcement).toBe('Green flag');
  vi.advanceTimersByTime(1);
  expect(hub.meta.announcement).toBeNull();
});

test('camera pages talk to the camera service and are told when they leave', async () => {
  const { hub, connect } = await openHub();
  const seen: unknown[] = [];
  const viewer = await connect('src=localcam-view');
  // Sent while no port is set, so it must leave nothing behind. The short sleep lets it arrive
  // before the port does.
  viewer.say({ kind: 'localCamClose', ref: 's0' });
  await sleep(20);
  hub.setLocalCamPort({
    onViewerMessage: (from, message) =>
      seen.push([from.id, message.kind, from.send({ t: 'slot', ref: 's1' })]),
    onViewerClosed: (from) => seen.push([from.id, 'closed']),
  });
  // This page isn't a camera viewer, so the port must not hear of the same message from it.
  (await connect()).say({ kind: 'localCamClose', ref: 's0' });
  viewer.say({ kind: 'localCamOpen', ref: 's1', custId: 7 });
  await vi.waitFor(() => expect(viewer.frames).toMatchObject([{ localCam: { t: 'slot', ref: 's1' } }]));
  viewer.socket.close();
  await vi.waitFor(() =>
    expect(seen).toEqual([
      [1, 'localCamOpen', true],
      [1, 'closed'],
    ]),
  );
});

test("a source that no longer answers doesn't keep the broadcast live", async () => {
  const { hub, connect } = await openHub();
  // Must come before `start`, so that the heartbeat runs on the fake clock. `sleep` and the
  // sockets keep real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  hub.start();
  const [dead, living] = await Promise.all([connect('src=obs-program'), connect('src=obs-overlay')]);
  // A paused socket doesn't read the ping and so never answers it, though the connection stays
  // open.
  dead.socket.pause();
  // It takes two beats: the first asks, the second finds that no answer has come.
  for (let beat = 0; beat < 2; beat++) {
    // Listens before the clock moves, so that the ping can't be missed. The 20 ms below give the
    // answer time to get back.
    const answered = once(living.socket, 'ping');
    vi.advanceTimersByTime(15_000);
    await answered;
    await sleep(20);
  }
  expect(hub.meta.obsSources.program).toBe(0);
  // The source that answers stays connected and keeps the broadcast live.
  expect(hub.broadcastLive()).toBe(true);
});

test('one control window acts for the show: of the application, if there is one, and the next when it has gone', async () => {
  const { hub, connect } = await openHub();
  const [tab, other, app] = [await connect(), await connect(), await connect()];
  const acting = (id: string | null) => vi.waitFor(() => expect(hub.meta.actingDesk).toBe(id));
  tab.say({ kind: 'claimDesk', id: 'tab' });
  await acting('tab');
  // A second tab doesn't take over from the first, but it stays in line. The claim with `isApp`
  // goes ahead of both.
  other.say({ kind: 'claimDesk', id: 'other' });
  app.say({ kind: 'claimDesk', id: 'app', isApp: true });
  await acting('app');
  // It comes back before the service has noticed that it was gone.
  const again = await connect();
  // Two connections now claim the same id. The snapshot asked for right behind the claim proves
  // that it was handled.
  again.say({ kind: 'claimDesk', id: 'app', isApp: true });
  again.say({ kind: 'getSnapshot', topic: 'session' });
  expect((await again.read('session')).payload.actingDesk).toBe('app');
  // With the application and the first tab gone, the one left in line takes over without having to
  // claim again.
  app.socket.close();
  tab.socket.close();
  again.socket.close();
  await acting('other');
  other.socket.close();
  await acting(null);
});

test('a page may talk in bursts, not without end', () => {
  const client = { tokens: 200, lastRefill: 0 } as Parameters<typeof takeToken>[0];
  // Tries 300 times at the same moment and counts how often it may speak.
  const taken = (now: number) =>
    Array.from({ length: 300 }, () => takeToken(client, now)).filter(Boolean).length;
  // It begins with 200. Half a second gives back 50, thus 100 a second, and a whole minute fills
  // it up to 200 again and no further.
  expect([taken(0), taken(500), taken(60_000)]).toEqual([200, 50, 200]);
});

test('50 pages, five of them asleep: all end up with what was sent only once, in bounded memory', async () => {
  const { hub, connect } = await openHub();
  const kinds = [...Array(30).fill('src=obs-overlay&overlay=leaderboard'), ...Array(20).fill('src=preview')];
  const pages: TestPage[] = await Promise.all(kinds.map(connect));
  // Taken from the end, so these are previews. The five awake pages that also get the large topic
  // are taken from the front.
  const asleep = pages.slice(-5);
  const awake = pages.slice(0, -5);
  /** What each page has received last, by topic. */
  const latest = new Map(pages.map((page) => [page, {} as Record<string, unknown>]));
  const hear = (...topics: string[]) => ({ kind: 'subscribe', topics, changesOnly: true });
  const seen = (some: TestPage[]) => some.map((page) => latest.get(page));
  for (const page of pages) {
    const payloads = latest.get(page) ?? {};
    page.frames.push = (...frames) => {
      for (const frame of frames as (TopicEnvelope | TopicChanges)[]) {
        const { topic } = frame;
        // Changes are laid over what the page had before. If one were lost or built on the wrong
        // state, the result would stay wrong to the end.
        payloads[topic] = 'changes' in frame ? withChanges(payloads[topic], frame.changes) : frame.payload;
      }
      return 0;
    };
    page.say(hear('session', 'regions'));
  }
  // Large frames, that fill up the buffers of who doesn't read them.
  for (const page of [...asleep, ...awake.slice(0, 5)]) page.say(hear('customData'));
  // The pages that go to sleep must have their first state, or they would later start afresh
  // instead of catching up.
  await vi.waitFor(() => expect(seen(asleep).every((topics) => topics?.customData)).toBe(true));
  for (const { socket } of asleep) socket.pause();

  const rows = { all: { note: 'x'.repeat(200_000) } };
  const data = (revision: number): LiveCustomData => {
    return { revision, collections: [{ id: 'c', name: '', scope: 'broadcast', fields: [], rows }] };
  };
  let before = 0;
  for (let revision = 1; revision <= 200; revision++) {
    hub.setCustomData(data(revision));
    // Gives the sockets a turn between the revisions. Without it, all 200 would be set before
    // anything was sent.
    await new Promise((resolve) => setImmediate(resolve));
    // Measured halfway, when buffers and caches have grown to their size. Only what the second
    // hundred adds counts against the limit of 100 MB.
    if (revision === 100) before = process.memoryUsage().rss;
  }
  const regions = { regions: { topBar: { onAir: 'ticker', queue: [] } }, skips: [] };
  // Regions and announcement are sent only once. A page that missed them gets no second chance by
  // a later change.
  hub.publisher.setRegions(regions);
  hub.applyAnnouncement('The last word');
  expect(process.memoryUsage().rss - before).toBeLessThan(100e6);

  const expected = { session: { announcement: 'The last word' }, regions };
  await vi.waitFor(() => expect(seen(awake)).toMatchObject(awake.map(() => expected)));
  // Proves that the five did sleep through it; otherwise the end of the test would show nothing.
  expect(seen(asleep)).not.toContainEqual(expect.objectContaining(expected));
  for (const { socket } of asleep) socket.resume();
  // They need the last revision, 200, and not those in between.
  const caughtUp = { ...expected, customData: data(200) };
  await vi.waitFor(() => expect(seen(asleep)).toMatchObject(asleep.map(() => caughtUp)));
}, 60_000);

/**
 * One valid message for each kind. The type asks for all of them, so a new kind can't be left out
 * of the test with damaged messages.
 */
const samples: { [K in HubMessageKind]: HubMessageFields<K> } = {
  subscribe: { topics: ['session', 'regions'], configOnChange: true, changesOnly: true },
  unsubscribe: { topics: ['session'] },
  getSnapshot: { topic: 'session', whole: true },
  reportViewport: { width: 1920, height: 1080 },
  reportSeen: { keys: ['ticker'] },
  regionClaim: { key: 'ticker', want: true },
  claimDesk: { id: 'a', isApp: true },
  tellDesk: { part: 'raceControl', fields: { log: [] } },
  localCamOpen: { ref: 's1', custId: 7 },
  localCamFocus: { ref: 's1', custId: 7 },
  localCamAnswer: { ref: 's1', sdp: 'v=0\r\nm=video' },
  localCamClose: { ref: 's1' },
  setTheme: { theme: { themeId: 'road' } },
  setSceneConfig: { config: { features: { grid: true }, grid: { active: true } } },
  setAnnouncement: { text: 'Hello', by: 'desk', offers: ['pen:1:2'], was: 'Before' },
  settleOffers: { offers: ['pen:1:2'] },
  setCautionCause: { cause: { carNumber: '7' } },
  adjustCaution: { delta: 1 },
  clearRaceList: { list: 'events' },
  captureIncident: {},
  setNote: { list: 'clipMarks', id: 'a', note: { frame: 1 }, at: 0 },
  askDesk: { id: 'a', part: 'autoDirector', request: { pauseMs: 1 } },
  storeTyped: { id: 'a', isStored: true },
  noteReplayUse: { by: 'a', use: { id: 'u', for: 'queue', what: 'b', forMs: 1 } },
  annotatePenalty: { seq: 1, type: 'warning', reason: 'Contact' },
  strategyCommand: { cmd: 'fireStayedOut' },
  setPitLane: { state: 'closed' },
  clearStewardCue: { id: 'sc1' },
  fireStewardCue: { id: 'sc1' },
  setSeriesName: { seriesId: 12, name: 'Cup' },
  setClassName: { classId: 1, name: 'GT3' },
  setClassColor: { classId: 1, color: '#fff' },
  setTrackCorners: { trackId: 1, corners: [] },
  triggerBumper: { id: 'a' },
  triggerAdBreak: { ids: ['a', 'b'] },
  clearBumper: {},
  bumperEnded: { nonce: 1 },
  setSequenceState: { id: 'a', frame: null },
  setTestFlag: { flag: 'red' },
  setTestPenalty: { carFlag: 'black' },
  setTestPit: {},
  setTestFastestLap: {},
  setTestFastestSector: {},
  setTestMovers: {},
  setTestReplayState: { state: 'playing' },
  setTestHoldAll: { on: true },
};

// Sends three waves: random bytes, messages that the parser refuses, and damaged ones of which
// some are still valid. The first two must leave `meta` untouched, the third must change it.
test('no frame brings it down, and only valid messages change anything', async () => {
  const { hub, connect, lines } = await openHub();
  const page = await connect('src=obs-program');
  let clock = Date.now();
  // Time enough between the frames that none is refused for haste.
  vi.spyOn(Date, 'now').mockImplementation(() => (clock += 1000));
  const wild = [
    undefined,
    null,
    true,
    -1,
    1.5,
    2 ** 60,
    '',
    'session',
    'x'.repeat(2000),
    [],
    ['a'],
    {},
    { a: [{}] },
  ];
  // Not seeded, so each run tries other messages.
  const any = <T>(items: readonly T[]) => items[Math.floor(Math.random() * items.length)] as T;

  /** A message with some fields that it shouldn't have. */
  function damaged(): Record<string, unknown> {
    const kind = any(Object.keys(samples) as HubMessageKind[]);
    // Each field keeps its value half of the time and gets a wild one otherwise. The kind stays
    // right in at least three of four, so that most messages reach a reader. The added
    // `constructor` tries a name that objects inherit.
    const fields = Object.entries(samples[kind]).map(([name, value]) => [name, any([value, any(wild)])]);
    return {
      kind: any([kind, kind, kind, any(wild)]),
      ...Object.fromEntries(fields),
      constructor: any(wild),
    };
  }
  async function send(count: number, frameAt: (at: number) => Uint8Array | null) {
    for (let at = 0; at < count; at++) {
      const frame = frameAt(at);
      if (frame) page.socket.send(frame);
      // Lets the socket work after every thousand frames, so that they don't all pile up in
      // memory.
      if (at % 1000 === 0) await new Promise((resolve) => setImmediate(resolve));
    }
    // The ping travels behind the frames on the same connection, so its answer means that the hub
    // has read past all of them.
    page.socket.ping();
    await once(page.socket, 'pong');
  }

  const { meta } = hub;
  // Lengths go round from 1 to 60 bytes.
  await send(50_000, (at) => randomBytes(1 + (at % 60)));
  await send(30_000, () => {
    const message = damaged();
    // Asks the parser itself and skips what it would take, so that this wave holds only messages
    // that are to be refused.
    return parseHubMessage(message) ? null : encodeFrame(message);
  });
  page.socket.send('text');
  // The same object and not just an equal one: `set` makes a new `meta` each time, so even a
  // change to equal values would be noticed.
  expect(hub.meta).toBe(meta);
  // This time valid messages go along, which shows that the hub was listening all the while.
  await send(20_000, () => encodeFrame(damaged()));
  expect(hub.meta).not.toEqual(meta);
  // An exception in a handler would only appear in the log, so the log is searched for it.
  expect(lines.filter((line) => line.includes('handler error'))).toEqual([]);
}, 30_000);
