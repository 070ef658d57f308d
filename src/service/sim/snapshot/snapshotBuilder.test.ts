/*
 * Feeds generated race frames tick by tick to a SnapshotBuilder and checks the states that come
 * back. A runner pairs one race with one builder, and its run function asks the race for a frame,
 * lets a patch change the cars in it and hands it to the builder. The builder remembers what it
 * has seen, so successive runs in a test continue one history and their times have to go on from
 * each other, unless a clock that is set back is what the test is about. Independent histories get
 * a runner each. Restarts are played by passing what save() returns, mostly by way of JSON, to a
 * second builder as its restore option.
 */
import { expect, test } from 'vitest';
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { lapsDownTo } from '#common/race/lapsDown.ts';
import { isNotRunning } from '#common/race/raceStates.ts';
import { type RawRaceOptions, rawRace } from '../../../../tests/lib/rawRace.ts';
import { resultRow } from '../../../../tests/lib/resultRow.ts';
import type { RawCar, RawFrame } from '../types.ts';
import { SnapshotBuilder, type SnapshotBuilderOptions } from './snapshotBuilder.ts';

const log = { debug: () => {} };
/**
 * Given to frame as an override, this marks a tick as one from a replay, while the session time
 * goes on as the test sets it.
 */
const replay = { state: 'playing', speed: 1, slowMotion: false, frame: 1, framesToLive: 900 } as const;

/**
 * The race and the builder are made together, and the race's own members are returned beside run,
 * so a test can also build single frames by hand on the same builder. The builder options come
 * after the log and may replace it.
 */
function runner(options: RawRaceOptions = {}, builderOptions: Partial<SnapshotBuilderOptions> = {}) {
  const race = rawRace(options);
  const builder = new SnapshotBuilder({ log, ...builderOptions });
  /** Ten ticks a second, both ends included; answers the last state. */
  const run = (
    from: number,
    to: number,
    patch?: (car: RawCar, time: number) => Partial<RawCar>,
    each?: (state: SimState) => void,
  ) => {
    // The first tick is built ahead of the loop and is not shown to the callback, which therefore
    // sees states from the second tick on. With from equal to to the loop does not run at all, and
    // exactly one frame is built.
    let state = builder.build(race.frame(from, patch && ((car) => patch(car, from))));
    // Whole tenths are counted, instead of adding 0.1 again and again, so that rounding errors do
    // not pile up: from 15 to 70 the ticks are 151 to 700, and the last one is exactly 70. Tests
    // that switch at a given second depend on this.
    for (let tick = Math.round(from * 10) + 1; tick <= Math.round(to * 10); tick++) {
      state = builder.build(race.frame(tick / 10, patch && ((car) => patch(car, tick / 10))));
      each?.(state);
    }
    return state;
  };
  return { ...race, builder, run };
}

/**
 * Found by its number, not by its index in the list; undefined if the state has no such car, which
 * then fails the expectation made on it.
 */
const carOf = (state: SimState, carIdx: number) => state.cars.find((car) => car.carIdx === carIdx);

// Unlike test.each, test.for hands over each row as one tuple, hence the destructured parameter
// below. The rows cover both kinds of order with a lap count that comes on time, and the live
// order with one that comes 0.3 s late.
test.for([
  [false, 0],
  [true, 0],
  [true, 0.3],
] as const)(
  'a whole race stays sound in every tick, live order %s, lap counts %s s late',
  ([liveOrder, countLagSec]) => {
    const { run, builder, greenAt, finishAt } = runner({ cars: 20, countLagSec });
    builder.setLiveOrder(liveOrder);
    // Faults are gathered with their session time and compared once at the end, so a failure shows
    // every tick that went wrong and not just the first.
    const faults: string[] = [];
    let before: SimState | null = null;
    // Its own gaps are from the last line crossing: here each shows where it was taken without need.
    const steppedGap = () => ({ gapSec: 60 });
    // The 60 s from the patch lie far above the limit of 8 s checked below, so a gap taken from
    // there is reported as a fault.
    const final = run(greenAt - 5, finishAt + 20, steppedGap, (state) => {
      const at = (text: string) => faults.push(`${state.sessionTime}: ${text}`);
      // The numeric comparison is needed with 20 cars, as the default sort puts 10 before 2.
      // Sorted, the places have to be 1 to 20, with none missing or given twice.
      const places = state.cars.map((car) => car.position).sort((a, b) => a - b);
      if (places.some((place, i) => place !== i + 1)) at(`places ${places}`);
      for (const car of state.cars) {
        // There is no earlier state in the first call, so laps and places are compared from the
        // second call on. Nobody overtakes in this race, and any change of place is a fault.
        const last = before && carOf(before, car.carIdx);
        if (last && car.lapsCompleted < last.lapsCompleted) at('laps fell');
        if (last && last.position !== car.position) at(`car ${car.carIdx} moved to ${car.position}`);
        // A gap of null counts as 0 and passes. The cars start 0.1 s apart and lose 0.05 s per
        // place and lap, so the last of 20 is 19 * 0.3 = 5.7 s behind after four laps, inside the
        // limit of 8 s.
        if ((car.gapToLeaderSec ?? 0) < 0 || (car.gapToLeaderSec ?? 0) > 8) at(`gap ${car.gapToLeaderSec}`);
        // The band has to hold the slowest car too: with about 30.95 s a lap instead of 30 s it is
        // some 9 km/h slower than the first. A null speed and the first two seconds after the
        // green are left out.
        if (state.racePhase === 'racing' && car.speedKph !== null && Math.abs(car.speedKph - 284) > 10) {
          if (state.sessionTime > greenAt + 2) at(`speed ${car.speedKph}`);
        }
      }
      before = state;
    });
    expect(faults).toEqual([]);
    expect(final).toMatchObject({ sessionLapsScheduled: 4, raceDistanceCompleted: 4 });
    expect(final.cars[1]).toMatchObject({
      carIdx: 1,
      startPosition: 2,
      finish: { status: 'finished', lapsDown: 0 },
    });
    // 0.1 s from the grid and 4 laps of 0.05 s each make 0.3 s; one digit of precision allows 0.05
    // s either way.
    expect(final.cars[1]?.finish?.gapToWinnerSec).toBeCloseTo(0.3, 1);
    expect(final.cars[1]?.sectorTimes.map((sec) => Math.round(sec ?? 0))).toEqual([10, 10, 10]);
  },
);

test('who crosses the line just before the green is no lap ahead once all others have crossed it', () => {
  const { builder, frame, greenAt } = runner();
  const gaps = Array.from({ length: 30 }, (_, tick) => {
    // Ticks 0 to 3 are still in the phase before the green although their time is greenAt or
    // later, so cars cross the line in them. From tick 4 on, at 0.4 s, the frame's own phase
    // stands.
    const isGreen = tick > 3;
    const { cars } = builder.build(
      frame(greenAt + tick / 10, undefined, isGreen ? {} : { racePhase: 'pre' }),
    );
    return cars.map(({ gapToLeaderSec }) => gapToLeaderSec ?? 0);
  });
  // One lap too many for the leader would show as a gap of about 30 s. Taking the largest over all
  // ticks and cars catches it even if it lasts for a single tick.
  expect(Math.max(...gaps.flat())).toBeLessThan(2);
});

test('the last lap and its sectors stay those of the race on the cool-down lap', () => {
  const { run, greenAt, finishAt } = runner();
  // Five laps are one more than the race has, so 75 s is the time of the cool-down lap. If it were
  // taken over, the lap times told at the end would differ from those told when all were home.
  const slowly = ({ laps }: RawCar) => (laps === 5 ? { lastSec: 75 } : {});
  const home = run(greenAt - 5, finishAt + 5, slowly);
  const parked = run(finishAt + 5.1, finishAt + 50, slowly);
  const toldOf = ({ cars }: SimState) => cars.map((car) => [car.lastLapTimeSec, car.sectorTimes]);
  expect(toldOf(parked)).toEqual(toldOf(home));
});

test.each([
  ['before the line', 0.995],
  ['just after the line', 1.005],
])('the formation lap leaves no sector times in the race, green %s', (_, driven) => {
  const { run, greenAt } = runner();
  // The formation lap is driven at 40 s a lap and the race at 30 s. Both are reckoned from the
  // green, so the position does not jump when the pace changes there.
  const drive = (_: RawCar, time: number) => {
    const lapSec = time < greenAt ? 40 : 30;
    return { pct: (driven + (time - greenAt) / lapSec) % 1 };
  };
  const sectorsOf = (state: SimState) => state.cars[0]?.sectorTimes.map((sec) => sec && Math.round(sec));
  // Nine seconds after the green the car is at 0.295 or 0.305 of the lap, short of the end of the
  // first sector at a third. A time shown here could only come from the formation lap.
  expect(sectorsOf(run(0, greenAt + 9, drive))).toEqual([null, null, null]);
  // At 29 s it is at about 0.96 or 0.97, so two sectors are complete and the third is still open.
  expect(sectorsOf(run(greenAt + 9.1, greenAt + 29, drive))).toEqual([10, 10, null]);
});

test('the sector in which cars are when the sectors become known is timed for all of them', () => {
  const { run, frame, builder, greenAt } = runner({ cars: 3 });
  // For 35 s the frames hold no sector boundaries. The leader is then 5 s into the second lap, in
  // the middle of the first sector.
  for (let time = greenAt - 5; time < greenAt + 35; time += 0.1) {
    const { state, ...rest } = frame(time);
    builder.build({ ...rest, state: { ...state, sectorStartPct: [] } });
  }
  // The first sector ends about 40 s after the green. The expected 10 s reach back to the line
  // crossing at 30 s, which came before the boundaries were known.
  const { cars } = run(greenAt + 35, greenAt + 42);
  expect(cars.map(({ sectorTimes }) => sectorTimes.map((sec) => sec && Math.round(sec)))).toEqual(
    cars.map(() => [10, null, null]),
  );
});

/** The second car enters the pits at 60 s, stands from 65 to 75 s and leaves at 80 s; three cars pass it. */
function pitting({ who, place }: RawCar, time: number): Partial<RawCar> {
  if (time < 60) return {};
  // Places lost so far: none until 70 s, two until 80 s and three after that, which puts the
  // second car fourth and then fifth.
  const lost = time < 70 ? 0 : time < 80 ? 2 : 3;
  // The cars that have passed move up by one, so that no place is held twice: at 75 s cars 2 and 3
  // are second and third, car 1 is fourth and car 4 stays fifth.
  if (who.carIdx !== 1) return { place: who.carIdx > 1 && who.carIdx <= 1 + lost ? place - 1 : place };
  // Once out of the pits the car keeps the lost places, but its position and laps are again those
  // of the unpatched race.
  if (time >= 80) return { place: 2 + lost };
  const isStanding = time >= 65 && time < 75;
  const loc = isStanding ? 'in-pit-stall' : 'approaching-pits';
  const pct = time < 65 ? 0.3 : 0.31;
  return { onPitRoad: true, loc, pct, speedKph: isStanding ? 0 : 60, place: 2 + lost };
}

test('a pit stop counts in the tick in which it ends, and costs places', () => {
  const { run } = runner();
  // At 70 s the car has been on pit road for 10 s and in its box for 5 s, and the stop does not
  // count yet.
  expect(carOf(run(15, 70, pitting), 1)).toMatchObject({ pitTimeSec: 10, pitBoxTimeSec: 5, pitStopCount: 0 });
  // The car left its box at 75 s, so the box time has stopped at 10 s although it is on pit road
  // until 80 s.
  expect(carOf(run(70.1, 79.9, pitting), 1)?.pitBoxTimeSec).toBeCloseTo(10);
  // A single tick, the first one off pit road: the count, the lap and the places from second to
  // fifth must be there at once, not a tick later.
  const out = carOf(run(80, 80, pitting), 1);
  expect(out).toMatchObject({ pitStopCount: 1, pitTimeSec: null, lastPitLap: 2, pitRoadDelta: -3 });
  expect([out?.lastPitLaneSec, out?.lastPitBoxSec]).toEqual([expect.closeTo(20), expect.closeTo(10)]);
  expect(carOf(run(80.1, 81, pitting), 1)).toMatchObject({ pitCycleDelta: -3, stintCount: 2 });
});

test.for([
  ['that was joined late', {}, 0, 2],
  ['whose simulator tells nothing of the pits', { arePitsUntold: true }, null, null],
] as const)('in a race %s nobody knows how long a stint has lasted', ([, told, stintLap, lastPitLap]) => {
  // Watching begins at 55 s, well into the race, where other tests start with the grid. Stops
  // before that may have been missed.
  const { run } = runner();
  // What the row tells is spread last, so it wins over the values of the pit stop.
  const drive = (car: RawCar, time: number) => ({ ...pitting(car, time), ...told });
  const unknown = { pitStopsMissed: true, stintCount: null };
  expect(carOf(run(55, 59, drive), 1)).toMatchObject({ ...unknown, stintLap: null, stintTimeSec: null });
  // A stop seen from entry to exit starts a new stint at lap 0, yet the number of stints stays
  // unknown, as earlier ones may have gone unseen. If the pits are untold, the stop is not known
  // either.
  const state = run(59.1, 80, drive);
  expect(carOf(state, 1)).toMatchObject({ ...unknown, stintLap, lastPitLap });
  // A stint whose beginning is unknown is not recorded when it ends.
  expect(state.stintHistory).toEqual([]);
});

test('drivers who change in the pits end one stint, not two', () => {
  const { run } = runner({ teamRacing: true });
  const second = rawRace({ teamRacing: true }).drivers.map((who) => ({
    ...who,
    custId: 900,
    driverName: 'Second',
  }));
  // The driver changes at 70 s, while the car stands in its box. One lap reads 30.1 s and two read
  // 30.2 s; with no laps the spread adds nothing and the frame's own value stays.
  const drive = (car: RawCar, time: number) => ({
    ...pitting(car, time),
    ...(car.who.carIdx === 1 && time >= 70 && { who: second[1] }),
    ...(car.laps && { lastSec: 30 + car.laps / 10 }),
  });
  expect(carOf(run(15, 69.9, drive), 1)).not.toHaveProperty('lastLapByTeamMate');
  // The lap of 30.1 s was finished by Driver 2, so it is marked as a team-mate's as soon as Second
  // sits in the car.
  const changed = run(70, 75, drive);
  expect(carOf(changed, 1)).toMatchObject({ lastLapTimeSec: 30.1, lastLapByTeamMate: true });
  expect(carOf(changed, 1)).toMatchObject({ driverName: 'Second', stintCount: 2, stintTimeSec: 0 });
  // The stint is written down at the change, with the time in the pit lane still open because the
  // car has not left yet.
  expect(changed.stintHistory).toMatchObject([{ driver: 'Driver 2', stintCount: 1, pitLaneSec: null }]);
  const state = run(75.1, 90, drive);
  expect(carOf(state, 1)).not.toHaveProperty('lastLapByTeamMate');
  expect(state.driverChanges).toMatchObject([
    { carIdx: 1, fromDriver: 'Driver 2', toDriver: 'Second', atLap: 2 },
  ]);
  // Leaving the pits fills in the 20 s in the entry that is there already. A second entry would
  // mean that the exit had ended another stint.
  expect(state.stintHistory).toMatchObject([
    { driver: 'Driver 2', stintCount: 1, laps: 1, endedAtLap: 1, pitLaneSec: expect.closeTo(20) },
  ]);
  expect(carOf(state, 1)).toMatchObject({ driverName: 'Second', stintCount: 2, pitStopCount: 1 });
});

test('in a box behind the line the driver changes on the lap of the stop', () => {
  const { run, greenAt } = runner({ teamRacing: true });
  // The second car enters the pits 57 s after the green, crosses the line at 60 s, stands at 0.04
  // of the next lap from 62 s and changes drivers at 65 s.
  const drive = ({ who }: RawCar, time: number): Partial<RawCar> => {
    const sec = time - greenAt;
    if (who.carIdx !== 1 || sec < 57) return {};
    const second = sec >= 65 && { who: { ...who, custId: 900, driverName: 'Second' } };
    if (sec >= 75) return { ...second };
    const isStanding = sec >= 62;
    const loc = isStanding ? 'in-pit-stall' : 'approaching-pits';
    return { ...second, onPitRoad: true, loc, ...(isStanding && { pct: 0.04, speedKph: 0 }) };
  };
  const state = run(greenAt - 5, greenAt + 80, drive);
  expect(carOf(state, 1)).toMatchObject({ driverName: 'Second', lapsCompleted: 2, lastPitLap: 2 });
  // The change comes after the line was crossed, but it is told for lap 2, the same lap as the
  // stop.
  expect(state.driverChanges).toMatchObject([{ toDriver: 'Second', atLap: 2 }]);
});

test('who takes over in the rain has best sectors of his own, beside those that the car drove in the dry', () => {
  const { run, builder, greenAt } = runner({ teamRacing: true });
  const rainFrom = greenAt + 60;
  // From the rain on half of the time is taken off again, so the cars go at half speed and a
  // sector takes 20 s instead of 10 s.
  const drive = ({ who }: RawCar, time: number) => ({
    pct: ((time - greenAt - Math.max(0, time - rainFrom) / 2) / 30 + 1) % 1,
    ...(who.carIdx === 1 && time >= rainFrom && { who: { ...who, custId: 900, driverName: 'Second' } }),
  });
  // 45 s of rain cover as much road as 22.5 dry seconds, three quarters of a lap. Second has thus
  // completed two sectors of his own and not yet the third.
  const { cars } = run(greenAt, rainFrom + 45, drive);
  const rounded = (times: readonly (number | null)[] = []) => times.map((sec) => sec && Math.round(sec));
  expect(rounded(cars[1]?.sectorBests)).toEqual([10, 10, 10]);
  expect(rounded(cars[1]?.ownSectorBests).slice(0, 2)).toEqual([20, 20]);
  // A car with one driver has no list of its own bests beside that of the car.
  expect(cars[2]).not.toHaveProperty('ownSectorBests');
  // Going through JSON makes sure that what is saved survives being written as text, where a Map
  // or an undefined would be lost.
  const restore = JSON.parse(JSON.stringify(builder.save()));
  const restarted = runner({ teamRacing: true }, { restore }).run(rainFrom + 46, rainFrom + 46, drive);
  expect(restarted.cars[1]?.ownSectorBests).toEqual(cars[1]?.ownSectorBests);
});

test('a lap whose last metres a team-mate drove from the box is none of his', () => {
  const { run } = runner({ teamRacing: true });
  // Someone else sits in the car for two seconds before Second does. He must not get a lap or a
  // best either.
  const sitting = (time: number) =>
    time < 72 ? { custId: 901, driverName: 'By mistake' } : { custId: 900, driverName: 'Second' };
  // The later spreads overrule the pit stop: the box is at 0.97 of the lap, and the line is
  // crossed when the car leaves at 80 s. That lap, stop included, reads 95 s.
  const drive = (car: RawCar, time: number) => ({
    ...pitting(car, time),
    ...(car.who.carIdx === 1 && { pct: time < 80 ? 0.97 : 0.1, laps: time < 80 ? 1 : 2 }),
    ...(car.who.carIdx === 1 && time >= 70 && { who: { ...car.who, ...sitting(time) } }),
    ...(car.laps && { lastSec: time < 80 ? 30.1 : 95 }),
  });
  const state = run(15, 90, drive);
  expect(carOf(state, 1)).toMatchObject({ driverName: 'Second', lastLapByTeamMate: true });
  // The lap ended with Second in the car, but he drove the last three hundredths of it, so the one
  // best on record is that of Driver 2.
  expect(state.driverBests.filter(({ carIdx }) => carIdx === 1).map(({ driverName }) => driverName)).toEqual([
    'Driver 2',
  ]);
});

test('laps that were driven while the simulator was away are none of a driver who took over meanwhile', () => {
  const { run } = runner({ teamRacing: true });
  // Two laps read 29.8 s and one reads 29.9 s. The second lap is thus the quickest so far, and it
  // ends in the time that nobody sees.
  const drive = ({ who, laps }: RawCar, time: number) => ({
    ...(who.carIdx === 1 && time > 60 && { who: { ...who, custId: 900, driverName: 'Second' } }),
    ...(laps && { lastSec: 30 - laps / 10 }),
  });
  run(15, 60, drive);
  // No frames are built between 60 and 85 s. The new driver shows up together with the lap of 29.8
  // s, which goes to Driver 2, the last one seen in the car.
  const state = run(85, 90, drive);
  expect(carOf(state, 1)).toMatchObject({
    driverName: 'Second',
    lastLapTimeSec: 29.8,
    lastLapByTeamMate: true,
  });
  expect(state.driverBests.filter(({ carIdx }) => carIdx === 1)).toMatchObject([
    { driverName: 'Driver 2', bestLapSec: 29.8 },
  ]);
});

test('who took over at a stop while nobody watched has driven the lap after it himself', () => {
  const { run, greenAt } = runner({ teamRacing: true });
  // The car is in its box from 50 to 60 s after the green and changes drivers at 56 s. The change
  // and the exit both fall between the two runs, which see it up to 55 s and from 80 s on.
  const drive = ({ who, laps }: RawCar, time: number): Partial<RawCar> => {
    const sec = time - greenAt;
    return {
      ...(who.carIdx === 1 && sec > 50 && sec < 60 && { onPitRoad: true, loc: 'in-pit-stall' }),
      ...(who.carIdx === 1 && sec > 56 && { who: { ...who, custId: 900, driverName: 'Second' } }),
      ...(laps && { lastSec: 30 - laps / 10 }),
    };
  };
  run(greenAt - 5, greenAt + 55, drive);
  // The third lap runs from 60 to 90 s after the green. As the car was last seen in its box, that
  // whole lap of 30 - 0.3 = 29.7 s is Second's own.
  const car = carOf(run(greenAt + 80, greenAt + 98, drive), 1);
  expect(car).toMatchObject({ driverName: 'Second', lapsCompleted: 3, lastLapTimeSec: 29.7 });
  expect(car).not.toHaveProperty('lastLapByTeamMate');
});

test('who leaves the car on the grid has not driven its first lap', () => {
  const { run, greenAt } = runner({ teamRacing: true });
  // The cars stand at 0.98 of the lap until the green, and the driver changes 3 s before it. Had
  // the change been put down to a lap in progress, the first lap of the race would be marked as a
  // team-mate's.
  const drive = ({ who, laps }: RawCar, time: number) => ({
    ...(time < greenAt && { pct: 0.98 }),
    ...(who.carIdx === 1 && time > greenAt - 3 && { who: { ...who, custId: 900, driverName: 'Second' } }),
    ...(laps && { lastSec: 30 }),
  });
  const state = run(greenAt - 5, greenAt + 35, drive);
  expect(carOf(state, 1)).not.toHaveProperty('lastLapByTeamMate');
  expect(state.driverBests.filter(({ carIdx }) => carIdx === 1)).toMatchObject([{ driverName: 'Second' }]);
});

test('a lap through the pits says who has driven, but is marked, and counts only until there is a whole one', () => {
  const { run } = runner();
  // In more and more rain the whole ones are slower.
  const drive = (car: RawCar, time: number) => ({
    ...pitting(car, time),
    lastSec: car.who.carIdx === 1 && (car.laps ?? 0) < 2 ? null : 80 + (car.laps ?? 0),
  });
  // Each call starts again at 15 s on the same builder. A clock that goes back means another
  // event, so nothing is left of the call before.
  const bestAt = (until: number) => run(15, until, drive).driverBests.find(({ carIdx }) => carIdx === 1);
  expect(bestAt(100)).toMatchObject({ atLap: 2, isPitLap: true });
  // The lap through the pits took 82 s and the whole one 83 s. The slower one becomes the best all
  // the same, and the other is kept beside it as pitLap.
  expect(bestAt(200)).toMatchObject({ atLap: 3, pitLap: { lap: 2 } });
  expect(bestAt(200)).not.toHaveProperty('isPitLap');
});

test('where the lap of qualifying stays the best one, the race has its own as soon as one is driven', () => {
  const { run, greenAt } = runner();
  const bestAt = (from: number, until: number) => {
    // The frames name the lap of 29 s throughout, so the change to the race's own lap has to come
    // from the laps the builder has seen.
    const [car] = run(from, until, () => ({ bestSec: 29, bestLapNum: 7 })).cars;
    return [car?.bestLapTimeSec, car?.bestLapNum, car?.bestLapFromQual];
  };
  expect(bestAt(greenAt, greenAt + 20)).toEqual([29, 7, true]);
  // The first lap of the race takes 30 s. It replaces the 29 s although it is slower, and the mark
  // of qualifying goes.
  expect(bestAt(greenAt + 20.1, greenAt + 40)).toEqual([30, 1, undefined]);
});

test('a deleted lap is no driver’s best', () => {
  const { run, greenAt } = runner();
  // The first lap reads 28 s and is deleted. These values stay until half a second after the
  // second lap has ended at 60 s, and in that time they must not be taken for the second lap.
  const cut = (_: RawCar, time: number) =>
    time < greenAt + 60.5 ? { lastSec: time < greenAt + 30 ? null : 28, isLastDeleted: true } : {};
  const { driverBests, cars } = run(greenAt, greenAt + 50, cut);
  // Nothing but the deleted lap has been driven by now, so there is no best at all.
  expect([driverBests, cars[0]?.lastLapDeleted]).toEqual([[], true]);
  expect(run(greenAt + 50.1, greenAt + 70, cut).driverBests[0]).toMatchObject({ bestLapSec: 30, atLap: 2 });
});

test('the sectors of a deleted lap are nobody’s best, those of the laps around it are', () => {
  const { run, greenAt } = runner();
  const cutFrom = greenAt + 30;
  // 30 s, then one that is cut in 24 s, then 30 s again.
  const drive = ({ who }: RawCar, time: number) => {
    if (who.carIdx !== 0) return {};
    const sec = time - greenAt;
    // The cut lap runs from 30 to 54 s after the green, with sectors of 8 s. Its end falls at laps
    // = 2, where the third formula takes over without a jump.
    const laps = sec < 30 ? sec / 30 : sec < 54 ? 1 + (sec - 30) / 24 : 2 + (sec - 54) / 30;
    // The lap time and the deletion are told 1 s after the line: the cut lap ends at 54 s and is
    // known as deleted from 55 s until the next one is told at 85 s.
    const isCut = sec >= 55 && sec < 85;
    return {
      pct: laps % 1,
      laps: Math.floor(laps),
      lastSec: sec < 31 ? null : isCut ? 24 : 30,
      isLastDeleted: isCut,
    };
  };
  // The end comes first here and the start second.
  const seen = (until: number, from: number) => {
    const [car] = run(from, until, drive).cars;
    return [car?.sectorBests?.map((sec) => sec && Math.round(sec)), car?.lastLapTones];
  };
  // 20 s into the cut lap two of its sectors are complete. Nobody knows yet that it will be
  // deleted, so their 8 s count for now.
  expect(seen(cutFrom + 20, greenAt)[0]).toEqual([8, 8, 10]);
  // 66 s after the green the deletion is known. The two sectors of 8 s are taken back, the 10 s
  // from the first lap return, and the tones of the deleted lap are all none.
  expect(seen(cutFrom + 36, cutFrom + 20.1)).toEqual([
    [10, 10, 10],
    ['none', 'none', 'none'],
  ]);
  expect(seen(cutFrom + 60, cutFrom + 36.1)[0]).toEqual([10, 10, 10]);
});

test('stints end with the race, not with the roll-out lap nor with who gets in after it', () => {
  const { run, finishAt } = runner({ teamRacing: true });
  const stintsOf = ({ cars, stintHistory }: SimState) => [
    stintHistory,
    ...cars.map((car) => [car.stintLap, car.stintTimeSec, car.stintCount]),
  ];
  // All cars are home by now, and what is told here about their stints is final.
  const home = stintsOf(run(15, finishAt + 10));
  // From 40 s after the finish every car has another driver, each with a number of his own. During
  // the race this would end a stint in all of them.
  const getsIn = ({ who }: RawCar, time: number) =>
    time > finishAt + 40 ? { who: { ...who, custId: 900 + who.carIdx, driverName: 'Second' } } : {};
  expect(stintsOf(run(finishAt + 10.1, finishAt + 60, getsIn))).toEqual(home);
});

test('a replay shows its own motion and changes nothing else', () => {
  const played = runner();
  // This one sees the same race without the replay and provides what the first is compared with.
  const straight = runner();
  played.run(15, 90, pitting);
  for (let time = 90.1; time < 92; time += 0.1) {
    // The replay shows the cars in their boxes on the first lap. Taken for live, that would be one
    // more stop and the loss of two laps.
    const inStall = () => ({ pct: 0.5, laps: 0, onPitRoad: true, loc: 'in-pit-stall' }) as const;
    const frame = played.frame(time, inStall, { replay });
    const [car] = played.builder.build(frame).cars;
    // The position and replayedLap follow the replay, where 0 completed laps mean lap 1. The laps
    // and the lap time stay those of the race.
    expect(car).toMatchObject({ lapDistPct: 0.5, replayedLap: 1, lapsCompleted: 2, lastLapTimeSec: 30 });
  }
  const after = played.run(92, 150, pitting);
  const expected = straight.run(15, 150, pitting);
  const record = (state: SimState) =>
    state.cars.map(({ carIdx, pitStopCount, stintCount, finish }) => [
      carIdx,
      pitStopCount,
      stintCount,
      finish?.status,
    ]);
  expect(record(after)).toEqual(record(expected));
  expect(after.stintHistory).toEqual(expected.stintHistory);
});

test('a replay of the last lap leaves the result alone while the others come home', () => {
  const { run, builder, frame, finishAt } = runner();
  const resultOf = ({ cars }: SimState) =>
    cars.map((car) => [car.carIdx, car.position, car.lapsCompleted, car.gapToLeaderSec, car.finish?.status]);
  const live = run(15, finishAt + 0.5);
  // The check that follows needs a moment in which some are home and others are not: half a second
  // after the finish the second car, 0.3 s back, is in and the third, 0.6 s back, is not.
  expect(new Set(live.cars.map(({ finish }) => finish?.status))).toEqual(new Set(['finished', 'running']));
  const time = finishAt + 0.6;
  // Then the last was the first, and all were close together.
  const then = ({ place, who }: RawCar) => ({ place: 99 - place, laps: 3, pct: 0.5 - who.carIdx / 1000 });
  const played = builder.build(frame(time, then, { replay }));
  expect(resultOf(played)).toEqual(resultOf(live));
  expect(played.cars[0]?.lapDistPct).toBeCloseTo(0.5, 1);
});

test('a replay during the race takes nobody back to an earlier place, lap or gap, or into the race', () => {
  const { run, builder, frame } = runner({ cars: 4 });
  // The last two values say how many laps a car is behind the first and whether it is out, by the
  // same helpers that other code can use on a state.
  const orderOf = ({ cars }: SimState) =>
    cars.map((car) => [
      ...[car.carIdx, car.position, car.gapToLeaderSec, car.intervalSec, car.lap],
      ...[cars[0] && lapsDownTo(cars[0], car), isNotRunning(car, false)],
    ]);
  // Car 3 has left the world and car 2 is a lap down, so the order has a lapped car and a missing
  // one to keep.
  const live = run(15, 90, ({ who, laps }) => {
    if (who.carIdx === 3) return { loc: 'not-in-world', pct: -1 };
    return who.carIdx === 2 ? { laps: (laps ?? 0) - 1 } : {};
  });
  // Makes sure that the live order really holds these cases before the replay is compared with it.
  expect(orderOf(live).map((car) => car.slice(-2))).toEqual([
    ...[0, 0, 1].map((laps) => [laps, false]),
    [null, true],
  ]);
  // The replay turns the order round, puts all cars on the same lap and has car 3 back on the
  // track.
  const then = ({ place, who }: RawCar) => ({
    place: 99 - (place ?? 0),
    pct: 0.5 + who.carIdx / 1000,
    laps: 1,
  });
  expect(orderOf(builder.build(frame(90.1, then, { replay })))).toEqual(orderOf(live));
});

test('a replay in practice keeps the places with the best laps that gave them', () => {
  const { builder, frame } = runner();
  const practice = (time: number, placeOf: (place: number) => number, more: Partial<SimState> = {}) =>
    builder.build(
      frame(time, ({ place }) => ({ place: placeOf(place ?? 0) }), { sessionKind: 'practice', ...more }),
    );
  const placesOf = ({ cars }: SimState) => cars.map(({ carIdx, position }) => [carIdx, position]);
  // With nothing live to hold on to, the places of a replay are taken as they are.
  const opened = practice(49.9, (place) => place, { replay });
  const live = practice(50, (place) => place);
  expect(placesOf(opened), 'nothing live was seen before').toEqual(placesOf(live));
  const count = live.cars.length;
  // With five cars the places 1 to 5 become 5 to 1. In the replay they have no effect.
  expect(placesOf(practice(50.1, (place) => count + 1 - place, { replay }))).toEqual(placesOf(live));
  // The same reversed places without a replay do count, which shows that the check before did not
  // pass just because they were never read.
  expect(placesOf(practice(50.2, (place) => count + 1 - place))).not.toEqual(placesOf(live));
});

test('a session that begins while a replay plays is measured like any other', () => {
  const { run, builder, frame, greenAt, finishAt } = runner({ laps: 8 });
  // 16 laps are twice the length of the race to come. A lap count kept from the replay would stand
  // above every one that follows.
  for (let time = 1; time < 3; time += 0.1) builder.build(frame(time, () => ({ laps: 16 }), { replay }));
  const slower = ({ laps }: RawCar) => ({ lastSec: laps ? 30 + laps / 10 : null });
  // The seven laps completed before the end read 30.1 to 30.7 s, each a tenth slower than the one
  // before.
  const [car] = run(greenAt - 5, finishAt - 1, slower).cars;
  expect(car).toMatchObject({ avgLapTimeSec: expect.closeTo(30.5), stintFalloffSec: expect.closeTo(0.3) });
});

test('who sits a heat out has no place in it, neither on the grid nor in the race', () => {
  const { frame, builder, greenAt } = runner();
  // Cars 1 and 3 sit out: no position, no laps, and a place of 0, which means none.
  const sitsOut = ({ who }: RawCar): Partial<RawCar> =>
    who.carIdx % 2 === 1 ? { loc: 'not-in-world', place: 0, classPlace: 0, pct: null, laps: null } : {};
  const at = (time: number) => {
    const now = frame(time, sitsOut);
    const { cars } = builder.build({
      ...now,
      blocks: now.blocks.map((block) => ({ ...block, name: 'HEAT 1' })),
    });
    return cars
      .filter(({ position }) => position < UNCLASSIFIED)
      .map(({ carIdx, position, startPosition }) => [carIdx, position, startPosition]);
  };
  // The frames give the three that race the places 1, 3 and 5. They have to close up to 1, 2 and
  // 3, for the start as well.
  const racing = [
    [0, 1, 1],
    [2, 2, 2],
    [4, 3, 3],
  ];
  expect(at(greenAt - 2)).toEqual(racing);
  // The ticks in between are built for what the builder remembers; the expectation looks at the
  // state after them.
  for (let time = greenAt; time < greenAt + 40; time += 0.1) at(time);
  expect(at(greenAt + 40)).toEqual(racing);
});

test('in the rain gaps are as long as the cars take, not as they would in the dry', () => {
  const { run, greenAt, finishAt } = runner({ cars: 20, laps: 8 });
  // The frames reckon with a lap of 26 s while the cars take 30 s. The thousandths make every lap
  // time of a car differ from the one before.
  const dryLap = ({ who, pct, laps, lastSec }: RawCar) => ({
    who: { ...who, classLapSec: 26 },
    intoLapSec: (pct ?? 0) * 26,
    lastSec: lastSec && lastSec + (laps ?? 0) / 1000,
  });
  // About 9.3 s are expected, give or take half a second. Measured in dry laps of 26 s the gap
  // would be about 8.1 s and miss that.
  const { cars } = run(greenAt - 5, finishAt - 2, dryLap);
  // 0.95 s a lap, and 19 places on the grid.
  expect(carOf({ cars } as SimState, 19)?.gapToLeaderSec).toBeCloseTo(7.8 * 0.95 + 1.9, 0);
});

test('in heavy rain the usual lap is that of the rain', () => {
  const { run, greenAt, finishAt } = runner({ laps: 12 });
  // Three laps of 30 s are followed by eight of 38 s before the run ends. A plain mean of all
  // eleven would be about 35.8 s, too far from the 38 s expected.
  const rain = ({ laps }: RawCar) => ({ lastSec: laps ? (laps < 4 ? 30 : 38) + laps / 1000 : null });
  expect(run(greenAt - 5, finishAt - 1, rain).cars[0]?.avgLapTimeSec).toBeCloseTo(38, 0);
});

test('a disqualified driver stays so after leaving', () => {
  const { run, frame, builder, greenAt } = runner();
  run(greenAt - 1, greenAt + 60);
  // The result row says that the driver is disqualified and has no times.
  const row = { ...resultRow(2), timeSec: null, lastSec: null, bestLapNum: null, dsq: true };
  const [block] = frame(0).blocks;
  // The car is gone and its flag is none, so the disqualification can be learned from the row
  // alone.
  const left = frame(greenAt + 61, ({ who }) =>
    who.carIdx === 1 ? { loc: 'not-in-world', flag: 'none' } : {},
  );
  const state = builder.build({ ...left, blocks: block ? [{ ...block, rows: [row] }] : [] });
  expect(state.cars.map((car) => car.carFlag === 'dsq')).toEqual([false, true, false, false, false]);
});

test('a driver who changes car slots keeps stops, stint and start place', () => {
  const { run, builder, frame, drivers } = runner();
  run(15, 90, pitting);
  const inSlot = (carIdx: number, driver: number) => ({ ...drivers[driver], carIdx }) as RawCar['who'];
  // The drivers of slots 1 and 2 change places. Each keeps his custId, 101 and 102, by which his
  // record can be found again.
  const swapped = [inSlot(0, 0), inSlot(1, 2), inSlot(2, 1), inSlot(3, 3), inSlot(4, 4)];
  const swap = ({ who }: RawCar) => ({ who: swapped[who.carIdx] ?? who });
  // The swap is first seen in a replay, which has to show the new drivers in their slots but must
  // not upset what is carried over in the live frames after it.
  const replayed = builder.build(frame(90.1, swap, { replay }));
  expect(replayed.cars.map(({ carIdx, custId }) => [carIdx, custId])).toEqual(
    swapped.map(({ carIdx, custId }) => [carIdx, custId]),
  );
  const state = run(90.2, 90.3, swap);
  // The stop went with driver 101 into slot 2, along with his second place at the start, and slot
  // 1 shows none.
  expect(carOf(state, 2)).toMatchObject({ custId: 101, pitStopCount: 1, stintCount: 2, startPosition: 2 });
  expect(carOf(state, 1)).toMatchObject({ custId: 102, pitStopCount: 0, stintCount: 1, startPosition: 3 });
});

test('the sectors of the last lap stay as good as they were while the next one is faster', () => {
  const { run, greenAt } = runner();
  const lapEnd = greenAt + 60;
  // From the end of the second lap time counts double, so a lap takes 15 s and a sector 5 s.
  const drive = (_: RawCar, time: number) => ({
    pct: ((time - greenAt + Math.max(0, time - lapEnd)) / 30 + 1) % 1,
  });
  const tonesOf = ({ cars }: SimState) => cars.map(({ lastLapTones }) => lastLapTones);
  // 3 s into the faster lap the cars are at 0.2 of it. No sector of it is complete, and the tones
  // are those of the lap before.
  const told = run(greenAt, lapEnd + 3, drive);
  expect(tonesOf(told)[0]).toEqual(['overall', 'overall', 'overall']);
  const next = run(lapEnd + 3.1, lapEnd + 8, drive);
  // At 8 s the first sector is done in 5 s and beats the 10 s from before. The tones of the last
  // lap must not be judged again by it.
  expect(next.cars[0]?.sectorBests?.[0]).toBeLessThan(6);
  expect(tonesOf(next)).toEqual(tonesOf(told));
});

test('the best sectors of a session go with their driver: into another slot, a replay and over a restart', () => {
  const { run, builder, frame, drivers, greenAt } = runner();
  const slowFrom = greenAt + 60;
  const drive = ({ who }: RawCar, time: number) => {
    // The second car needs 13 s for a sector and the others 10 s, so the lists can be told apart
    // after the swap.
    const lapSec = who.carIdx === 1 ? 39 : 30;
    const slow = Math.max(0, time - slowFrom) / 2;
    return { pct: ((time - greenAt - slow) / lapSec + 1) % 1 };
  };
  const bestsOf = ({ cars }: SimState) =>
    cars.slice(1, 4).map(({ sectorBests }) => sectorBests?.map((sec) => sec && Math.round(sec)));
  const [quick, slow] = [Array(3).fill(10), Array(3).fill(13)];
  const driven = run(greenAt, slowFrom + 45, drive);
  // The latest sectors were driven at half speed. If they were as quick as the best ones, the next
  // check could not tell the two apart.
  expect(driven.cars[2]?.sectorTimes.map((sec) => sec && Math.round(sec))).not.toEqual(quick);
  expect(bestsOf(driven)).toEqual([slow, quick, quick]);

  const [, second, third, fourth] = drivers;
  // Indexed by slot: 1 and 2 swap drivers, 3 gets somebody not seen before, and where there is no
  // entry the driver stays.
  const seats = [undefined, third, second, fourth && { ...fourth, custId: 999 }];
  const swap = ({ who }: RawCar) => ({ who: { ...(seats[who.carIdx] ?? who), carIdx: who.carIdx } });
  // The newcomer in slot 3 has no best sectors, neither those of the slot nor those of the driver
  // who had it.
  const swapped = [quick, slow, undefined];
  expect(bestsOf(builder.build(frame(slowFrom + 46, swap)))).toEqual(swapped);
  expect(bestsOf(builder.build(frame(slowFrom + 46, swap, { replay })))).toEqual(swapped);
  const restore = JSON.parse(JSON.stringify(builder.save()));
  expect(bestsOf(runner({}, { restore }).run(slowFrom + 47, slowFrom + 47, swap))).toEqual(swapped);
});

test('a new builder goes on where the saved one stopped, but only in the same session', () => {
  const before = runner();
  before.run(15, before.finishAt + 1, pitting);
  const saved = JSON.parse(JSON.stringify(before.builder.save()));
  const restored = runner({}, { restore: saved });
  // A frame from another session comes in between. It must not use up or spoil what was saved for
  // the race.
  restored.builder.build(restored.frame(1, undefined, { sessionNum: 0 }));
  const after = restored.run(before.finishAt + 2, before.finishAt + 3, pitting);
  expect(carOf(after, 1)).toMatchObject({ pitStopCount: 1, stintCount: 2, startPosition: 2 });
  expect(after.cars[0]?.finish).toMatchObject({ status: 'finished', gapToWinnerSec: 0 });
  expect(after.raceDistanceCompleted).toBe(4);
  // The session has the same number, but its clock is earlier than at the time of saving, so the
  // saved stop does not belong to it.
  const fresh = runner({}, { restore: saved }).run(30, 31);
  expect(carOf(fresh, 1)).toMatchObject({ pitStopCount: 0 });
});

test('what a car did before and during a restart is told after it', () => {
  const before = runner();
  // The second lap, the quickest, ends during the restart.
  const drive = (car: RawCar, time: number) => ({
    ...pitting(car, time),
    ...((car.laps ?? 0) > 0 && { lastSec: 32 - (car.laps ?? 0) }),
    ...(car.who.carIdx === 3 && time > 78 && { loc: 'not-in-world' as const, pct: null }),
  });
  // Saved while car 1 is still on pit road, after it has left its box. The end of the stop falls
  // into the restart.
  const { cars } = before.run(15, 78, drive);
  const restored = runner({}, { restore: JSON.parse(JSON.stringify(before.builder.save())) });
  const after = restored.run(before.greenAt + 64, before.greenAt + 65, drive);
  // Car 3 is out of the world by now, and its top speed can come from the saved state alone.
  expect(after.cars.map((car) => car.topSpeedKph)).toEqual(cars.map((car) => car.topSpeedKph));
  expect(after.driverBests.find(({ carIdx }) => carIdx === 0)).toMatchObject({ bestLapSec: 30, atLap: 2 });
  expect(carOf(after, 1)).toMatchObject({ pitStopCount: 1, pitRoadDelta: -3 });
});

test('a race that is won during a restart has its winner, and everybody his gap', () => {
  const before = runner();
  const drive = ({ lastSec, laps }: RawCar) => ({ lastSec: lastSec && lastSec + (laps ?? 0) / 1000 });
  before.run(15, before.finishAt - 1, drive);
  const restored = runner({}, { restore: JSON.parse(JSON.stringify(before.builder.save())) });
  // Even the last car is home about 1.2 s after the winner. When frames come again at 4 s, all
  // finishes have happened unseen, and the gaps still have to be right to 0.05 s.
  const { cars } = restored.run(before.finishAt + 4, before.finishAt + 8, drive);
  expect(cars.map(({ carIdx, finish }) => [carIdx, finish?.status, finish?.gapToWinnerSec])).toEqual(
    before.drivers.map(({ carIdx }) => [carIdx, 'finished', expect.closeTo(0.3 * carIdx, 1)]),
  );
});

test('who takes over during a restart has not driven the laps before it', () => {
  const before = runner({ teamRacing: true });
  // Saved with Driver 2 in the box. When the new builder starts at 74 s the car still stands
  // there, but with Second in it.
  before.run(15, 69, pitting);
  const restored = runner(
    { teamRacing: true },
    { restore: JSON.parse(JSON.stringify(before.builder.save())) },
  );
  const drive = (car: RawCar, time: number) => ({
    ...pitting(car, time),
    ...(car.who.carIdx === 1 && {
      who: { ...before.drivers[1], custId: 900, driverName: 'Second' } as never,
    }),
  });
  const state = restored.run(74, 75, drive);
  expect(carOf(state, 1)).toMatchObject({ lastLapByTeamMate: true });
  expect(state.driverChanges).toMatchObject([{ carIdx: 1, fromDriver: 'Driver 2', toDriver: 'Second' }]);
});

test('a car that has left before its finish stays out after the flag and a restart, until it comes back', () => {
  const before = runner();
  // Three laps of four: the car is gone before it has finished.
  const left = ({ who }: RawCar): Partial<RawCar> =>
    who.carIdx === 3 ? { loc: 'not-in-world', laps: 3 } : {};
  const statusOf = (state: SimState) => carOf(state, 3)?.finish?.status;
  before.run(30, before.finishAt - 10);
  expect(statusOf(before.run(before.finishAt - 9.9, before.finishAt + 1, left))).toBe('retired');
  const restore = JSON.parse(JSON.stringify(before.builder.save()));
  const after = runner({}, { restore });
  expect(statusOf(after.run(before.finishAt + 2, before.finishAt + 3, left))).toBe('retired');
  // Without the patch the car is in the world again, and the retirement that was restored gives
  // way.
  expect(statusOf(after.run(before.finishAt + 3.1, before.finishAt + 3.2))).not.toBe('retired');
});

test('a race that is stopped for good ends as the cars stand, whoever leaves after it', () => {
  const { frame, builder, greenAt } = runner();
  // The first two have just begun their second lap.
  const stoppedAt = greenAt + 30.4;
  let state: SimState | undefined;
  for (let sec = 0; sec <= 60; sec += 0.5) {
    const gone = (carIdx: number) => carIdx === 4 || (sec > 50 && carIdx > 0);
    const patch = ({ who }: RawCar): Partial<RawCar> => (gone(who.carIdx) ? { loc: 'not-in-world' } : {});
    const racePhase = sec < 40 ? 'racing' : 'cooldown';
    // The cars are frozen at one moment while the session clock runs on for 60 s. After 40 s the
    // phase goes from racing to cooldown, which ends the race.
    state = builder.build(frame(stoppedAt, patch, { sessionTime: stoppedAt + sec, racePhase, flag: 'red' }));
  }
  expect(state?.raceDistanceCompleted).toBe(1);
  // Cars 1 to 3 leave 50 s in, after the end, and remain finished. Car 4 was gone from the start
  // and is retired.
  expect(state?.cars.map(({ carIdx, finish }) => [carIdx, finish?.status, finish?.lapsDown])).toEqual([
    [0, 'finished', 0],
    [1, 'finished', 0],
    [2, 'finished', 0],
    [3, 'finished', 0],
    [4, 'retired', null],
  ]);
});

test('results of a race that is run again know nothing of when cars came home before', () => {
  const { run, frame, builder, finishAt } = runner();
  run(15, finishAt + 3);
  // The same session is back on the grid, so the times at which the cars came home belong to the
  // earlier run.
  const onGrid = frame(finishAt + 4, undefined, { racePhase: 'pre' });
  const rows = onGrid.cars.map(({ who }) => ({ ...resultRow(who.carIdx + 1), carIdx: who.carIdx }));
  const blocks = onGrid.blocks.map((block) => ({ ...block, rows })) as unknown as RawFrame['blocks'];
  const [again] = builder.build({ ...onGrid, blocks }).sessionResults ?? [];
  expect(again?.rows.map(({ homeAtSec }) => homeAtSec)).toEqual(rows.map(() => undefined));
});

test('who was out at the end of a race is out in its results, too, once the event has moved on', () => {
  const { run, frame, builder, finishAt } = runner();
  const left = ({ who }: RawCar): Partial<RawCar> =>
    who.carIdx === 3 ? { loc: 'not-in-world', laps: 3 } : {};
  run(30, finishAt - 10);
  run(finishAt - 9.9, finishAt + 5, left);
  // The event is in another session by now, and the cars in this frame say nothing about who was
  // out in the race.
  const later = frame(finishAt + 6, undefined, { sessionNum: 9, sessionKind: 'practice' });
  const rows = later.cars.map(({ who }) => ({ ...resultRow(who.carIdx + 1), carIdx: who.carIdx }));
  const blocks = later.blocks.map((block) => ({ ...block, rows })) as unknown as RawFrame['blocks'];
  const outIn = ({ sessionResults }: SimState) =>
    sessionResults?.[0]?.rows.filter(({ retired }) => retired).map(({ carIdx }) => carIdx);
  expect(outIn(builder.build({ ...later, blocks }))).toEqual([3]);
  // Saved after the move to the next session, so what is known about the race has to outlast that
  // change as well.
  const restore = JSON.parse(JSON.stringify(builder.save()));
  expect(outIn(new SnapshotBuilder({ log, restore }).build({ ...later, blocks }))).toEqual([3]);
});

test('the same numbers with the clock set back are another event, also across a restart', () => {
  const { run, builder } = runner();
  run(60, 61);
  const again: RawFrame['state'] = run(20, 21);
  expect(again.eventEpoch).toBe(1);
  const saved = builder.save();
  // The clock goes on from 21 to 22 s over this restart, so the event stays the same.
  expect(runner({}, { restore: saved }).run(22, 23).eventEpoch).toBe(1);
  builder.build(rawRace().frame(60));
  // Here the clock falls from 60 s to 20 s over the restart, which begins another event and raises
  // the count from 1 to 2.
  expect(runner({}, { restore: builder.save() }).run(20, 21).eventEpoch).toBe(2);
});

test('results of a qualifying name who drove the lap, not who sat in the car last', () => {
  const { frame, builder, greenAt } = runner({ teamRacing: true });
  const second = { custId: 900, driverName: 'Second' };
  // The second car is handed over 45 s after the green, in its second lap. From the second lap on
  // the times read 40 s, so the best stays the first one, driven by Driver 2.
  const seated = (time: number) => (car: RawCar) => {
    const { who, laps } = car;
    const isHandedOver = who.carIdx === 1 && time > greenAt + 45;
    return { ...(isHandedOver && { who: { ...who, ...second } }), ...((laps ?? 0) > 1 && { lastSec: 40 }) };
  };
  const qualifying = { sessionNum: 1, sessionKind: 'qualifying', racePhase: 'racing' } as const;
  const namesIn = ({ sessionResults }: SimState) =>
    sessionResults?.[0]?.rows.map(({ custId, driverName }) => [custId, driverName]).slice(0, 2);
  const drivers = [
    [100, 'Driver 1'],
    [101, 'Driver 2'],
  ];
  let state: SimState | undefined;
  for (let time = greenAt; time <= greenAt + 100; time += 0.1)
    state = builder.build(frame(time, seated(time), qualifying));
  expect(state && carOf(state, 1)?.driverName).toBe('Second');
  expect(state && namesIn(state)).toEqual(drivers);

  const restore = JSON.parse(JSON.stringify(builder.save()));
  // The time of 200 s lies after the handover, so the rows made from this frame name Second for
  // the second car.
  const race = frame(1, seated(200));
  // Where the frame has no best lap, car 1 gets 30 + 1 / 20 = 30.05 s, the time of its first lap.
  const rows = race.cars.map(({ who, bestSec }) => ({
    ...resultRow(who.carIdx + 1),
    ...{ carIdx: who.carIdx, custId: who.custId, driverName: who.driverName },
    bestLapTimeSec: bestSec ?? 30 + who.carIdx / 20,
  }));
  const blocks = [
    { ...race.blocks[0], sessionNum: 1, kind: 'qualifying', rows },
  ] as unknown as RawFrame['blocks'];
  // Both the builder that saw the qualifying and one that knows it from the saved state must put
  // Driver 2 in place of the name in the row.
  for (const later of [builder, new SnapshotBuilder({ log, restore })])
    expect(namesIn(later.build({ ...race, blocks }))).toEqual(drivers);
});
