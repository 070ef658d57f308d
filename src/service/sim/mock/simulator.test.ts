/*
 * Runs `MockSimulator` without its timer and checks the states it publishes. `watch` listens to
 * 'tick', hands each state with the one before it to `faultsOf`, strikes off the wanted moments as
 * they turn up and returns what is left of both, which long tests compare with `nothing`.
 * Listeners must be attached before time is advanced, as they get only what is published from then
 * on. The shorter tests advance to a moment and look at the latest snapshot, at two simulators
 * side by side, or at gaps collected over many ticks.
 */
import { expect, test } from 'vitest';
import { isPlaced, paceFlag } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { classGap, classOrders } from '#common/race/carTables.ts';
import { MockSimulator, type MockSimulatorOptions } from './simulator.ts';

/** Thousands of snapshots: long on a busy machine. */
const timeout = 60_000;
const log = { debug: () => {}, error: () => {} };

function simulator(options: Partial<MockSimulatorOptions> = {}) {
  // The clock stands still so that two simulators number their weekends alike: 1,700,000,000
  // seconds modulo 10,000,000 is 0, which makes the first one 50,000,000. Without it, comparing
  // whole snapshots could fail on that number.
  return new MockSimulator({ log, now: () => 1_700_000_000_000, ...options });
}

/** Whatever is wrong with a tick by itself, or after the one before. */
function faultsOf(state: SimState, before: SimState | null): string[] {
  const faults: string[] = [];
  const places = state.cars.map((car) => car.position).filter(isPlaced);
  places.sort((a, b) => a - b);
  // Sorted places must be 1, 2, 3 and so on: 1, 2, 2 fails at index 2, where 3 is due. Cars
  // without a place were filtered out before, so they are a fault only in a race.
  if (places.some((place, i) => place !== i + 1)) faults.push(`places ${places}`);
  const isRace = state.sessionKind === 'race';
  if (isRace && places.length !== state.cars.length) faults.push('a racing car without a place');
  const byPlace = state.cars.toSorted((a, b) => a.position - b.position);
  // An unknown gap becomes an empty list and drops out, so each gap is compared with the last
  // known one ahead of it.
  const gapsByPlace = byPlace.flatMap((car) => car.gapToLeaderSec ?? []);
  if (isRace && gapsByPlace.some((gap, i) => gap < (gapsByPlace[i - 1] ?? 0))) faults.push('gaps that fall');
  // Unlike the gaps, a time of 0 drops out as well as null; left in, it would count as faster than
  // the car ahead.
  const bests = byPlace.flatMap((car) => car.bestLapTimeSec || []);
  if (!isRace && bests.some((sec, i) => sec < (bests[i - 1] ?? 0))) faults.push('a slower car ahead');
  for (const ofClass of isRace ? classOrders(state.cars).values() : []) {
    const [first] = ofClass;
    const gaps = first ? ofClass.flatMap((car) => classGap(state.cars, first, car) ?? []) : [];
    // A millionth of a second is let through, so that rounding in calculated gaps is no fault.
    if (gaps.some((gap, i) => gap < (gaps[i - 1] ?? 0) - 1e-6)) faults.push('gaps that fall within a class');
  }
  // Laps and stops may fall back when a session or a weekend changes, so they are compared only
  // within one. For the first tick `before` is null and the comparison is false.
  const isSameSession = before?.sessionNum === state.sessionNum && before.subSessionId === state.subSessionId;
  for (const car of state.cars) {
    const gaps = [car.gapToLeaderSec, car.intervalSec, car.classIntervalSec];
    // Written as a negation so that NaN is a fault too; `gap < 0` would let it pass. The lap
    // position below is tested the same way.
    if (gaps.some((gap) => gap !== null && !(gap >= 0))) faults.push(`#${car.carNumber} gaps ${gaps}`);
    if (!(car.lapDistPct >= 0 && car.lapDistPct < 1)) faults.push(`#${car.carNumber} at ${car.lapDistPct}`);
    if ((car.speedKph ?? 0) > 340) faults.push(`#${car.carNumber} at ${car.speedKph} km/h`);
    const last = isSameSession && before?.cars.find((other) => other.carIdx === car.carIdx);
    if (last && car.lapsCompleted < last.lapsCompleted) faults.push(`#${car.carNumber} lost a lap`);
    if (last && car.pitStopCount < last.pitStopCount) faults.push(`#${car.carNumber} lost a stop`);
  }
  return faults.map((fault) => `${state.sessionNum}/${state.sessionTime}: ${fault}`);
}

const some = (test: (car: SimCar) => boolean) => (state: SimState) => state.cars.some(test);
const inRace = (test: (state: SimState) => boolean) => (state: SimState) =>
  state.sessionKind === 'race' && state.racePhase === 'racing' && test(state);

/** What a show needs to see at least once in a weekend on the oval. */
const shown: Record<string, (state: SimState) => boolean> = {
  'results of practice': (state) => (state.sessionResults ?? []).some((result) => result.kind === 'practice'),
  'a field that has qualified': (state) =>
    state.sessionKind === 'qualifying' && state.cars.every((car) => car.bestQualLapTimeSec !== null),
  'a grid that is ready': (state) => state.racePhase === 'pre' && state.gridReady?.ready === true,
  'start lights': (state) => state.startLight === 'set',
  'a green flag': (state) => state.flag === 'green' && state.startLight === 'go',
  'a fight': inRace(some((car) => car.position === 2 && (car.intervalSec ?? 9) < 0.3)),
  'a voice on the radio': (state) => state.radioTransmitCarIdx !== null,
  'a black flag': some((car) => car.carFlag === 'black'),
  'a stop under green': inRace(
    (state) => state.flag === 'none' && state.cars.some((car) => (car.pitBoxTimeSec ?? 0) > 5),
  ),
  'a spin onto the grass': some((car) => car.trackLoc === 'off-track' && car.trackSurfaceMaterial === 12),
  'incident points': some((car) => (car.incidentCount ?? 0) >= 4),
  'a caution': (state) => state.flag === 'caution' && state.paceCarIdx === state.cars.length,
  'a free pass': some((car) => ((car.paceFlags ?? 0) & paceFlag.freePass) !== 0),
  'a wave-around': some((car) => ((car.paceFlags ?? 0) & paceFlag.wavedAround) !== 0),
  'a restart grid': (state) =>
    state.oneToGreen && state.paceMode === 3 && state.cars.filter((car) => car.paceRow !== null).length > 20,
  'a car that is out': inRace(some((car) => car.trackLoc === 'not-in-world')),
  'a meatball flag': some((car) => car.carFlag === 'meatball'),
  'a fast repair': some((car) => car.fastRepairsUsed === 1),
  'a warning': some((car) => car.carFlag === 'warning'),
  'a blue flag': some((car) => car.carFlag === 'blue'),
  'a disqualification': some((car) => car.carFlag === 'dsq'),
  'a last lap': (state) => state.flag === 'white' && state.sessionLapsRemaining === 1,
  'a close finish': (state) =>
    state.racePhase === 'checkered' &&
    state.cars.some(
      (car) =>
        car.finish?.status === 'finished' && car.position === 3 && (car.finish.gapToWinnerSec ?? 9) < 1.5,
    ),
  'a classified field': (state) =>
    state.racePhase === 'cooldown' &&
    state.cars.filter((car) => car.finish?.status === 'finished').length > 20,
};

/** Drives on to the end of the race: what was wrong, and what never came. */
function watch(mock: MockSimulator, wanted: Record<string, (state: SimState) => boolean>) {
  const faults: string[] = [];
  const missing = new Map(Object.entries(wanted));
  let before: SimState | null = null;
  mock.on('tick', (state) => {
    // A lasting fault would come back in each tick, so collecting stops at ten. The tick that
    // reaches the limit still adds all of its own, so the list can be a little longer.
    if (faults.length < 10) faults.push(...faultsOf(state, before));
    // Deleting from a Map during its own loop is allowed: the entries not yet visited still get
    // their turn.
    for (const [name, isShown] of missing) if (isShown(state)) missing.delete(name);
    before = state;
  });
  mock.skipTo('cooldown');
  // Another 700 ticks, so that what belongs to the cooldown, such as more than 20 classified cars,
  // has time to show.
  mock.advance(70);
  return { faults, missing: [...missing.keys()] };
}

const nothing = { faults: [], missing: [] };

test('a weekend on the oval is sound in every tick and has all that a show needs', { timeout }, () => {
  const mock = simulator();
  expect(watch(mock, shown)).toEqual(nothing);

  const final = mock.getSnapshot();
  const table = final?.sessionResults?.find((result) => result.current)?.rows;
  const byPlace = final?.cars.toSorted((a, b) => a.position - b.position);
  // Without a snapshot both sides would be undefined and equal; the distance below then fails the
  // test.
  expect(table?.map((row) => row.carNumber)).toEqual(byPlace?.map((car) => car.carNumber));
  expect(final?.raceDistanceCompleted).toBe(16);
});

test('the road race brings driver changes, rain and a single-file restart', { timeout }, () => {
  const wanted: typeof shown = {
    'lights that go out': (state) => state.startLight === 'ready' && state.standingStart,
    'a local yellow': inRace((state) => state.flag === 'yellow'),
    'a driver change': (state) => state.driverChanges.length > 0,
    'rain tyres on a wet track': (state) =>
      state.trackWetness === 5 && state.cars.filter((car) => car.tyreCompound === 'W').length > 10,
    'a single-file line-up': (state) => state.oneToGreen && state.paceMode === 2,
  };
  // Starting at the grid, the sessions before it are driven but not published, so `watch` sees
  // only what comes from there on.
  expect(watch(simulator({ event: 'road', start: 'grid' }), wanted)).toEqual(nothing);
});

test('nobody takes a car over on his way out of the garage', () => {
  const mock = simulator({ event: 'road', start: 'qualifying' });
  mock.advance(1);
  expect(mock.getSnapshot()).toMatchObject({ sessionKind: 'qualifying', driverChanges: [] });
});

test('behind the winner gaps go on to what they are at the line: other classes have most of a lap to race', {
  timeout,
}, () => {
  const mock = simulator({ event: 'road', start: 'grid' });
  const racing = new Map<number, number | null>();
  const off: number[] = [];
  let most = 0;
  mock.on('tick', ({ cars }) => {
    for (const { carIdx, finish, gapToLeaderSec: gap } of cars) {
      const before = racing.get(carIdx);
      // While a car is running, its latest gap overwrites the one before, so the last gap before
      // the line is what remains.
      if (finish?.status === 'running') racing.set(carIdx, gap);
      else if (before !== undefined && finish?.status === 'finished') {
        // Forgetting the car makes it count once, at the first tick that shows it as finished.
        racing.delete(carIdx);
        // A gap of 61.2 s that ends as 61.5 s gives 0.3. A missing one gives Infinity, or NaN if
        // both are missing, and either fails the last check.
        off.push(Math.abs((gap ?? Infinity) - (before ?? Infinity)));
        most = Math.max(most, gap ?? 0);
      }
    }
  });
  mock.skipTo('cooldown');
  // Guards the check below, which an empty list would pass, since `Math.max()` of nothing is
  // -Infinity. It also asks for a car that finished more than 50 s behind.
  expect([off.length > 10, most > 50]).toEqual([true, true]);
  expect(Math.max(...off)).toBeLessThan(0.5);
});

test('an endurance race is run by four classes, also with the largest field', { timeout }, () => {
  const wanted: typeof shown = {
    'four leaders': inRace((state) => state.cars.filter((car) => car.classPosition === 1).length === 4),
    'a caution': (state) => state.flag === 'caution',
  };
  expect(watch(simulator({ event: 'endurance', start: 'grid', cars: 64 }), wanted)).toEqual(nothing);
});

test('a club race has no classes, and long names', () => {
  const mock = simulator({ event: 'club', start: 'green' });
  mock.advance(1);
  const { cars = [] } = mock.getSnapshot() ?? {};
  // With no snapshot the set is empty and the test fails here; `every` on the next line would
  // accept an empty list.
  expect(new Set(cars.map((car) => `${car.classId} ${car.className}`))).toEqual(new Set(['0 ']));
  expect(cars.every((car) => car.classPosition === car.position)).toBe(true);
  expect(Math.max(...cars.map((car) => car.driverName.length))).toBeGreaterThan(30);
});

test('a weekend without the wanted moment begins as usual', { timeout }, () => {
  // The search for a caution drives the oval weekend to its end in vain; `#prepare` then looks for
  // qualifying in the weekend that follows, the road race.
  const mock = simulator({ start: 'caution', cars: 3 });
  mock.advance(1);
  expect(mock.getSnapshot()?.sessionKind).toBe('qualifying');
});

test('the second heat race starts with the first eight turned round', () => {
  const mock = simulator({ heats: true, start: 'cooldown' });
  mock.advance(80);
  mock.skipTo('grid');
  mock.advance(1);
  expect(mock.getSnapshot()).toMatchObject({
    roundLabel: 'FEATURE',
    gridCheck: { kind: 'feature', invert: 8, detected: true, outOfPlace: 0 },
  });
});

test('the same seed drives the same race, however the time is cut', () => {
  const whole = simulator({ start: 'green', cars: 12 });
  const cut = simulator({ start: 'green', cars: 12 });
  whole.advance(40);
  // Overrides are laid over the published state only, so neither the red flag nor the missing
  // times may leave a trace in the race itself.
  cut.setOverrides({ flag: 'red', stress: { nullTiming: true } });
  for (let step = 0; step < 400; step++) cut.advance(0.1);
  // While `still` is set, the last state is published again and no step is simulated, so these 20
  // seconds must not count.
  cut.setOverrides({ still: true });
  cut.advance(20);
  cut.clearAllOverrides();
  // One more step for both: `cut` last published under its overrides and needs a new tick without
  // them. Both then stand at 40.1 s.
  whole.advance(0.1);
  cut.advance(0.1);
  expect(cut.getSnapshot()).toEqual(whole.getSnapshot());
  const other = simulator({ start: 'green', cars: 12, seed: 2 });
  other.advance(40.1);
  expect(other.getSnapshot()?.cars).not.toEqual(whole.getSnapshot()?.cars);
});

test('while the rain slows everybody down, gaps stay what lies between the cars on the road', {
  timeout,
}, () => {
  const mock = simulator({ event: 'endurance', start: 'green' });
  mock.advance(0.1);
  const { racers } = mock.weekend;
  const ways: number[][] = [];
  // `dist` changes as the cars move, so the numbers are copied at each tick. Afterwards the index
  // in `ways` is the time in tenths of a second.
  mock.on('tick', () => ways.push(racers.map(({ dist }) => dist)));
  mock.advance(370);
  const { cars = [] } = mock.getSnapshot() ?? {};
  const leads = racers.findIndex(
    ({ carIdx }) => cars.find(({ position }) => position === 1)?.carIdx === carIdx,
  );
  const off = racers.flatMap(({ carIdx, dist, where, visit }) => {
    const gap = cars.find((car) => car.carIdx === carIdx)?.gapToLeaderSec ?? 0;
    // Finds the last tick at which the leader was no further than this car is now. With 3700 ticks
    // and a hit at index 3579, that is 120 ticks ago, or 12 s.
    const sinceLeader = (ways.length - 1 - ways.findLastIndex((way) => (way[leads] ?? 0) <= dist)) * 0.1;
    const isOnLeadLap = (racers[leads]?.dist ?? 0) - dist < 1;
    // Cars in the pits, called in, or a lap or more down are left out.
    return where === 'track' && !visit && isOnLeadLap ? [Math.abs(gap - sinceLeader)] : [];
  });
  // Makes sure that enough cars were compared, as the maximum of an empty list would pass below.
  expect(off.length).toBeGreaterThan(8);
  expect(Math.max(...off)).toBeLessThan(1);
});
