import { expect, test } from 'vitest';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { CompetizioneStandIn } from '../../../../tests/lib/competizioneStandIn.ts';
import { randomFor } from '../mock/random.ts';
import type { WorkerStateSnapshot } from '../snapshot/savedState.ts';
import { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import { readMessage } from './messages.ts';
import { CompetizioneRace } from './race.ts';

const log = { debug: () => {} };

/** What arrives of a reading, and of those before it. */
type Network = (sent: readonly Buffer[]) => readonly Buffer[];

/** Of a hundred datagrams two are lost, two come twice, and two are overtaken by the next reading. */
function badNetwork(): Network {
  // The seed is fixed, so the same datagrams are hit on each run and a failure can be repeated.
  const chance = randomFor(1, 'network');
  let late: Buffer[] = [];
  return (sent) => {
    const arriving: Buffer[] = [];
    const delayed: Buffer[] = [];
    for (const bytes of sent) {
      // One of fifty numbers: 0 loses the datagram, 1 holds it back, 2 doubles it, and the other
      // 47 deliver it once.
      const fate = Math.floor(chance() * 50);
      if (fate === 1) delayed.push(bytes);
      else if (fate !== 0) arriving.push(bytes);
      if (fate === 2) arriving.push(bytes);
    }
    // What was held back in the call before comes after the datagrams of this one, so old news
    // arrives behind newer.
    const all = [...arriving, ...late];
    late = delayed;
    return all;
  };
}

/**
 * Simulator, clock and race belong together, and the functions returned share them. A saved state
 * may be given, as if the service had run before.
 */
function watch(network: Network = (sent) => sent, saved: WorkerStateSnapshot | null = null) {
  const simulator = new CompetizioneStandIn({ cars: 11, names: { 0: 'Jürgen "李" Müller' } });
  let race = new CompetizioneRace({ log, restore: saved, configure: () => {} });
  const clock = { ms: 1_000_000 };
  const take = (arrived: readonly Buffer[]) => {
    let state: SimState | null = null;
    for (const bytes of arrived) {
      const message = readMessage(bytes);
      // Most messages answer null. The last state of the batch is kept, so a null after it does
      // not wipe it out.
      state = (message && race.take(message, clock.ms)) ?? state;
    }
    return state;
  };
  // The answers go straight to take, past the network. Even a test with a bad network thus gets
  // its track and entries whole.
  const ask = () => take([...simulator.answer(Buffer.from([11, 1, 0, 0, 0])), ...simulator.entries(1)]);
  ask();
  const step = () => {
    clock.ms += 100;
    const state = take(network(simulator.step()));
    // Asked after the step, as the service would do it: a race without a track, or with cars it
    // can't name, makes no state until this has been answered.
    if (!race.track || race.needsEntries(clock.ms)) ask();
    return state;
  };
  /** Nothing arrives. */
  const miss = (): undefined => {
    // The clock and the simulator both go on, so the service finds later that time has passed. The
    // network isn't called either: a datagram held back before the pause arrives after it.
    clock.ms += 100;
    simulator.step();
  };
  const save = () => race.event?.save(clock.ms) ?? null;
  /** As when the service has crashed. */
  const startAgain = (restore = save()) => {
    // The default value has been worked out by now, so it was saved from the old race, before this
    // one replaces it.
    race = new CompetizioneRace({ log, restore, configure: () => {} });
  };
  // The race handed out is the first one. After startAgain the steps use the new one, but a test
  // that took race from here still holds the old, so the tests that call its methods don't start
  // again.
  return { simulator, race, step, miss, ask, save, startAgain };
}

/**
 * The facts of a car that can be compared exactly. Undefined if the state doesn't have the car,
 * which later counts as no match.
 */
const rowOf = (state: SimState, carNumber: string) => {
  const car = state.cars.find((other) => other.carNumber === carNumber);
  return car && [car.position, car.classPosition, car.lapsCompleted, car.pitStopCount, car.finish?.status];
};

/** Side by side, the one who measures may see the other car in front. */
const ALONGSIDE_SEC = 0.5;

/** The simulator tells no gaps: they are measured. */
function isNear({ carNumber, gapToLeaderSec: gap }: SimCar, driven: readonly SimState[]): boolean {
  const gaps = driven.map(
    ({ cars }) => cars.find((car) => car.carNumber === carNumber)?.gapToLeaderSec ?? null,
  );
  const isSame = (a: number, b: number) => Math.abs(a - b) < 0.3 || Math.max(a, b) < ALONGSIDE_SEC;
  // A gap that isn't told is no error, but a negative one is. It needs to fit just one of the
  // readings given, or one in which the simulator's own row has none.
  return gap === null || (gap >= 0 && gaps.some((other) => other === null || isSame(other, gap)));
}

/** A busy machine takes six times as long as an idle one. */
const slow = { timeout: 120_000 };

test.for([
  ['at its start', 0],
  ['in its second lap', 100],
] as const)('a race joined %s tells gaps as they are on the road, and soon all', slow, ([, missedSec]) => {
  const { simulator, step, miss } = watch();
  const { weekend } = simulator;
  // Practice and qualifying pass unheard, so the race is the first session of which the service
  // hears anything.
  while (weekend.session.kind !== 'race') miss();
  /** How far each car was, ten times a second. */
  const ways = new Map(weekend.racers.map((racer) => [racer, [] as number[]]));
  const wrong: string[] = [];
  let known = 0;
  let ranSec = 0;
  // The seconds count only under green; before that the loop goes round without getting nearer its
  // end. The 160 are thus seconds of racing.
  for (let sec = 0; sec < 160; sec += weekend.race?.isUnderGreen ? 0.1 : 0) {
    const state = sec < missedSec ? miss() : step();
    const cars = state?.cars;
    ranSec = state?.sessionTime ?? 0;
    for (const [racer, way] of ways) way.push(racer.dist);
    const [leader] = weekend.run.times.order;
    const led = (leader && ways.get(leader)) ?? [];
    known = 0;
    for (const { dist, where, who } of weekend.racers) {
      const gap = cars?.find(({ carNumber }) => carNumber === who.carNumber)?.gapToLeaderSec ?? null;
      if (gap === null) continue;
      known += 1;
      // How long ago the leader was where this car is now. With 1000 samples and the last one at
      // or before dist at index 979, it is (1000 - 979 - 1) / 10 = 2 s; for the leader itself it
      // is 0.
      const onRoad = (led.length - led.findLastIndex((at) => at <= dist) - 1) / 10;
      if (where === 'track' && Math.abs(gap - onRoad) > 0.8)
        wrong.push(`car ${who.carNumber}, ${weekend.time.toFixed(1)} s: ${gap} instead of ${onRoad}`);
    }
  }
  expect(wrong).toEqual([]);
  // This is the count of the last step: by then each car must have a gap, also when the first 100
  // s were missed.
  expect(known).toBe(weekend.racers.length);
  // How much of the race is over, whoever joins late.
  expect(ranSec).toBeGreaterThan(155);
});

test.for([0, 30])(
  'a service that was away for %s s tells gaps as they are on the road, or none',
  slow,
  (awaySec) => {
    const { simulator, step, miss, save, startAgain } = watch();
    const { weekend } = simulator;
    while (!(weekend.session.kind === 'race' && weekend.race?.isUnderGreen)) step();
    /** How far each car was, ten times a second. */
    const ways = new Map(weekend.racers.map(({ who }) => [who.carNumber, [] as number[]]));
    const drive = (go: typeof step | typeof miss) => {
      const state = go();
      for (const { who, dist } of weekend.racers) ways.get(who.carNumber)?.push(dist);
      return state?.cars ?? [];
    };
    for (let sec = 0; sec < 150; sec += 0.1) drive(step);
    // Saved before the time away, so the state is as old as the absence is long when it is
    // restored.
    const saved = save();
    for (let sec = 0; sec < awaySec; sec += 0.1) drive(miss);
    startAgain(saved);

    const wrong: string[] = [];
    let known = 0;
    for (let sec = 0; sec < 90; sec += 0.1) {
      const cars = drive(step);
      // The leader is the one that the state names, not the simulator's. A step without a state
      // gives no cars, and then nothing is compared.
      const led = ways.get(cars.find(({ position }) => position === 1)?.carNumber ?? '') ?? [];
      known = 0;
      for (const { carNumber, gapToLeaderSec: gap } of cars) {
        if (gap === null) continue;
        known += 1;
        const dist = ways.get(carNumber)?.at(-1) ?? 0;
        const onRoad = (led.length - led.findLastIndex((at) => at <= dist) - 1) / 10;
        if (Math.abs(gap - onRoad) > 1.5)
          wrong.push(`car ${carNumber}, ${sec} s: ${gap} instead of ${onRoad}`);
      }
    }
    expect(wrong).toEqual([]);
    expect(known).toBe(weekend.racers.length);
  },
);

test('whoever stands in the pits while the service starts again has no gap of the lap before', slow, () => {
  const { simulator, step, startAgain } = watch();
  const { weekend } = simulator;
  /** How far each car was, ten times a second. */
  const ways = new Map(weekend.racers.map(({ who }) => [who.carNumber, [] as number[]]));
  const drive = () => {
    const state = step();
    for (const { who, dist } of weekend.racers) ways.get(who.carNumber)?.push(dist);
    return state?.cars ?? [];
  };
  // Two cars at least must have stood for more than 15 s, so that one of them can't be the only
  // case.
  const areStanding = (cars: readonly SimCar[]) =>
    cars.filter(({ pitBoxTimeSec }) => (pitBoxTimeSec ?? 0) > 15).length > 1;
  while (weekend.session.kind !== 'race') step();
  // The body is empty because drive does the work in the condition.
  while (!areStanding(drive()));
  startAgain();

  const wrong: string[] = [];
  let known = 0;
  for (const end = weekend.time + 60; weekend.time < end; ) {
    const cars = drive();
    const led = ways.get(cars.find(({ position }) => position === 1)?.carNumber ?? '') ?? [];
    const behindLeader = ({ carNumber }: SimCar) => {
      const dist = ways.get(carNumber)?.at(-1) ?? 0;
      return (led.length - led.findLastIndex((at) => at <= dist) - 1) / 10;
    };
    for (const car of cars) {
      const ahead = cars.find(
        ({ classId, classPosition }) => classId === car.classId && classPosition === car.classPosition - 1,
      );
      // The first of a class has nobody ahead, and an interval that isn't known yet is allowed. A
      // wrong one is not.
      if (!ahead || car.classIntervalSec === null) continue;
      known += 1;
      const onRoad = behindLeader(car) - behindLeader(ahead);
      if (Math.abs(car.classIntervalSec - onRoad) > 3)
        wrong.push(`car ${car.carNumber}, ${weekend.time} s: ${car.classIntervalSec} instead of ${onRoad}`);
    }
  }
  expect(wrong).toEqual([]);
  // Without this the test would also pass if no interval were ever told. About 600 steps in the 60
  // s need five known intervals each on average.
  expect(known).toBeGreaterThan(3000);
});

const stopsIn = (state: SimState | null | undefined) => state?.cars.map((car) => car.pitStopCount) ?? [];

test('stops that were counted outlast a restart, also when the entries come before the cars', slow, () => {
  const { simulator, step, startAgain } = watch();
  while (simulator.weekend.session.kind !== 'race') step();
  let stops = stopsIn(step());
  while (!stops.includes(1)) stops = stopsIn(step());
  // The new race has no track, which step asks for only after the first reading. The entries are
  // therefore there before the cars of the next one.
  startAgain();
  let state = step();
  while (!state) state = step();
  expect(stopsIn(state)).toEqual(stops);
});

test('a race that is run again while the service is away has no stops of its first run', slow, () => {
  const first = watch();
  while (first.simulator.weekend.session.kind !== 'race') first.step();
  while (!stopsIn(first.step()).includes(1));
  // A second simulator starts its weekend from the beginning while the race gets what was saved in
  // the first. Undefined leaves the sound network in place.
  const again = watch(undefined, first.save());
  while (again.simulator.weekend.session.kind !== 'race') again.miss();
  // It must be seen under green again: the service comes back with nothing of the start, and has
  // to find out that this is another run.
  while (!again.simulator.weekend.race?.isUnderGreen) again.miss();
  let state = again.step();
  while (!state?.cars.length) state = again.step();
  expect(new Set(stopsIn(state))).toEqual(new Set([0]));
});

test('after a restart no car leaps, and its best lap stays the one that it was', slow, () => {
  const { simulator, step, miss, startAgain } = watch();
  const toldOf = (state: SimState | null) =>
    state?.cars.map(({ carNumber, bestLapNum }) => [carNumber, bestLapNum]);
  let before = step();
  while (simulator.weekend.session.kind !== 'qualifying' || simulator.weekend.time < 200)
    before = step() ?? before;
  startAgain();
  for (let i = 0; i < 50; i++) miss();
  let after: SimState | null = null;
  for (let i = 0; i < 20; i++) after = step() ?? after;
  // A leap would show as speed: a car at 180 km/h covers 250 m in the five seconds missed, which
  // within one reading of 0.1 s would be 9000 km/h. An empty list would pass here, but not the two
  // lines below.
  expect(Math.max(...(after?.cars.map((car) => car.topSpeedKph ?? 0) ?? []))).toBeLessThan(250);
  expect(toldOf(before)?.some(([, lap]) => lap)).toBe(true);
  expect(toldOf(after)).toEqual(toldOf(before));
});

test.for([
  ['a sound network', undefined, 1],
  ['one that loses, doubles and delays', badNetwork(), 5],
] as const)('a weekend over %s is the weekend that was driven', slow, ([, network, readings]) => {
  const { simulator, step } = watch(network);
  const { weekend } = simulator;
  const builder = new SnapshotBuilder({ log, useOfficialRows: false });
  /** The newest first. */
  let driven: SimState[] = [];
  const wrong: string[] = [];
  const seen = new Set<string>();
  let last: SimState | null = null;
  for (let state = step(); !weekend.isOver; state = step()) {
    // The last of driven is the oldest reading kept. While it still belongs to the session before,
    // the states around the change are not compared.
    if (state && driven.at(-1)?.sessionNum === state.sessionNum) {
      for (const { carNumber } of state.cars) {
        const row = rowOf(state, carNumber);
        const rows = driven.map((other) => rowOf(other, carNumber));
        // The others may have been heard a moment later.
        const isTrue = row?.every((value, i) => rows.some((other) => other?.[i] === value));
        if (!isTrue) wrong.push(`session ${state.sessionNum}, ${weekend.time} s, car ${carNumber}: ${row}`);
      }
      if (!state.cars.every((car) => isNear(car, driven))) wrong.push(`gap at ${weekend.time}`);
      seen.add(`${state.sessionKind} ${state.racePhase} ${state.flag}`);
      last = state;
    }
    // Added after the comparison, because the state of this step tells of the reading before. With
    // a bad network five readings are kept, since some cars are then heard later.
    driven = [builder.build(weekend.frame()), ...driven].slice(0, readings);
  }
  expect(wrong).toEqual([]);
  // A set keeps the order in which things were first seen, so this checks the course of the
  // weekend and not just its parts.
  expect([...seen]).toEqual([
    'practice racing none',
    'practice cooldown checkered',
    'qualifying racing none',
    'qualifying checkered checkered',
    'qualifying cooldown checkered',
    'race pre none',
    'race racing green',
    'race racing none',
    'race racing white',
    'race checkered checkered',
    'race cooldown checkered',
  ]);
  // Sector starts are compared in steps of 2 %: 18 stands for about 36 % of the lap and 35 for
  // about 70 %.
  expect(last?.sectorStartPct.map((start) => Math.round(start * 50))).toEqual([0, 18, 35]);
  const [end] = driven;
  expect(last?.sessionResults?.map(({ label, rows }) => [label, rows.map((row) => row.carNumber)])).toEqual(
    end?.sessionResults?.map(({ label, rows }) => [label, rows.map((row) => row.carNumber)]),
  );
  // The name has an umlaut, quotes and Chinese writing, and must come through the packets
  // unchanged.
  expect(last?.driverChanges.map(({ fromDriver }) => fromDriver)).toContain('Jürgen "李" Müller');
  expect(last?.driverChanges).toHaveLength(end?.driverChanges.length ?? 0);
});

test.for([
  ['for the first time', false],
  ['again', true],
] as const)('a connection that comes %s on the last lap ends no race', ([, isKnown]) => {
  const { simulator, race, step } = watch();
  const status = () => simulator.weekend.run.status();
  while (!simulator.weekend.race || status().racePhase !== 'racing') simulator.step();
  // Only the second case hears 300 readings, half a minute of the race, before the connection is
  // lost.
  for (let i = 0; isKnown && i < 300; i++) step();
  while (status().secRemaining !== 0) simulator.step();
  race.reconnect();
  const seen = new Set<string>();
  // A step without a state adds the word undefined to the set, which is why the set is searched
  // below and not compared as a whole.
  while (status().racePhase === 'racing') seen.add(`${step()?.racePhase}`);
  expect([...seen]).toContain('racing');
  expect([...seen]).not.toContain('checkered');
});

test.for([
  ['on their last lap', 'checkered', 5, undefined],
  ['in the pits', 'cooldown', 45, badNetwork()],
] as const)(
  'a race won unseen keeps its places, without gaps: back with cars %s',
  slow,
  ([, at, sec, network]) => {
    const { simulator, race, step, miss, ask } = watch(network);
    const { weekend } = simulator;
    const phase = () => weekend.run.status().racePhase;
    while (!weekend.race || phase() !== 'racing') step();
    for (let i = 0; i < 300; i++) step();
    // The moment of the win falls into what is missed; the extra seconds then let the cars get to
    // where the title has them.
    while (phase() !== at) miss();
    for (let i = 0; i < sec * 10; i++) miss();
    race.reconnect();
    ask();
    while (phase() !== 'cooldown') step();
    let last: SimState | null = null;
    for (let i = 0; i < 100; i++) last = step() ?? last;
    const places = weekend.frame().cars.toSorted((a, b) => (a.place ?? 0) - (b.place ?? 0));
    // Places and the six laps have to be right, but how far the others were behind at the flag was
    // not seen. Theirs must be null, not a guess.
    const expected = places.map(({ who }, i) => [who.carNumber, 6, i === 0 ? 0 : null]);
    const cars = last?.cars.toSorted((a, b) => a.position - b.position);
    expect(cars?.map((car) => [car.carNumber, car.lapsCompleted, car.finish?.gapToWinnerSec])).toEqual(
      expected,
    );
    expect(cars?.map((car) => [car.carNumber, car.lapsCompleted, car.gapToLeaderSec])).toEqual(expected);
    const rows = last?.sessionResults?.at(-1)?.rows;
    expect(rows?.map((row) => [row.carNumber, row.lapsComplete, row.gapToWinnerSec])).toEqual(expected);
  },
);
