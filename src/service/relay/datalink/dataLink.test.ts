import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import { encodeFrame } from '#common/domain/live/codec.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { openWire } from '../../../../tests/lib/openWire.ts';
import type { OverlayHub } from '../../hub/contracts.ts';
import { defaultHubMeta, type HubMeta } from '../../race/hubMeta.ts';
import { createDataLinkReceiver } from './dataLinkReceiver.ts';
import { createDataLinkSender, type SenderHooks } from './dataLinkSender.ts';
import { type LinkMessage, readLinkMessage } from './linkCodec.ts';

/**
 * Swallows the warnings of failures that the tests cause on purpose.
 */
const quiet = { info() {}, warn() {} };
/**
 * Keeps the sender on the loopback address, without firewall or discovery work. Receivers report
 * the name as senderName, which several tests wait for.
 */
const local = { bindHost: '127.0.0.1', skipFirewall: true, skipDiscovery: true, name: 'Sim room' };
/**
 * An empty state whose sessionTime serves as its mark, so a test can tell which of the pushed
 * states arrived.
 */
const stateAt = (sessionTime: number) => ({ ...emptySimState(), sessionTime });

/**
 * Lets the system choose a port by asking for 0, then gives it up and returns its number. A fixed
 * number is needed because some tests stop a sender and start it again where the receiver still
 * looks for it.
 */
async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}

/**
 * An empty heartbeat leaves the sender's own defaults in force; tests that wait for silence pass
 * shorter times.
 */
async function openSender(hooks: SenderHooks = {}, heartbeat = {}) {
  const port = await freePort();
  const sender = createDataLinkSender(hooks, quiet, Date.now, heartbeat);
  await sender.start({ ...local, port }, 'ABCD-EFGH');
  onTestFinished(sender.stop);
  return { sender, port };
}

/** Hears the link as it is on the wire. */
async function listen(port: number) {
  // The sender was started with ABCD-EFGH: small letters and a missing hyphen make no difference
  // to the code.
  const socket = new WebSocket(`ws://127.0.0.1:${port}/link?code=abcdefgh`);
  const heard: LinkMessage[] = [];
  let bytes = 0;
  // Attached before waiting for the connection to open, or the greeting could slip by unheard.
  // Bytes count for all that arrives, also for what can't be read as a message.
  socket.on('message', (data: Buffer) => {
    bytes += data.length;
    const message = readLinkMessage(data);
    if (message) heard.push(message);
  });
  onTestFinished(() => socket.terminate());
  await once(socket, 'open');
  return { socket, heard, kinds: () => heard.map(({ t }) => t), bytes: () => bytes };
}

/**
 * Listeners are added before connecting. The returned arrays go on filling, so a test can wait for
 * their length.
 */
function openReceiver(port: number, code = 'abcd efgh') {
  const receiver = createDataLinkReceiver(quiet);
  const metas: Partial<HubMeta>[] = [];
  const times: number[] = [];
  receiver.on('meta', ({ meta }) => metas.push(meta));
  receiver.on('state', ({ state }) => times.push(state.sessionTime));
  receiver.connect('127.0.0.1', port, code);
  onTestFinished(receiver.close);
  return { receiver, metas, times };
}

test('who joins late gets the latest of each kind, and then only what changes of a theme full of pictures', async () => {
  const { sender, port } = await openSender();
  // The repeated text is 7 bytes in UTF-8, so one picture has about 1.75 MB and three have more
  // than 5 MB. That exceeds MAX_MESSAGE_BYTES, so the meta has to travel in pieces, and characters
  // of several bytes must survive the cuts.
  const logo = `data:image/png;base64,${'é🏁x'.repeat(250_000)}`;
  const brand = {
    leagueLogo: logo,
    leagueMark: `${logo}1`,
    teamLogo: `${logo}2`,
    teamName: 'A',
    focusTeam: null,
  };
  const meta = { ...defaultHubMeta, theme: { ...defaultHubMeta.theme, brand } };
  // Pushed before anyone is connected: a receiver that joins later gets state 3 alone, not 1 and
  // 2.
  for (const time of [1, 2, 3]) sender.pushState(stateAt(time));
  sender.pushMeta(meta);
  const { metas, times } = openReceiver(port);
  await vi.waitFor(() => expect(metas).toHaveLength(1));
  expect(times).toEqual([3]);
  const pictures = ['leagueLogo', 'leagueMark', 'teamLogo'] as const;
  // A difference would fill the screen.
  expect(pictures.filter((name) => metas[0]?.theme?.brand[name] !== brand[name])).toEqual([]);

  // A second, bare client shows the order and size of what is sent. The last piece of the meta is
  // marked by more being false.
  const wire = await listen(port);
  await vi.waitFor(() => expect(wire.heard.at(-1)).toMatchObject({ t: 'meta', more: false }));
  expect(wire.kinds().slice(0, 3)).toEqual(['hello', 'state', 'meta']);
  const before = wire.bytes();
  const health = { status: 'connected', lastTickAgeMs: 9, restarts: 0 } as const;
  // Changes in these two fields aren't passed on. Were they, the first push below would fill
  // metas[1], and its keys wouldn't be just theme.
  const own = { health, withoutAccount: 'signedOut' } as const;
  sender.pushMeta({ ...meta, ...own });
  sender.pushMeta({ ...meta, ...own, theme: { ...meta.theme, brand: { ...brand, teamName: 'B' } } });
  await vi.waitFor(() => expect(metas).toHaveLength(2));
  expect(Object.keys(metas[1] ?? {})).toEqual(['theme']);
  expect(metas[1]?.theme?.brand.teamName).toBe('B');
  expect(pictures.filter((name) => metas[1]?.theme?.brand[name] !== brand[name])).toEqual([]);
  await vi.waitFor(() => expect(wire.bytes()).toBeGreaterThan(before));
  // The new team name fits in a few bytes; sending the theme whole would repeat megabytes of
  // pictures.
  expect(wire.bytes() - before).toBeLessThan(200);
});

test('a sender that never comes to an end, or knows no cars, does no harm', async () => {
  const server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  onTestFinished(() => server.close());
  await once(server, 'listening');
  const calls: WebSocket[] = [];
  server.on('connection', (socket) => {
    calls.push(socket);
    socket.send(encodeFrame({ t: 'state', state: { sessionTime: 7 } }));
    const part = 'x'.repeat(1024 * 1024);
    // Each part has 1 MiB and none is the last. Sixteen just reach HARD_CAP_BYTES, which is still
    // allowed; the seventeenth goes over it and makes the receiver end the connection.
    for (let i = 0; i < 17; i++) socket.send(encodeFrame({ t: 'meta', part, more: true }));
  });
  const { receiver } = openReceiver((server.address() as AddressInfo).port);
  const cars: unknown[] = [];
  receiver.on('state', ({ state }) => cars.push(state.cars));
  await vi.waitFor(() => expect(calls[0]?.readyState).toBe(WebSocket.CLOSED), { timeout: 10_000 });
  // The state that was sent has no cars field. The receiver lays it over an empty state, so
  // listeners find an empty list instead of undefined.
  expect(cars[0]).toEqual([]);
});

test('who joins in the middle of a race knows what was counted before', async () => {
  const race = { start: 'green', cars: 8 } as const;
  const { runtime, mock } = await openRuntime({ race });
  const { publisher } = runtime.hub;
  mock.advance(150);
  const { sender, port } = await openSender({ raceSoFar: () => publisher.raceSoFar() });
  // A second runtime stands for the machine that joins late. It has counted nothing of the first
  // one's race and depends on the race message for it.
  const late = (await openRuntime({ race })).runtime.hub;
  const { receiver } = openReceiver(port);
  receiver.on('race', ({ race: soFar }) => late.publisher.takeOverRace(soFar));
  receiver.on('state', ({ state }) => late.pushState(state));
  sender.pushState(mock.getSnapshot() as SimState);
  // Picks the time and the fields that build up over a race, which a single snapshot couldn't
  // supply.
  const counted = (hub: OverlayHub) => {
    const { sessionTime, raceStats, overtakes, positionHistory } = hub.publisher.latestState() as SimState;
    return { sessionTime, raceStats, overtakes, positionHistory };
  };
  await vi.waitFor(() => expect(counted(late)).toEqual(counted(runtime.hub)));
  // Without this the comparison above would also pass if both hubs had counted nothing.
  expect(counted(late).raceStats?.leaders.length).toBeGreaterThan(0);
});

test('a receiver comes back by itself, and tells only what is new since: meanwhile it has no viewers, and hides by itself', async () => {
  const { sender, port } = await openSender();
  const obsSources = { ...defaultHubMeta.obsSources, program: 1, seen: ['status'] };
  sender.pushMeta({ ...defaultHubMeta, obsSources, announcement: 'one' });
  const { receiver, metas } = openReceiver(port);
  await vi.waitFor(() => expect(metas).toHaveLength(1));
  await sender.stop();
  await vi.waitFor(() => expect(receiver.status().state).toBe('reconnecting'));
  // On losing the sender the receiver puts the default sources in place of the known ones. Further
  // failed attempts add nothing, because the defaults have already been told.
  expect(metas.slice(1)).toEqual([{ obsSources: defaultHubMeta.obsSources }]);
  const { sceneConfig } = defaultHubMeta;
  receiver.standIn({ sceneConfig: { ...sceneConfig, overlaysHidden: true } });
  expect(metas.pop()?.sceneConfig?.overlaysHidden).toBe(true);
  // Nothing is connected, so the request fails at once and isn't kept for later.
  expect(await receiver.sendUp({ t: 'refreshCarImages' })).toBe(false);
  const told: unknown[] = [];
  receiver.onStatus(({ refused }) => told.push(refused));
  // The sender is back on the same port, but the receiver still uses the old code and is refused
  // with 401, which it reports as code.
  await sender.start({ ...local, port }, 'another code');
  await vi.waitFor(() => expect(told).toContain('code'), { timeout: 5000 });
  await sender.start({ ...local, port }, 'ABCD-EFGH');
  sender.pushMeta({ ...defaultHubMeta, obsSources, announcement: 'two' });
  // The pause between attempts grows to 4 seconds, so the wait has to be longer than that.
  await vi.waitFor(() => expect(metas).toHaveLength(3), { timeout: 8000 });
  // Only differences from what was last told come through: the sources and the scene had been
  // replaced while the sender was away, and the announcement is new. The rest of the meta arrives
  // again but isn't repeated.
  expect(metas[2]).toEqual({ obsSources, announcement: 'two', sceneConfig });
  expect(receiver.status()).toMatchObject({ state: 'connected', senderName: 'Sim room', lastError: null });
});

test('the sender knows what viewers see on receivers, until these are gone', async () => {
  const told: unknown[] = [];
  // Each call delivers the full list of receivers, so told holds one list per call with one entry
  // per receiver.
  const { sender, port } = await openSender({ onSources: (all) => told.push(all.map(({ seen }) => seen)) });
  const { receiver } = openReceiver(port);
  const see = (seen: string[]) => receiver.tellSources({ ...defaultHubMeta.obsSources, program: 1, seen });
  see(['status']);
  await vi.waitFor(() => expect(told).toEqual([[['status']]]));
  see(['grid']);
  const { socket } = await listen(port);
  // A malformed report, with a string where a list belongs. It adds no entry: both following calls
  // list the real receiver alone.
  socket.send(encodeFrame({ t: 'sources', sources: { program: 1, seen: 'all' } }));
  await vi.waitFor(() => expect(told.slice(1)).toEqual([[['grid']], [['grid']]]));
  await sender.stop();
  expect(told.at(-1)).toEqual([]);
  await sender.start({ ...local, port }, 'ABCD-EFGH');
  // Nobody calls tellSources again here. The receiver remembers its sources and writes them
  // whenever a connection opens.
  await vi.waitFor(() => expect(told.at(-1), 'said again').toEqual([['grid']]), { timeout: 8000 });
  receiver.close();
  await vi.waitFor(() => expect(told.at(-1)).toEqual([]));
});

test('what was known of one sender isn’t told of the next', async () => {
  const { port } = await openSender();
  const { receiver } = openReceiver(port);
  await vi.waitFor(() => expect(receiver.status().senderName).toBe('Sim room'));
  // Nothing listens on the new port, so no greeting can replace the old one. The status is read
  // right after connect, which means connect itself has to clear it.
  receiver.connect('127.0.0.1', await freePort(), 'other');
  expect(receiver.status()).toMatchObject({ senderName: '', sender: null, senderId: null });
});

test('a pulled cable is noticed at both ends, and the race is back soon after it is plugged in', async () => {
  // Silence counts as a break after 200 ms instead of the usual 6 seconds, which keeps the test
  // short.
  const heartbeat = { pingMs: 50, silenceMs: 200 };
  const { sender, port } = await openSender({}, heartbeat);
  const wire = await openWire(port);
  onTestFinished(wire.close);
  const receiver = createDataLinkReceiver(quiet, heartbeat);
  onTestFinished(receiver.close);
  const times: number[] = [];
  receiver.on('state', ({ state }) => times.push(state.sessionTime));
  // Connects to the wire's port, not the sender's, so that cut and mend act on this connection.
  receiver.connect('127.0.0.1', wire.port, 'ABCDEFGH');
  await vi.waitFor(() => expect(receiver.status().state).toBe('connected'));
  expect(sender.status().receivers).toBe(1);
  wire.cut();
  await vi.waitFor(() => expect(receiver.status().state).toBe('reconnecting'));
  await vi.waitFor(() => expect(sender.status().receivers, 'its viewers see no more of this race').toBe(0));
  // Pushed while no receiver is connected, and no state was pushed before. The receiver still gets
  // it on its return, as the latest one.
  sender.pushState(stateAt(7));
  wire.mend();
  await vi.waitFor(() => expect(times).toEqual([7]), { timeout: 10_000 });
});

test('what is asked for counts as done once the sender has it; what was given up doesn’t happen later', async () => {
  const done: string[] = [];
  const { port } = await openSender({ onUp: (message) => done.push(String(message.action)) });
  const wire = await openWire(port);
  onTestFinished(wire.close);
  const receiver = createDataLinkReceiver(quiet, { pingMs: 50, silenceMs: 200 });
  onTestFinished(receiver.close);
  const ask = (action: string) => receiver.sendUp({ t: 'director', action, params: {} });
  receiver.connect('127.0.0.1', wire.port, 'ABCDEFGH');
  // Waits for the greeting, not just the connection: it brings the sender's clock, from which
  // sendUp works out until when a request holds.
  await vi.waitFor(() => expect(receiver.status().senderName).toBe('Sim room'));
  expect(await ask('first')).toBe(true);
  expect(done).toEqual(['first']);
  wire.cut();
  // No answer can come over the cut wire. Both promises settle as false once the receiver gives
  // the silent connection up.
  expect(await Promise.all([ask('second'), ask('third')])).toEqual([false, false]);
  wire.mend();
  await vi.waitFor(() => expect(receiver.status().state).toBe('connected'), { timeout: 10_000 });
  expect(await ask('fourth')).toBe(true);
  // Neither second nor third turns up after the mend, so false can be relied on: the action won't
  // follow late.
  expect(done).toEqual(['first', 'fourth']);
});

test('a slow receiver misses nothing but what is out of date', async () => {
  const { sender, port } = await openSender();
  const { socket, heard, kinds } = await listen(port);
  await vi.waitFor(() => expect(kinds()).toEqual(['hello']));
  // Reaches for the socket inside ws, because pausing that one stops the reading and lets data
  // pile up towards the sender.
  const { _socket: wire } = socket as unknown as { _socket: Socket };
  wire.pause();
  // Each state carries about 1 MB, so thirty make some 30 MB, well over HARD_CAP_BYTES. The client
  // stays connected only if outdated states are left out.
  const filler = 'x'.repeat(1_000_000);
  const big = (sessionTime: number) => ({ ...stateAt(sessionTime), trackName: filler });
  for (let time = 1; time <= 30; time++) {
    sender.pushState(big(time));
    // Gives the event loop a turn, so that the sockets can work between two pushes.
    await new Promise((resolve) => setImmediate(resolve));
  }
  // Pushed while the client is still blocked. Unlike an old state, neither is replaced by later
  // pushes, so both have to arrive.
  sender.pushSplit({ split: 1, total: 4 });
  sender.pushMeta({ ...defaultHubMeta, announcement: 'late' });
  wire.resume();
  await vi.waitFor(() => {
    // Runs again with each attempt, so new states keep coming until the meta is through.
    sender.pushState(stateAt(99));
    expect(kinds()).toContain('meta');
  });
  const times = heard.flatMap(({ state }) => (state ? [(state as { sessionTime: number }).sessionTime] : []));
  expect(times.length).toBeLessThan(30);
  expect(times.at(-1)).toBe(99);
  expect(heard.find(({ t }) => t === 'split')).toEqual({ t: 'split', split: { split: 1, total: 4 } });
});

test('only the code opens the link, and who guesses is locked out even with the right one', async () => {
  const photo = { buffer: Buffer.from('photo'), contentType: 'image/png' };
  const asked: unknown[] = [];
  const { port } = await openSender({
    async headshot(custId) {
      asked.push(custId);
      return photo;
    },
  });
  const hash = 'a'.repeat(64);
  const ask = (path: string, headers = {}) => fetch(`http://127.0.0.1:${port}${path}`, { headers });
  const headshot = `/link/headshot?code=ABCD-EFGH&c=7&h=${hash}`;
  const found = await ask(headshot);
  expect([found.status, found.headers.get('etag'), await found.text()]).toEqual([200, `"${hash}"`, 'photo']);
  // The answers in order: a known etag gives 304, an id written as 07 isn't accepted, and a car
  // without a hook isn't found. The last two show that the code is checked before the path: the
  // same unknown path gives 401 with a wrong code and 404 with the right one.
  const answers = [
    await ask(headshot, { 'if-none-match': `"${hash}"` }),
    await ask(`/link/headshot?code=ABCD-EFGH&c=07&h=${hash}`),
    await ask('/link/car?code=ABCD-EFGH'),
    await ask('/other?code=wrong'),
    await ask('/other?code=ABCD-EFGH'),
  ];
  expect(answers.map(({ status }) => status)).toEqual([304, 404, 404, 401, 404]);
  expect(asked).toEqual([7, 7]);

  const { receiver } = openReceiver(port, 'not it');
  // The receiver goes on trying with its wrong code; repeating it counts as one guess.
  await vi.waitFor(() => expect(receiver.status()).toMatchObject({ refused: 'code', state: 'reconnecting' }));
  receiver.close();
  // The same again is no new guess.
  for (const code of ['wrong', 'wrong', 'WRONG', 'c', 'd'])
    expect((await ask(`/?code=${code}`)).status).toBe(401);
  // The fifth different wrong code, after "wrong", "not it", "c" and "d". It is still answered
  // with 401; from then on even the right code gets 429.
  expect((await ask('/?code=e')).status).toBe(401);
  expect((await ask(headshot)).status).toBe(429);
});

test('answers heartbeats, and hands on what receivers ask for', async () => {
  const onUp = vi.fn();
  const { port } = await openSender({ onUp });
  const { socket, heard } = await listen(port);
  // Can't be read as a message. The sender passes over it and still answers the ping that follows.
  socket.send('no message');
  socket.send(encodeFrame({ t: 'ping', ts: 123 }));
  socket.send(encodeFrame({ t: 'director', action: 'live', params: {} }));
  await vi.waitFor(() => expect(heard.at(-1)).toMatchObject({ t: 'pong', ts: 123 }));
  await vi.waitFor(() => expect(onUp).toHaveBeenCalled());
  // The ping is answered by the link itself and never reaches the hook.
  expect(onUp.mock.calls.map(([message]) => message.t)).toEqual(['director']);
});

test('what fails over one message costs neither end those that follow', async () => {
  const done: string[] = [];
  const { sender, port } = await openSender({
    onUp({ t }) {
      // Fails in the sender's hook, as the split listener below fails in the receiver. The later
      // message in each direction has to get through all the same: state 5 down and
      // refreshCarImages up.
      if (t === 'director') throw new Error('no such car');
      done.push(t);
    },
  });
  const { receiver, times } = openReceiver(port);
  receiver.on('split', () => {
    throw new Error('unknown split');
  });
  await vi.waitFor(() => expect(receiver.status().state).toBe('connected'));
  sender.pushSplit({ split: 1, total: 4 });
  sender.pushState(stateAt(5));
  void receiver.sendUp({ t: 'director', action: 'live', params: {} });
  void receiver.sendUp({ t: 'refreshCarImages' });
  await vi.waitFor(() => expect([times, done]).toEqual([[5], ['refreshCarImages']]));
});
