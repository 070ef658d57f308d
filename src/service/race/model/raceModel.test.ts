/*
 * Drives a `RaceModel` by its public calls and checks what goes out and what can be read back: the
 * pace of the topics, counts that outlast replays and restarts, mirrored race control, tests on
 * air, damaged input. A test feeds snapshots, mostly built by `race`, through `setState`, moves
 * the fake clock where timing matters, and then looks at what the sink noted or at `snapshot` and
 * `latestState`. Order matters, for the model judges a snapshot by those before it. Where a test
 * neither starts the model nor moves the clock, whatever goes out comes from the call itself.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { isPlaced } from '#common/domain/enums.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { emptyLeagueHistory, type Topic, topics } from '#common/domain/live/payloads.ts';
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { emptyRaceLists, type IncidentRow } from '#common/race/incidents/raceLists.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { rawRace } from '../../../../tests/lib/rawRace.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { SnapshotBuilder } from '../../sim/snapshot/snapshotBuilder.ts';
import type { RawCar } from '../../sim/types.ts';
import { defaultHubMeta } from '../hubMeta.ts';
import { topicRatesHz } from './constants.ts';
import type { RememberedRace } from './raceMemory.ts';
import { RaceModel } from './raceModel.ts';
import { noOverrides } from './testOverrides.ts';

// The pace of publishing hangs on timers, so seconds of a race pass here without waiting. Several
// tests never stop their model; going back to real timers keeps its pending ones from firing in a
// later test.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * `sent` and `readers` stay connected to the model: a test empties the one and changes the other
 * while the model runs, and `hasReaders` looks into the set anew at each question.
 */
function setUp() {
  const sent: { topic: Topic; seq: number }[] = [];
  const readers = new Set<Topic>(topics);
  const model = new RaceModel({
    sink: (topic, { seq }) => sent.push({ topic, seq }),
    hasReaders: (topic) => readers.has(topic),
    log: () => {},
  });
  /** How often each topic went out within the next second. */
  function sentInOneSecond(): Partial<Record<Topic, number>> {
    // Emptied in place, since the sink goes on pushing into this very array; a new array would
    // stay empty.
    sent.length = 0;
    vi.advanceTimersByTime(1000);
    // A topic that did not go out has no key at all, not a zero. That is why `toEqual` with a
    // short list also proves that the other topics were silent.
    return Object.fromEntries(
      [...Map.groupBy(sent, ({ topic }) => topic)].map(([topic, all]) => [topic, all.length]),
    );
  }
  return { model, sent, readers, sentInOneSecond };
}

/**
 * Each call starts from the same green race with session number 2, so nothing of an earlier patch
 * carries over: a caution has to be given again in each snapshot that it should cover. The patch
 * comes last, and its `cars` replace the ones made from the number.
 */
function race(patch: Partial<SimState> = {}, cars = 3): SimState {
  return {
    ...emptySimState(),
    subSessionId: 7,
    sessionNum: 2,
    sessionKind: 'race',
    racePhase: 'racing',
    flag: 'green',
    cars: Array.from({ length: cars }, (_, carIdx) => simCar(carIdx)),
    ...patch,
  };
}

it('publishes each topic at its own pace, slower to save power and in a big field', () => {
  const { model, sentInOneSecond } = setUp();
  model.start();
  // Without any snapshot of a race the championship still has its turn once a second, and nothing
  // else does.
  expect(sentInOneSecond()).toEqual({ championship: 1 });
  model.setState(race());
  const normal = { director: 10, liveData: 5, standings: 4, session: 2, championship: 1, results: 1 };
  expect(sentInOneSecond()).toEqual(normal);
  model.setMode('power-saver');
  expect(sentInOneSecond()).toMatchObject({ director: 5, standings: 2, championship: 1 });
  model.setMode('normal');
  for (const [cars, mode] of [
    [45, 'power-saver'],
    [40, 'power-saver'],
    [39, 'normal'],
    [44, 'normal'],
  ] as const) {
    // The limits for a big field lie apart, so that a car more or less does not switch the pace to
    // and fro. 45 cars slow it down and 40 keep it slow; 39 bring back the normal pace and 44 keep
    // it. The order of the four steps is therefore part of the test.
    model.setState(race({}, cars));
    expect(model.effectiveMode()).toBe(mode);
  }
  expect(sentInOneSecond()).toEqual(normal);
  model.stop();
  // A change of mode sets new intervals, but must not wake a model that was stopped.
  model.setMode('power-saver');
  expect(sentInOneSecond()).toEqual({});
});

it('sends at once what is due at the same moment, and goes on when a topic fails', () => {
  const pieces: Topic[][] = [];
  const model = new RaceModel({
    sink(topic) {
      // The topic is noted before the throw, so `liveData` still counts as tried. Those that come
      // after it in the same group have to be there too, or one broken topic would silence the
      // rest.
      pieces.at(-1)?.push(topic);
      if (topic === 'liveData') throw new Error('on purpose');
    },
    together(publish) {
      pieces.push([]);
      publish();
    },
    hasReaders: () => true,
    log: () => {},
  });
  model.setState(race());
  model.start();
  vi.advanceTimersByTime(1000);
  // After exactly one second all the rates meet, from ten a second down to one, so the last group
  // must hold each topic that has a rate.
  expect(pieces.at(-1)?.toSorted()).toEqual(Object.keys(topicRatesHz.normal).sort());
});

it('sends with the snapshot, not a while after it', () => {
  const { model, sent } = setUp();
  model.setState(race());
  model.setMode('power-saver');
  model.start();
  // Snapshots come 70 ms after the start and then 105 and 95 ms apart in turn, so they never fall
  // on a steady beat of the model's own clock. Fifty of them take just under five seconds.
  const behind = Array.from({ length: 50 }, (_, tick) => {
    // Snapshots are a little late now and then, and the clock begins between two of them.
    vi.advanceTimersByTime(tick === 0 ? 70 : 95 + 10 * (tick % 2));
    // Drops what went out in the gap before this snapshot. Only what leaves at the same moment as
    // the snapshot counts, which is why the clock then moves by 0 ms: that runs what is already
    // due and nothing later.
    sent.length = 0;
    model.setState(race());
    vi.advanceTimersByTime(0);
    return sent.some(({ topic }) => topic === 'director');
  });
  // To save power the director goes out five times a second, half as often as snapshots come: 25
  // of 50. A smaller number would mean that some went out between two snapshots, with data that
  // was already old.
  expect(behind.filter(Boolean)).toHaveLength(25);
  model.stop();
});

it('tells how long a session was to a page that comes late', () => {
  const { model } = setUp();
  const longest = (sessionNum: number, sessionTimeRemainingSec: number) => {
    model.setState(race({ sessionNum, sessionTimeRemainingSec }));
    return model.snapshot('session').payload.longestTimeLeftSec;
  };
  // The model keeps the longest time left that it has seen in a session. With 300 seconds to go, a
  // page that opens now still learns of the 600, and can tell how much of the session is over.
  expect([longest(1, 600), longest(1, 300), longest(2, 900), longest(2, 90)]).toEqual([600, 600, 900, 900]);
});

it('stays on the last lap of a race by the clock while a local yellow covers the white flag', () => {
  const { model } = setUp();
  const byClock = { sessionTimeRemainingSec: 40, countdownBinding: 'time', racePhase: 'racing' } as const;
  // One model sees the six flags in this order. The same yellow gives false as the second flag and
  // true as the fourth, because the white flag has been shown in between; no flag at all ends the
  // last lap.
  const isLast = (['none', 'yellow', 'white', 'yellow', 'white', 'none'] as const).map((flag) => {
    model.setState(race({ ...byClock, flag }));
    return isTimedFinalLap(model.snapshot('session').payload);
  });
  expect(isLast).toEqual([false, false, true, true, true, false]);
});

it('keeps its pace when somebody asks for what nobody read', () => {
  const { model, sent, readers } = setUp();
  readers.delete('liveData');
  model.setState(race());
  // The first snapshot of a session sends by itself, before the start. Without this line those
  // messages would add to the counts below.
  sent.length = 0;
  model.start();
  for (let tick = 0; tick < 50; tick++) {
    model.setState(race());
    vi.advanceTimersByTime(30);
    // Asked for 30 ms after each snapshot, off the beat of the others. Building this topic for one
    // page must not move the turns of the rest: in five seconds the director still makes 50 and
    // the standings 20.
    model.snapshot('liveData', { unicast: true });
    vi.advanceTimersByTime(70);
  }
  expect(sent.filter(({ topic }) => topic === 'director')).toHaveLength(50);
  expect(sent.filter(({ topic }) => topic === 'standings')).toHaveLength(20);
  model.stop();
});

it('tells all of a new session at once, or pages would show the last flag of the one before', () => {
  const { model, sent } = setUp();
  model.setState(race({ flag: 'checkered' }));
  sent.length = 0;
  model.setState(race({ sessionNum: 3 }));
  // The model was not started and the clock stands still, so all of this was sent by `setState` on
  // seeing another session number. Further topics may go out with it; the three named ones must.
  expect(sent.map(({ topic }) => topic)).toEqual(
    expect.arrayContaining(['session', 'standings', 'liveData']),
  );
});

it('sleeps while nobody reads, and wakes up with the first snapshot for a reader', () => {
  const { model, readers, sentInOneSecond } = setUp();
  model.setState(race());
  readers.clear();
  model.start();
  sentInOneSecond();
  // A single timer is left while nobody reads, and the championship still goes out once a second,
  // as the count after the wake-up shows.
  expect(vi.getTimerCount()).toBe(1);
  readers.add('director');
  // The new reader in the set is not announced to the model. It is this request for a first
  // snapshot that sets the director going again.
  model.snapshot('director', { unicast: true });
  expect(sentInOneSecond()).toEqual({ championship: 1, director: 10 });
  model.stop();
  expect(vi.getTimerCount()).toBe(0);
});

it('builds nothing for a topic without readers, but always the championship', () => {
  const { model, readers, sentInOneSecond } = setUp();
  model.setState(race());
  model.start();
  sentInOneSecond();
  const seq = model.snapshot('standings', { unicast: true })?.seq;
  readers.clear();
  expect(sentInOneSecond()).toEqual({ championship: 1 });
  expect(model.lastPayload('standings')).toBeNull();
  // An answer to a single page repeats the number of the last message, so the others see no gap in
  // the count. Asked for without `unicast`, as in the next line, the same topic takes a new
  // number.
  expect(model.snapshot('standings', { unicast: true })?.seq).toBe(seq);
  expect(model.snapshot('standings')?.seq).toBe((seq ?? 0) + 1);
  model.stop();
});

it('tells of every topic that there is no race yet: a page may still show one from before this service', () => {
  const { model } = setUp();
  // No snapshot was given to this model, so each topic must be able to build an empty payload. The
  // topic is also the message of `expect`, to tell which one failed.
  for (const topic of topics)
    expect(model.snapshot(topic, { unicast: true }), topic).toMatchObject({ topic });
  expect(model.snapshot('standings').payload.cars).toEqual([]);
  expect(model.snapshot('session').payload.pitCycle).toBeNull();
});

it('publishes at once what others own, and only when it is new', () => {
  const { model, sent } = setUp();
  model.setCustomData({ revision: 2, collections: [] });
  model.setCustomData({ revision: 2, collections: [] });
  model.setCustomData({ revision: 1, collections: [] });
  model.setLeagueHistory(emptyLeagueHistory());
  model.setLeagueHistory({ ...emptyLeagueHistory(), status: 'ready' });
  model.setRegions({ regions: {}, skips: [] });
  // Equal and older revisions are dropped: of 2, 2 and 1 only the first goes out. The two calls
  // for the league history likewise make one message.
  expect(sent.map(({ topic }) => topic)).toEqual(['customData', 'leagueHistory', 'regions']);
});

it('counts cautions with the correction of the operator, per session and behind replays', () => {
  const { model } = setUp();
  const replay = { ...emptySimState().replay, state: 'playing' as const };
  const count = () => model.latestState()?.cautionCount;
  model.setState(race({ sessionTime: 10 }));
  model.setState(race({ sessionTime: 20, flag: 'caution' }));
  // A replay changes the picture, but the race goes on behind it. Green at 200 and caution at 400
  // make a second caution although the replay is still playing; the live picture at 410 shows that
  // same caution and must not count it again.
  model.setState(race({ sessionTime: 200, replay, flag: 'green' }));
  expect(count()).toBe(1);
  model.setState(race({ sessionTime: 400, replay, flag: 'caution' }));
  expect(count()).toBe(2);
  model.setState(race({ sessionTime: 410, flag: 'caution' }));
  expect(count()).toBe(2);
  // Corrections are whole numbers: 1.9 counts as 1 and takes the 2 to 3, while NaN changes
  // nothing. The -9 below would lead under zero, and the count stops at 0.
  model.adjustCaution(1.9);
  model.adjustCaution(Number.NaN);
  expect(count()).toBe(3);
  model.adjustCaution(-9);
  expect(count()).toBe(0);
  model.adjustCaution(1);
  model.setState(race({ sessionTime: 420 }));
  expect(model.latestState()?.raceStats.cautionsKnown).toBe(true);
  // Another session number drops both the cautions and the correction, and with them the mark that
  // the number is known.
  model.setState(race({ sessionTime: 5, sessionNum: 3 }));
  expect(count()).toBe(0);
  expect(model.latestState()?.raceStats.cautionsKnown).toBeUndefined();
});

/** Each call starts the service anew, with what the one before has kept. */
function restartableService() {
  // All models opened from one call share this list. `recall` gives the last entry whatever
  // session it is asked for, and more than once, so a test that uses it has to stay within one
  // race.
  const kept: RememberedRace[] = [];
  const memory = {
    recall: () => kept.at(-1) ?? null,
    // The copy is needed because the model goes on changing its own state after it has handed it
    // over. Without it the next service would get what was counted later, not what was kept.
    keep: (race: RememberedRace) => void kept.push(structuredClone(race)),
  };
  return () => new RaceModel({ sink: () => {}, hasReaders: () => true, log: () => {}, memory });
}

it.each([
  ['a replay of a live race keeps its end back', true, 'racing'],
  ['a recording, which is never live, tells its end', false, 'checkered'],
])('%s', (_, wasLive, phase) => {
  const { model } = setUp();
  const replay = { ...emptySimState().replay, state: 'playing' as const };
  // This first snapshot decides the case. Once the race was seen live, a checkered flag in a
  // replay is held back and the phase stays at racing; when the very first picture is already a
  // replay, there is no live end to wait for.
  model.setState(race({ sessionTime: 10, ...(wasLive ? {} : { replay }) }));
  model.setState(race({ sessionTime: 20, replay, racePhase: 'checkered' }));
  expect(model.latestState()?.racePhase).toBe(phase);
});

it('goes on with what was counted when the service comes back during a replay', () => {
  const open = restartableService();
  const replay = { ...emptySimState().replay, state: 'playing' as const };
  const before = open();
  before.setState(race({ sessionTime: 10 }));
  before.setState(race({ sessionTime: 20, flag: 'caution' }));
  before.adjustCaution(1);
  // The correction came after the last snapshot. Ten seconds and one more snapshot give it the
  // chance to be kept before the service is opened anew.
  vi.advanceTimersByTime(10_000);
  before.setState(race({ sessionTime: 30, flag: 'caution' }));
  const after = open();
  // The new model has seen nothing but a replay, yet answers 2: one caution and the correction of
  // one, both from memory. That the race was once live comes from there as well, for the checkered
  // flag below is still held back.
  after.setState(race({ sessionTime: 40, replay, flag: 'caution' }));
  expect(after.latestState()?.cautionCount).toBe(2);
  after.setState(race({ sessionTime: 45, replay, flag: 'caution', racePhase: 'checkered' }));
  expect(after.latestState()?.racePhase, 'its end waits for the live picture').toBe('racing');
  after.setState(race({ sessionTime: 50, flag: 'caution' }));
  expect(after.latestState()?.cautionCount).toBe(2);
});

it('says nothing twice when the service is killed right after race control has spoken', () => {
  const open = restartableService();
  const before = open();
  before.setState(race({ sessionTime: 10 }));
  before.setState(race({ sessionTime: 10.1, flag: 'caution' }));
  // The clock has not moved since the caution, so the log must have been kept with that very
  // snapshot. Kept any later, the new model would take the running caution for a new one and
  // announce it again.
  const after = open();
  after.setState(race({ sessionTime: 20, flag: 'caution' }));
  expect(after.raceControlBlock()?.cues).toEqual(before.raceControlBlock()?.cues);
});

it('goes on counting when the simulator comes back to the race', () => {
  const { model } = setUp();
  const at = (sessionTime: number, patch: Partial<SimState> = {}) => {
    model.setState(race({ sessionTime, ...patch }));
    return model.latestState()?.cautionCount;
  };
  at(10);
  expect(at(20, { flag: 'caution' })).toBe(1);
  model.setState(emptySimState());
  expect(model.latestState()?.cautionCount).toBe(0);
  // Without a race the count shows 0, but the one caution is not forgotten: it is back as soon as
  // the same session is, and the next one makes 2.
  expect(at(400)).toBe(1);
  expect(at(410, { flag: 'caution' })).toBe(2);
  // The same race from its start.
  model.setState(emptySimState());
  // Session and number are the same as before. Only the session time, 5 after 410, tells that the
  // race has begun again, and so the old cautions are dropped.
  expect(at(5)).toBe(0);
});

it('takes the places of a replay for no result of the season', () => {
  const { model } = setUp();
  const { config, rounds } = emptyChampionshipStore();
  model.setMeta({ ...defaultHubMeta, championship: { config: { ...config, name: 'Cup' }, rounds } });
  const playing = { ...emptySimState().replay, state: 'playing' as const };
  // `first` is the index of the car in front. Car 1 leads in the replay, yet the season still
  // shows customer 100, that of car 0; once the same order is live, 101 takes the lead.
  const leaderOf = (first: number, replay = emptySimState().replay) => {
    const cars = [0, 1].map((carIdx) => simCar(carIdx, { position: carIdx === first ? 1 : 2 }));
    model.setState(race({ cars, replay }));
    return model.snapshot('championship')?.payload.standings?.drivers[0]?.custId;
  };
  expect([leaderOf(0), leaderOf(1, playing), leaderOf(1)]).toEqual([100, 100, 101]);
});

it('names the classes of earlier results as those of the cars', () => {
  const { model } = setUp();
  const { carIdx, carNumber, driverName, classId, className, classColor } = simCar(0, { className: 'PRO' });
  const row = {
    carIdx,
    carNumber,
    driverName,
    classId,
    className,
    classColor,
    position: 1,
    classPosition: 1,
  };
  const rows = [{ ...row, lapsComplete: 9, bestLapTimeSec: 80, dsq: false, disconnected: false }];
  const heat = { sessionNum: 1, label: 'HEAT 1', kind: 'race', current: false, rows } as const;
  model.setState(race({ sessionResults: [{ ...heat, rows }] }));
  // The names come after the results and no snapshot follows, so they have to be put on when the
  // payload is built, by the id of the class. The rows themselves still say PRO.
  model.setMeta({
    ...defaultHubMeta,
    classNames: { [classId]: 'PREMIER' },
    classColors: { [classId]: '#00f' },
  });
  const shown = model.snapshot('results')?.payload.sessionResults[0]?.rows[0];
  expect(shown).toMatchObject({ className: 'PREMIER', classColor: '#00f' });
});

it('gives nobody a place in a qualifying without a lap, in its results as among the cars', () => {
  const { model } = setUp();
  const who = { carNumber: '7', driverName: 'Ana', classId: 1, className: '', classColor: '', dsq: false };
  // The second row has no lap time although the simulator gives it place 2. In qualifying that
  // place becomes 0, which stands for none; in a race a car without a timed lap keeps it.
  const rows = [80, null].map((bestLapTimeSec, carIdx) => {
    const place = { position: carIdx + 1, classPosition: carIdx + 1 };
    return { ...who, ...place, carIdx, bestLapTimeSec, lapsComplete: 1, disconnected: false };
  });
  const placesIn = (kind: 'qualifying' | 'race') => {
    model.setState(race({ sessionResults: [{ sessionNum: 1, label: '', kind, current: false, rows }] }));
    return model.snapshot('results')?.payload.sessionResults[0]?.rows.map(({ position }) => position);
  };
  expect([placesIn('qualifying'), placesIn('race')]).toEqual([
    [1, 0],
    [1, 2],
  ]);
});

it('shows tests on air without touching the race', () => {
  const { model } = setUp();
  const cars = Array.from({ length: 7 }, (_, i) =>
    simCar(i, { bestLapTimeSec: 80 + i, sectorTimes: [20 + i, 30] }),
  );
  // The focused car is the one that the tests below are shown on: it gets the black flag and the
  // fastest lap and sector.
  model.setState(race({ cars, focusedCarIdx: 3 }));
  model.setMeta({
    ...defaultHubMeta,
    classNames: { 1: 'GT3' },
    tests: {
      flag: 'yellow',
      replay: 'playing',
      penalty: 'black',
      pit: false,
      fastestLap: true,
      fastestSector: true,
      movers: true,
    },
  });
  const standings = model.snapshot('standings')?.payload.cars;
  // Places 2 and 6 change sides; the car that 3 would change with is not there.
  expect(standings?.map((car) => car.carIdx)).toEqual([0, 5, 2, 3, 4, 1, 6]);
  expect(standings?.map((car) => car.classPosition)).toEqual([1, 2, 3, 4, 5, 6, 7]);
  // Both times are made to beat the field. The best lap of all is 80, of car 0, and 79.5 lies half
  // a second below it; the best first sector is 20, and 19.7 lies 0.3 below. The second sector
  // keeps its 30.
  expect(standings?.[3]).toMatchObject({ carFlag: 'black', bestLapTimeSec: 79.5, sectorTimes: [19.7, 30] });
  expect(standings?.[3]?.className).toBe('GT3');
  expect(model.snapshot('liveData')?.payload).toMatchObject({ flag: 'yellow', fastestLap: { carIdx: 3 } });
  expect(model.snapshot('director')?.payload.replay.state).toBe('playing');
  // Tests are laid over the payloads, not over the state. Here the flag is still green and car 3
  // still has its own lap of 83, so nothing that counts from the state can take a test for real.
  expect(model.latestState()).toMatchObject({
    flag: 'green',
    cars: { 3: { carFlag: 'none', bestLapTimeSec: 83 } },
  });
});

it('keeps tests on air out of the lists of what happened', () => {
  const { model } = setUp();
  const cars = Array.from({ length: 3 }, (_, i) => simCar(i));
  const second = (sessionTime: number) =>
    model.setState(race({ cars, trackName: 'Spa', sessionTime, flag: 'green' }));
  second(100);
  model.setMeta({
    ...defaultHubMeta,
    tests: { ...noOverrides, flag: 'caution', penalty: 'black', fastestLap: true },
  });
  // Three more snapshots give the lists time to notice a change. Had the caution or the black flag
  // of the tests got into them, there would be a step from green and at least one row.
  for (const sessionTime of [101, 102, 103]) second(sessionTime);
  const { incidents, events } = model.raceLists.lists;
  expect([...incidents.rows, ...events.events]).toEqual([]);
});

it('gives graphics the incidents that are certain, and name a car', () => {
  const { model } = setUp();
  const row = (id: number, change: Partial<IncidentRow> = {}) =>
    ({
      id,
      kind: 'spin',
      source: 'live',
      carIdx: 1,
      carNumber: '1',
      simSessionNum: 2,
      ...change,
    }) as IncidentRow;
  model.raceLists.setMirror(true);
  // The rows are put in as a mirrored list, so no incident has to be driven first. Each of the
  // rows 2 to 7 fails for a reason of its own: another session, a mere prediction, no car,
  // withdrawn, a pit stop, a caution. Row 8 is predicted too, but caused a caution and so counts
  // as certain.
  model.raceLists.mirror({
    ...emptyRaceLists,
    incidents: {
      ...emptyRaceLists.incidents,
      rows: [
        row(8, { source: 'predicted', causedCaution: true }),
        row(7, { kind: 'caution', source: 'event', likelyCause: true }),
        row(6, { kind: 'pit', source: 'event' }),
        row(5, { source: 'event', isWithdrawn: true }),
        row(4, { source: 'event', carIdx: -1 }),
        row(3, { source: 'predicted' }),
        row(2, { simSessionNum: 1 }),
        row(1),
      ],
    },
  });
  model.setState(race({ sessionNum: 2 }));
  expect(model.snapshot('history')?.payload.incidents.map(({ id }) => id)).toEqual([8, 1]);
});

it('shows the race control of the sender while it mirrors', () => {
  const { model } = setUp();
  const block = {
    epoch: 5,
    sessionKey: '1:0:1',
    lastSeq: 0,
    penalties: [],
    cues: [],
    localYellows: [],
    raceTime: null,
  };
  model.setState(race());
  const own = model.latestState()?.raceControl;
  model.mirrorRaceControl(block);
  // A block that arrives while the mirror is off is dropped, not stored for later. That is why the
  // block is missing right after the mirror is switched on, and has to be sent once more.
  expect(model.latestState()?.raceControl).toBe(own);
  model.setRaceControlMirror(true);
  expect(model.latestState()?.raceControl).toBeUndefined();
  model.mirrorRaceControl(block);
  model.setState(race({ sessionTime: 1 }));
  expect(model.latestState()?.raceControl).toBe(block);
  // While another log is shown nothing may be written to one's own, so both calls refuse, with
  // null and with false. The last check relies on it: switched back, one's own log is as it was,
  // though a snapshot came in meanwhile.
  expect(model.recordIssuedPenalty({ line: '!black 1 30', reason: null, source: 'operator' })).toBeNull();
  expect(model.annotatePenalty({ reason: 'speeding' })).toBe(false);
  model.setRaceControlMirror(false);
  expect(model.latestState()?.raceControl).toEqual(own);
});

it('moves the laps to go on when the leader crosses the line, not when the simulator says so', () => {
  const { model } = setUp();
  const lapsToGo = (sessionTime: number, lapDistPct: number, sessionLapsRemaining: number | null) => {
    const cars = [simCar(0, { lapDistPct, lapsCompleted: 4 }), simCar(1)];
    model.setState(race({ sessionTime, cars, sessionLapsTotal: 10, sessionLapsRemaining }));
    return model.latestState()?.sessionLapsRemaining;
  };
  expect(lapsToGo(10, 0.1, 6)).toBe(6);
  // `lapsCompleted` stays at 4 throughout, so the line can be noticed only by the distance, which
  // falls from 0.98 to 0.01. At that moment 6 becomes 5 although the simulator still says 6; when
  // it follows with 5, the lap is not taken off twice.
  expect([lapsToGo(99, 0.98, 6), lapsToGo(99.1, 0.01, 6), lapsToGo(100, 0.02, 5)]).toEqual([6, 5, 5]);
});

it('feeds the calculated values and the show-caller', () => {
  const calls: unknown[] = [];
  const model = new RaceModel({
    sink: () => {},
    together(publish) {
      calls.push('together');
      publish();
    },
    hasReaders: () => true,
    log: () => {},
    calculations: () => ({
      setDefinitions: (data) => calls.push(['definitions', data.revision]),
      update: () => {},
      setChampionship: (standings) => calls.push(['championship', standings?.name ?? null]),
      setProfiles: (profiles) => calls.push(['profiles', profiles]),
      snapshot: () => ({ definitionRevision: 4, values: {} }),
    }),
    showcaller: () => ({
      snapshot: () => ({ v: 1, sessionKey: '7:2', qualifying: null }),
      isRunning: () => true,
      setStore: () => {},
      setMirror: () => {},
      mirror: () => {},
      reconcile: ({ enabled }) => calls.push(['show-caller on', enabled]),
      mayStep: ({ enabled }) => enabled,
      // A set is spread into an array so that the list of calls can be compared; null, meaning no
      // roster, is left as it is.
      step: ({ state, rostered }) => calls.push([state.cars.length, rostered && [...rostered]]),
    }),
  });
  model.setState(race());
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, {
    showcaller: { enabled: true },
    excludedEntities: { drivers: ['2'], classes: [] },
  });
  const store = emptyChampionshipStore();
  const championship = { ...store, config: { ...store.config, name: 'Cup' } };
  const meta = { ...defaultHubMeta, sceneConfig, championship, championshipId: 'cup', driverProfiles: {} };
  model.setMeta(meta);
  model.setState(race());
  model.snapshot('championship');
  // New results take nothing off the air.
  model.setMeta({ ...meta, championship: { ...championship } });
  model.setCustomData({ revision: 4, collections: [] });
  // One list for all calls, so an additional call or another order fails too. The first step sees
  // three cars and no roster; with number 2 excluded, the next sees two cars, and the roster 0 and
  // 2. The profiles appear once, since the second meta carries the same object.
  expect(calls).toEqual([
    [3, null],
    'together',
    ['championship', null],
    ['profiles', {}],
    ['show-caller on', true],
    [2, [0, 2]],
    ['championship', 'Cup'],
    ['show-caller on', true],
    'together',
    ['definitions', 4],
  ]);
  expect(model.snapshot('calculatedData')?.payload.definitionRevision).toBe(4);
  expect(model.snapshot('showcaller')?.payload.sessionKey).toBe('7:2');
});

it('leaves out the marks of an earlier caution: a page that opens now could not tell them from new ones', () => {
  const { model } = setUp();
  const marks = (flag: SimState['flag'], sessionTime: number, ...paceFlags: number[]) => {
    const cars = paceFlags.map((marks, carIdx) => simCar(carIdx, { paceFlags: marks }));
    model.setState(race({ flag, sessionTime, cars }));
    return model.snapshot('standings')?.payload.cars.map((car) => car.paceFlags);
  };
  expect(marks('green', 10, 0, 2, 5)).toEqual([0, 2, 5]);
  // What a car carries as the caution begins is hidden: 2 becomes 0, and of 5 only the 1 is left.
  // Car 0 gets its 2 later, at 40, and it is shown. Car 1 has to lose its mark first, at 41,
  // before the same mark at 42 counts as new.
  expect(marks('caution', 11, 0, 2, 5)).toEqual([0, 0, 1]);
  expect(marks('caution', 40, 2, 2, 5)).toEqual([2, 0, 1]);
  expect(marks('caution', 41, 2, 0, 5)).toEqual([2, 0, 1]);
  expect(marks('caution', 42, 2, 2, 5)).toEqual([2, 2, 1]);
});

it('says for how long a car has been gone from the race', () => {
  const { model } = setUp();
  const gone = simCar(1, { trackLoc: 'not-in-world' });
  const outOfWorld = () => model.latestState()?.cars.map((car) => car.outOfWorldSec);
  model.setState(race({ sessionTime: 100, cars: [simCar(0), gone] }));
  model.setState(race({ sessionTime: 140, cars: [simCar(0), gone] }));
  // Counted in session time from the first snapshot without the car: 140 less 100. A car that is
  // in the world has no value, rather than 0.
  expect(outOfWorld()).toEqual([undefined, 40]);
  const home = { ...gone, finish: { status: 'finished' } as SimCar['finish'] };
  model.setState(race({ sessionTime: 145, cars: [simCar(0), home] }));
  expect(outOfWorld(), 'it has finished, wherever it is').toEqual([undefined, undefined]);
  model.setState(race({ sessionTime: 150 }));
  expect(outOfWorld()).toEqual([undefined, undefined, undefined]);
});

it('publishes laps and places of a whole race once they are known', () => {
  const { model, sent } = setUp();
  const { frame, finishAt } = rawRace({ cars: 4, laps: 5 });
  const builder = new SnapshotBuilder({ log: { debug: () => {} } });
  // No two laps of a car take the same time.
  const lapTimes = ({ lastSec, laps }: RawCar) => ({ lastSec: lastSec && lastSec + (laps ?? 0) / 100 });
  // Race and fake clock both move by a tenth of a second, so a limit of once a second means the
  // same in either. The five seconds at the end leave room for what is known only after the
  // finish.
  for (let time = 0; time < finishAt + 5; time += 0.1) {
    model.setState(builder.build(frame(time, lapTimes)));
    vi.advanceTimersByTime(100);
  }
  const history = model.snapshot('history')?.payload;
  expect(history?.laps.map(({ laps }) => laps.map((lap) => lap.lap))).toEqual(Array(4).fill([1, 2, 3, 4, 5]));
  const positions = model.snapshot('positionHistory')?.payload;
  expect(positions?.history?.cars[3]?.pos.slice(1, 6)).toEqual([4, 4, 4, 4, 4]);
  // Once a second at most, and only with news: five rounds of four cars that cross the line together.
  const frames = sent.filter(({ topic }) => topic === 'history').length;
  expect(frames).toBeGreaterThanOrEqual(5);
  expect(frames).toBeLessThan(25);
});

it('survives every damage to a snapshot, and publishes no value that is none', () => {
  const { model } = setUp();
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, {
    ovalPylon: { stageMode: 'manual', stageLaps: [2, 4] },
  });
  model.setMeta({ ...defaultHubMeta, sceneConfig, championship: emptyChampionshipStore() });
  const { frame, finishAt } = rawRace({ cars: 6, laps: 5 });
  const builder = new SnapshotBuilder({ log: { debug: () => {} } });
  const missing = [undefined, null];
  const absurd = [...missing, Number.NaN, -5, 0, 2.5, 999, 1e12, Number.POSITIVE_INFINITY];
  // A fixed seed makes the damage the same in each run, so a failure can be repeated. The product
  // stays below 2 to the power of 47 and is therefore exact. The first draw is 48271, which picks
  // index 3 from a list of four.
  let seed = 1;
  const pick = <T>(list: readonly T[]): T => {
    seed = (seed * 48271) % 2147483647;
    return list[seed % list.length] as T;
  };
  // Returns a copy with one field spoiled and leaves the record of the builder whole. A number may
  // become an absurd number or go missing; anything else goes missing.
  function damage<T extends object>(record: T): T {
    const key = pick(Object.keys(record)) as keyof T;
    return { ...record, [key]: pick(typeof record[key] === 'number' ? absurd : missing) };
  }

  for (let tick = 0; tick < 3000; tick++) {
    // Jumps back now and then, as a session does that starts again.
    const state = builder.build(frame(tick % 700 === 699 ? 10 : (tick / 3000) * (finishAt + 60)));
    // About a quarter of the cars vanish from each snapshot, and the rest have up to two fields
    // spoiled, as the second round may hit the same field again.
    const cars = state.cars.filter(() => pick([true, true, true, false])).map((car) => damage(damage(car)));
    const results =
      state.sessionResults?.map((block) => ({ ...block, rows: block.rows.map(damage) })) ?? null;
    // The outer damage comes last and hits the state itself, so even the whole list of cars can be
    // missing. The last 100 of every 1000 ticks belong to another subsession, which makes the
    // model change races back and forth.
    model.setState(
      damage({ ...state, cars, sessionResults: results, subSessionId: tick % 1000 < 900 ? 7 : 8 }),
    );
    vi.advanceTimersByTime(100);
    // Each snapshot goes in, but the payloads are examined at every tenth tick, which keeps 3000
    // ticks quick.
    if (tick % 10 > 0) continue;
    for (const topic of topics) expectSound(model.snapshot(topic)?.payload, topic);
    for (const { position, classPosition } of model.snapshot('standings')?.payload.cars ?? [])
      for (const place of [position, classPosition])
        expect(place === 999 || (isPlaced(place) && Number.isInteger(place))).toBe(true);
  }
});

/** Only the rows of cars may say 999, "without a place"; pages know it there. */
function expectSound(value: unknown, path: string): void {
  // The path may end in an index, so that the entries of a list of places are found as well, as in
  // `pos.4`. Under any other name 999 is an ordinary number and passes.
  const isPlace = /\.(position|classPosition|pos|cls|start|rank)(\.\d+)?$/.test(path);
  const isNone = value === 999 && isPlace && !/^(standings|liveData)\.cars/.test(path);
  if (isNone || (typeof value === 'number' && !Number.isFinite(value)))
    throw new Error(`${path} is ${value}`);
  if (typeof value !== 'object' || value === null) return;
  for (const [key, inner] of Object.entries(value)) expectSound(inner, `${path}.${key}`);
}

it('calls those who have led, or won a stage, as they are called now, also when their league is entered during the race', () => {
  const { model } = setUp();
  const ovalPylon = { stageMode: 'manual', stageLaps: [2] } as const;
  model.setMeta({
    ...defaultHubMeta,
    sceneConfig: mergeSceneConfig(defaultHubMeta.sceneConfig, { ovalPylon }),
  });
  const lap = (lapsCompleted: number, driverName: string) =>
    model.setState(
      race({
        sessionTime: 30 * lapsCompleted,
        cars: [simCar(0, { position: 1, lapsCompleted, lapDistPct: 0.1, driverName })],
      }),
    );
  lap(1, 'racer_99');
  lap(2, 'racer_99');
  // The same lap and the same session time, so nothing new is counted; only the name differs. The
  // stage was won and the lead taken under the old name, which must be replaced in both lists.
  // `toMatchObject` also compares the length, so a second entry for the old name would fail.
  lap(2, 'Ana Costa');
  expect(model.latestState()?.raceStats?.leaders).toMatchObject([{ name: 'Ana Costa' }]);
  expect(model.latestState()?.stageResults).toMatchObject([{ top: [{ name: 'Ana Costa' }] }]);
});
