/*
 * Runs the page's client over loopback sockets against two kinds of service: a real hub, partly
 * reached through a relay that can be redirected or cut, and a scripted server that sends just the
 * frames a test gives it. The scripted one records what the client says, so tests can compare the
 * exact messages. Its send helpers return once a marker frame sent afterwards has been told, which
 * is why many checks need no further waiting. Servers, sockets and clients register their own
 * cleanup when they are made.
 */
import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { WebSocketServer } from 'ws';
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { CONTRACT_VERSION, topics } from '#common/domain/live/payloads.ts';
import { startHub } from '../../../../tests/lib/testHub.ts';
import { type HubClientOptions, OverlayHubClient } from './hubClient.ts';
import { reconnectDelay } from './hubConnection.ts';
import { hearServiceTime, serviceNow } from './serviceClock.ts';

/**
 * Hands back a client that isn't connected yet, so that a test can add listeners and reports
 * first. The backoff of 10 to 40 ms keeps reconnects well within the time that `vi.waitFor`
 * allows.
 */
function openClient(port: number, options: Partial<HubClientOptions> = {}) {
  const client = new OverlayHubClient({
    url: `ws://127.0.0.1:${port}/ws?src=obs-program`,
    minBackoffMs: 10,
    maxBackoffMs: 40,
    ...options,
  });
  onTestFinished(() => client.close());
  return client;
}

/** The way from a page to the service: it can be led elsewhere, and cut without anybody being told. */
async function openNetwork(port: number) {
  // Both fields are read anew at each use: `port` for every new connection, `isCut` for every
  // chunk and close. A new port therefore leaves connections that already stand where they are.
  const way = { port, isCut: false };
  const sockets = new Set<Socket>();
  const server = createServer((near) => {
    const far = connect(way.port, '127.0.0.1');
    for (const [from, to] of [
      [near, far],
      [far, near],
    ] as const) {
      sockets.add(from);
      // While the way is cut, bytes are thrown away and not kept for later, and both sockets stay
      // open. Neither end gets a sign of the loss.
      from.on('data', (bytes) => void (way.isCut || to.write(bytes)));
      // A refused connection, as while no hub listens on the port, emits an error that would end
      // the run if nobody listened for it. The close that follows takes the other half down.
      from.on('error', () => {});
      from.on('close', () => void (way.isCut || to.destroy()));
    }
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  onTestFinished(() => {
    server.close();
    for (const socket of sockets) socket.destroy();
  });
  // Adds `entry` to the same object that the relay reads, so a test that sets `port` or `isCut` on
  // the result steers the relay. A copy would cut that link.
  return Object.assign(way, { entry: (server.address() as AddressInfo).port });
}

test('a page outlives the service: it keeps the last state, then follows the new one', async () => {
  const first = await startHub();
  const network = await openNetwork(first.port);
  const client = openClient(network.entry);
  const opened: boolean[] = [];
  client.onOpenChange((open) => opened.push(open));
  client.on('session', () => {});
  // Reported before there is a connection: nothing can be sent yet, but the client remembers the
  // size and `#onOpen` sends it. The second hub gets it the same way, without another call here.
  client.reportViewport(1920, 1080);
  client.connect();
  await vi.waitFor(() => expect(first.hub.meta.obsSources.programSizes).toHaveLength(1));
  first.hub.applyAnnouncement('Rain');
  await vi.waitFor(() => expect(client.lastPayload('session')?.announcement).toBe('Rain'));

  await first.stop();
  // The client goes on trying after the loss, yet adds no more entries: `#onDown` keeps quiet
  // about failed attempts once a connection has been open.
  await vi.waitFor(() => expect(opened).toEqual([true, false]));
  expect(client.lastPayload('session')).toMatchObject({ announcement: 'Rain', theme: {}, sceneConfig: {} });

  const second = await startHub({ meta: { announcement: 'Back' } });
  onTestFinished(second.stop);
  // Set once the second hub runs. Attempts before this go to the port of the stopped one and fail.
  network.port = second.port;
  await vi.waitFor(() => expect(client.lastPayload('session')?.announcement).toBe('Back'));
  await vi.waitFor(() => expect(second.hub.meta.obsSources.programSizes).toHaveLength(1));
  expect(opened).toEqual([true, false, true]);
});

test('a page that follows all there is gets it when it connects', async () => {
  const { port, stop } = await startHub();
  onTestFinished(stop);
  const client = openClient(port);
  // Nothing is connected yet, so these subscriptions go out from `#onOpen`, in portions of at most
  // `TOPICS_AT_ONCE`.
  for (const topic of topics) client.on(topic, () => {});
  client.connect();
  await vi.waitFor(() => expect(client.lastPayload('regions')).not.toBeNull());
});

test('a cut network closes nothing, yet the page notices and comes back', async () => {
  const { hub, port, stop } = await startHub();
  onTestFinished(stop);
  const network = await openNetwork(port);
  const client = openClient(network.entry, { silenceMs: 100 });
  client.on('session', () => {});
  client.connect();
  await vi.waitFor(() => expect(client.lastPayload('session')).not.toBeNull());
  // Starts to listen after the first opening, so the list holds later changes alone and must stay
  // empty while all is well. The pause of 450 ms is more than four times `silenceMs`.
  const opened: boolean[] = [];
  client.onOpenChange((open) => opened.push(open));
  // Nothing happens for a while: that alone is no reason to leave.
  await new Promise((resolve) => setTimeout(resolve, 450));
  expect(opened).toEqual([]);

  network.isCut = true;
  // The relay passes on no close while it is cut, so this loss can come from the client's own
  // watch on silence alone.
  await vi.waitFor(() => expect(opened).toEqual([false]));
  // Told while the page is away, so no frame carries it there as news. The page gets it with the
  // state that follows its new subscription.
  hub.applyAnnouncement('Missed');
  network.isCut = false;
  await vi.waitFor(() => expect(client.lastPayload('session')?.announcement).toBe('Missed'));
});

test('a page that had no time to listen keeps its connection', async () => {
  const { port, stop } = await startHub();
  onTestFinished(stop);
  const client = openClient(port, { silenceMs: 100 });
  client.connect();
  await vi.waitFor(() => expect(client.isOpen()).toBe(true));
  const opened: boolean[] = [];
  client.onOpenChange((open) => opened.push(open));
  for (let times = 0; times < 6; times++) {
    // Blocks the whole thread for 250 ms, two and a half times `silenceMs`, so neither messages
    // nor timers are handled. When the client wakes, its clock shows a long silence that says
    // nothing about the connection.
    const until = performance.now() + 250;
    while (performance.now() < until);
    // Lets the event loop go round briefly before the next block, so that timers which came due
    // meanwhile get their chance to close the connection wrongly.
    await new Promise(setImmediate);
  }
  expect(opened).toEqual([]);
});

test('new attempts come ever later, never sooner than the first', () => {
  // Each delay as a share of its backoff, which may stray by a tenth. Even at the edges the order
  // holds: 250 gives at most 275, 500 at least 450. The first may stray upwards alone, since 250
  // is also the minimum.
  const delays = [250, 500, 1000, 2000, 4000, 8000].map((backoff) => reconnectDelay(backoff, 250) / backoff);
  for (const share of delays) expect(Math.abs(share - 1)).toBeLessThanOrEqual(0.1);
  expect(delays[0]).toBeGreaterThanOrEqual(1);
});

/** A service that says only what the test tells it to. */
async function openScript(options: Partial<HubClientOptions> = {}) {
  const server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  await once(server, 'listening');
  // Collects the messages of all connections in one list, in the order they come, so what is said
  // again after a reconnect stands behind what was said before.
  const heard: HubMessage[] = [];
  server.on('connection', (socket) =>
    socket.on('message', (data: Buffer) => heard.push(decodeFrame(data) as HubMessage)),
  );
  onTestFinished(() => {
    for (const socket of server.clients) socket.terminate();
    server.close();
  });
  const client = openClient((server.address() as AddressInfo).port, options);
  // Connects before there are listeners or reports, so `#onOpen` has nothing to send and `heard`
  // starts out empty. Tests rely on that when they compare the whole list.
  client.connect();
  await vi.waitFor(() => expect(client.isOpen()).toBe(true));

  // `fields` come last and so replace any default, the payload included. A test can thus send
  // another version, a gap in `seq` or a frame of changes.
  const frameOf = (topic: string, payload: object, fields: object = {}) =>
    encodeFrame({ topic, contractVersion: CONTRACT_VERSION, sessionTime: 1, seq: 1, payload, ...fields });
  /** Sends frames of the topic and waits until the page has the last one. */
  async function send(topic: string, payload: object, fields: object = {}, ...before: object[]) {
    for (const earlier of before) for (const socket of server.clients) socket.send(frameOf(topic, earlier));
    await sendBytes(frameOf(topic, payload, fields));
  }
  // The marker goes out on a topic without listeners: the client keeps the last payload of those
  // too, and sends no message about them. Its random revision keeps an earlier marker from ending
  // the wait too soon, and its payload is whole, so it can be read even after bytes that made the
  // client forget what it had received.
  async function sendBytes(bytes: Uint8Array) {
    for (const socket of server.clients) socket.send(bytes);
    // Frames keep their order: once this one is there, so is the other.
    const marker = { collections: [], revision: Math.random() };
    const last = { topic: 'customData', contractVersion: CONTRACT_VERSION, sessionTime: 1, seq: 1 };
    for (const socket of server.clients) socket.send(encodeFrame({ ...last, payload: marker }));
    await vi.waitFor(() => expect(client.lastPayload('customData')).toEqual(marker));
  }
  // Ends the sockets without a closing handshake, while the server goes on listening. The client
  // comes back by itself.
  const drop = () => {
    for (const socket of server.clients) socket.terminate();
  };
  return { client, heard, send, sendBytes, drop };
}

test('all readers of a topic share one subscription, and late ones get its last payload', async () => {
  const { client, heard, send } = await openScript();
  const seen: string[] = [];
  const leave = ['a', 'b'].map((name) => client.on('standings', () => seen.push(name)));
  await send('standings', { cars: [] });
  // `on` calls the listener before it returns, as there is a payload already, and the trailing
  // call leaves again at once. Two readers remain, so nothing is unsubscribed.
  client.on('standings', () => seen.push('late'))();
  expect(seen).toEqual(['a', 'b', 'late']);
  // Each is called twice: the second call finds its listener gone and does nothing, so a single
  // unsubscribe goes out.
  for (const stop of [...leave, ...leave]) stop();
  await vi.waitFor(() => expect(heard.map(({ kind }) => kind)).toEqual(['subscribe', 'unsubscribe']));
  expect(client.lastPayload('standings')).toEqual({ cars: [] });
});

test('asks for the present state after missed frames, also when the service counts from 0 again', async () => {
  const { client, heard, send, drop } = await openScript();
  const asked = () => heard.filter(({ kind }) => kind === 'getSnapshot').length;
  client.on('standings', () => {});
  // Each row is a `seq` and the requests made so far. 5 is the first and has nothing to compare
  // with, 6 follows it, and 8 leaves out 7. The late 3 is shown but doesn't lower the highest
  // number seen, so 9 follows 8 and asks for nothing.
  for (const [seq, requests] of [
    [5, 0],
    [6, 0],
    [8, 1],
    [3, 1],
    [9, 1],
  ] as const) {
    await send('standings', { cars: [], seq }, { seq });
    expect([seq, asked()]).toEqual([seq, requests]);
    expect(client.lastPayload('standings')).toMatchObject({ seq });
  }
  drop();
  // Waits for the new connection, without which the next frames would have no receiver. Opening
  // also forgets the old count: measured against 9, neither 1 nor 4 would look like a gap, but 4
  // after 1 does.
  await vi.waitFor(() => expect(heard.filter(({ kind }) => kind === 'subscribe')).toHaveLength(2));
  await send('standings', { cars: [] }, { seq: 1 });
  await send('standings', { cars: [] }, { seq: 4 });
  expect(asked()).toBe(2);
});

test('reads what it can understand of other versions', async () => {
  const news: string[] = [];
  const { client, send, sendBytes } = await openScript({
    onCompatibleSkew: (host) => news.push(`skew ${host}`),
    onVersionMismatch: (host) => news.push(`mismatch ${host}`),
  });
  const next = CONTRACT_VERSION + 2;
  // A newer service is read when its `minCompat` isn't above this page's version, and its skew is
  // told once, so the third row says nothing. Mismatches are told for every frame. For an older
  // service the page's own `MIN_COMPAT` decides, whatever the frame says: 151 falls below it, 152
  // doesn't. A version that is text is refused.
  for (const [contractVersion, minCompat, isRead, said] of [
    [CONTRACT_VERSION, undefined, true, []],
    [next, CONTRACT_VERSION, true, [`skew ${next}`]],
    [next, CONTRACT_VERSION, true, []],
    [next, CONTRACT_VERSION + 1, false, [`mismatch ${next}`]],
    [next, undefined, false, [`mismatch ${next}`]],
    [151, 100, false, ['mismatch 151']],
    [152, 100, true, ['skew 152']],
    ['588', 100, false, ['mismatch 588']],
  ] as const) {
    const mark = Math.random();
    await send('standings', { cars: [], mark }, { contractVersion, minCompat });
    // `splice` empties the list, so each row is compared with its own news.
    expect(news.splice(0)).toEqual(said);
    expect((client.lastPayload('standings') as object as { mark: number })?.mark === mark).toBe(isRead);
  }
  // Bytes that can't be decoded are dropped before any version is looked at, so neither callback
  // runs. The marker behind them shows that the connection goes on.
  await sendBytes(new Uint8Array([0xc1, 1, 2]));
  expect(news).toEqual([]);
});

test("times of the service are measured by its own clock, which another PC's may be far from", async () => {
  const { send } = await openScript();
  const hourMs = 3_600_000;
  // A frame that waited on its way tells nothing new.
  for (const [lateMs, behindMs] of [
    [2000, 2000],
    [0, 0],
    [5000, 0],
  ] as const) {
    // The service's clock runs an hour ahead. The first frame, 2 s late, is all there is to go by;
    // the next one is on time and moves the estimate forward. The last is 5 s late and must not
    // pull it back.
    await send('standings', { cars: [] }, { serviceTime: Date.now() + hourMs - lateMs });
    expect(Math.abs(Date.now() + hourMs - behindMs - serviceNow())).toBeLessThan(500);
  }
  // Its clock is set back.
  for (let frame = 0; frame < 200; frame += 1) {
    hearServiceTime(Date.now());
    // What is stored with a time takes whole ones alone: the safety car's key did nothing.
    expect(serviceNow() % 1).toBe(0);
  }
  expect(Math.abs(Date.now() - serviceNow())).toBeLessThan(500);
});

test('what stays the same stays the same object, and the session always has its configuration', async () => {
  const { client, send } = await openScript({ displayNumbers: true });
  const car = { carIdx: 1, custId: 7, carNumber: '12', sectorTimes: [30.1] };
  const theme = { themeId: 'kelp' };
  const sceneConfig = { language: 'de' };
  // Comes before the cars because their numbers are taken from the last session told: customer 7
  // gets 99, and customer 8, who has no entry, keeps 12.
  await send('session', { theme, sceneConfig, displayNumbers: { 7: '99' } });
  await send('standings', { cars: [car, { ...car, carIdx: 2, custId: 8 }] });
  const session = client.lastPayload('session');
  const cars = client.lastPayload('standings')?.cars;
  expect(cars?.map(({ carNumber }) => carNumber)).toEqual(['99', '12']);

  // Leaves out theme and configuration, which `withConfig` fills in from the session before. As
  // nothing else differs either, the very same object must remain.
  await send('session', { displayNumbers: { 7: '99' } });
  expect(client.lastPayload('session')).toBe(session);
  await send('session', { theme: { themeId: 'road' }, displayNumbers: { 7: '99' } });
  expect(client.lastPayload('session')).toMatchObject({ theme: { themeId: 'road' }, sceneConfig });
  expect(client.lastPayload('session')?.sceneConfig).toBe(session?.sceneConfig);

  await send('standings', { cars: [car, { ...car, carIdx: 2, custId: 8, lap: 2 }] });
  const after = client.lastPayload('standings')?.cars;
  // The number 99 is put into a fresh copy each time, so this holds only because `#tellNews`
  // compares the result with what was last told.
  expect(after?.[0]).toBe(cars?.[0]);
  expect(after?.[1]).not.toBe(cars?.[1]);
  expect(after?.[1]?.sectorTimes).toBe(cars?.[1]?.sectorTimes);
});

test('changes build on what came before; who has lost that asks for the whole topic', async () => {
  const { client, heard, send, sendBytes } = await openScript();
  // Sends changes in place of a payload. They can be applied only to a payload that the client has
  // received and still keeps.
  const change = (fields: object) => send('standings', {}, { payload: undefined, changes: { set: fields } });
  await send('standings', { cars: [{ carIdx: 1 }], mark: 1 });
  const cars = client.lastPayload('standings')?.cars;
  await change({ mark: 2 });
  expect(client.lastPayload('standings')).toEqual({ cars: [{ carIdx: 1 }], mark: 2 });
  expect(client.lastPayload('standings')?.cars).toBe(cars);
  expect(heard).toEqual([]);

  // Makes the client forget the received payloads of all topics, since the lost bytes may have
  // held a change. The next one has nothing to build on: mark 4 is dropped, mark 2 stays on show,
  // and the whole topic is asked for.
  await sendBytes(new Uint8Array([0xc1]));
  await change({ mark: 4 });
  expect(client.lastPayload('standings')).toMatchObject({ mark: 2 });
  await vi.waitFor(() => expect(heard).toEqual([{ kind: 'getSnapshot', topic: 'standings', whole: true }]));
});

test('what piled up while the page was busy is drawn once, as it is now', async () => {
  const { client, send } = await openScript();
  const drawn: unknown[] = [];
  client.on('standings', (payload) => drawn.push(payload));
  const before = Array.from({ length: 50 }, (_, mark) => ({ cars: [], mark }));
  await send('standings', { cars: [], mark: 50 }, {}, ...before);
  // Of 51 frames, those that arrive before the page's turn replace each other. The limit isn't 1,
  // because the socket may hand them over in several portions with turns in between.
  expect(drawn.length).toBeLessThan(10);
  expect(drawn.at(-1)).toMatchObject({ mark: 50 });
});

test('a listener that fails is told of, and takes no news away from others', async () => {
  const { client, sendBytes } = await openScript();
  const reported = vi.fn();
  vi.stubGlobal('reportError', reported);
  onTestFinished(() => void vi.unstubAllGlobals());
  const heard: string[] = [];
  client.on('standings', () => {
    throw new Error('broken');
  });
  client.on('standings', () => heard.push('standings'));
  client.on('championship', () => heard.push('championship'));
  const frames = ['standings', 'championship'].map((topic) =>
    encodeFrame({ topic, contractVersion: CONTRACT_VERSION, sessionTime: 1, seq: 1, payload: { cars: [] } }),
  );
  // Both frames travel in one message and are told in the same run, so an error that escaped the
  // first listener would also cost the other topic its news.
  await sendBytes(Buffer.concat(frames));
  await vi.waitFor(() => expect(heard).toEqual(['standings', 'championship']));
  expect(reported).toHaveBeenCalledOnce();
});

test('the first claim and the last release of a region are told, and claims again after a loss', async () => {
  const { client, heard, drop } = await openScript();
  // The count goes 1, 2, 1, and only the step from 0 is sent. After the reconnect the key is
  // claimed once, however many want it. Of the two releases that follow, the first reaches 0 and
  // is sent; the second stays at 0.
  for (const want of [true, true, false]) client.setRegionClaim('grid', want);
  await vi.waitFor(() => expect(heard).toHaveLength(1));
  drop();
  await vi.waitFor(() => expect(heard).toHaveLength(2));
  for (const want of [false, false]) client.setRegionClaim('grid', want);
  await vi.waitFor(() =>
    expect(heard).toEqual([true, true, false].map((want) => ({ kind: 'regionClaim', key: 'grid', want }))),
  );
});

test('an operator hears of a cue that did not leave the page', () => {
  const client = openClient(9);
  const lost: string[] = [];
  client.onNotSent((kind) => lost.push(kind));
  // The client was never told to connect, so nothing can be sent. An operator's cue reports that
  // to `onNotSent`, whereas a sequence state, which pages send by themselves, just returns false.
  expect(client.setAnnouncement('Rain')).toBe(false);
  expect(client.setSequenceState('a', null)).toBe(false);
  expect(lost).toEqual(['setAnnouncement']);
});

test('another theme is told when the page can draw it; what it shows stays until then, and the last choice counts', async () => {
  const { client, send } = await openScript();
  const told: unknown[] = [];
  client.on('session', ({ theme, announcement }) => told.push([theme?.themeId, announcement]));
  const ready = new Map<string | undefined, () => void>();
  // Keeps the resolver for each theme, so the test decides when a look is ready. The first session
  // isn't prepared at all: there is nothing on show that could stay meanwhile.
  client.prepareSessions(({ theme }) => new Promise((done) => ready.set(theme?.themeId, done)));
  const sceneConfig = { language: 'de' };
  await send('session', { theme: { themeId: 'kelp' }, sceneConfig });
  await send('session', { theme: { themeId: 'kelp' }, sceneConfig, announcement: 'Rain' });
  expect(told).toEqual([
    ['kelp', undefined],
    ['kelp', 'Rain'],
  ]);

  await send('session', { theme: { themeId: 'road' }, sceneConfig });
  await send('session', { theme: { themeId: 'zeb' }, sceneConfig });
  // Has the look that is already being prepared, so it replaces the waiting session without a
  // second preparation. That is how "Dry" is told together with the theme.
  await send('session', { theme: { themeId: 'zeb' }, sceneConfig, announcement: 'Dry' });
  // The older choice is ready first, but `#endWait` finds another look waiting and drops it. The
  // frame after it gives a wrong telling time to show up.
  ready.get('road')?.();
  await send('standings', { cars: [] });
  expect(told).toHaveLength(2);
  ready.get('zeb')?.();
  await vi.waitFor(() => expect(told.slice(2)).toEqual([['zeb', 'Dry']]));
  expect(client.lastPayload('session')).toMatchObject({ theme: { themeId: 'zeb' } });
});

test('nothing of the next race is told before its session, when that one waits for its look', async () => {
  const { client, send } = await openScript();
  const told: unknown[] = [];
  client.on('standings', ({ cars }) => told.push(cars.length));
  client.on('session', ({ subSessionId }) => told.push(`race ${subSessionId}`));
  let ready = () => {};
  // `ready` becomes the resolver of the latest preparation. The first session calls for none, so
  // it is set by the second and again by race 8.
  client.prepareSessions(() => new Promise((done) => (ready = done)));
  await send('session', { subSessionId: 7, sceneConfig: { features: { podium: true } } });
  await send('standings', { cars: [{}] });
  // Another look in the same race holds up nothing.
  await send('session', { subSessionId: 7, sceneConfig: { features: { podium: false } } });
  await send('standings', { cars: [{}, {}] });
  ready();
  await vi.waitFor(() => expect(told).toEqual(['race 7', 1, 2, 'race 7']));

  await send('session', { subSessionId: 8, sceneConfig: { features: { podium: true } } });
  // Held back, as the session of race 8 is still waiting. `send` returns nevertheless, because its
  // marker's topic isn't one that waits for the race.
  await send('standings', { cars: [{}, {}, {}] });
  await send('standings', { cars: [] });
  expect(told).toHaveLength(4);
  ready();
  // One envelope is kept for each topic, so the empty list has replaced the three cars, which are
  // never told. The session goes out first, then what waited for it.
  await vi.waitFor(() => expect(told.slice(4)).toEqual(['race 8', 0]));
});
