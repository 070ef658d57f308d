/*
 * Checks the runtime mostly as a whole: openRuntime assembles it around a mock simulator, the
 * tests advance or skip that tape, and the results are read from the hub or from stubbed services.
 * Where the tape can't produce a situation, a state or status is pushed straight into the mock
 * through a cast. The smaller parts (display numbers, stale overlays, going live, neighbouring
 * cars) are called directly with hand-made input. Call counts matter as much as values here, since
 * several rules say that nobody is asked, or told, twice.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import { emptyLeagueHistory } from '#common/domain/live/payloads.ts';
import {
  emptySimState,
  type ReplayRecord,
  type SimCar,
  type SimState,
} from '#common/domain/live/simState.ts';
import { openRuntime } from '../../../tests/lib/openRuntime.ts';
import { simCar } from '../../../tests/lib/simCar.ts';
import type { LeagueServices, NumberSources, Rosters } from '../league/contracts.ts';
import { carNumberSources } from '../league/identity/carNumberSources.ts';
import type { DataLinkReceiver, LinkEvents, LinkUpMessage } from '../relay/contracts.ts';
import type { SourceStatus } from '../sim/types.ts';
import { adjacentInOrder, adjacentOnTrack } from './adjacentCars.ts';
import { createCrewMemory } from './crews.ts';
import { watchDisplayNumbers } from './displayNumbers.ts';
import { createGoLive } from './goLive.ts';
import { watchStaleOverlays } from './staleOverlays.ts';

/**
 * Only the two timeout functions are faked, so Date and promises run as usual. The real ones come
 * back through onTestFinished, which also runs when an assertion fails.
 */
function fakeTimers() {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
}

// Each stubbed service appends its own mark to the driver's name, so the finished name spells out
// which services ran and in what order.
test('lays names, numbers and classes over the field in their order, and keeps the simulator’s own in the lap log', async () => {
  const layer = (mark: string) => (cars: SimState['cars']) =>
    cars.map((car) => ({ ...car, driverName: `${car.driverName}${mark}` }));
  // The stub gives the same answer whatever it is asked, which matters at the end: a null there
  // can't come from the stub.
  const numbers: NumberSources = { byCust: { 100000: '99' }, bySim: { 7: '99' }, clashes: [] };
  const carNumberSources = vi.fn(() => numbers);
  const league: LeagueServices = {
    // This one takes and returns the whole state; the other layers work on a list of cars.
    cleanNames: (state) => ({ ...state, cars: layer('-clean')(state.cars) }),
    applyProfiles: layer('-never: profiles are off'),
    applyChampionshipEntries: layer('-entry'),
    applyRosters: layer('-roster'),
    carNumberSources,
    resolveTeamDrivers: layer('-team'),
    applyClassOverrides: layer('-class'),
    countryResolver: () => () => 'NZ',
  };
  const onTick = vi.fn();
  const { runtime, mock } = await openRuntime({
    race: { start: 'green', cars: 4 },
    league,
    lapRecorder: { onTick, dispose: () => Promise.resolve() } as never,
  });
  runtime.hub.setSceneConfig({ onAirOverrides: { 100000: { number: '99' } } });
  mock.advance(0.1);
  const state = runtime.hub.publisher.latestState();
  // The mark of applyProfiles is missing from the pattern, so a call to it would fail the match.
  // The rows of the results must pass through the same layers as the cars.
  expect(state?.cars[0]?.driverName).toMatch(/^[^-]+-clean-entry-roster-team-class$/);
  expect(state?.sessionResults?.[0]?.rows[0]).toMatchObject({
    country: 'NZ',
    driverName: expect.stringMatching(/-clean-entry-roster-team-class$/),
  });
  // The lap recorder gets the name after cleaning only. What the league lays over it must not
  // reach the log.
  expect(onTick.mock.lastCall?.[0].cars[0].driverName).toMatch(/^[^-]+-clean$/);
  expect(runtime.hub.meta.displayNumbers).toEqual({ byCust: { 100000: '99' }, bySim: { 7: '99' } });

  // The number of calls so far is the baseline: half a second of further ticks, with the overrides
  // unchanged, must not add one.
  const { length } = carNumberSources.mock.calls;
  mock.advance(0.5);
  expect(carNumberSources.mock.calls).toHaveLength(length);
  // A null entry takes the override away. The stub would still answer 99, so the numbers have to
  // vanish because no override is left.
  runtime.hub.setSceneConfig({ onAirOverrides: { 100000: null } });
  mock.advance(0.1);
  expect(runtime.hub.meta.displayNumbers).toBeNull();
});

// Follows one car, index 3 with number 7, through changes of driver. Numbers are set per driver
// but published per car number, so a crewmate's number can stand in for a driver without his own.
test('a car keeps its number on air when another of its drivers takes over, unless he has one', () => {
  const publish = vi.fn();
  const { update } = watchDisplayNumbers({ carNumberSources }, publish);
  const memory = createCrewMemory();
  // Puts one driver in the car and returns the number last published for it. The memory has to
  // follow the cars before update is called, because update reads the crews from it.
  const drive = (custId: number, numbers: Record<number, string>, session = {}) => {
    const overrides = Object.fromEntries(
      Object.entries(numbers).map(([id, number]) => [id, { number, setAt: '' }]),
    );
    const cars = [{ carIdx: 3, custId, carNumber: '7' } as SimCar];
    const team = { subSessionId: 5, sessionNum: 2, teamRacing: true, maxDriversPerCar: 2, ...session };
    memory.follow(cars, team, []);
    update(cars, new Map(), overrides, memory.crews);
    return publish.mock.lastCall?.[0].bySim[7];
  };
  expect(drive(1, { 1: '99' })).toBe('99');
  // Driver 2 has no number of his own, but driver 1 was seen in this car before him, so 99 stays.
  // One line on, his own 50 wins over it.
  expect(drive(2, { 1: '99' })).toBe('99');
  expect(drive(2, { 1: '99', 2: '50' })).toBe('50');
  // Another subSessionId is another event: the crew remembered from event 5 no longer counts, so
  // driver 2 gets nothing from driver 1.
  expect(drive(2, { 1: '99' }, { subSessionId: 6 })).toBeUndefined();

  // Where nobody shares a car, the next one with its number has another.
  const alone = { teamRacing: false, maxDriversPerCar: 1 };
  expect(drive(1, { 1: '99' }, alone)).toBe('99');
  expect(drive(2, { 1: '99' }, alone)).toBeUndefined();
});

test('a new roster and a driver who takes over are named in the next state, and nobody is asked in between', async () => {
  // Reassigned below, which is why the runtime gets a function that returns the current value
  // instead of the object itself.
  let rosters: Rosters = { csv: new Map(), yazrek: new Map() };
  const applyRosters = vi.fn((cars: SimCar[], { csv }: Rosters) =>
    cars.map((car) => ({ ...car, driverName: csv.get(car.custId)?.displayName ?? car.driverName })),
  );
  const { runtime, mock } = await openRuntime({
    race: { start: 'green', cars: 2 },
    league: { rosters: () => rosters, applyRosters },
  });
  const nameOfLeader = () => {
    mock.advance(0.1);
    return runtime.hub.publisher.latestState()?.cars.find(({ position }) => position === 1)?.driverName;
  };
  nameOfLeader();
  // The leader's id is read from the mock's own snapshot, before any layer of the league has
  // touched it.
  const { custId = 0 } = mock.getSnapshot()?.cars.find(({ position }) => position === 1) ?? {};
  const row = (id: number, displayName: string) => [id, { custId: id, displayName }] as const;
  // Bo is listed before he drives. When id 5 takes over the leader's car later, the rosters
  // themselves haven't changed, so only the change of driver can cause the new naming.
  rosters = { ...rosters, csv: new Map([row(custId, 'Ann'), row(5, 'Bo')]) };
  expect(nameOfLeader()).toBe('Ann');
  const { length } = applyRosters.mock.calls;
  expect(nameOfLeader()).toBe('Ann');
  expect(applyRosters.mock.calls).toHaveLength(length);
  // The name given here must lose to the roster: the layer looks up id 5 and finds Bo.
  mock.setOverrides({ identities: [{ custId: 5, displayName: 'Somebody' }] });
  expect(nameOfLeader()).toBe('Bo');
});

test('a split that arrives late belongs to no other event', async () => {
  // Keeps the resolver of each request by event id, so that the test decides when, and in which
  // order, the answers arrive.
  const answers = new Map<number, (split: { split: number; total: number }) => void>();
  const { runtime, mock } = await openRuntime({
    race: { start: 'green', cars: 2 },
    league: { getSplitInfo: (id) => new Promise((answer) => answers.set(id, answer)) },
  });
  mock.advance(0.1);
  const [first = 0] = answers.keys();
  const state = mock.getSnapshot() as SimState;
  const raced = (subSessionId: number) => ({ ...state, subSessionId });
  // The mock's publish isn't in the type seen here, hence the cast. It sends a state to the
  // runtime without moving the tape.
  const emit = (next: SimState) => (mock as unknown as { publish(state: SimState): void }).publish(next);
  // The next event starts while the question about the first is still open. The answer of 1 of 9
  // then comes too late and must leave the split null.
  emit(raced(first + 1));
  answers.get(first)?.({ split: 1, total: 9 });
  // Lets the handlers waiting for the answer run before the hub is read.
  await Promise.resolve();
  expect(runtime.hub.meta.split).toBeNull();
  answers.get(first + 1)?.({ split: 2, total: 9 });
  await Promise.resolve();
  expect(runtime.hub.meta.split).toEqual({ split: 2, total: 9 });
  // Without a subSessionId there is no event to ask about: the split is cleared at once and no
  // request is made for id 0.
  emit(raced(0));
  expect(runtime.hub.meta.split).toBeNull();
  expect(answers.has(0)).toBe(false);
});

test('a finish is kept as it was, though a replay is shown meanwhile', async () => {
  const captureFinish = vi.fn();
  const reports: FrozenReport[] = [];
  const reportStore = { capture: (report: FrozenReport) => void reports.push(report), dispose() {} };
  const { runtime, mock } = await openRuntime({
    race: { start: 'white', cars: 4 },
    league: { captureFinish },
    reportStore: reportStore as never,
  });
  mock.skipTo('finish');
  // Seeking to the first frame puts a replay on screen, while the race itself goes on to cooldown
  // behind it.
  mock.deck.seek(mock.tape, mock.tape.firstFrame);
  // Emptied in place, because the store pushes into this same array. What was reported up to here
  // is not what the test is about.
  reports.length = 0;
  mock.skipTo('cooldown');
  mock.advance(5);
  // Nothing may be kept while the replay is shown, since the cars on screen then stand where they
  // did earlier in the race.
  expect([captureFinish.mock.calls, reports]).toEqual([[], []]);
  mock.deck.goLive();
  mock.advance(0.1);
  const cars = runtime.hub.publisher.latestState()?.cars.map((car) => [car.carIdx, car.position]);
  // The finish and the report are two separate takers; both must hold the order that the live
  // state shows after the return.
  for (const kept of [captureFinish.mock.lastCall?.[0], reports[0]])
    expect(kept?.cars.map((car: SimCar) => [car.carIdx, car.position])).toEqual(cars);
});

test('a race that ends behind a replay counts once its results are official', async () => {
  const captureFinish = vi.fn();
  const pushState = vi.fn();
  const { runtime, mock } = await openRuntime({
    race: { start: 'white', cars: 4 },
    league: { captureFinish, linkSender: { active: true, pushState, async stop() {} } as never },
  });
  mock.advance(0.1);
  const emit = (next: SimState) => (mock as unknown as { publish(state: SimState): void }).publish(next);
  // The field before the finish. It later plays the part of what a viewer of the replay still
  // sees, while the ended state supplies the true result.
  const seen = mock.getSnapshot() as SimState;
  mock.skipTo('cooldown');
  mock.advance(60);
  const ended = mock.getSnapshot() as SimState;
  // The tape has already run to its end once, so its own calls are dropped. The race is then told
  // again under eventEpoch 1.
  captureFinish.mockClear();
  emit({ ...seen, eventEpoch: 1 });
  // The end of the race with the cars from before it and a playing replay: phase and results are
  // ahead of what the cars show.
  const behind = {
    ...ended,
    eventEpoch: 1,
    cars: seen.cars,
    replay: { ...ended.replay, state: 'playing' as const },
  };
  // The race has ended here too, but with the results not official and a replay playing it must
  // not be counted yet.
  emit({ ...behind, resultsOfficial: false });
  expect(captureFinish).not.toHaveBeenCalled();
  emit({ ...behind, resultsOfficial: true });
  // What goes over the link keeps the phase and flag from before the finish for as long as the
  // replay is shown, so that nobody sees the outcome early.
  const { racePhase, flag } = seen;
  expect(pushState.mock.lastCall?.[0], 'as here, also where somebody has just joined').toMatchObject({
    ...{ racePhase, flag, resultsOfficial: false },
  });
  emit({ ...ended, eventEpoch: 1 });
  expect(pushState.mock.lastCall?.[0]).toMatchObject({ racePhase: 'cooldown' });
  const places = (cars: readonly SimCar[]) =>
    cars.map(({ carIdx, position, finish }) => [carIdx, position, finish?.status]).sort();
  // Coming back to the live state must not count the race a second time. The places must be those
  // of the ended race, not of the older cars shown in the replay.
  expect(captureFinish).toHaveBeenCalledOnce();
  expect(places(captureFinish.mock.lastCall?.[0].cars)).toEqual(places(ended.cars));
  expect(runtime.lastField()?.sessionNum).toBe(ended.sessionNum);
  const sessionNum = ended.sessionNum + 1;
  // The practice that follows becomes the current session, yet the last finish has to go on
  // pointing at the race.
  emit({ ...ended, eventEpoch: 1, sessionNum, sessionKind: 'practice', racePhase: 'racing' });
  // Handed in once more it must not be the practice.
  expect(runtime.lastFinish()?.sessionNum).toBe(ended.sessionNum);
});

// The last column is how many of the four cars are still in the standings after the simulator is
// gone: all of them once the race reached cooldown, none when it was left under way.
test.each([
  ['what a finished race leaves stays', 'cooldown', 4],
  ['nothing of an abandoned race stays', null, 0],
] as const)('%s when the simulator is closed', async (_what, moment, length) => {
  const { runtime, mock } = await openRuntime({ race: { start: 'white', cars: 4 } });
  mock.advance(0.1);
  if (moment) mock.skipTo(moment);
  const { publisher } = runtime.hub;
  const places = () =>
    publisher.snapshot('standings')?.payload.cars.map((car) => [car.carIdx, car.position, car.finish]) ?? [];
  const before = places();
  const said = publisher.raceControlBlock()?.lastSeq;
  // Faked only now, so that opening the runtime ran on real timers, and just for the time that a
  // closed simulator is waited for.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  (mock as unknown as { setStatus(status: SourceStatus): void }).setStatus('searching');
  vi.advanceTimersByTime(300_000);
  vi.useRealTimers();
  expect(places()).toEqual(before.slice(0, length));
  expect(publisher.latestState()?.focusedCarIdx).toBeNull();
  // Clearing up after a finished race must add no message to race control, so the last sequence
  // number stays.
  if (moment) expect(publisher.raceControlBlock()?.lastSeq).toBe(said);
});

// Plays the sending machine by hand: receive stands for messages coming in, sent collects what
// goes out, and lost collects what could not be sent.
test('on a receiver the other machine’s race is shown as it comes, and what is asked for here goes there', async () => {
  const listeners = new Map<string, (message: never) => void>();
  const sent: LinkUpMessage[] = [];
  const lost: object[] = [];
  let isUp = true;
  const receiver: DataLinkReceiver = {
    connect() {},
    close() {},
    on: (event, listener) => void listeners.set(event, listener),
    // With the link up the push returns a length above zero, so the answer is true. With it down
    // the message isn't even stored and the answer is false.
    sendUp: async (message) => isUp && sent.push(message) > 0,
    tellSources() {},
    standIn: (meta) => receive('meta', { meta }),
    status: () => ({ senderName: 'Sim room' }) as ReturnType<DataLinkReceiver['status']>,
  };
  const receive = <E extends keyof LinkEvents>(event: E, message: LinkEvents[E]) =>
    listeners.get(event)?.(message as never);
  const captureFinish = vi.fn();
  const onSceneConfigChange = vi.fn();
  const nobody = () => [];
  const { runtime, mock } = await openRuntime({
    onSceneConfigChange,
    race: { start: 'finish', cars: 3 },
    league: {
      captureFinish,
      // These stubs would empty the field if they were applied. Three cars remaining below shows
      // that a receiver leaves the sender's names and cars as they come.
      cleanNames: (state) => ({ ...state, cars: [] }),
      applyRosters: nobody,
      resolveTeamDrivers: nobody,
    },
    linkReceiver: {
      target: { host: '10.0.0.2', port: 1, code: 'x', name: 'Sim room' },
      receiver,
      source: {} as never,
      photos: { sync() {}, onFetched: () => () => {}, has: (_custId, hash) => hash === 'here' },
      onSendFailed: (failure) => lost.push(failure),
    },
  });
  mock.skipTo('cooldown');
  mock.advance(0.1);
  expect(runtime.hub.publisher.latestState()?.cars).toHaveLength(3);
  // The race has reached cooldown, but on a receiver the finish isn't captured.
  expect(captureFinish).not.toHaveBeenCalled();

  const obsSources = { ...runtime.hub.meta.obsSources, program: 7, seen: ['status'] };
  const driverProfiles = { 1: { team: 'A', photoHash: 'here' }, 2: { team: 'B', photoHash: 'missing' } };
  receive('meta', {
    meta: { announcement: 'Hello', obsSources, driverProfiles },
  });
  expect(runtime.hub.meta).toMatchObject({
    announcement: 'Hello',
    obsSources,
    driverProfiles: { 1: driverProfiles[1], 2: { team: 'B' } },
  });
  // The keys of this machine are those of the shared show.
  const { sceneConfig } = runtime.hub.meta;
  receive('meta', { meta: { sceneConfig } });
  // Called exactly once, for the message with a sceneConfig; the earlier meta without one must not
  // trigger it.
  expect(onSceneConfigChange.mock.calls).toEqual([[sceneConfig]]);

  const tableOnAir = () => runtime.hub.publisher.snapshot('customData')?.payload.collections[0]?.name;
  for (const [revision, name] of [
    [9, 'Theirs'],
    // Of another sender.
    [1, 'Sponsors'],
  ] as const) {
    // The second table has revision 1 after 9 and must still be shown, so a lower revision alone
    // is no reason to drop a message.
    const table = { id: 't', name, scope: 'driver', fields: [], rows: {} } as const;
    receive('customData', { data: { revision, collections: [table as never] } });
    expect(tableOnAir()).toBe(name);
  }

  const past = (leagueName: string) => ({ ...emptyLeagueHistory(), leagueName });
  receive('leagueHistory', { history: past('Theirs') });
  // The own history is set while theirs is on air: it is stored but not shown. When the sender
  // withdraws his with null, it takes the place without being set again.
  runtime.hub.setLeagueHistory(past('Own'));
  const pastOnAir = () => runtime.hub.publisher.snapshot('leagueHistory')?.payload.leagueName;
  expect(pastOnAir()).toBe('Theirs');
  receive('leagueHistory', { history: null });
  expect(pastOnAir()).toBe('Own');

  expect(await runtime.forwardDirector?.('cam-number', { n: '7' }, 'operator-angle')).toBe(true);
  // With the link down, three requests fail but only two are reported as lost: the one with the
  // intent engine stays silent. A lost chat line is reported with its text.
  isUp = false;
  await runtime.forwardDirector?.('live', {});
  await runtime.forwardDirector?.('cam-leader', {}, 'engine');
  expect(await runtime.forwardDirector?.('chat-send', { line: '!dq #7' })).toBe(false);
  expect(sent).toEqual([
    { t: 'director', action: 'cam-number', params: { n: '7' }, intent: 'operator-angle' },
  ]);
  expect(lost).toEqual([{ senderName: 'Sim room' }, { senderName: 'Sim room', line: '!dq #7' }]);
  // What is on air here can be taken off here.
  runtime.hub.toggleGrid();
  // The switch isn't applied at once here, so the test polls for it.
  await expect.poll(() => runtime.hub.meta.sceneConfig.features.grid).toBe(true);
  // Pages that are no window of this machine learn it so.
  await expect.poll(() => runtime.hub.meta.health?.link?.senderName, { timeout: 5000 }).toBe('Sim room');
});

// One service rejects and another never settles, which are the two ways a step can go wrong.
// Stopping must still finish, write the settings and close the server.
test('settings are saved on the way out though a service fails and another hangs', async () => {
  const { runtime, folder, lines } = await openRuntime({
    league: { stop: () => Promise.reject(new Error('no')) },
    lapRecorder: { dispose: () => new Promise(() => {}) } as never,
  });
  runtime.setLeagueId(4711);
  runtime.hub.setSceneConfig({ liveOrder: true });
  await runtime.stop();
  const saved = JSON.parse(readFileSync(join(folder, 'settings.json'), 'utf8'));
  expect(saved).toMatchObject({ leagueId: 4711, sceneConfig: { liveOrder: true } });
  expect(runtime.server.listening).toBe(false);
  // Both log messages, of the failure and of the delay, contain these words, so two lines mean one
  // for each service.
  expect(lines.filter((line) => line.includes('to stop'))).toHaveLength(2);
});

// The 200 seconds before the reconnect don't count towards the later wait. After stale the full
// 300 seconds run anew: nothing at 299,999 ms, cleared one millisecond later.
test('clears old graphics five minutes after the simulator was closed, unless it comes back', () => {
  fakeTimers();
  const cleared: string[] = [];
  const overlays = watchStaleOverlays((reason) => cleared.push(reason));
  overlays.onStatus('searching');
  vi.advanceTimersByTime(200_000);
  overlays.onStatus('connected');
  vi.advanceTimersByTime(400_000);
  overlays.onStatus('stale');
  vi.advanceTimersByTime(299_999);
  expect(cleared).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(cleared).toEqual(['no telemetry > 5 min (session likely abandoned)']);
});

// The columns give the tape's starting point, whether the simulator obeys, the commands expected
// and whether the attempt ends as stalled. One that never obeys gets five tries; without a known
// frame it isn't called stalled.
test.each<[what: string, tape: Partial<ReplayRecord>, obeys: boolean, asked: string[], isStalled: boolean]>([
  ['far back', { framesToLive: 9000 }, true, ['live'], false],
  ['paused at the end', { framesToLive: 3, speed: 0 }, true, ['play'], false],
  ['live as far as is known', { framesToLive: 3 }, true, ['live'], false],
  ['one that doesn’t move', { framesToLive: 9000 }, false, Array(5).fill('live'), true],
  ['none', { frame: null }, false, Array(5).fill('live'), false],
])('goes live from a replay: %s', (_what, tape, obeys, asked, isStalled) => {
  fakeTimers();
  const replay = { ...emptySimState().replay, frame: 100, ...tape };
  const sent: string[] = [];
  const live = createGoLive({
    director: {
      replayGoLive() {
        sent.push('live');
        // An obeying simulator is at the live end right after the command, so the next look at the
        // replay ends the attempt.
        if (obeys) replay.framesToLive = 0;
      },
      replaySetState(state) {
        sent.push(state);
        if (obeys) replay.speed = 1;
      },
    },
    replay: () => replay,
    now: Date.now,
    onGaveUp() {},
  });
  live.run();
  // A second request during a running attempt must not add commands, or the list would be longer
  // than expected.
  live.run();
  vi.advanceTimersByTime(5000);
  expect(sent).toEqual(asked);
  expect(live.isStalled()).toBe(isStalled);
});

// Positions are one above the index here. Car 3 is the nearest ahead of car 0 but not in the
// world, so next is car 2, across the line: from 0.95 to 0.05 is a tenth of a lap.
test('finds the next car on the road and in the order', () => {
  const cars = [
    simCar(0, { lapDistPct: 0.95 }),
    simCar(1, { lapDistPct: 0.9 }),
    simCar(2, { lapDistPct: 0.05 }),
    simCar(3, { lapDistPct: 0.96, trackLoc: 'not-in-world' }),
  ];
  const from = (focusedCarIdx: number | null) => ({ cars, focusedCarIdx });
  expect(adjacentOnTrack(from(0), 'next')?.position).toBe(3);
  expect(adjacentOnTrack(from(0), 'prev')?.position).toBe(2);
  expect(adjacentOnTrack(from(2), 'prev')?.position).toBe(1);
  expect(adjacentOnTrack(from(null), 'next')).toBeNull();
  // Next in the order means the better place, so the leader has none. With second place missing,
  // third goes straight on to first.
  expect(adjacentInOrder(from(1), 'next')?.position).toBe(1);
  expect(adjacentInOrder(from(0), 'next')).toBeNull();
  const withoutSecond = { cars: cars.filter((car) => car.carIdx !== 1), focusedCarIdx: 2 };
  expect(adjacentInOrder(withoutSecond, 'next')?.position).toBe(1);
});

// Separates three moments of a finish: captured once, followed when places change, and settled
// after some time has passed.
test('whoever counts a race later gets the places that it has by then', async () => {
  const [captureFinish, followFinish, settleFinish] = [vi.fn(), vi.fn(), vi.fn()];
  const { mock } = await openRuntime({
    race: { start: 'white', cars: 4 },
    league: { captureFinish, followFinish, settleFinish },
  });
  mock.skipTo('cooldown');
  mock.advance(60);
  const emit = (next: SimState) => (mock as unknown as { publish(state: SimState): void }).publish(next);
  const ended = mock.getSnapshot() as SimState;
  for (const part of [followFinish, settleFinish]) part.mockClear();
  emit(ended);
  // The same state again changes no place, so there is nothing to follow.
  expect(followFinish).not.toHaveBeenCalled();
  // Turns the order of four cars around: 1 becomes 4 and 2 becomes 3. It is sent twice but may be
  // passed on only once.
  const corrected = { ...ended, cars: ended.cars.map((car) => ({ ...car, position: 5 - car.position })) };
  const places = corrected.cars.map(({ position }) => position);
  emit(corrected);
  emit({ ...corrected, sessionTime: ended.sessionTime + 5 });
  expect(captureFinish).toHaveBeenCalledExactlyOnceWith(expect.anything(), { isMetAgain: false });
  expect(followFinish.mock.calls.map(([{ cars }]) => cars.map((car: SimCar) => car.position))).toEqual([
    places,
  ]);
  expect(settleFinish).not.toHaveBeenCalled();
  // Five seconds of session time were too early to settle. After 20 and 40 it has happened, and
  // just once.
  emit({ ...corrected, sessionTime: ended.sessionTime + 20 });
  emit({ ...corrected, sessionTime: ended.sessionTime + 40 });
  expect(settleFinish).toHaveBeenCalledOnce();
});
